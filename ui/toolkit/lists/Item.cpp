#include "ui/toolkit/lists/Item.h"

#include <algorithm>

#include "boot/log/Logger.h"
#include "engine/motion/Tween.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "runtime/entry/GameEntry.h"

namespace toolkit {

using engine::RectTransform;
using engine::ScrollView;
using engine::Tween;
using engine::Vector2;

engine::Object& ItemHolder::Parent() const {
    if (ContentParent) return *ContentParent;
    const auto* view = Owner().Get<ScrollView>();
    return view && view->content ? view->content->Owner() : Owner();
}

void ItemBase::Created() {
    const auto& texts = runtime::GameEntry::Localization();
    for (engine::Label* label : Owner().GetAllInChildren<engine::RichLabel>(true)) {
        const std::string key = label->Text();
        if (!key.empty() && texts.HasRawString(key)) label->Author(key);
    }
}

void ItemBase::ScrollToSelected() {
    const engine::Ref<ScrollView> view = Owner().GetInParents<ScrollView>();
    if (!view) return;
    const auto* own = Owner().Get<RectTransform>();
    if (!own || !view->content) {
        boot::Logger::Error("Selected object or content panel is null!");
        return;
    }
    // Where it begins, as a share of the way that its beginning can have. So the first one shows the beginning of the
    // list, the last one its end, and all between lie whole in the view.
    const RectTransform& content = *view->content;
    const auto map = content.Owner().World().Inverse() * Owner().World();
    const Vector2 low = map.Point(own->Local().Min()).XY();
    Vector2 high = map.Point(own->Local().Max()).XY();
    // Entries of entries: the first ones show the heading above them, too.
    const auto* around = Owner().Parent() ? Owner().Parent()->GetInParents<ItemBase>() : nullptr;
    if (around && around->Owner().IsInside(content.Owner())) {
        const auto mapAround = content.Owner().World().Inverse() * around->Owner().World();
        const float top = mapAround.Point(RectTransform::On(around->Owner()).Local().Max()).y;
        if (top - high.y < high.y - low.y) high.y = top;
    }
    const auto* group = content.Owner().Get<engine::LayoutGroup>();
    const engine::Padding padding = group ? group->padding : engine::Padding{};
    const auto share = [](float way, float length) { return std::clamp(way / std::max(length, 1.0f), 0.0f, 1.0f); };
    const auto scroll = [&](auto read, auto write, float to) {
        Tween::To<float>(
            view, [view, read] { return read(*view); }, [view, write](float x) { write(*view, x); }, to, smoothTime);
    };
    if (view->horizontal) {
        const float way = low.x - content.Local().x;
        const float to = share(way - padding.left, content.Width() - padding.left - padding.right - (high.x - low.x));
        scroll([](const ScrollView& view) { return view.Place().x; },
               [](ScrollView& view, float x) { view.SetHorizontalPlace(x); }, to);
    }
    if (view->vertical) {
        const float way = content.Local().Max().y - high.y;
        const float to =
            1 - share(way - padding.top, content.Height() - padding.top - padding.bottom - (high.y - low.y));
        scroll([](const ScrollView& view) { return view.VerticalPlace(); },
               [](ScrollView& view, float y) { view.SetVerticalPlace(y); }, to);
    }
}

}  // namespace toolkit
