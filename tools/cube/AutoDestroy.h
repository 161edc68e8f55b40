#pragma once

#include "engine/motion/ClipRun.h"
#include "engine/scene/Object.h"

namespace cube {

/// Takes its object away, when it is called or when an animation of the object says "DestroySelf".
class AutoDestroy : public engine::Component, public engine::ClipListener {
public:
    void DestroySelf() { Owner().Destroy(); }
    void OnClipEvent(const std::string& name) override {
        if (name == "DestroySelf") DestroySelf();
    }
};

}  // namespace cube
