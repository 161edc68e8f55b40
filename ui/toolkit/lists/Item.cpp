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

namespace {

/// Where it begins, as a share of the way that its beginning can have. So the first one shows the beginning of the
/// list, the last one its end, and all between lie whole in the view.
Vector2 PlaceInList(engine::Object& item, const ScrollView& view) {
    const RectTransform &content = *view.content, &own = RectTransform::On(item);
    const auto map = content.Owner().World().Inverse() * item.World();
    const Vector2 low = map.Point(own.Local().Min()).XY();
    Vector2 high = map.Point(own.Local().Max()).XY();
    // Entries of entries: the first ones show the heading above them, too.
    const auto* around = item.Parent() ? item.Parent()->GetInParents<ItemBase>() : nullptr;
    if (around && around->Owner().IsInside(content.Owner())) {
        const auto mapAround = content.Owner().World().Inverse() * around->Owner().World();
        const float top = mapAround.Point(RectTransform::On(around->Owner()).Local().Max()).y;
        if (top - high.y < high.y - low.y) high.y = top;
    }
    const auto* group = content.Owner().Get<engine::LayoutGroup>();
    const engine::Padding padding = group ? group->padding : engine::Padding{};
    const auto share = [](float way, float length) { return std::clamp(way / std::max(length, 1.0f), 0.0f, 1.0f); };
    return {share(low.x - content.Local().x - padding.left,
                  content.Width() - padding.left - padding.right - (high.x - low.x)),
            1 - share(content.Local().Max().y - high.y - padding.top,
                      content.Height() - padding.top - padding.bottom - (high.y - low.y))};
}

}  // namespace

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
    if (!Owner().Get<RectTransform>() || !view->content) {
        boot::Logger::Error("Selected object or content panel is null!");
        return;
    }
    // A list that has just opened is still being laid out: its place is looked for as long as the way lasts.
    const Vector2 from = {view->Place().x, view->VerticalPlace()};
    Tween::Value(view, 0.0f, 1, smoothTime, [view, from, item = engine::Ref<engine::Object>(&Owner())](float part) {
        if (!item || !view->content || !item->IsInside(view->content->Owner())) return;
        const Vector2 to = PlaceInList(*item, *view), now = from + (to - from) * part;
        if (view->horizontal) view->SetHorizontalPlace(now.x);
        if (view->vertical) view->SetVerticalPlace(now.y);
    });
}

}  // namespace toolkit
