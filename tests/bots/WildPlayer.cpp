/*
 * Plays the game in changing moods. Play is meant to be called once a frame, for its limits count
 * calls. In the moods Calm and Simple it plays sensibly or presses what it sees, until Progress
 * has changed often enough; then the wild hand takes over for some frames. Resting follows: the
 * hand lets go of everything, the game gets time to settle, and the onlooker looks at it before
 * the next mood begins. Become sets the limits for whichever mood comes.
 */
#include "bots/WildPlayer.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "config/ConfigComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIForm.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/GuideManager.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace tests {

using engine::Remote;
using runtime::CustomGameEntry;
using namespace game;

WildPlayer::WildPlayer(std::uint32_t seed)
    : m_Chance(seed), m_Wild(m_Chance.Next()), m_Hand(seed % 2 ? Hand::Device::Mouse : Hand::Device::Pad) {
    // Range leaves out its upper end: 1 and 2 of 0, 1, 2 make two players in three spoilt.
    m_IsSpoilt = m_Chance.Range(0, 3) > 0;
    Become(Mood::Calm);
}

std::string WildPlayer::Form() {
    const engine::UIForm* form = toolkit::CustomControlManager::TopForm();
    return form ? form->Owner().Name() : "";
}

std::string WildPlayer::Progress() {
    const auto* config = engine::Find<config::ConfigComponent>();
    if (!config || !config->Tables) return Form();  // the game is only loading
    const DataContainer& run = game::Run();
    const auto& duel = Duel();
    const auto lesson = CustomGameEntry::Get<GuideManager>().GetGuideItemData();
    // Compared as a whole, so a change in any part is a step: a new stop, other gold, the next
    // round. Outside a duel the round is -1, and without a lesson the last number is 0.
    return fmt::format("{} {} {} {} {}", run.BattleRoleData->HasRole, run.MainLineData->CurrentMainLineId(),
                       run.BattleRoleData->Gold, duel.CheckValid() ? duel.GameInningData.CurCycle : -1,
                       lesson ? lesson->TutorConfig->Id : 0);
}

void WildPlayer::Pack() {
    constexpr int Lesson = 901, Pupils = 6;
    const std::string form = m_IsSpoilt ? Form() : "";
    // The exchange notes the form on each call, also when he leaves. So he packs once on arriving
    // at one of the two forms, and again when he comes back.
    if (std::exchange(m_PackedAt, form) == form || (form != "UIRouteChoiceForm" && form != "UIGameEventForm")) return;
    DataContainer& run = game::Run();
    while (!run.PotionData->IsMaxPotion()) run.PotionData->AddPotion(m_Chance.Range(1, 6));
    const auto* piles = Cards().GetPokerPileInfo(CampType::Player);
    if (!piles || run.GameBuffData->GameBuffLocalizationDatas.size() >= Pupils) return;
    const engine::Scope::Use inside(run.WhileAlive());
    for (int pupils = 0; const auto& card : run.PokerDeckData->PlayerPokerLocalizationDatas()) {
        const auto pupil = piles->FindByLocalizationId(card.PokerLocalizationId);
        // Cards that aren't found in the piles don't count; the first six that are get the buff.
        if (pupil && ++pupils <= Pupils) Detach(run.GameBuffData->AddGameBuffOutBattle(pupil.get(), Lesson));
    }
}

void WildPlayer::Become(Mood mood) {
    constexpr int MostSteps = 16, Rest = 150;
    constexpr float Longest = 3600;
    m_Mood = mood;
    m_SinceChange = 0;
    // Drops the Traveller, so that he doesn't play on beside the wild hand. PlayCalmly makes a new
    // one.
    m_Calm.reset();
    m_Steps = m_Chance.Range(0, mood == Mood::Calm ? MostSteps : 3);
    // The power spreads the lengths evenly over their magnitudes: a roll of 0 gives 1 frame, 0.5
    // gives 60, and close to 1 it nears 3600. Short fits are thus as likely as long ones.
    m_Frames = mood == Mood::Wild ? static_cast<int>(std::pow(Longest, m_Chance.Range(0.f, 1.f))) : Rest;
    if (mood == Mood::Wild) m_Wild.SetZeal(m_Chance.Range(0.03f, 0.35f));
}

