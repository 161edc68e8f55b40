#pragma once

#include <memory>

#include "engine/core/Value.h"
#include "engine/ui/Selectable.h"

namespace toolkit {

/// A value as T: an empty one when nothing was set, an `Error` when it is something else.
template <class T>
auto ReadValue(const engine::Value& value) -> decltype(value.As<T>()) {
    if (value.IsNone()) return {};
    return value.As<T>();
}

/// What all lists are to their items.
class ItemHolder : public engine::Component {
public:
    /// Items are put below it; the list's own object, or the content of its scroll view, when there is none.
    engine::Ref<engine::Object> ContentParent;
    /// Makes its items anew each time it appears.
    bool IsDestroyItemOnDisable = false;

    engine::Object& Parent() const;
};

/// What all entries of lists have in common, whatever they show.
class ItemBase : public engine::Component {
public:
    /// Seconds in which the list scrolls to it.
    float smoothTime = 0.2f;

    /// Once, when it first appears: labels that hold the number of a text show that text.
    void Created() override;
    /// Moves the list around it so that it is seen.
    void ScrollToSelected();
    template <class E>
    auto GetExtData() const {
        return ReadValue<E>(extraData);
    }

protected:
    engine::Value extraData;
};

/// An entry of an `ItemList` that shows records of type T.
template <class T>
class Item : public ItemBase {
public:
    /// Its record hasn't come yet, so it may still show another one. Clicks do nothing.
    bool isWaiting = false;

    virtual std::shared_ptr<T> GetData() const = 0;
    /// Shows a record. The list calls the first one.
    void BindData(int currentIndex, std::shared_ptr<T> itemData, engine::Value extra) {
        extraData = std::move(extra);
        BindData(currentIndex, std::move(itemData));
    }
    virtual void BindData(int currentIndex, std::shared_ptr<T> itemData) = 0;
    /// There is nothing to show at this place.
    virtual void Reset(int currentIndex) = 0;
    virtual void Select(bool selected) = 0;
    /// A click on it selects the item; null: none does.
    virtual engine::Button* GetClickButton() = 0;
};

}  // namespace toolkit
