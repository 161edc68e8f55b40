#pragma once

#include <functional>
#include <map>

#include "config/Enums.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/battle/stage/CampType.h"
#include "game/battle/stage/CustomUIManager.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/Listening.h"

namespace game {
class TriggerEventArgs;
}

namespace battle {

/// What the hero gains, and where it goes.
enum class Gain { Card, Relic, Potion, BossSkill };

/// A copy of a picture flies to where the hero keeps such things. `arrived` runs then; without a form over which it can
/// fly, it runs at once. It always runs, and once.
void FlyToOwner(Gain gain, engine::Object& picture, std::function<void()> arrived = nullptr);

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
    engine::Object& GetCharacterUITrans(game::CampType campType) const;
    engine::Object& GetPhantomUITrans(game::CampType campType) const;

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

private:
    void Listen(Listening to);

    void OnGoldChange(const engine::Value& sender);
    void OnDiamondChange(const engine::Value& sender);
    void OnRoleHpChange(const engine::Value& sender);
    void OnRoleMaxHpChange(const engine::Value& sender);
    void OnRoleRatioChange(const engine::Value& sender);
    bool OnFlyCardToOwner(const engine::Value& sender) { return Fly(Gain::Card, sender); }
    bool OnFlyRemainsToOwner(const engine::Value& sender) { return Fly(Gain::Relic, sender); }
    bool OnFlyPotionToOwner(const engine::Value& sender) { return Fly(Gain::Potion, sender); }
    bool OnFlyBossSkillToOwner(const engine::Value& sender) { return Fly(Gain::BossSkill, sender); }
    engine::Task<> OnSkillTrigger(const engine::Value& sender, std::shared_ptr<game::TriggerEventArgs> args);

    void Stream(const char* effect, int changeType, int amount) const;
    void ShowCost(config::ResourceType resource, int lost);
    bool Fly(Gain gain, const engine::Value& sender);
    void Land(int flight);

    struct Flight {
        Element copy;
        std::function<void()> arrived;
    };
    std::map<int, Flight> m_Flights;
    int m_LastFlight = 0;
    engine::Tween m_Tween_HitEffect;
};

}  // namespace battle
