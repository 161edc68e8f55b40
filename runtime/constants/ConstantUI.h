#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/TypeName.h"
#include "engine/data/Enum.h"

namespace runtime {

ENUM(EUIFormType, MainForm = 1, SubForm, ComSubForm);

/// The layers of the screen, the lowest first.
ENUM(EUIGroupName, AlwaysBottom, Background, Panel, Dialog, PopUI, Guide, UIEffect);

/// All forms of the game. Each has the name of its class, but for the first.
ENUM(EUIFormId, DialogForm = 1, UITipsForm = 2, UIDialogForm = 3, UIClickForm = 4, UIPokerDemoForm = 5,
     UIBattleForm = 6, UIDomainForm = 7, UIBattleResultForm = 8, UIAwardChooseForm = 9, UIShopForm = 10,
     UIPokerPileForm = 11, UIShowEffectForm = 12, UIAddPokerToDrawForm = 13, UIBattlePokerSelectForm = 14,
     UIBattleAddPokerToDrawForm = 15, UICommonPokerSelectForm = 16, UIGameEventForm = 17, UIGetAwardForm = 18,
     UIDialogueForm = 19, UIDuelForm = 20, UICostTipForm = 21, UIEventGetAwardForm = 22, UIHeroSelectForm = 23,
     UIBossAwardForm = 24, UILevelAnimForm = 25, UIHandbookForm = 26, UIHandbookDetailForm = 27, UISettingForm = 28,
     UIRouteChoiceForm = 29, UIRouteDisplayForm = 30, UIComposeForm = 31, UIGuideForm = 32, UIHelpForm = 33,
     UIPvpSkinSelectForm = 34, UIPvpPokerSelectForm = 35, UIPvpSkillSelectForm = 36, UIPvpBattleResultForm = 37,
     UILoginForm = 38, UIPvpMatchEnemyForm = 39, UIStatisticsPanelForm = 40, UIGameBattleResultForm = 43,
     UIAdviceDetailForm = 44, UIAdviceScreenForm = 45, UIServiceForm = 46, UISelfAntiAddictionLoginForm = 48,
     UITestToolsForm = 49, UITestHandBookForm = 50, UICardRemoveOrComposeForm = 51, UIComposeHelpForm = 52,
     UIDeleteAwardChooseForm = 53, UITransitionSceneSkipForm = 54);

/// How each form is opened.
class ConstantUI {
public:
    // As other code writes them: ConstantUI::EUIFormId::UIShopForm
    using EUIFormType = runtime::EUIFormType;
    using EUIGroupName = runtime::EUIGroupName;
    using EUIFormId = runtime::EUIFormId;

    struct UIFormInfo {
        const EUIFormType FormType;
        const std::string ModuleName;
        const std::string AssetName;
        const EUIGroupName UIGroupName;
        /// Opening it again makes a second one; else the open one comes to the top.
        const bool AllowMultiInstance;
        /// Forms that it covers get no `OnUpdate`.
        const bool PauseCoveredUIForm;
        /// Opened again, it comes once the open one has been answered.
        const bool ComesInTurn = false;
        /// It lies over whatever there is, which waits below it: settings, questions.
        const bool LiesOver = false;
        /// It lies beside another screen. Both are worked together, and it goes when that one's time is over.
        const bool LiesBeside = false;
        /// It has words of its own about what lies below: tips would cover them.
        const bool Explains = false;
    };
    struct UIGroup {
        EUIGroupName Name;
        int Depth;
    };

    static const std::vector<UIGroup> UIGroups;
    static const std::map<EUIFormId, UIFormInfo> uiForms;

    /// Null when there is none.
    static const UIFormInfo* GetUIFormInfo(EUIFormId uiFormId);
    /// By the name of its class. An unknown one is an error in the log.
    static const UIFormInfo* GetUIFormInfo(const std::string& className);
    template <class T>
    static const UIFormInfo* GetUIFormInfo() {
        return GetUIFormInfo(engine::SimpleNameOf(typeid(T)));
    }
};

}  // namespace runtime
