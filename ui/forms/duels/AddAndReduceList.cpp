#include "ui/forms/duels/AddAndReduceList.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/lists/SpawnChildren.h"

namespace forms {

using engine::Tween;

static const engine::Part<AddOrReduceItem> KnownItem("AddOrReduceItem", [](auto& part) {
    part("m_EmptyImage", &AddOrReduceItem::m_EmptyImage)("m_AddImage", &AddOrReduceItem::m_AddImage);
});
static const engine::Part<AddAndReduceList> Known("AddAndReduceList", [](auto& part) {
    using List = AddAndReduceList;
    part("Item", &List::Item)("EmptySprite", &List::EmptySprite)("AddSprite", &List::AddSprite);
    part("ItemSize", &List::ItemSize);
});

void AddOrReduceItem::Add(int delay) {
    m_AddImage->Owner().SetScale({});
    const engine::Scope::Use inside(WhileAwake());
    Detach(Play(delay, true));
}

void AddOrReduceItem::Reduce(int delay) {
    const engine::Scope::Use inside(WhileAwake());
    Detach(Play(delay, false));
}

engine::Task<> AddOrReduceItem::Play(int delay, bool isAdd) {
    constexpr float Large = 2.5f, ComesIn = 0.8f, GoesIn = 0.5f;
    co_await engine::Delay(delay);
    engine::Object& fill = m_AddImage->Owner();
    if (isAdd) {
        fill.SetScale({Large, Large, Large});
        Tween::Scale(fill, 1, ComesIn).Ease(engine::Ease::InBack);
    } else {
        Tween::Scale(fill, 0, GoesIn);
    }
}

void AddAndReduceList::SetAnimation(int totalCount, int start, int end, int delay) {
    m_Filled = std::max(start, end);
    toolkit::SpawnChildren(Owner(), *Item, totalCount, [&](int index, engine::Object& place) {
        auto& item = *place.Get<AddOrReduceItem>();
        item.m_EmptyImage->Show(EmptySprite);
        item.m_AddImage->Show(AddSprite);
        engine::RectTransform::On(place).SetSize(ItemSize);
        engine::Object& fill = item.m_AddImage->Owner();
        Tween::KillAll(fill);
        fill.SetScale({1, 1, 1});
        fill.SetActive(index < m_Filled);
        if (index >= start && index < end) item.Add(delay);
        if (index >= end && index < start) item.Reduce(delay);
    });
}

std::vector<engine::Object*> AddAndReduceList::GetShowingItems(engine::Object& parent) const {
    std::vector<engine::Object*> copies;
    for (int i = 0; i < m_Filled; ++i) {
        engine::Object& copy = Item->Make(&parent);
        auto& item = *copy.Get<AddOrReduceItem>();
        item.m_EmptyImage->Owner().SetActive(false);
        item.m_AddImage->Show(AddSprite);
        engine::RectTransform::On(copy).SetSize(ItemSize);
        copy.SetWorldPosition(Owner().Children()[static_cast<std::size_t>(i)]->WorldPosition());
        copies.push_back(&copy);
    }
    return copies;
}

}  // namespace forms
