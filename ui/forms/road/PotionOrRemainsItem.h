#pragma once

#include "config/Enums.h"
#include "engine/ui/Label.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// A potion or a relic with its name and its tip, or the back of a card: `game::PotionOrRemainsData`.
class PotionOrRemainsItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Object> cardGo, potionOrRemainsGo;
    engine::Ref<engine::Picture> icon;
    engine::Ref<engine::Label> itemName, itemType;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;

    template <class T>
    static void Describe(engine::Part<T>& part) {
        part("cardGo", &T::cardGo)("potionOrRemainsGo", &T::potionOrRemainsGo);
        part("icon", &T::icon)("itemName", &T::itemName)("itemType", &T::itemType);
    }

protected:
    /// By its row. One that there isn't leaves only its kind.
    void ShowView(int dataId, config::ItemType type);

private:
    template <class Row>
    void Show(const Row& row, const std::string& picture);
};

}  // namespace forms
