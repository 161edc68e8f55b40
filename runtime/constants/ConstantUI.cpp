#include "runtime/constants/ConstantUI.h"

#include "boot/log/Logger.h"

namespace runtime {

namespace {

constexpr const char* Base = "BaseAssets";
constexpr const char* Business = "BusinessAssets";

enum Flags { Plain = 0, Many = 1, Pauses = 2, InTurn = 4, Over = 8, Beside = 16, Explains = 32 };

struct Row {
    EUIFormId id;
    const char* module;
    EUIGroupName group;
    int flags;
};

std::map<EUIFormId, ConstantUI::UIFormInfo> ReadForms() {
    const Row rows[] = {
        {EUIFormId::DialogForm, Base, EUIGroupName::PopUI, Pauses},
        {EUIFormId::UITipsForm, Base, EUIGroupName::Guide, Many},
        {EUIFormId::UIDialogForm, Base, EUIGroupName::Guide, InTurn | Over},
        {EUIFormId::UIClickForm, Business, EUIGroupName::Guide, Plain},
        {EUIFormId::UIPokerDemoForm, Business, EUIGroupName::Panel, Pauses},
        {EUIFormId::UIBattleForm, Business, EUIGroupName::Panel, Pauses},
        {EUIFormId::UIDomainForm, Business, EUIGroupName::Panel, Pauses},
        {EUIFormId::UIBattleResultForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIAwardChooseForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIShopForm, Business, EUIGroupName::Panel, Pauses},
        {EUIFormId::UIPokerPileForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIShowEffectForm, Business, EUIGroupName::UIEffect, Plain},
        {EUIFormId::UIAddPokerToDrawForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIBattlePokerSelectForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIBattleAddPokerToDrawForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UICommonPokerSelectForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIGameEventForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIGetAwardForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIDialogueForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIDuelForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UICostTipForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIEventGetAwardForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIHeroSelectForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIBossAwardForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UILevelAnimForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIHandbookForm, Business, EUIGroupName::Dialog, Pauses},
        {EUIFormId::UIHandbookDetailForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UISettingForm, Business, EUIGroupName::PopUI, Over},
        {EUIFormId::UIRouteChoiceForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIRouteDisplayForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIComposeForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIGuideForm, Business, EUIGroupName::Guide, Explains},
        {EUIFormId::UIHelpForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIPvpSkinSelectForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIPvpPokerSelectForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIPvpSkillSelectForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIPvpBattleResultForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UILoginForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIPvpMatchEnemyForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIStatisticsPanelForm, Business, EUIGroupName::PopUI, Beside},
        {EUIFormId::UIGameBattleResultForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIAdviceDetailForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIAdviceScreenForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIServiceForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UISelfAntiAddictionLoginForm, Business, EUIGroupName::Panel, Plain},
        {EUIFormId::UITestToolsForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UITestHandBookForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UICardRemoveOrComposeForm, Business, EUIGroupName::Dialog, Plain},
        {EUIFormId::UIComposeHelpForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UIDeleteAwardChooseForm, Business, EUIGroupName::PopUI, Plain},
        {EUIFormId::UITransitionSceneSkipForm, Business, EUIGroupName::UIEffect, Plain},
    };
    std::map<EUIFormId, ConstantUI::UIFormInfo> forms;
    for (const Row& row : rows) {
        // Both dialogs have one layout.
        const std::string asset = engine::NameOf(row.id == EUIFormId::DialogForm ? EUIFormId::UIDialogForm : row.id);
        const auto is = [&row](Flags flag) { return (row.flags & flag) != 0; };
        forms.emplace(row.id, ConstantUI::UIFormInfo{EUIFormType::MainForm, row.module, asset, row.group, is(Many),
                                                     is(Pauses), is(InTurn), is(Over), is(Beside), is(Explains)});
    }
    return forms;
}

}  // namespace

const std::vector<ConstantUI::UIGroup> ConstantUI::UIGroups{
    {EUIGroupName::AlwaysBottom, 1000}, {EUIGroupName::Background, 2000}, {EUIGroupName::Panel, 3000},
    {EUIGroupName::Dialog, 4000},       {EUIGroupName::PopUI, 5000},      {EUIGroupName::Guide, 6000},
    {EUIGroupName::UIEffect, 7000},
};

const std::map<EUIFormId, ConstantUI::UIFormInfo> ConstantUI::uiForms = ReadForms();

const ConstantUI::UIFormInfo* ConstantUI::GetUIFormInfo(EUIFormId uiFormId) {
    const auto found = uiForms.find(uiFormId);
    return found == uiForms.end() ? nullptr : &found->second;
}

const ConstantUI::UIFormInfo* ConstantUI::GetUIFormInfo(const std::string& className) {
    if (const auto id = engine::FindEnum<EUIFormId>(className)) return GetUIFormInfo(*id);
    boot::Logger::Error("There is no form " + className);
    return nullptr;
}

}  // namespace runtime
