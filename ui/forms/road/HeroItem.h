#pragma once

#include "config/rows/HeroRows.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/forms/road/HeroShow.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// What a `HeroItem` shows.
struct HeroItemData : engine::Shared {
    int HeroId;
    const config::IHeroConfig* HeroDataConfig;
    bool IsUnLocked;

    explicit HeroItemData(int heroId);
};

/// A hero on a small stage. Who can't be played yet is only an outline, and says how to win him.
class HeroItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> HeroIcon, HeroBg;
    engine::Ref<engine::Label> HeroName, m_TxtLevel;
    engine::Ref<engine::CanvasGroup> Selected;
    engine::Ref<HeroShow> m_EntityPoint;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void Select(bool selected) override;
    void OnPointerEnter(engine::PointerEvent& event) override;

private:
    std::string Name() const;
    engine::Task<> Pose();

    std::shared_ptr<HeroItemData> _data;
    bool _isSelectedSelf = false;
    std::optional<engine::Scope> m_Posing;
};

}  // namespace forms
