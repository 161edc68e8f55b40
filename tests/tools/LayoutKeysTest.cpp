// What every layout must keep, whoever writes it.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

using engine::Object;
using testing::ContainerEq;
using namespace toolkit;

namespace {

// The two arguments of MoveCursor. Adding means right on the horizontal axis and up on the
// vertical one.
struct Move {
    bool isHorizontal, isAdd;
};
constexpr Move Up{false, true}, Down{false, false}, Left{true, false}, Right{true, true};
/// Names of elements by their rows
using Rows = std::map<int, std::set<std::string>>;

/// The elements on which the focus comes from its beginning with these moves.
Rows Reached(HandleKeysConfigList& list, const std::vector<Move>& moves) {
    // A search over cursor positions: those in "open" still have to be tried with each move. A
    // position is taken up once, so the search ends even where the cursor goes round in circles.
    std::set<std::pair<int, int>> seen;
    std::vector<std::pair<int, int>> open;
    Rows rows;
    // To be called right after the cursor has moved, as it reads the position from the list. No
    // key means that the move led nowhere.
    const auto arrive = [&](const HandleKey* key) {
        const std::pair at(list.GetCursorX(), list.GetCursorY());
        if (!key || !seen.insert(at).second) return;
        open.push_back(at);
        rows[list.GetCursorY()].insert(key->Element().Name());
    };
    arrive(list.FirstSelect());
    while (!open.empty()) {
        const auto [x, y] = open.back();
        open.pop_back();
        for (const Move& move : moves) {
            // The cursor belongs to the list and the last move has changed it, so it is put back
            // before the next one is tried.
            list.SetCursor(x, y);
            // A slider keeps left and right for itself.
            if (move.isHorizontal && list.GetCurSelect()->Element().Get<engine::Slider>()) continue;
            arrive(list.MoveCursor(move.isHorizontal, move.isAdd));
        }
    }
    return rows;
}

// The list must have been initialised with this page, because the walks use the list's own cursor.
// Elements are compared by name and row, so two of the same name in one row count as one.
void CheckPage(HandleKeysConfigList& list, const HandleKeysConfig& page) {
    Rows all;
    for (int y = 0; y < page.GetYCount(); ++y) {
        for (const auto& key : page.GetXListByY(y)->Active()) {
            // A row gets its entry here, with its first key that isn't global. Rows without such a
            // key are thus not expected to be reached.
            if (!key->IsGlobalKey) all[y].insert(key->Element().Name());
        }
    }
    if (all.empty()) return;
    EXPECT_THAT(Reached(list, {Up, Down, Left, Right}), ContainerEq(all));
    // Nobody looks for a row behind the end of another one.
    EXPECT_EQ(Reached(list, {Down}).size(), all.size()) << "down alone leaves a row out";
    // Both walks begin at FirstSelect, so with several rows they can't both succeed unless the
    // cursor goes round at an end.
    EXPECT_EQ(Reached(list, {Up}).size(), all.size()) << "up alone leaves a row out";
}

/// It says "Go on", or "Skip".
bool GoesOn(Object& element) {
    const auto pictures = element.GetAllInChildren<engine::Picture>(true);
    return std::ranges::any_of(pictures, [](const engine::Picture* picture) {
        return picture->Key() == "icon.next" || picture->Key() == "icon.skip";
    });
}

}  // namespace

TEST(LayoutKeysTest, OnlyYGoesOn) {
    engine::Application app{{}};
    auto& layouts = engine::Get<engine::Layouts>();
    int keys = 0;
    for (const std::string& name : layouts.Names()) {
        if (layouts.IsClips(name)) continue;
        Object& form = layouts.Make(name, &boot::UIExtension::GetInstanceRoot());
        for (const HandleKey* key : form.GetAllInChildren<HandleKey>(true)) {
            if (!key->IsGlobalKey) continue;
            ++keys;
            // A global key on an element with the "next" or "skip" picture must answer to Y.
            // Global keys without these pictures pass.
            EXPECT_TRUE(key->AnswersTo(EHandleKeyType::Y) || !GoesOn(key->Element()))
                << name << ": " << key->Element().Name() << "; content/ui/README.md tells what a key may do";
        }
        form.Destroy();
    }
    // Without this the test would pass if the loop had found nothing.
    EXPECT_GT(keys, 10) << "the game's layouts aren't found";
}

TEST(LayoutKeysTest, KeysReachAllThatIsShown) {
    engine::Application app{{}};
    auto& layouts = engine::Get<engine::Layouts>();
    int pages = 0;
    for (const std::string& name : layouts.Names()) {
        if (layouts.IsClips(name)) continue;
        Object& form = layouts.Make(name, &boot::UIExtension::GetInstanceRoot());
        auto* list = form.GetInChildren<HandleKeysConfigList>(true);
        // The state as made has to be checked first: what the second round switches on isn't
        // switched off again before the form is destroyed.
        for (const bool showsAll : {false, true}) {
            // A form without a list has no pages to check.
            for (int page = 0; list && page < static_cast<int>(list->m_HandleKeysConfigs.size()); ++page) {
                SCOPED_TRACE(name + ", page " + std::to_string(page) + (showsAll ? ", with all that it can show" : ""));
                for (const HandleKeysRow& row : list->m_HandleKeysConfigs[page].HandleKeysRows) {
                    for (const auto& key : row.HandleKeys) {
                        // A key is hidden if something above it is, so everything from the key up
                        // to the form itself is switched on.
                        for (Object* at = &key->Owner(); showsAll && at != form.Parent(); at = at->Parent()) {
                            at->SetActive(true);
                        }
                    }
                }
                // Initialised after the switching, so that the page is set up with what is now
                // active.
                CheckPage(*list, *list->Init(page));
                ++pages;
            }
        }
        form.Destroy();
    }
    EXPECT_GT(pages, 10) << "the game's layouts aren't found";
}
