/*
 * Flips a two-state switch on each click and redraws it through a closure that
 * `InitSwitchComponent` stores; until that has run, a click changes only the state.
 */
#include "ui/toolkit/lists/SwitchComponent.h"

#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<SwitchComponent> Known("SwitchComponent", [](auto& part) {
    using Switch = SwitchComponent;
    part("btnOpen", &Switch::btnOpen)("txtDes", &Switch::txtDes)("transMove", &Switch::transMove);
});

void SwitchComponent::InitSwitchComponent(bool isOpen, engine::Vector3 openLocalPos, engine::Vector3 closeLocalPos,
                                          std::string openDes, std::string closeDes, std::function<void()> callBack) {
    _isOpen = isOpen;
    _openCallBack = std::move(callBack);
    // Places and words are copied into the closure, while `_isOpen` is read through `this` at each
    // call, so one closure serves both states.
    _refresh = [=, this] {
        transMove->SetPosition(_isOpen ? openLocalPos : closeLocalPos);
        txtDes->SetText(_isOpen ? openDes : closeDes);
    };
    _refresh();
}

void SwitchComponent::OnOpenClick() {
    _isOpen = !_isOpen;
    if (_refresh) _refresh();
    // Comes last, so the callback already finds the new state in `IsOpen`.
    if (_openCallBack) _openCallBack();
}

void SwitchComponent::Enabled() {
    btnOpen->Clicked.Add(engine::On<&SwitchComponent::OnOpenClick>(this));
}

void SwitchComponent::Disabled() {
    if (btnOpen) btnOpen->Clicked.Remove(engine::On<&SwitchComponent::OnOpenClick>(this));
}

}  // namespace toolkit
