/*
 * Checks two kinds of lookup inside a running engine::Application: which handlers an event reaches
 * when names share a number, and which component the entry accessors return. Both tests build the
 * application first, because the messenger and the framework object are reached through it.
 */
#include "runtime/constants/EventNames.h"

#include <gmock/gmock.h>

#include "boot/events/MessengerComponent.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

using namespace runtime;
using engine::On;

namespace {

struct GuideManager : engine::FrameworkComponent {};

}  // namespace

TEST(EventNamesTest, NamesOfOneNumberMeetOnlyOnOneTable) {
    engine::Application app({});
    std::vector<std::string> heard;
    auto& messenger = GameEntry::Messenger();
    messenger.RegisterEvent(AZorvEventName::EVENT_ON_REFRESH_CARD_POINT_COMPLETE,
                            On([&] { heard.push_back("points"); }));
    messenger.RegisterEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK,
                                     On([&] { heard.push_back("attack"); }));
    messenger.RegisterEvent(AZorvEventName::EVENT_ON_BATTLE_CARD_SELECTED, On([&] { heard.push_back("selected"); }));
    // "points" must stay unheard here: its handler sits in the table with returns, while this send
    // goes to the table without.
    messenger.SendEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK);
    messenger.SendEvent(AZorvEventName::EVENT_ON_REFRESH_CARD_POINT_COMPLETE);
    // A name from another set reaches the EVENT_ON_BATTLE_CARD_SELECTED handler, so both names
    // carry one number within one table.
    messenger.SendEvent(boot::MainEventName::PLAY_BUTTON_SOUND_EVENT, 3);
    EXPECT_THAT(heard, testing::ElementsAre("attack", "points", "selected"));
}

TEST(GameEntryTest, AccessorsFindWhatIsThereAndGetMakesTheRest) {
    for (int run = 0; run < 2; ++run) {  // what was remembered dies with its application
        engine::Application app({});
        const auto& messenger = GameEntry::Messenger();
        EXPECT_EQ(&messenger, engine::Find<boot::MessengerComponent>());
        EXPECT_THROW(boot::TheComponent<GuideManager>(), engine::Error);

        engine::Object& customs = engine::Object::Create("Customs", &app.Framework());
        // Get puts the missing component on a new child of Customs, named after the type.
        GuideManager& guide = CustomGameEntry::Get<GuideManager>();
        EXPECT_EQ(&CustomGameEntry::Get<GuideManager>(), &guide);
        EXPECT_EQ(guide.Owner().Name(), "GuideManager");
        EXPECT_EQ(guide.Owner().Parent(), &customs);
    }
}
