#include "boot/util/GetComponentInjection.h"

namespace boot {

using engine::Component;
using engine::Object;

namespace {

void ScriptReference(const GetComponentAttribute& attribute, MarkedField& field, Component& script) {
    if (attribute.ComponentAddress == GetComponentFrom::Self) field.SetFrom(&script.Owner());
    if (attribute.ComponentAddress == GetComponentFrom::SceneObject) field.SetFromScenes();
}

void ObjectReference(const GetComponentAttribute& attribute, MarkedField& field,
                     MonoHolder<Component*, const GetComponentInjection::Scripts&>) {
    if (attribute.ComponentAddress != GetComponentFrom::TargetGameObject) return;
    Object* target = nullptr;
    engine::Application::The().Root().Visit([&](Object& object) {
        if (!target && object.IsActiveInTree() && object.Name() == attribute.TargetName) target = &object;
    });
    field.SetFrom(target);
}

}  // namespace

void GetComponentInjection::InjectScriptReferences() {
    SingleObjectClassifier.push_back(ScriptReference);
    Inject();
}

void GetComponentInjection::InjectGameObjectReferences() {
    MultipleObjectClassifier.push_back(ObjectReference);
    Inject();
}

void GetComponentInjection::Inject() {
    const Scripts scripts = engine::Application::The().Root().GetAllInChildren<Component>();
    for (Component* script : scripts) {
        auto* marked = dynamic_cast<HasMarkedFields*>(script);
        if (!marked) continue;
        for (MarkedField& field : marked->MarkedFields()) {
            for (const auto& rule : SingleObjectClassifier) rule(field.attribute, field, *script);
            for (const auto& rule : MultipleObjectClassifier) rule(field.attribute, field, {script, scripts});
        }
    }
}

}  // namespace boot
