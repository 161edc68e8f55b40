/*
 * Fills a container with visible items, one for each index, out of copies of one template.
 * `Excute` hides every item, then `ShowItem` takes the child at each index, or makes a copy when
 * there is none, and hands it to the caller's function. The container's children are the only
 * record of what exists: `Items` reads them afresh on each call and refills
 * `_ignoreLayoutTransforms` on the way. The other methods measure the template or look for places
 * among those same children.
 */
#include "ui/toolkit/lists/ItemGenerator.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/ui/Parts.h"

namespace toolkit {

using engine::GridGroup;
using engine::Object;
using engine::RectTransform;
using engine::Ref;
using engine::Task;
using engine::Vector2;
using engine::Vector3;

static const engine::Part<ItemGenerator> Known("ItemGenerator", [](auto& part) {
    part("itemPrefab", &ItemGenerator::itemPrefab)("parentTransform", &ItemGenerator::parentTransform);
});

// Besides returning the items, hidden ones included, this sorts the children that the layout
// ignores into `_ignoreLayoutTransforms`, so a call can matter even when its result is dropped.
std::vector<Object*> ItemGenerator::Items() {
    std::vector<Object*> items;
    _ignoreLayoutTransforms.clear();
    for (const auto& child : parentTransform->Children()) {
        const auto* element = child->Get<engine::LayoutElement>();
        if (element && element->ignored) {
            _ignoreLayoutTransforms.emplace_back(child.get());
        } else {
            items.push_back(child.get());
        }
    }
    return items;
}

int ItemGenerator::childCount() {
    return static_cast<int>(Items().size());
}

Task<> ItemGenerator::Excute(Setup setupItemFunc, int itemCount) {
    _itemCount = itemCount;
    for (Object* item : Items()) item->SetActive(false);
    std::vector<Task<>> flows;
    for (int i = 0; i < itemCount; ++i) flows.push_back(ShowItem(setupItemFunc, i));
    // The component or its container may be destroyed while the set-ups run, so both are checked
    // before they are touched again.
    const Ref<ItemGenerator> alive(this);
    co_await engine::AllEnd(std::move(flows));
    if (!alive || !parentTransform) co_return;
    // Called only to refill the list of ornaments, as the children may have changed during the
    // wait.
    Items();
    for (const auto& ornament : _ignoreLayoutTransforms) {
        // Each ornament goes to the very end in turn, which puts them all behind the new copies
        // and keeps their own order.
        ornament->SetSiblingIndex(static_cast<int>(parentTransform->Children().size()) - 1);
    }
}

Task<> ItemGenerator::ShowItem(Setup setup, int index) {
    const auto items = Items();
    // The children are counted anew for each index, because a copy made for one index is an item
    // for the next. With 2 items and a count of 4, indices 0 and 1 reuse, and 2 and 3 each make
    // one.
    const Ref<Object> item =
        index < static_cast<int>(items.size()) ? items[index] : &itemPrefab->Make(parentTransform.Get());
    item->SetActive(true);
    if (setup) {
        co_await setup(item, index);
    } else {
        item->SetName(fmt::format("Item_{}", index));
    }
    co_await engine::NextFrame();
}

// Measured on a short-lived copy the first time and then remembered, so a template that is set
// later doesn't change the answer.
Vector2 ItemGenerator::ItemPrefabSize() {
    if (_itemPrefabSize == Vector2{}) {
        Object& sample = itemPrefab->Make(parentTransform.Get());
        _itemPrefabSize = RectTransform::On(sample).OwnSize();
        sample.Destroy();
    }
    return _itemPrefabSize;
}

Vector3 ItemGenerator::GetScale(Object& compareTf) {
    const Vector2 own = ItemPrefabSize(), other = RectTransform::On(compareTf).Size();
    // The smaller ratio wins, so that both sides fit: a template of 100 by 200 in an element of 50
    // by 50 gives 0.25.
    const float scale = std::min(other.x / own.x, other.y / own.y);
    return {scale, scale, scale};
}

Vector3 ItemGenerator::GetLocalPosInParent(const Object& pointTf) const {
    return parentTransform->World().Inverse().Point(pointTf.WorldPosition());
}

Vector3 ItemGenerator::GetItemPrefabSize() const {
    const auto* grid = Owner().Get<GridGroup>();
    return grid ? Vector3{grid->cell.x, grid->cell.y, 0} : Vector3{};
}

Vector2 ItemGenerator::GetGridFirstUnVisibleItemPos() {
    const auto* grid = Owner().Get<GridGroup>();
    const auto items = Items();
    if (!grid || items.empty()) return {};
    const float room = RectTransform::On(*parentTransform).Width() - grid->padding.left - grid->padding.right;
    const float width = grid->cell.x + grid->spacing.x;
    const int columns = width > 0 ? static_cast<int>(room / width) : 0;
    const int rows = columns > 0 ? _itemCount / columns : 0;
    const float step = width / 100;
    const bool isOneRow = grid->rows == 1;  // it is as wide as its items, and never full
    // With 4 columns, 8 items fill 2 rows exactly, so the next place is below the first item; with
    // 9 it is beside the last visible one.
    if (_itemCount == 0 || (!isOneRow && _itemCount == rows * columns)) {
        const Vector3 first = items.front()->WorldPosition();
        return {first.x, first.y - step * static_cast<float>(rows)};
    }
    const Object* last = GetLastVisibleItem();
    if (!last) return {};
    return {last->WorldPosition().x + step, last->WorldPosition().y};
}

Object* ItemGenerator::GetLastVisibleItem() {
    const auto items = Items();
    const auto last = std::find_if(items.rbegin(), items.rend(), [](Object* item) { return item->IsActive(); });
    return last == items.rend() ? nullptr : *last;
}

}  // namespace toolkit
