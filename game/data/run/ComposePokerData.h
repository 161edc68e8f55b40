#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "config/rows/CardRows.h"
#include "config/rows/MonsterRows.h"
#include "engine/core/Flow.h"
#include "game/data/BasePersistenceData.h"

namespace game {

class Poker;

/// The run's merged cards, and the opponent's in duels with other players. Their rows join the tables when the save is
/// loaded.
///
/// Two cards of the deck become one in two steps: a preview that the player is shown, `SpawnTempComposePoker`, then
/// `ComposeCard`. Another preview or any save throws the present one away. Of what belongs to both, chance chooses.
class ComposePokerData : public Model<ComposePokerPersistenceData, &PersistenceData::ComposePokerPersistenceData>,
                         public std::enable_shared_from_this<ComposePokerData> {
public:
    using Preview = std::shared_ptr<const ComposePokerSerData>;
    using MonsterSkill = std::pair<int, config::MutationType>;

    ComposePokerData() = default;
    explicit ComposePokerData(const ComposePokerPersistenceData& saved);

    /// By their names in the deck. Null, with an error line, for cards that can't be merged, such as aces; null too
    /// when it was thrown away before it was ready.
    engine::Task<Preview> SpawnTempComposePoker(std::string cardLocalizationId1, std::string cardLocalizationId2);
    const Preview& WillComposePokerSerData() const { return m_Preview; }
    /// The card of the preview, to be looked at; null without one.
    const std::shared_ptr<Poker>& ComposePoker() const { return m_PreviewCard; }
    /// It comes true, once: the two leave the deck, with all that was kept of them, and the new one joins it. Doesn't
    /// save.
    void ComposeCard();
    void RevertComposePoker();

    // The creature of two, for a card of that rank
    static ComposeMonsterSerData ComposeMonster(const config::CardData_Config& cardCfg1,
                                                const config::CardData_Config& cardCfg2, int cardRank);
    /// Four places; empty ones come last.
    static std::vector<MonsterSkill> NewTwoMonsterMergeSkill(const config::MonsterData_Config& monster1,
                                                             const config::MonsterData_Config& monster2, int cardRank);
    /// Takes one out of the list of its kind.
    static MonsterSkill GetNewMonsterSkillId(std::vector<int>& allSkillIds, std::vector<int>& allUsefulSkillList,
                                             std::vector<int>& allHarmfulSkillList);

    /// The first one that the deck knows by that name, or null.
    const ComposePokerSerData* GetComposePoker(const std::string& localizationId) const;
    /// How its creature looks, by the name of the card or of the figure; null when there is none.
    const std::vector<SpritePathData>* GetSpritePathDataList(const std::string& localizationId) const;
    void AddComposePoker(ComposePokerSerData composePokerSerData) {
        ComposePokerSerDataList.push_back(std::move(composePokerSerData));
    }
    /// A card has left the deck for good. If it was a merged one, so does all that was kept of it; its picture goes
    /// with the next save, unless a copy needs it.
    void RemoveIsComposeCard(const config::CardData_Config& cardCfg, const std::string& localizationId);

    /// Those of another player take the places of the last one's.
    void AddNewPvpEnemyComposePoker(std::vector<ComposePokerSerData> composePokerSerDataList);

    // The rows made since the last save belong to the run now, or go, as when the player leaves it.
    void ClearOneGameTempComposePoker();
    void RevertOneGameTempComposePoker();

    /// Without those of the opponent, and without a preview.
    void SyncData() override;

private:
    struct Source {
        std::string LocalizationId;
        const config::CardData_Config* Row;
    };

    /// They count down, so no other card has such an id.
    int GenComposeId() { return --PvpSerId; }
    engine::Task<Preview> Merge(Source first, Source second);

    std::vector<Source> m_Sources;  ///< of the preview
    Preview m_Preview;
    std::shared_ptr<Poker> m_PreviewCard;
    int m_Previews = 0;  ///< whoever waits sees by it that his was thrown away
};

}  // namespace game
