#pragma once

#include <functional>
#include <string>

#include "engine/core/Application.h"
#include "engine/core/Reference.h"

namespace boot {

/// What a dialog says and does. Callbacks get `UserData`.
class DialogParams : public engine::Reference {
public:
    using Callback = std::function<void(const engine::Value& userData)>;

    bool IsShowConfirmBtn = true, IsShowCancelBtn = true;
    // No dialog shows costs
    bool isShowCotItem = false;
    int CostItemCount = 0;
    std::string CostItemIcon;
    bool ShowCloseBtn = false, SureNoCanCloseView = false;
    /// A click beside the dialog closes it.
    bool BgCanCloseView = false;
    std::string Title, Message, ConfirmText;
    Callback OnClickConfirm;
    std::string CancelText;
    Callback OnClickCancel, OnClickBackground, OnClickClose;
    engine::Value UserData;

    /// Calls one of the callbacks, if it is set. What it starts doesn't end with the dialog.
    void Run(Callback DialogParams::*callback) const {
        const Callback action = this->*callback;
        const engine::Scope::Use outside(engine::Application::The().Program());
        if (action) action(UserData);
    }

    /// The buttons and the costs stay as they are.
    void Clear() override {
        ShowCloseBtn = SureNoCanCloseView = BgCanCloseView = false;
        for (std::string* text : {&Title, &Message, &ConfirmText, &CancelText}) text->clear();
        for (Callback* callback : {&OnClickConfirm, &OnClickCancel, &OnClickBackground, &OnClickClose}) {
            *callback = nullptr;
        }
        UserData = "";
    }
};

}  // namespace boot
