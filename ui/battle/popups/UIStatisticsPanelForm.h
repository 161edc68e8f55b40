#pragma once

#include <array>

#include "boot/events/Listening.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Slider.h"
#include "game/duel/CombatStatisticsManager.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace battle {

/// How many cards of one point the deck has.
class StatisticsPointItem : public engine::Component {
public:
    engine::Ref<engine::Label> TxtName, TxtCount;
    engine::Ref<engine::Slider> Slider;

    void Show(int count, int most);
};

/// A card, and how much damage or how many kills it has to its name.
class StatisticsDamageAndKillItem : public engine::Component {
public:
    engine::Ref<engine::Label> TxtCount;
    engine::Ref<engine::Slider> Slider;
    engine::Ref<engine::Picture> Icon;

    /// Null for a place that nobody has taken.
    void Show(const game::Poker* card, int value, int most);
};

/// A small board with figures, which the player can drag about while he plays on: how many cards of each point his deck
/// has, and which five of them have done the most damage, and killed the most, in this duel.
///
/// It is opened with a bool: only the points.
class UIStatisticsPanelForm : public runtime::UIFixBaseForm, public engine::DragHandler {
public:
    using Element = engine::Ref<engine::Object>;

    Element m_Trans_Main, m_Trans_PointContainer, m_Trans_DamageContainer, m_Trans_KillContainer;
    Element m_Trans_TopPoint, m_Trans_BottomPoint;
    engine::Ref<engine::Button> m_Btn_Close, BtnPoint, BtnDamage, BtnKill;

    /// The deck has changed. Nothing happens while it isn't open.
    static void RefreshStatisticsPanel();

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
    void OnDepthChanged(int uiGroupDepth, int depthInUIGroup) override;
    void OnDrag(engine::PointerEvent& event) override;

private:
    enum Page { Points, Damage, Kills };

    void Listen(boot::Listening to);
    void Select(Page page);
    void Refresh();
    void ShowPoint();
    void ShowCards(engine::Object& container, const game::CombatStatisticsManager::Statistics& best);
    void OnCombatStatistics();
    void KeepOnScreen();

    std::array<Element, 3> m_Pages;
    std::array<engine::Ref<engine::Button>, 3> m_Tabs;
    Page _currentIndex = Points;
};

}  // namespace battle
