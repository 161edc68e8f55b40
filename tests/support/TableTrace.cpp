/*
 * Records the table's calls to its pictures and the trigger events as lines of text, each with its
 * frame. Begin installs the trace and subscribes a handler; both ways end in Note, and FrameOf
 * searches the lines.
 */
#include "support/TableTrace.h"

#include "engine/core/Application.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace tests {

using engine::Application;

std::shared_ptr<TableTrace> TableTrace::Begin() {
    auto trace = std::make_shared<TableTrace>();
    trace->m_Begin = Application::The().Clock().Frame();
    auto& table = runtime::CustomGameEntry::Get<game::CardTable>();
    table.SetPictures(trace);
    // The handler holds the trace weakly, so the subscription doesn't keep it alive, and events
    // after its end are passed over.
    const auto note = [written = std::weak_ptr(trace)](const engine::Value&,
                                                       const std::shared_ptr<game::TriggerEventArgs>& event) {
        const auto* card = game::ObserverRef(event->UserData).As<game::Poker>();
        const auto here = written.lock();
        if (here) here->Note(engine::NameOf(event->TriggerType), card);
    };
    runtime::GameEntry::Event().Subscribe<game::TriggerEventArgs>(engine::On(&table, note));
    return trace;
}

void TableTrace::Note(const std::string& what, const game::Poker* card) const {
    std::string line = std::to_string(Application::The().Clock().Frame() - m_Begin) + " " + what;
    if (card) line += " " + std::to_string(card->CardId());
    m_Lines.push_back(std::move(line));
}

// Compares only the beginning of what follows the frame: "soldier" finds "49 soldier 1003" and
// gives 49, but "soldier 100" would find it too.
int TableTrace::FrameOf(const std::string& what) const {
    for (const std::string& line : m_Lines) {
        const std::size_t space = line.find(' ');
        if (line.compare(space + 1, what.size(), what) == 0) return std::stoi(line.substr(0, space));
    }
    return -1;
}

int TableTrace::Now() const {
    return static_cast<int>(Application::The().Clock().Frame() - m_Begin);
}

void TableTrace::FlyOut(const game::Card& card, game::EDeckName pile, int, bool) {
    Note("to " + engine::NameOf(pile), card.Poker.get());
}

engine::Vector3 TableTrace::SoldierPlace(const game::Card& card) const {
    // This call is const, which is why Note is const and the lines are mutable.
    Note("soldier", card.Poker.get());
    return {};
}

}  // namespace tests
