#pragma once

#include "engine/core/Log.h"
#include "engine/ui/Parts.h"

namespace boot {

/// Sits on the root of each form and hands out its controls by their index. The list is filled when the form is made
/// from its layout, in the order that the form's class declares.
class ComponentAutoBindTool : public engine::BindList {
public:
    /// Null, and a line on the console, when there is no such index or the control there is of another kind.
    template <class T>
    engine::Ref<T> GetBindComponent(int index) const {
        if (index < 0 || index >= static_cast<int>(bound.size())) {
            engine::Log::Print(engine::LogChannel::Error, "索引无效");
            return nullptr;
        }
        engine::Ref<T> control = bound[index].template As<T>();
        if (!control) engine::Log::Print(engine::LogChannel::Error, "类型无效");
        return control;
    }
};

}  // namespace boot
