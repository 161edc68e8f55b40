#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"

namespace toolkit {

/// Fills a container with copies of one template, which the caller dresses one by one. Copies are kept, hidden while
/// they aren't needed, and never destroyed. Children that the container's layout ignores are ornaments and stay.
class ItemGenerator : public engine::Component {
public:
    using Setup = std::function<engine::Task<>(engine::Ref<engine::Object> item, int index)>;

    std::shared_ptr<engine::Template> itemPrefab;
    engine::Ref<engine::Object> parentTransform;

    /// Ends when all items are set up. All set-ups start in order within the call. An error of one reaches whoever
    /// awaits this once all have ended.
    engine::Task<> Excute(Setup setupItemFunc, int itemCount);

    /// The items, hidden ones too.
    int childCount();
    engine::Vector2 ItemPrefabSize();
    /// How large the template would have to be to fit into another element.
    engine::Vector3 GetScale(engine::Object& compareTf);
    engine::Vector3 GetLocalPosInParent(const engine::Object& pointTf) const;
    /// The cell of the grid on this object; 0 without one.
    engine::Vector3 GetItemPrefabSize() const;
    /// Where the next item of the grid would appear, in the world.
    engine::Vector2 GetGridFirstUnVisibleItemPos();
    engine::Object* GetLastVisibleItem();

private:
    std::vector<engine::Object*> Items();
    engine::Task<> ShowItem(Setup setup, int index);

    int _itemCount = 10;
    std::vector<engine::Ref<engine::Object>> _ignoreLayoutTransforms;
    engine::Vector2 _itemPrefabSize;
};

}  // namespace toolkit
