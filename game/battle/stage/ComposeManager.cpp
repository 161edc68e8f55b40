#include "game/battle/stage/ComposeManager.h"

#include "engine/art/Artwork.h"
#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/Lookups.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using engine::Object;
using engine::Puppet;
using engine::Ref;
using engine::Task;

namespace {

ComposePokerData& Merged() {
    return *Run().ComposePokerData;
}

/// Head, hat and body come first in the list.
constexpr std::size_t Hat = 1, TellingParts = 3;

std::vector<Puppet::Source> SourcesOf(const ComposeManager::Parts& parts) {
    std::vector<Puppet::Source> sources;
    for (const SpritePathData& part : parts) sources.push_back({part._texturePath, part._spriteName, part._color});
    return sources;
}

/// Those of the card's creature.
Task<ComposeManager::Parts> LoadSpriteDataList(const config::CardData_Config& card, std::string localizationId) {
    ComposeManager::Parts parts;
    if (card.IsCompose) {
        if (const auto* known = Merged().GetSpritePathDataList(localizationId)) parts = *known;
        co_return parts;
    }
    const auto* creature = Util::GetMonsterByCardDataConfig(&card);
    if (!creature) co_return parts;
    const Ref<Object> place = &Object::Create("parts");
    place->SetActive(false);
    const Ref<Object> figure = co_await runtime::ResourceComponentExtension::LoadDrovelCharacter(
        runtime::GameEntry::Resource(), creature->ResourceName, place);
    const Puppet* rig = figure ? figure->GetInChildren<Puppet>(true) : nullptr;
    if (rig) {
        for (const Puppet::Source& part : rig->Sources()) parts.push_back({part.texture, part.color, part.name});
    }
    if (place) place->Destroy();
    co_return parts;
}

}  // namespace

Task<ComposeManager::Parts> ComposeManager::RandomAllSpriteDataList(const config::CardData_Config& cardDataCfg1,
                                                                    std::string localizationId1,
                                                                    const config::CardData_Config& cardDataCfg2,
                                                                    std::string localizationId2) const {
    const Parts first = co_await LoadSpriteDataList(cardDataCfg1, std::move(localizationId1));
    const Parts second = co_await LoadSpriteDataList(cardDataCfg2, std::move(localizationId2));
    co_return Mix(first, second);
}

ComposeManager::Parts ComposeManager::Mix(const Parts& first, const Parts& second) {
    auto& random = engine::RandomOf(engine::RandomStream::General);
    const std::size_t shared = std::min(first.size(), second.size());
    Parts mixed = first;
    std::size_t ofSecond = 0;
    for (std::size_t i = 0; i < shared; ++i) {
        if (random.Range(0.0f, 1.0f) > 0.5f) continue;
        mixed[i] = second[i];
        if (i < TellingParts) ++ofSecond;
    }
    if (shared >= TellingParts && ofSecond == 0) mixed[Hat] = second[Hat];
    if (shared >= TellingParts && ofSecond == TellingParts) mixed[Hat] = first[Hat];
    return mixed;
}

engine::PuppetLook ComposeManager::LookOf(const Parts& parts) {
    return Puppet::LookOf(SourcesOf(parts), engine::Get<engine::Artwork>().Library().Look("Unit001"));
}

void ComposeManager::ReplaceSpriteData(Object& instance, const std::string& localizationId) {
    const Parts* parts = Merged().GetSpritePathDataList(localizationId);
    auto* rig = instance.GetInChildren<Puppet>(true);
    if (parts && rig) ReplaceSpriteData(*rig, *parts);
}

void ComposeManager::ReplaceSpriteData(Puppet& rig, const Parts& parts) {
    rig.Dress(SourcesOf(parts));
}

Task<std::shared_ptr<const ComposePokerSerData>> ComposeManager::SpawnTempComposePoker(
    std::string cardLocalizationId1, std::string cardLocalizationId2) {
    return Merged().SpawnTempComposePoker(std::move(cardLocalizationId1), std::move(cardLocalizationId2));
}

std::shared_ptr<Poker> ComposeManager::ComposePoker() const {
    return Merged().ComposePoker();
}

std::shared_ptr<const ComposePokerSerData> ComposeManager::WillComposePokerSerData() const {
    return Merged().WillComposePokerSerData();
}

}  // namespace game
