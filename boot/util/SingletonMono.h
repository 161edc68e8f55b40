#pragma once

#include "engine/core/TypeName.h"
#include "engine/scene/Object.h"

namespace boot {

/// Base of a component that exists once: class Door : public SingletonMono<Door>.
template <class T>
class SingletonMono : public engine::Component {
public:
    /// The instance, on a new object of its own if there is none yet.
    static T& Instance() {
        if (!s_Instance) {
            T& made = engine::Object::Create(engine::SimpleNameOf(typeid(T))).template Add<T>();
            s_Instance = &made;
        }
        return *s_Instance;
    }
    /// The instance, or null.
    static T* GetInstance() { return s_Instance.Get(); }
    /// Destroys the instance with its object.
    static void OnClear() {
        if (s_Instance) s_Instance->Owner().Destroy();
        s_Instance = nullptr;
    }

    /// Once, when this component has become the instance.
    virtual void OnInit() {}

    /// The first one made is the instance. A class that overrides this calls it.
    void Created() override {
        if (s_Instance) return;
        s_Instance = static_cast<T*>(this);
        OnInit();
    }

private:
    static inline engine::Ref<T> s_Instance;
};

}  // namespace boot
