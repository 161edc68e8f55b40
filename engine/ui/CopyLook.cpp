#include "engine/ui/CopyLook.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

namespace {

void CopyOne(const Object& from, Object& to) {
    if (const auto* area = from.Get<RectTransform>()) {
        auto& copy = RectTransform::On(to);
        copy.SetAnchors(area->AnchorMin(), area->AnchorMax());
        copy.SetPivot(area->Pivot());
        copy.SetSizeDelta(area->SizeDelta());
    }
    to.SetPosition(from.Position());
    to.SetRotation(from.Rotation());
    to.SetScale(from.Scale());
    for (std::size_t i = 0; i < from.Components().size(); ++i) {
        const Component* component = from.Components()[i].get();
        if (!component->IsEnabled()) continue;
        if (const auto* graphic = dynamic_cast<const Graphic*>(component)) {
            graphic->CopyTo(to);
        } else if (const auto* look = dynamic_cast<const CopyableLook*>(component)) {
            look->CopyTo(to);
        } else if (const auto* group = dynamic_cast<const CanvasGroup*>(component)) {
            auto& copy = to.Add<CanvasGroup>();
            copy.opacity = group->opacity;
            copy.shade = group->shade;
            copy.alone = group->alone;
        } else if (const auto* mask = dynamic_cast<const RectMask*>(component)) {
            to.Add<RectMask>().inset = mask->inset;
        } else if (const auto* picture = dynamic_cast<const PictureMask*>(component)) {
            to.Add<PictureMask>().showsPicture = picture->showsPicture;
        }
    }
    for (const auto& child : from.Children()) {
        if (child->IsActive()) CopyOne(*child, Object::Create(child->Name(), &to));
    }
}

}  // namespace

Object& CopyLook(const Object& original, Object* parent) {
    // It begins beside the original, so that all sizes are those of the original, and moves from there.
    Object& copy = Object::Create(original.Name(), original.Parent());
    CopyOne(original, copy);
    if (auto* group = copy.Get<CanvasGroup>()) {
        group->catchesPointer = false;
    } else {
        copy.Add<CanvasGroup>().catchesPointer = false;
    }
    if (parent != original.Parent()) copy.SetParent(parent, true);
    return copy;
}

}  // namespace engine
