#include "game/flow/forms/PlotDialogue.h"

#include "runtime/forms/UIExtension.h"

namespace game {

using engine::Ref;
using engine::Task;
using runtime::EUIFormId;
using runtime::UIExtension;

Task<Ref<PlotDialogue>> PlotDialogue::Open(DialogueData data) {
    co_await engine::Until([] {
        return UIExtension::GetUI(EUIFormId::UIDialogueForm) ||
               !UIExtension::IsOpenOrLoading(EUIFormId::UIDialogueForm);
    });
    if (const Ref<PlotDialogue> open(UIExtension::GetUI<PlotDialogue>(EUIFormId::UIDialogueForm)); open) {
        open->Refresh(data.EventId);
        co_return open;
    }
    const runtime::UIFormDataPtr payload = runtime::FormData(std::make_shared<DialogueData>(data));
    co_return co_await UIExtension::OpenUIAsync<PlotDialogue>(EUIFormId::UIDialogueForm, payload);
}

Task<bool> PlotDialogue::Play(DialogueData data) {
    const Ref<PlotDialogue> dialogue = co_await Open(data);
    // Who gives up still reads the last word: it stays until he closes it.
    std::function<bool()> isOver = [dialogue] {
        return !dialogue || (dialogue->DialogIsOver && !(dialogue->isGiveUp && dialogue->Available()));
    };
    co_await engine::Until(std::move(isOver));
    co_return dialogue && dialogue->isGiveUp;
}

}  // namespace game
