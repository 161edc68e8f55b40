#pragma once

#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "boot/events/Listening.h"
#include "config/Enums.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/base/CampType.h"
#include "game/battle/stage/CustomUIManager.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/FlyToOwner.h"

namespace game {
class TriggerEventArgs;
}

namespace battle {

/// What flies and flashes over all screens of a run: gold, points, gains, wounds. It hears of them by events, lets
/// every click through, and stays open as long as the scene.
class UIShowEffectForm : public runtime::UIFixBaseForm, public game::IHurtFlash {
public:
    using Element = engine::Ref<engine::Object>;

    Element m_Trans_TitleGold, m_Trans_BattleResultGold, m_Trans_PlayerPos, m_Trans_PlayerPhantomPos, m_Trans_EnemyPos,
        m_Trans_EnemyPhantomPos, m_Trans_PlayerPokerPoint, m_Trans_EnemyPokerPoint, m_Trans_TranslationNpcPoint,
        m_Trans_TranslationPlayerPoint, m_Img_HitEffect;
    engine::Ref<engine::CanvasGroup> Flash;

    /// The screen turns red at its edges.
    void ShowHurtEffect() override;
    /// Where that side's hero stands.
    engine::Object& GetCharacterUITrans(game::CampType campType) const override;
    engine::Object& GetPhantomUITrans(game::CampType campType) const;

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

private:
    enum class Gain { Card, Relic, Potion, BossSkill };

    void Listen(boot::Listening to);
    /// Where the screen that is open has room for it; none if it has none.
    static std::optional<engine::Vector2> PlaceFor(Gain gain);

    void OnGoldChange(const engine::Value& sender);
    void OnDiamondChange(const engine::Value& sender);
    void OnRoleHpChange(const engine::Value& sender);
    void OnRoleMaxHpChange(const engine::Value& sender);
    void OnRoleRatioChange(const engine::Value& sender);
    void OnFlyCardToOwner(const engine::Value& sender) { Fly(Gain::Card, sender); }
    void OnFlyRemainsToOwner(const engine::Value& sender) { Fly(Gain::Relic, sender); }
    void OnFlyPotionToOwner(const engine::Value& sender) { Fly(Gain::Potion, sender); }
    void OnFlyBossSkillToOwner(const engine::Value& sender) { Fly(Gain::BossSkill, sender); }
    engine::Task<> OnSkillTrigger(const engine::Value& sender, std::shared_ptr<game::TriggerEventArgs> args);

    void Stream(const char* effect, int changeType, int amount) const;
    void ShowCost(config::ResourceType resource, int lost);
    void Fly(Gain gain, const engine::Value& sender);

    /// Several that come together stand one below the other.
    struct RatioLines {
        double last = -1;
        int count = 0;
    };
    std::map<game::CampType, RatioLines> m_RatioLines;
    /// Those that fly, each with what happens when it lands.
    std::vector<std::pair<Element, std::shared_ptr<Landed>>> m_Flights;
    engine::Tween m_Tween_HitEffect;
};

}  // namespace battle
