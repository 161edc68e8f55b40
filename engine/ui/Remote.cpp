#include "engine/ui/Remote.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/data/Text.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Ui.h"

namespace engine {

namespace {

struct Step {
    std::string name;
    int number = 0;  // 0: the one drawn last
};

std::vector<Step> StepsOf(const std::string& path) {
    std::vector<Step> steps;
    for (std::size_t at = 0; at <= path.size();) {
        const std::size_t end = std::min(path.find('/', at), path.size());
        Step step{path.substr(at, end - at)};
        if (const std::size_t mark = step.name.find('#'); mark != std::string::npos) {
            step.number = ReadNumber<int>(step.name.substr(mark + 1)).value_or(0);
            step.name.resize(mark);
        }
        steps.push_back(std::move(step));
        at = end + 1;
    }
    return steps;
}

/// All that answer to the path, in the order of the tree.
void Collect(Object& from, const std::vector<Step>& steps, std::size_t step, std::vector<Object*>& found) {
    std::vector<Object*> here;
    const auto search = [&](auto& self, Object& object) -> void {
        for (const auto& child : object.Children()) {
            if (!child->IsActive()) continue;
            if (child->Name() == steps[step].name) here.push_back(child.get());
            self(self, *child);
        }
    };
    search(search, from);
    if (steps[step].number > 0) {
        if (steps[step].number > static_cast<int>(here.size())) return;
        here = {here[steps[step].number - 1]};
    }
    for (Object* object : here) {
        if (step + 1 == steps.size()) {
            found.push_back(object);
        } else {
            Collect(*object, steps, step + 1, found);
        }
    }
}

int OrderOf(const Object& object) {
    const Canvas* canvas = object.GetInParents<Canvas>();
    return canvas ? canvas->DrawnOrder() : 0;
}

std::string Says(Object& object) {
    if (auto* field = object.Get<InputField>()) return field->password ? std::string("***") : field->Text();
    if (auto* dropdown = object.Get<Dropdown>()) return dropdown->caption ? dropdown->caption->Text() : std::string();
    if (auto* toggle = object.Get<Toggle>()) return toggle->IsOn() ? "on" : "off";
    if (auto* slider = object.Get<Slider>()) return fmt::format("{:g}", slider->Value());
    if (auto* label = object.GetInChildren<Label>()) return label->Text();
    if (auto* picture = object.Get<Picture>()) return picture->Key();
    return {};
}

}  // namespace

Object* Remote::Find(const std::string& path) {
    const auto steps = StepsOf(path);
    std::vector<Object*> found;
    for (Canvas* canvas : Get<Ui>().Canvases()) {
        if (canvas->Outer()) continue;
        Object& top = canvas->Owner();
        if (steps.size() == 1 && top.Name() == steps[0].name) found.push_back(&top);
        Collect(top, steps, 0, found);
    }
    Object* best = nullptr;
    for (Object* one : found) {
        if (!best || OrderOf(*one) >= OrderOf(*best)) best = one;
    }
    return best;
}

Object& Remote::Need(const std::string& path) {
    Object* found = Find(path);
    if (!found) throw Error("\"" + path + "\" is not on the screen");
    return *found;
}

Vector2 Remote::MiddleOf(Object& element) {
    return Get<Ui>().ToScreen(element, RectTransform::On(element).Local().Centre());
}

Vector2 Remote::PlaceOf(Object& element) {
    const Rect area = RectTransform::On(element).Local();
    for (const Vector2 part : {Vector2{0.5f, 0.5f}, {0.1f, 0.5f}, {0.9f, 0.5f}, {0.5f, 0.1f}, {0.5f, 0.9f}}) {
        const Vector2 place = Get<Ui>().ToScreen(element, area.Min() + part * area.Size());
        const Ui::Hit hit = Get<Ui>().TopAt(place);
        if (hit.graphic && hit.graphic->Owner().IsInside(element)) return place;
    }
    return MiddleOf(element);
}

/// A place of an element, after making sure that the pointer would reach it there.
Vector2 Remote::Touchable(Object& element, const std::string& path) {
    const Vector2 place = PlaceOf(element);
    const Ui::Hit hit = Get<Ui>().TopAt(place);
    if (!hit.graphic) throw Error("\"" + path + "\" takes no pointer, or is outside of the screen");
    // A mere part of a control is touched through the control.
    const bool through = !element.Get<Selectable>() && element.IsInside(hit.graphic->Owner());
    if (!through && !hit.graphic->Owner().IsInside(element)) {
        std::string name;
        for (const Object* at = &hit.graphic->Owner(); at && at->Parent(); at = at->Parent()) {
            name = at->Name() + (name.empty() ? "" : "/") + name;
        }
        throw Error("\"" + path + "\" lies under \"" + name + "\"");
    }
    return place;
}

bool Remote::CanPress(const std::string& path) {
    Object* element = Find(path);
    return element && IsFree(*element);
}

bool Remote::IsFree(Object& element) {
    const auto* control = element.Get<Selectable>();
    if (control && !control->CanAct()) return false;
    const Ui::Hit hit = Get<Ui>().TopAt(PlaceOf(element));
    return hit.graphic && hit.graphic->Owner().IsInside(element);
}

std::vector<Object*> Remote::Pressable() {
    std::vector<Object*> found;
    for (Canvas* canvas : Get<Ui>().Canvases()) {
        if (canvas->Outer()) continue;
        for (Button* button : canvas->Owner().GetAllInChildren<Button>()) {
            if (IsFree(button->Owner())) found.push_back(&button->Owner());
        }
    }
    return found;
}

void Remote::Press(const std::string& path, PointerButton button) {
    Object& element = Need(path);
    const auto* control = element.Get<Selectable>();
    if (control && !control->CanAct()) throw Error("\"" + path + "\" is barred");
    PressAt(Touchable(element, path), button);
}

void Remote::Press(Object& button) {
    PressAt(PlaceOf(button), PointerButton::Left);
}

void Remote::PressAt(Vector2 place, PointerButton button) {
    Get<Pointers>().HasLooked();
    Input& input = Get<Input>();
    input.MovePointer(place);
    input.PressPointer(place, button);
    input.ReleasePointer(place, button);
}

bool Remote::TryPress(const std::string& path) {
    if (!CanPress(path)) return false;
    Press(path);
    return true;
}

void Remote::Hover(const std::string& path) {
    Get<Input>().MovePointer(PlaceOf(Need(path)));
}

void Remote::Hold(const std::string& path) {
    const Vector2 place = Touchable(Need(path), path);
    Get<Pointers>().HasLooked();
    Get<Input>().MovePointer(place);
    Get<Input>().PressPointer(place);
}

void Remote::Release() {
    Get<Input>().ReleasePointer(Get<Input>().Pointer());
}

void Remote::PressKey(Key key) {
    Get<Input>().PressKey(key);
}

namespace {

Task<> DragOver(Vector2 from, std::function<Vector2()> to) {
    constexpr int frames = 10;
    Input& input = Get<Input>();
    input.MovePointer(from);
    input.PressPointer(from);
    for (int i = 1; i <= frames; ++i) {
        co_await NextFrame();
        input.MovePointer(Lerp(from, to(), static_cast<float>(i) / frames));
    }
    co_await NextFrame();
    input.ReleasePointer(to());
    co_await NextFrame();
}

}  // namespace

Task<> Remote::Drag(std::string from, std::string to) {
    const Vector2 start = Touchable(Need(from), from);
    const Ref<Object> target(&Need(to));
    const Vector2 end = MiddleOf(*target);
    std::function<Vector2()> where = [target, end] { return target ? MiddleOf(*target) : end; };
    co_await DragOver(start, std::move(where));
}

Task<> Remote::Drag(std::string from, Vector2 by) {
    Object& element = Need(from);
    const Vector2 start = Touchable(element, from);
    const Vector2 middle = RectTransform::On(element).Local().Centre();
    const Vector2 end = start + Get<Ui>().ToScreen(element, middle + by) - MiddleOf(element);
    std::function<Vector2()> where = [end] { return end; };
    co_await DragOver(start, std::move(where));
}

Task<> Remote::Type(std::string path, std::string text) {
    Ref<InputField> field(Need(path).Get<InputField>());
    if (!field) throw Error("\"" + path + "\" is no input field");
    Press(path);
    co_await NextFrame();
    co_await NextFrame();
    if (!field) co_return;
    field->SelectAll();
    Get<Input>().Type(std::move(text));
    co_await NextFrame();
    co_await NextFrame();
}

std::string Remote::Read(const std::string& path) {
    return Says(Need(path));
}

std::string Remote::List(const std::string& path) {
    std::string list;
    const auto add = [&](auto& self, Object& object, int depth) -> void {
        if (!object.IsActive()) return;
        const auto* control = object.Get<Selectable>();
        const bool isControl = control || ControlKind::Find(object.Name().substr(0, object.Name().find('_')));
        const bool isNamed = isControl || object.Name().starts_with("UI");
        if (isNamed) {
            list += fmt::format("{:{}}{}", "", depth * 2, object.Name());
            if (const std::string text = Says(object); !text.empty()) list += " = " + text;
            if (control && !control->CanAct()) list += " (barred)";
            list += "\n";
        }
        for (const auto& child : object.Children()) self(self, *child, depth + isNamed);
    };
    if (!path.empty()) {
        add(add, Need(path), 0);
        return list;
    }
    for (Canvas* canvas : Get<Ui>().Canvases()) {
        if (!canvas->Outer()) add(add, canvas->Owner(), 0);
    }
    return list;
}

}  // namespace engine
