// The forms in which the player answers what the road asks him.
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "game/flow/forms/DeleteAwardChooseFormData.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "game/flow/forms/UIComposeFormData.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/road/BattleResultFormData.h"
#include "game/road/RoadScreen.h"
#include "game/road/RunResults.h"
#include "runtime/forms/UIExtension.h"
#include "ui/forms/trade/UICommonPokerSelectForm.h"

namespace forms {

using engine::Task;
using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

/// Ends with the answer, or when the form has closed.
template <class Answer = void>
Task<Answer> Open(EUIFormId form, const engine::Value& question, engine::Source<Answer> answer = {}) {
    UIExtension::OpenUI(form, runtime::FormData(question, [answer]() mutable { answer.Complete(); }));
    return answer.Wait();
}

class RoadForms : public game::RoadScreen {
public:
    Task<game::Pokers> Ask(std::shared_ptr<game::CommonPokerSelectFormData> cards) override {
        engine::Source<game::Pokers> answer;
        cards->OnConfirmAction = [answer](const game::Pokers& chosen) mutable { answer.Complete(chosen); };
        return Open(EUIFormId::UICommonPokerSelectForm, cards, answer);
    }
    Task<> Ask(std::shared_ptr<game::DeleteAwardChooseFormData> price) override {
        return Open(EUIFormId::UIDeleteAwardChooseForm, price);
    }
    Task<> Ask(std::shared_ptr<game::AwardChooseFormParams> offer) override {
        return Open(EUIFormId::UIAwardChooseForm, offer, offer->Seen);
    }
    Task<> Ask(std::shared_ptr<game::UIComposeFormData> fusion) override {
        return Open(EUIFormId::UIComposeForm, fusion);
    }
    Task<> Show(std::shared_ptr<game::EventGetAwardFormData> change) override {
        return Open(EUIFormId::UIEventGetAwardForm, change);
    }
    Task<> Show(std::shared_ptr<game::BattleResultFormData> spoils) override {
        return Open(EUIFormId::UIBattleResultForm, spoils, spoils->Seen);
    }
    Task<> Show(std::shared_ptr<game::PvpBattleResultParams> result) override {
        return Open(EUIFormId::UIPvpBattleResultForm, result, result->Seen);
    }
    Task<> Show(std::shared_ptr<game::GameBattleResult> end) override {
        return Open(EUIFormId::UIGameBattleResultForm, end);
    }
    void ShowDeck() override { UICommonPokerSelectForm::RefreshIfOpen(); }
};

const bool Known = [] {
    game::TheRoadScreen() = std::make_unique<RoadForms>();
    return true;
}();

}  // namespace
}  // namespace forms
