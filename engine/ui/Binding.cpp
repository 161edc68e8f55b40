#include <algorithm>

#include <fmt/format.h>

#include "engine/core/Error.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LoopView.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

namespace engine {

namespace {

template <class T>
ControlKind Kind(const std::string& prefix, const std::string& name) {
    return {prefix, name, [](Object& object) -> Tracked* { return object.Get<T>(); }};
}

ControlKind Later(const std::string& prefix, const std::string& name) {
    return {prefix, name, [](Object&) -> Tracked* { return nullptr; }};
}

std::vector<ControlKind>& Kinds() {
    // Sprite animations are the game's own and registered there.
    static std::vector<ControlKind> kinds{
        {"Trans", "object", [](Object& object) -> Tracked* { return &object; }},
        Kind<ClipPlayer>("OldAnim", "clip player"),
        Kind<Animator>("NewAnim", "animator"),
        Kind<RectTransform>("Rect", "rectangle"),
        Kind<Canvas>("Canvas", "canvas"),
        Kind<CanvasGroup>("Group", "group"),
        Kind<VerticalGroup>("VGroup", "column"),
        Kind<HorizontalGroup>("HGroup", "row"),
        Kind<GridGroup>("GGroup", "grid"),
        Kind<ToggleGroup>("TGroup", "toggle group"),
        Kind<Button>("Btn", "button"),
        Kind<Picture>("Img", "image"),
        Kind<RawPicture>("RImg", "raw image"),
        Kind<Label>("Txt", "text"),
        Kind<RichLabel>("TxtM", "rich text"),
        Kind<InputField>("Input", "input field"),
        Kind<Slider>("Slider", "slider"),
        Kind<PictureMask>("Mask", "picture mask"),
        Kind<RectMask>("Mask2D", "rectangular mask"),
        Kind<Toggle>("Tog", "toggle"),
        Kind<Scrollbar>("Sbar", "scrollbar"),
        Kind<ScrollView>("SRect", "scroll view"),
        Kind<Dropdown>("Drop", "drop-down"),
        Later("USpriteAni", "sprite animation"),
        Kind<LoopGrid>("VGridV", "recycling grid"),
        Kind<LoopGrid>("HGridV", "recycling grid"),
        Kind<LoopList>("VListV", "recycling list"),
        Kind<LoopList>("HListV", "recycling list"),
        // Two that forms write out in full
        Kind<Picture>("IMG", "image"),
        Kind<Dropdown>("Dropdown", "drop-down"),
    };
    return kinds;
}

std::function<BindList&(Object&)>& ListMaker() {
    static std::function<BindList&(Object&)> maker = [](Object& object) -> BindList& { return object.Add<BindList>(); };
    return maker;
}

/// "Btn_Img_Close" has the prefixes Btn and Img and ends with Close.
bool Answers(const std::string& object, const std::string& prefix, const std::string& rest) {
    if (object == prefix + "_" + rest) return true;
    if (object.size() <= rest.size() + 1 || !object.ends_with("_" + rest)) return false;
    const std::string front = "_" + object.substr(0, object.size() - rest.size());
    return front.find("_" + prefix + "_") != std::string::npos;
}

}  // namespace

const std::vector<ControlKind>& ControlKind::All() {
    return Kinds();
}

const ControlKind* ControlKind::Find(const std::string& prefix) {
    const auto found = std::ranges::find(Kinds(), prefix, &ControlKind::prefix);
    return found == Kinds().end() ? nullptr : &*found;
}

void ControlKind::Add(ControlKind kind) {
    const auto found = std::ranges::find(Kinds(), kind.prefix, &ControlKind::prefix);
    if (found == Kinds().end()) {
        Kinds().push_back(std::move(kind));
    } else {
        *found = std::move(kind);
    }
}

void BindList::SetMaker(std::function<BindList&(engine::Object&)> maker) {
    ListMaker() = std::move(maker);
}

BindList& BindList::On(engine::Object& form) {
    BindList* list = form.Get<BindList>();
    return list ? *list : ListMaker()(form);
}

std::vector<Ref<Tracked>> BindControls(Object& form, const std::vector<std::string>& names) {
    std::vector<Object*> named;
    form.Visit([&](Object& object) {
        if (object.Name().find('_') != std::string::npos) named.push_back(&object);
    });
    std::vector<Ref<Tracked>> bound;
    for (std::string name : names) {
        const bool optional = name.ends_with('?');
        if (optional) name.pop_back();
        const std::size_t dash = name.find('_');
        const std::string prefix = name.substr(0, dash);
        const ControlKind* kind = ControlKind::Find(prefix);
        if (dash == std::string::npos || !kind) {
            throw Error(fmt::format("{}: the prefix of \"{}\" is no kind of control", Layouts::OriginOf(form), name));
        }
        const std::string rest = name.substr(dash + 1);
        const auto at = std::ranges::find_if(named, [&](Object* one) { return Answers(one->Name(), prefix, rest); });
        if (at == named.end()) {
            if (!optional) {
                throw Error(fmt::format("{}: {} has no control \"{}\"", Layouts::OriginOf(form), form.Name(), name));
            }
            bound.emplace_back();
            continue;
        }
        Tracked* control = kind->find(**at);
        if (!control) {
            throw Error(fmt::format("{}: \"{}\" is no {}", Layouts::OriginOf(**at), name, kind->name));
        }
        bound.emplace_back(control);
    }
    return bound;
}

}  // namespace engine
