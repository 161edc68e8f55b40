#include "bots/Accounts.h"

#include <algorithm>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIForm.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/Trade.h"
#include "runtime/forms/UIExtension.h"
#include "ui/forms/story/UIGameEventForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace tests {

using config::EventType;
using config::ItemType;
using config::ResourceType;
using game::Trade::CutPrice;
using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

constexpr const char* Event = "UIGameEventForm";

std::vector<config::EventSelectionData> ShownOptions(int page) {
    std::vector<config::EventSelectionData> shown;
    for (int i = 1;; ++i) {
        const engine::Object* entry = engine::Remote::Find(fmt::format("{}/EventSelectionItem#{}", Event, i));
        const auto data = entry ? entry->Get<toolkit::CommonItem>()->GetData() : nullptr;
        const auto option = std::dynamic_pointer_cast<forms::EventSelectionItemData>(data);
        if (!option || option->Page != page) return shown;
        shown.push_back(option->EventSelectionData);
    }
}

/// What the next page takes at once, by chance.
int TakenBy(const config::EventSelectionData& option) {
    const auto* next = option.JumpTo > 0 ? game::Tables().TBEvent->GetOrDefault(option.JumpTo) : nullptr;
    return next && (next->EventType == EventType::DeletePotion || next->EventType == EventType::DeleteRemains) ? 1 : 0;
}

}  // namespace

Accounts::Books Accounts::Open() {
    const auto& run = game::Run();
    const auto& hero = *run.BattleRoleData;
    Books now;
    now.stop = run.MainLineData->CurrentMainLineId();
    now.gold = hero.Gold;
    now.diamonds = hero.Diamond;
    now.hp = hero.CurrentHp;
    now.maxHp = hero.MaxHp;
    for (const auto& card : run.PokerDeckData->PlayerPokerLocalizationDatas()) {
        now.things.emplace_back(ItemType::Card, card.PokerId);
        now.cards.push_back(card.PokerLocalizationId);
    }
    for (const int potion : run.PotionData->PotionIds()) {
        if (potion) now.things.emplace_back(ItemType::Potion, potion);
    }
    for (const auto* relic : run.RemainsData->RemainsConfigs()) now.things.emplace_back(ItemType::Remains, relic->Id);
    for (const int skill : run.BossSkillData->Skills) now.things.emplace_back(ItemType::Skill, skill);
    for (const auto& lesson : run.GameBuffData->GameBuffLocalizationDatas) {
        const std::string& who = lesson.BuffObserverUniqueID;
        now.lessons += static_cast<int>(std::ranges::count(now.cards, who.substr(who.rfind('+') + 1)));
    }

    const auto& shop = run.MainLineData->Shop;
    for (std::size_t i = 0; i < shop.Wares.size(); ++i) now.wares.push_back({shop.Wares[i], game::Trade::Price(i)});
    now.cuts = shop.Cuts;
    now.pins = shop.Pins;
    now.newGoods = hero.WholeGameShopRefreshCount;
    for (int cards = 0; cards <= game::Trade::CutsLeft(); ++cards) now.cutPrices.push_back(cards ? CutPrice(cards) : 0);
    now.pinPrice = game::Trade::PinPrice();
    now.newGoodsPrice = game::Trade::RefreshPrice();
    return now;
}

std::vector<std::string> Accounts::Check() {
    const bool isOpen =
        game::Hero().HasRole && !game::Run().IsPvp() &&
        (UIExtension::HasUIForm(EUIFormId::UIShopForm) || UIExtension::HasUIForm(EUIFormId::UIGameEventForm) ||
         UIExtension::HasUIForm(EUIFormId::UICardRemoveOrComposeForm));
    if (!isOpen && m_Page == 0) {
        m_Books = {};
    } else {
        Books now = Open();
        if (m_Books.stop == now.stop) {
            CheckTrade(now);
            CheckCards(now);
        }
        CheckEvent(now);
        m_Books = std::move(now);
    }
    LookForOffer();
    return std::exchange(m_Wrong, {});
}

