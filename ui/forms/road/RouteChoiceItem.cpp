#include "ui/forms/road/RouteChoiceItem.h"

#include <algorithm>
#include <iterator>

#include "config/Tables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/MainlineTables.h"
#include "engine/motion/Tween.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/HoverTips.h"
#include "game/util/Util.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/entry/GameEntry.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace forms {

using config::Mainline_Config;
using config::MainlineType;
using engine::Object;
using engine::Ref;
using engine::Tween;
using game::UtilExtensionsSetSprite;
using runtime::GameEntry;
using Status = RouteChoiceItemData::RouteChoiceStatus;

static const engine::Part<RouteChoiceItem> Known("RouteChoiceItem", [](auto& part) {
    using Item = RouteChoiceItem;
    part("m_BottomIconImage", &Item::m_BottomIconImage)("m_TxtTitle", &Item::m_TxtTitle);
    part("m_FlagGo", &Item::m_FlagGo)("m_SelectBorder", &Item::m_SelectBorder);
    part("m_HoverTipTriggerTf", &Item::m_HoverTipTriggerTf)("Figure", &Item::Figure);
});

namespace {

constexpr const char* Sign = "eventhole";

const config::PathMapNode* LookOf(const Mainline_Config& stop) {
    return game::Tables().TbMapNode->GetOrDefault(stop.TypeName);
}

const char* FightIcon(MainlineType type) {
    switch (type) {
        case MainlineType::Monster:
            return "route_icon_putong";
        case MainlineType::JYMonster:
            return "route_icon_jingying";
        case MainlineType::Boss:
            return "route_icon_boss";
        default:
            return nullptr;
    }
}

/// What such stops are like; and of a fight who waits there, with his trick.
toolkit::HoverTipEntries TellOf(const Mainline_Config& stop, const config::PathMapNode& look) {
    const auto& texts = GameEntry::Localization();
    toolkit::HoverTipEntries tip{
        {.Title = texts.GetString(look.NodeNameId), .Content = texts.GetString(look.NodeDescId)}};
    const auto* enemy = stop.IsBattleMainline() ? game::Tables().TbEnemy->GetOrDefault(stop.TypeId) : nullptr;
    if (!enemy || enemy->Skill1 == 0) return tip;
    auto trick = game::Util::HoverEntries(enemy->Skill1, game::Util::HoverType::SKill);
    if (!trick.empty()) trick.front().Title = texts.GetString(enemy->HeroName);
    std::ranges::move(trick, std::back_inserter(tip));
    return tip;
}

/// Whoever waits there, or the sign that floats over all other stops.
std::string ResourceOf(const Mainline_Config& stop) {
    if (!stop.IsBattleMainline()) return Sign;
    const auto* enemy = game::Tables().TbEnemy->GetOrDefault(stop.TypeId);
    return enemy ? enemy->CharImg : "";
}

engine::Task<Ref<Object>> Load(std::string resource, Ref<Object> parent) {
    constexpr float Size = 170, Above = 140, Feet = 42;
    if (resource == Sign) {
        const Ref<Object> sign =
            co_await runtime::ResourceComponentExtension::LoadEffectEntity(GameEntry::Resource(), resource, parent);
        if (sign) sign->SetPosition({0, Above, 0});
        co_return sign;
    }
    const Ref<Object> figure = co_await game::Util::LoadDrovelPrefab(resource, parent, Size);
    figure->SetPosition({0, Feet, 0});
    co_return figure;
}

}  // namespace

void RouteChoiceItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    _data = itemData ? itemData->GetData<RouteChoiceItemData>() : nullptr;
    if (!_data) return;
    CachedRectTransform().SetAnchoredPosition(_data->Pos);
    ShowTitle();
    ShowStatus();
    if (const auto* look = LookOf(*_data->MainlineConfig)) {
        toolkit::HoverTipTrigger::Create(m_HoverTipTriggerTf.Get(),
                                         [stop = _data->MainlineConfig, look] { return TellOf(*stop, *look); });
    }
    const engine::Scope::Use inside(WhileAlive());
    Detach(ShowResource(_data));
}

void RouteChoiceItem::ShowTitle() {
    const Mainline_Config& stop = *_data->MainlineConfig;
    const auto title = [&]() -> int {
        switch (stop.MainlineType) {
            case MainlineType::Monster:
                return 20080;
            case MainlineType::JYMonster:
                return 20081;
            case MainlineType::Boss:
                return 20082;
            case MainlineType::Shop:
                return 20084;
            case MainlineType::WorkShop:
                return 31081;
            default:
                return LookOf(stop) ? LookOf(stop)->NodeNameId : 0;
        }
    }();
    m_TxtTitle->SetText(title ? GameEntry::Localization().GetString(title) : "");
    const char* icon = FightIcon(stop.MainlineType);
    m_BottomIconImage->Owner().SetActive(icon);
    if (icon) UtilExtensionsSetSprite::SetSpriteByPrefix(*m_BottomIconImage, icon);
}

void RouteChoiceItem::ShowStatus() {
    const bool isOnTheWay = game::Way().HasSelectedMainline();
    m_FlagGo->SetActive(_data->Status == Status::Passed);
    m_SelectBorder->SetActive(isOnTheWay && _data->Status == Status::Select);
    Tween::KillAll(m_SelectBorder);
    m_SelectBorder->SetScale({1, 1, 1});
    if (m_SelectBorder->IsActive()) Tween::Scale(m_SelectBorder, 1.1f, 0.2f).Yoyo();
}

engine::Task<> RouteChoiceItem::ShowResource(std::shared_ptr<RouteChoiceItemData> data) {
    const Mainline_Config& stop = *data->MainlineConfig;
    const std::string resource = ResourceOf(stop);
    if (_entity) _entity->SetActive(false);
    _entity = _resourceNameToEntity[resource];
    if (!_entity) {
        const Ref<Object> loaded = co_await Load(resource, Figure);
        if (!loaded) co_return;
        if (_data != data) {
            loaded->Destroy();  // it shows another stop by now
            co_return;
        }
        _entity = _resourceNameToEntity[resource] = loaded;
    }
    const auto* look = LookOf(stop);
    const Object* icon = resource == Sign ? _entity->Find("blackhole/pos/eventicon") : nullptr;
    if (icon && look) UtilExtensionsSetSprite::SetSpriteByPrefix(*icon->Get<engine::Picture>(), look->Icon);
    _entity->SetActive(true);
}

engine::Task<> RouteChoiceItem::PlayFlagAnimation(float delay) {
    constexpr float Height = 5;
    const engine::Vector3 place = m_FlagGo->Position();
    m_FlagGo->SetPosition({place.x, place.y + Height, place.z});
    const Tween down = Tween::Move(m_FlagGo, place, 0.2f).Delay(delay);
    co_await down;
}

}  // namespace forms
