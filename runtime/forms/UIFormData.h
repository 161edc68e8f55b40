#pragma once

#include <functional>
#include <memory>

#include "engine/core/Value.h"
#include "runtime/constants/ConstantUI.h"

namespace runtime {

/// What every form of the game is opened with.
class UIFormData : public engine::Shared {
public:
    /// Only to have it loaded when it is needed: the form skips what it does for the player.
    bool IsPreloadOpen = false;
    /// What the form wants to know.
    engine::Value UserData;
    /// At every close, after the form's sub-forms are closed.
    std::function<void()> OnFormCloseAction;
    /// Set by whoever opens it.
    runtime::EUIFormId EUIFormId{};

    explicit UIFormData(const engine::Value& userData = {}, bool isPreloadOpen = false,
                        std::function<void()> onFormCloseAction = nullptr)
        : IsPreloadOpen(isPreloadOpen), UserData(userData), OnFormCloseAction(std::move(onFormCloseAction)) {}
};
using UIFormDataPtr = std::shared_ptr<UIFormData>;

/// `OpenUI(EUIFormId::UIHelpForm, FormData("30012"))`
UIFormDataPtr FormData(const engine::Value& userData, std::function<void()> onFormCloseAction = nullptr);

}  // namespace runtime