void WildPlayer::Play() {
    Pack();
    if (m_Mood == Mood::Wild) {
        m_Wild.Fidget();
        if (--m_Frames <= 0) Become(Mood::Resting);
        return;
    }
    if (m_Mood == Mood::Resting) {
        // While the hand still has something to do, m_Frames stands still; the rest begins after
        // the last release.
        if (m_Wild.Finish() || --m_Frames > 0) return;
        m_Onlooker.LookAtRest();
        return Become(m_Chance.Range(0, 4) > 0 ? Mood::Calm : Mood::Simple);
    }
    std::string progress = Progress();
    ++m_SinceChange;
    if (progress != m_Progress) {
        m_Progress = std::move(progress);
        m_SinceChange = 0;
        // With 0 steps the first change makes him wild, with 3 the fourth.
        if (--m_Steps < 0) return Become(Mood::Wild);
    }
    m_Mood == Mood::Calm ? PlayCalmly() : PressWhatIsSeen();
}

void WildPlayer::PlayCalmly() {
    // First after 599 frames without a change, about ten seconds at 60 a second, then every 600
    // frames.
    if (m_SinceChange % (10 * 60) == 10 * 60 - 1) {
        // Something lies in the way. Most of it closes when one clicks beside it.
        if (Traveller::Press("UIStatisticsPanelForm/Btn_Close")) return;
        engine::Get<engine::Input>().PressPointer({5, 5});
        engine::Get<engine::Input>().ReleasePointer({5, 5});
    }
    const bool isInTutorial = !runtime::GameConfig::SettingData::IsTutorIsFinished() && Duel().CheckValid();
    // An ability that he has touched may ask for a card.
    const bool isAsked =
        isInTutorial && CustomGameEntry::Get<CardTable>().Chooser.Question() && !Remote::Find("UIGuideForm");
    // In the tutorial Learn does the pressing and the Traveller must be gone, or both would play.
    // He is called in for a question that no lesson form accompanies.
    if (isInTutorial && !isAsked) {
        m_Calm.reset();
        Learn();
    } else if (!m_Calm) {
        m_Calm = std::make_unique<Traveller>();
    }
}

void WildPlayer::PressWhatIsSeen() {
    constexpr int FramesBetweenPresses = 8;
    if (m_SinceChange % FramesBetweenPresses != 0) return;
    const std::vector<engine::Object*> buttons = Remote::Pressable();
    if (buttons.empty()) return;
    engine::Object& button = *buttons[static_cast<std::size_t>(m_Chance.Range(0, static_cast<int>(buttons.size())))];
    // These lead away from the run. A new one does so only if there is one.
    constexpr const char* away[] = {"Btn_Quit", "Btn_BackToMain", "Btn_HandBook"};
    const bool isLost = button.Name() == "Btn_StartGame" && Hero().HasRole;
    if (!isLost && std::ranges::count(away, button.Name()) == 0) Remote::Press(button);
}

void WildPlayer::Learn() {
    constexpr int FramesBetweenPresses = 30;
    if (engine::Application::The().Clock().Frame() % FramesBetweenPresses != 0) return;
    // The lesson waits behind these.
    constexpr const char* above[] = {"UISettingForm/Btn_Back", "UICommonPokerSelectForm/Btn_Back",
                                     "UIPokerPileForm/Btn_mask", "UIRouteChoiceForm/Btn_Cover",
                                     "UIStatisticsPanelForm/Btn_Close"};
    // Stops at the first one that could be pressed; if others lie open, their turn comes 30 frames
    // later.
    if (std::ranges::any_of(above, Traveller::Press)) return;
    const auto lesson = CustomGameEntry::Get<GuideManager>().GetGuideItemData();
    if (Remote::Find("UIGuideForm") && lesson) {
        try {
            return m_Hand.Learn(lesson->TutorConfig->Id);
        } catch (const engine::Error&) {
            // The focus lies elsewhere.
            constexpr engine::Key ways[] = {engine::Key::Tab, engine::Key::Left};
            // One of the two keys by chance moves the focus, and the lesson is tried again at the
            // next turn.
            return Remote::PressKey(ways[m_Chance.Range(0, 2)]);
        }
    }
    // Confirming comes before picking: while it can't be pressed yet, the first card is picked,
    // and a later turn confirms.
    for (const char* button : {"UIBattlePokerSelectForm/Btn_Confirm", "UIBattleAddPokerToDrawForm/Btn_Confirm",
                               "UIBattleAddPokerToDrawForm/BattleAddPokerToDrawItem#1"}) {
        if (m_Hand.Press(button)) return;
    }
    if (!Duel().Controls.IsInteractive()) return;
    const int points = Cards().GetCurrentCardPointByCamp(CampType::Player);
    // With 15 points he still tries to draw, with 16 he stands. He also stands when the draw
    // button can't be pressed.
    if (points > 15 || !m_Hand.Press("hitBtn")) m_Hand.Press("standBtn");
}

}  // namespace tests
