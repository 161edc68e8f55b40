#pragma once

#include "boot/events/Listening.h"
#include "config/rows/ItemRows.h"
#include "engine/ui/Picture.h"
#include "game/base/CampType.h"

namespace game {
class BuffStartExcuteEventArgs;
}

namespace battle {

/// The icon of a relic, with its tip. In a duel it flashes when the relic acts, and sends something to those on whom it
/// does.
///
///     <use src="RemainsItem" name="RemainsItem"/>              in a layout, or as the entry of an `ItemGenerator`
///     item.SetRemainsItem(row, game::CampType::Player);        whose relic it is
class RemainsItem : public engine::Component {
public:
    const config::Remains_Config* RemainsConfig = nullptr;
    game::CampType CampType{};
    engine::Ref<engine::Picture> Icon, IconEffect;

    void SetRemainsItem(const config::Remains_Config& row, game::CampType camp);
    void ShowRemainsSkillEffect();

    void Enabled() override { Listen({true}); }
    void Disabled() override { Listen({false}); }

private:
    void Listen(boot::Listening to);
    void OnBuffStart(const engine::Value& sender, const std::shared_ptr<game::BuffStartExcuteEventArgs>& event);
};

}  // namespace battle
