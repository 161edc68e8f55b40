/*
 * Loads the templates of damage numbers when they are first needed and spawns copies of them.
 * Numbers on the stage have one template for each type, kept in `_damageDic`; texts within the
 * interface share a single one. Loading takes time, so requests can overlap, and what they were
 * given may be gone when it ends.
 */
#include "game/battle/effects/DamageNumberManager.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/ui/Canvas.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"

namespace game {

void DamageNumberManager::Created() {
    // Numbers of the stage stand in the world.
    if (!Owner().GetInParents<engine::Canvas>()) Owner().Add<engine::Canvas>().inWorld = true;
}

std::string DamageNumberManager::ConvertResPath(EDamageNumberType type) {
    // Types other than Gold share this layout, though each has its own entry in `_damageDic`.
    return type == EDamageNumberType::Gold ? "PixelGold" : "PixelHeal";
}

engine::Task<engine::Ref<DamageNumber>> DamageNumberManager::Load(std::string name) {
    // The manager may be destroyed while the asset loads. This reference is empty then, and so is
    // the result.
    const engine::Ref<DamageNumberManager> self = this;
    const std::string path =
        fmt::format("{}/DamageNumbers/{}.prefab", runtime::BusinessConstants::Prefab::UIPrefabsBasePath, name);
    const auto source = co_await runtime::ResourceComponentExtension::LoadAssetAsync<engine::Template>(
        runtime::GameEntry::Resource(), path);
    engine::Ref<DamageNumber> made;
    if (!source || !self) co_return made;
    engine::Object& pattern = source->Make(&self->Owner());
    // The instance is only a pattern; Spawn activates the copies, not this one.
    pattern.SetActive(false);
    made = pattern.Get<DamageNumber>();
    // DamageNumber makes its copies from `source`, so the pattern needs it before the first Spawn.
    if (made) made->source = source;
    co_return made;
}

engine::Task<> DamageNumberManager::LoadComponent(EDamageNumberType type) {
    const engine::Ref<DamageNumber> loaded = co_await Load(ConvertResPath(type));
    // Somebody else may have been faster: then that one stays.
    auto& known = _damageDic[type];
    // If loading failed, the entry stays empty and the next Spawn tries again.
    if (!known) known = loaded;
    DamageNumberCom = known;
}

engine::Task<> DamageNumberManager::LoadUIComponent() {
    DamageNumberUICom = co_await Load("PixelTextUI");
}

engine::Task<> DamageNumberManager::Spawn(float newNumber, engine::Vector3 newPosition, std::string newLeftText,
                                          engine::Color newColor, engine::Ref<engine::Object> followedTransform,
                                          EDamageNumberType damageNumberType) {
    // A type that hasn't been asked for yet gets an empty entry here, which leads to loading.
    DamageNumberCom = _damageDic[damageNumberType];
    if (!DamageNumberCom) co_await LoadComponent(damageNumberType);
    if (!DamageNumberCom) co_return;
    // Rounded to a whole number: 12.6 with "-" on its left shows "-13". The sign comes from the
    // text if `newNumber` is positive.
    DamageNumberCom->Spawn(newPosition, newLeftText + std::to_string(std::lrint(newNumber)), newColor,
                           followedTransform.Get());
}

engine::Task<> DamageNumberManager::SpawnUIWithoutNumber(engine::Ref<engine::Object> rectParent,
                                                         engine::Vector2 anchoredPosition, std::string newLeftText,
                                                         engine::Color newColor,
                                                         engine::Ref<engine::Object> followedTransform) {
    if (!DamageNumberUICom) co_await LoadUIComponent();
    // Checked after the wait, as the parent may have gone meanwhile. Without one, DamageNumber
    // would take the position for a place in the world.
    if (!DamageNumberUICom || !rectParent) co_return;
    // With a parent the position is in its units, and the shift by `beside` or `aloft` is left
    // out.
    DamageNumberUICom->Spawn(anchoredPosition, newLeftText, newColor, followedTransform.Get(), rectParent.Get());
}

}  // namespace game
