#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/CardRows.h"
#include "engine/art/Puppet.h"
#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/data/records/ComposeRecords.h"

namespace game {

class Poker;

/// How merged creatures look: a mix of the parts of two others. `CustomGameEntry::Get<ComposeManager>()`.
class ComposeManager : public engine::FrameworkComponent {
public:
    using Parts = std::vector<SpritePathData>;

    /// A creature that has something of both cards'. Empty when the first has no figure.
    engine::Task<Parts> RandomAllSpriteDataList(const config::CardData_Config& cardDataCfg1,
                                                std::string localizationId1,
                                                const config::CardData_Config& cardDataCfg2,
                                                std::string localizationId2) const;
    /// Each part from one of the two, by chance. What one knows somebody by, head, hat and body, never comes from one
    /// alone.
    static Parts Mix(const Parts& first, const Parts& second);
    /// How a creature of these parts looks.
    static engine::PuppetLook LookOf(const Parts& parts);

    /// Dresses a figure as the merged creature of that name; one that nobody knows stays as it is.
    static void ReplaceSpriteData(engine::Object& instance, const std::string& localizationId);
    static void ReplaceSpriteData(engine::Puppet& rig, const Parts& parts);
    static bool CheckIsComposePoker(const std::string& resName) { return resName.starts_with('-'); }

    // What the player is shown before he agrees: `ComposePokerData`
    engine::Task<std::shared_ptr<const ComposePokerSerData>> SpawnTempComposePoker(std::string cardLocalizationId1,
                                                                                   std::string cardLocalizationId2);
    std::shared_ptr<Poker> ComposePoker() const;
    std::shared_ptr<const ComposePokerSerData> WillComposePokerSerData() const;
};

}  // namespace game
