#include "game/battle/heroes/ItemDataConfigExt.h"

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/ui/Layouts.h"
#include "game/Game.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/BusinessConstants.h"

namespace game {

namespace {

constexpr const char* HeadPath = "UnitRoot/Root/BodySet/P_Body/HeadSet/P_Head";
constexpr const char* HeadSkin = "HeadSkin";

}  // namespace

std::shared_ptr<engine::Sprite> ItemDataConfigExt::ReplaceCharacterSprite(const std::string& path) {
    const std::size_t slash = path.rfind('/');
    if (slash == std::string::npos || slash == 0 || slash + 1 == path.size()) return nullptr;
    return engine::Get<engine::ResourceComponent>().BuiltIn<engine::Sprite>(path);
}

void ItemDataConfigExt::ReplacePlayerBodyByItemConfig() {
    const std::vector<int>* gained = s_Source ? s_Source->GainedItems() : nullptr;
    if (!gained) return;
    for (const int id : std::vector<int>(*gained)) ReplaceCharacterBodyByItemCfgId(id, CampType::Player);
}

void ItemDataConfigExt::ReplaceCharacterBodyByItemCfgId(int itemCfgId, CampType campType) {
    const auto* item = s_Source ? Tables().TBItem->GetOrDefault(itemCfgId) : nullptr;
    if (!item) return;
    const std::string path = UtilExtensionsSetSprite::GetPathMapString(item->BodyResource);
    if (item->BodyChange == config::BodyType::None || path.empty()) return;
    engine::Puppet* rig = s_Source->Rig(campType);
    if (!rig || ReplaceHeadSkin(*rig, item->BodyChange, path)) return;
    auto sprite = ReplaceCharacterSprite(path);
    engine::PuppetPart* part = ReplaceBodySpriteRenderer(rig, item->BodyChange);
    if (sprite && part) part->Show(std::move(sprite));
}

bool ItemDataConfigExt::HasReplaceBodyType(config::BodyType bodyType) {
    const std::vector<int>* gained = s_Source ? s_Source->GainedItems() : nullptr;
    if (!gained) return false;
    return std::any_of(gained->begin(), gained->end(), [&](int id) {
        const auto* item = Tables().TBItem->GetOrDefault(id);
        return item && item->BodyChange == bodyType;
    });
}

bool ItemDataConfigExt::ReplaceHeadSkin(engine::Puppet& rig, config::BodyType bodyType, const std::string& path) {
    engine::Object* head = rig.Owner().Find(HeadPath);
    if (!head) return false;
    engine::Object* skin = head->Find(HeadSkin);
    const auto showAll = [&](bool shown) {
        for (const auto& child : head->Children()) child->SetActive(shown);
    };
    if (!HasReplaceBodyType(config::BodyType::Head)) {
        showAll(true);
        if (skin) skin->SetActive(false);
        return false;
    }
    if (bodyType != config::BodyType::Head) return false;
    showAll(false);
    if (!skin) {
        skin = &engine::Object::Create(HeadSkin, head);
        skin->SetPosition({0, 0.22f, 0});
    }
    skin->SetActive(true);
    engine::Detach(LoadHeadSkinPrefab(skin, path));
    return true;
}

engine::PuppetPart* ItemDataConfigExt::ReplaceBodySpriteRenderer(const engine::Puppet* rig, config::BodyType bodyType) {
    if (!rig) return nullptr;
    const auto entry = [&](engine::PartKind kind, std::size_t index) {
        const auto parts = rig->PartsOf(kind);
        return index < parts.size() ? parts[index] : nullptr;
    };
    switch (bodyType) {
        case config::BodyType::Helmet:
            return entry(engine::PartKind::Hair, 1);
        case config::BodyType::Cloak:
            return entry(engine::PartKind::Back, 0);
        case config::BodyType::WeaponL:
            return entry(engine::PartKind::Weapon, 2);
        case config::BodyType::WeaponR:
            return entry(engine::PartKind::Weapon, 0);
        default:
            return nullptr;
    }
}

engine::Task<> ItemDataConfigExt::LoadHeadSkinPrefab(engine::Ref<engine::Object> parent, std::string resourcePath) {
    if (!parent) co_return;
    while (!parent->Children().empty()) parent->Children().back()->Destroy();
    // Holds the place until the head comes. Whoever asks for another one takes it away, and this one comes too late.
    const engine::Ref<engine::Object> place = &engine::Object::Create("Coming", parent.Get());
    const std::string path =
        fmt::format(fmt::runtime(runtime::BusinessConstants::Prefab::ENTITY_PREFABS_FORMAT), resourcePath);
    const auto skin = co_await engine::Get<engine::ResourceComponent>().LoadAsync<engine::Template>(path);
    if (!place) co_return;
    place->Destroy();
    engine::Object& made = skin->Make(parent.Get());
    made.SetScale({1, 1, 1});
    made.SetRotation({});
    made.SetPosition({});
}

}  // namespace game