void Accounts::CheckTrade(const Books& now) {
    int price = 0;
    std::vector<std::pair<ItemType, int>> goods;
    for (std::size_t i = 0; i < std::min(m_Books.wares.size(), now.wares.size()); ++i) {
        const Ware& ware = m_Books.wares[i];
        if (ware.ware.IsSold || !now.wares[i].ware.IsSold) continue;
        const auto& item = game::Tables().TBItem->Get(ware.ware.ItemId);
        price += ware.price;
        goods.emplace_back(item.ItemType, item.ReferenceId1);
    }
    const int cuts = now.cuts - m_Books.cuts;
    if (cuts > 0) price += m_Books.cutPrices[static_cast<std::size_t>(cuts)];
    if (now.pins > m_Books.pins) price += m_Books.pinPrice;
    if (now.newGoods > m_Books.newGoods) price += m_Books.newGoodsPrice;

    for (const auto& one : goods) {
        if (std::ranges::count(now.things, one) > std::ranges::count(m_Books.things, one)) continue;
        m_Wrong.push_back(fmt::format("{} {} is paid and not received", engine::NameOf(one.first), one.second));
    }
    const int paid = m_Books.gold - now.gold;
    if (m_Page == 0 && paid != price) m_Wrong.push_back(fmt::format("{} gold are paid for what costs {}", paid, price));
}

/// Of two cards, or with one pin more, comes another one. It knows what they knew.
void Accounts::CheckCards(const Books& now) {
    const auto isNew = [&](const std::string& card) { return std::ranges::count(m_Books.cards, card) == 0; };
    const auto isGone = [&](const std::string& card) { return std::ranges::count(now.cards, card) == 0; };
    const bool isAnother = std::ranges::any_of(now.cards, isNew) && std::ranges::any_of(m_Books.cards, isGone);
    if (isAnother && now.lessons != m_Books.lessons) {
        m_Wrong.push_back(
            fmt::format("Of {} lessons, a card that becomes another one keeps {}", m_Books.lessons, now.lessons));
    }
}

void Accounts::CheckEvent(const Books& now) {
    const engine::Object* object = engine::Remote::Find(Event);
    const auto* form = object ? object->Get<forms::UIGameEventForm>() : nullptr;
    const int page = form && !form->IsClosing() ? form->ShownPage() : 0;
    const bool wasOnTop = m_IsOnTop;
    const auto* top = toolkit::CustomControlManager::TopForm();
    m_IsOnTop = top && top->Owner().Name() == Event;
    if (page == m_Page) {
        // They come one after the other.
        std::vector<Option> shown = page ? ShownOptions(page) : std::vector<Option>();
        if (shown.size() > m_Options.size()) m_Options = std::move(shown);
        return;
    }
    m_Page = page;
    const std::vector<Option> options = std::exchange(m_Options, {});
    // With something above it, he has answered that, or leaves the run.
    if (!wasOnTop || options.empty()) return;
    constexpr int Soon = 120;
    const auto isExplained = [&](bool byOffer) {
        return std::ranges::any_of(options,
                                   [&](const Option& option) { return Explains(option, page == 0, byOffer, now); });
    };
    if (isExplained(false)) return;
    if (isExplained(true)) {
        m_WaitsForOffer = Soon;
        return;
    }
    std::string choice;
    for (const Option& option : options) choice += fmt::format(" {}", option.SelectionTextId);
    m_Wrong.push_back(fmt::format("None of the options{} brings {} gold, {} diamonds, {} HP, {} max HP and {} things",
                                  choice, now.gold - m_Books.gold, now.diamonds - m_Books.diamonds, now.hp - m_Books.hp,
                                  now.maxHp - m_Books.maxHp, std::ssize(now.things) - std::ssize(m_Books.things)));
}

/// Whether this is what comes of that option: at once, or when he has chosen, or said what stays behind for it.
bool Accounts::Explains(const Option& option, bool isOver, bool byOffer, const Books& now) const {
    const auto costs = [&](ResourceType type, int before, int after) {
        return before - after == (option.CostType == type ? option.CostAmount : 0);
    };
    const bool isHealed = option.CostType != ResourceType::HP || option.CostAmount < 0;
    const bool isPaid = costs(ResourceType::Coin, m_Books.gold, now.gold) &&
                        costs(ResourceType::Diamond, m_Books.diamonds, now.diamonds) &&
                        costs(ResourceType::HPMax, m_Books.maxHp, now.maxHp) &&
                        (isHealed || costs(ResourceType::HP, m_Books.hp, now.hp));
    if (!isPaid || isOver != (option.JumpTo == 0)) return false;
    const auto more = std::ssize(now.things) - std::ssize(m_Books.things) + TakenBy(option);
    if (byOffer) return more == 0 && option.LootPool != 0;
    return option.LootPool == 0 ? more == 0 : more == 1 && option.LootCount <= 1;
}

void Accounts::LookForOffer() {
    if (m_WaitsForOffer == 0) return;
    if (UIExtension::HasUIForm(EUIFormId::UIAwardChooseForm)) {
        m_WaitsForOffer = 0;
    } else if (--m_WaitsForOffer == 0) {
        m_Wrong.emplace_back("Somebody on the road gives a thing that never comes");
    }
}

}  // namespace tests
