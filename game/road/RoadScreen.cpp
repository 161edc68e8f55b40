#include "game/road/RoadScreen.h"

namespace game {

using engine::Source;
using engine::Task;

std::unique_ptr<RoadScreen>& TheRoadScreen() {
    static auto screen = std::make_unique<RoadScreen>();
    return screen;
}

Task<Pokers> RoadScreen::Ask(std::shared_ptr<CommonPokerSelectFormData>) {
    return Source<Pokers>().Wait();
}

Task<> RoadScreen::Ask(std::shared_ptr<DeleteAwardChooseFormData>) {
    return Source<>().Wait();
}

Task<> RoadScreen::Ask(std::shared_ptr<AwardChooseFormParams>) {
    return Source<>().Wait();
}

Task<> RoadScreen::Ask(std::shared_ptr<UIComposeFormData>) {
    return Source<>().Wait();
}

Task<> RoadScreen::Show(std::shared_ptr<EventGetAwardFormData>) {
    return Source<>().Wait();
}

Task<> RoadScreen::Show(std::shared_ptr<BattleResultFormData>) {
    return Source<>().Wait();
}

Task<> RoadScreen::Show(std::shared_ptr<PvpBattleResultParams>) {
    return Source<>().Wait();
}

Task<> RoadScreen::Show(std::shared_ptr<GameBattleResult>) {
    return Source<>().Wait();
}

}  // namespace game
