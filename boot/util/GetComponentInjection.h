#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Application.h"

namespace boot {

/// Where a marked field finds its component.
enum class GetComponentFrom { Self, SceneObject, TargetGameObject };

/// The mark on a field: where to look, and for `TargetGameObject` the name of the object.
struct GetComponentAttribute {
    GetComponentFrom ComponentAddress = GetComponentFrom::Self;
    std::string TargetName;
};

/// A field of a component that wants to be filled by `GetComponentInjection`.
class MarkedField {
public:
    template <class T>
    MarkedField(GetComponentAttribute attribute, engine::Ref<T>& field)
        : attribute(std::move(attribute)),
          SetFrom([&field](engine::Object* object) { field = object ? object->Get<T>() : nullptr; }),
          SetFromScenes([&field] { field = engine::Application::The().Root().GetInChildren<T>(); }) {}

    GetComponentAttribute attribute;
    /// Takes the component of the field's type on that object; none empties the field.
    std::function<void(engine::Object*)> SetFrom;
    /// Takes the first one of the field's type in the loaded scenes.
    std::function<void()> SetFromScenes;
};

/// A component lists its marked fields here:
///     std::vector<MarkedField> MarkedFields() override { return {{{GetComponentFrom::Self}, m_Image}}; }
class HasMarkedFields {
public:
    virtual ~HasMarkedFields() = default;
    virtual std::vector<MarkedField> MarkedFields() = 0;
};

template <class T1, class T2, class T3>
using InjectEvent = std::function<void(T1, T2, T3)>;

template <class T, class J>
struct MonoHolder {
    T t;
    J j;
};

/// Fills the marked fields of all active components in the loaded scenes, by the rules that were added.
class GetComponentInjection {
public:
    using Scripts = std::vector<engine::Component*>;

    static inline std::vector<InjectEvent<const GetComponentAttribute&, MarkedField&, engine::Component&>>
        SingleObjectClassifier;
    static inline std::vector<
        InjectEvent<const GetComponentAttribute&, MarkedField&, MonoHolder<engine::Component*, const Scripts&>>>
        MultipleObjectClassifier;

    /// Adds the rule for `Self` and `SceneObject`, then fills. A rule added twice runs twice.
    static void InjectScriptReferences();
    /// Adds the rule for `TargetGameObject`, then fills.
    static void InjectGameObjectReferences();
    static void Inject();
};

}  // namespace boot
