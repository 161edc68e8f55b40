#pragma once

#include "boot/events/Listening.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/base/CampType.h"

namespace battle {

/// Both sides' points against their limits, as numbers and as wine in a glass. The enemy's are a question mark as long
/// as one of his cards lies face down. It only shows what the rules have counted, and lets the great glasses behind the
/// heroes grow with it.
class PokerPoint : public engine::Component {
public:
    using Element = engine::Ref<engine::Object>;
    using Text = engine::Ref<engine::Label>;

    /// While the great glasses clash, it counts down to what the winner is ahead.
    void VsPokerPoint(game::CampType side, int diffPoint, float duration);

    // The layout's fields
    Text PlayerPointText, EnemyPointText;
    engine::Ref<engine::Picture> leftProgress, rightProgress;
    Element playerSpilled, enemySpilled, leftProgressTip, rightProgressTip, PointProgress;
    Element playerMaxPointUp, playerMaxPointDown, enemyMaxPointUp, enemyMaxPointDown;
    /// Words float up from here.
    Element PlayerTransform, EnemyTransform, Between;

    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    /// A side's part of it.
    struct Glass {
        Text text;
        engine::Ref<engine::Picture> wine;
        Element spilled, maxPointUp, maxPointDown, words;
        int lastPoint = 0;
        engine::Tween count{}, pour{};
    };

    void Listen(boot::Listening to);
    Glass& Of(game::CampType side) { return side == game::CampType::Enemy ? m_Enemy : m_Player; }
    void RefreshPoint();
    void Show(game::CampType side, int points, int limit);
    void Hide(int limit);
    static void Count(Glass& glass, int from, int to, int limit, float seconds);
    static void Pour(Glass& glass, float to, float seconds);
    void HideProgress();
    void OnRoundEnd();
    void OnMaxPointChange(const engine::Value& sender);
    void OnDrawBoom();
    void OnBattleBoom(const engine::Value& sender);
    engine::Task<> Refresh(game::CampType side);
    engine::Task<> SayTied(float after);
    static engine::Task<> Mark(Element mark);
    static engine::Task<> Burst();

    Glass m_Player, m_Enemy;
};

/// In a duel against another player's run, who that is; once, when it begins.
class PvpMathTips : public engine::Component {
public:
    engine::Ref<engine::Object> Content;
    float showTime = 2.4f;

    void Init();

private:
    engine::Task<> Show();
};

}  // namespace battle
