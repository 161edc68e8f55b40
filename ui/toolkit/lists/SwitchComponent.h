#pragma once

#include <functional>
#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace toolkit {

/// On or off: a knob that lies on one of two places, with a word for each.
class SwitchComponent : public engine::Component {
public:
    engine::Ref<engine::Button> btnOpen;
    engine::Ref<engine::Label> txtDes;
    engine::Ref<engine::Object> transMove;

    void InitSwitchComponent(bool isOpen, engine::Vector3 openLocalPos, engine::Vector3 closeLocalPos,
                             std::string openDes, std::string closeDes, std::function<void()> callBack = nullptr);
    void OnOpenClick();
    bool IsOpen() const { return _isOpen; }

    void Enabled() override;
    void Disabled() override;

private:
    bool _isOpen = false;
    std::function<void()> _openCallBack, _refresh;
};

}  // namespace toolkit
