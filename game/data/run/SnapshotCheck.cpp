/*
 * Checks a run that another player has sent and puts a cleaned copy in its place. CheckSnapshot
 * copies the parts that are used, lets CheckAll walk them by their type descriptions, and then
 * applies the rules that hold for single fields. There are two answers to bad data: Expect and
 * Refuse throw and end the whole check, while Unknown counts entries that are merely dropped
 * because the tables here have no use for them. The order matters, since later steps follow
 * pointers that earlier ones have asked for.
 */
#include "game/data/run/SnapshotCheck.h"

#include <algorithm>
#include <array>
#include <limits>
#include <set>
#include <string_view>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "boot/log/Logger.h"
#include "config/ComposedRows.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/TextTables.h"
#include "game/Game.h"
#include "game/battle/stage/SaveDrovelUnitPic.h"
#include "game/util/ConfigBranches.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Type;

namespace {

constexpr std::size_t LongestList = 500, LongestText = 1000, LongestName = 64;
// Measured without the sign, so 1,000,000 and -1,000,000 both pass and 1,000,001 doesn't.
constexpr std::int64_t LargestNumber = 1'000'000;
constexpr std::string_view Marks = "<>{}[]\\";
/// Numbers that nothing is counted with: of rows, which are looked up, and of cards, which belong to players by the
/// hundreds.
constexpr std::array<std::string_view, 6> Names{"Id", "PokerId", "SerId", "PvpSerId", "BuffId", "SkillId"};

void Refuse(const std::string& place, const std::string& why) {
    throw engine::Error(place + ": " + why);
}

void Expect(bool isFine, const std::string& place) {
    if (!isFine) Refuse(place, "no game sends that");
}

bool IsMark(char letter) {
    // The cast matters where char is signed: the bytes of letters beyond ASCII would be negative
    // and count as control characters.
    return static_cast<unsigned char>(letter) < ' ' || Marks.find(letter) != std::string_view::npos;
}

// What holds for all of it ------------------------------------------------------------------------------------------

void CheckAll(const Type& type, const void* value, const std::string& place) {
    switch (type.kind) {
        case Type::Kind::Int: {
            const auto& numbers = static_cast<const engine::IntType&>(type);
            const std::int64_t number = numbers.Get(value);
            // The last part of the place is the field's name, so a place ending in ".PokerId"
            // gives "PokerId". Without a dot, rfind gives npos, adding 1 wraps to 0, and the whole
            // place is compared.
            const bool isName = std::ranges::count(Names, std::string_view(place).substr(place.rfind('.') + 1)) > 0;
            // An enumeration's value must have a name, except 0, which passes even without one.
            if (numbers.names && number != 0 && !numbers.names->Find(number)) {
                Refuse(place, fmt::format("{} is none of them", number));
            }
            if (!isName && std::abs(number) > LargestNumber) Refuse(place, fmt::format("{} is too much", number));
            break;
        }
        case Type::Kind::Text: {
            const auto& text = *static_cast<const std::string*>(value);
            if (text.size() > LongestText) Refuse(place, fmt::format("{} letters", text.size()));
            if (std::ranges::any_of(text, IsMark)) Refuse(place, "a text with marks");
            break;
        }
        case Type::Kind::List: {
            const auto& list = static_cast<const engine::ListType&>(type);
            // The size is tested before the walk starts. Items keep the list's place, so numbers
            // in a list are judged by the list's name.
            if (list.Size(value) > LongestList) Refuse(place, fmt::format("{} of them", list.Size(value)));
            list.Each(value, [&](const void* item) { CheckAll(list.Item(), item, place); });
            break;
        }
        case Type::Kind::Map: {
            const auto& map = static_cast<const engine::MapType&>(type);
            std::size_t count = 0;
            map.Each(value, [&](const std::string&, const void* item) {
                // Entries are counted during the walk, and the 501st ends it before it is looked
                // at itself.
                if (++count > LongestList) Refuse(place, "too many of them");
                CheckAll(map.Item(), item, place);
            });
            break;
        }
        case Type::Kind::Optional: {
            const auto& optional = static_cast<const engine::OptionalType&>(type);
            // An absent value passes here; where one is needed, CheckMerged asks for it.
            if (const void* item = optional.Get(value)) CheckAll(optional.Item(), item, place);
            break;
        }
        case Type::Kind::Record:
            for (const engine::Field& field : static_cast<const engine::RecordType&>(type).Fields()) {
                CheckAll(field.type(), field.In(value), place + "." + field.name);
            }
            break;
        default:
            break;
    }
}

template <class T>
void CheckAll(const T& record) {
    CheckAll(engine::TypeOf<T>(), &record, engine::RecordTypeOf<T>().Name());
}

// What is left out --------------------------------------------------------------------------------------------------

/// Things that only other versions of the game know.
class Unknown {
public:
    template <class Table>
    void Erase(std::vector<int>& ids, const Table& table, const char* kind) {
        // The ids that stay keep their order and close the gaps. If the first of three boss skills
        // has no row, the second becomes the first and so ends up as Skill1 of the enemy's row.
        Note(kind, std::erase_if(ids, [&](int id) { return !table.GetOrDefault(id); }));
    }
    void Note(const char* kind, std::size_t count) {
        // Zero leaves no entry, so Tell stays silent when nothing was dropped. Otherwise it joins
        // them into one line, such as "2 cards, 1 relics".
        if (count > 0) m_Left.push_back(fmt::format("{} {}", count, kind));
    }
    void Tell() const {
        if (m_Left.empty()) return;
        boot::Logger::Info(fmt::format("What this version doesn't know of the opponent: {}", fmt::join(m_Left, ", ")));
    }

private:
    std::vector<std::string> m_Left;
};

// Merged cards ------------------------------------------------------------------------------------------------------

bool IsPart(const SpritePathData& part) {
    // A part may have no picture. Any other path must begin in Assets/ and may not step upwards,
    // so "Assets/../x" is refused although it begins well.
    return part._texturePath.empty() ||
           (part._texturePath.starts_with("Assets/") && part._texturePath.find("..") == std::string::npos);
}

void CheckMerged(const ComposePokerSerData& merged, int senderId) {
    const std::string place = "ComposePokerSerDataList";
    // This comes first because the next lines, and later IsKnown, follow these pointers.
    Expect(merged.CardData && merged.MonsterSerData && merged.MonsterSerData->MonsterData, place);
    const config::CardDataProperty& card = *merged.CardData;
    const config::MonsterDataProperty& creature = *merged.MonsterSerData->MonsterData;
    // The limit comes from this game's own login, not from the run that was sent.
    const int most = runtime::CustomGameEntry::LoginManager().PlayerMaxComposePokerCount;
    Expect(card.Id < 0 && config::IsOwnCompose(card.Id, senderId, most), place + ".CardData.Id");
    // Card, creature and the text that links them must agree: card -12 needs creature -12 and the
    // text "-12".
    Expect(creature.Id == card.Id && card.CardMonster == std::to_string(card.Id), place + ".MonsterData.Id");
    Expect(card.CardPoint >= 1 && card.CardPoint <= 11, place + ".CardPoint");
    Expect(card.CardRank >= 1 && card.CardRank <= 4, place + ".CardRank");
    Expect(creature.Attack >= 0 && creature.Life >= 1, place + ".MonsterData");
    for (const int mutation :
         {creature.MutationType1, creature.MutationType2, creature.MutationType3, creature.MutationType4}) {
        // Unlike in CheckAll, 0 gets no exception here; it needs a name like any other number.
        Expect(NamesOf(config::MutationType()).Find(mutation), place + ".MutationType");
    }
    // They name pictures in the save folder: only the sender's own.
    const auto isOwnName = [own = fmt::format("{}_", card.Id)](const std::string& name) {
        // The underscore belongs to the beginning that is compared, so card -12 may use "-12_"
        // names but not those of card -123.
        return SaveDrovelUnitPic::IsName(name) && name.starts_with(own);
    };
    Expect(isOwnName(merged.LocalizationId), place + ".LocalizationId");
    Expect(isOwnName(creature.ResourceName), place + ".ResourceName");
    Expect(std::ranges::all_of(merged.MonsterSerData->SpritePathDataList, IsPart), place + "._texturePath");
}

/// Whether this version has all that it needs.
bool IsKnown(const ComposePokerSerData& merged) {
    // 0 means that the card has none, which needs no row.
    const auto has = [](const auto& table, int id) { return id == 0 || table.GetOrDefault(id); };
    const config::CardDataProperty& card = *merged.CardData;
    const config::MonsterDataProperty& creature = *merged.MonsterSerData->MonsterData;
    const auto isAbility = [&](int id) { return has(*Tables().TBMonsterSkill, id); };
    // MonsterId is looked up without that exception for 0, so it must have a name in the table.
    return Tables().TbLanguage_Config_Name->GetOrDefault(creature.MonsterId) &&
           has(*Tables().TbSkill, card.CardSkill1) && has(*Tables().TbSkill, card.CardSkill2) &&
           has(*Tables().TBRace, creature.RaceId) && has(*Tables().TBEntity, creature.AttackType) &&
           isAbility(creature.Skill1) && isAbility(creature.Skill2) && isAbility(creature.Skill3) &&
           isAbility(creature.Skill4);
}

/// A name that others see. Players may call themselves anything, so it is mended, by whole letters.
void MakePlain(std::string& name) {
    // Marks go before the length is measured, so they take no room from the letters that stay.
    std::erase_if(name, IsMark);
    if (name.size() <= LongestName) return;
    // Length is counted in bytes, and in UTF-8 a byte of the form 10xxxxxx continues a letter. If
    // a letter fills bytes 62 to 64, the loop steps back from 64 over 63 to 62, and the whole
    // letter goes instead of leaving a piece of it.
    std::size_t end = LongestName;
    while (end > 0 && (static_cast<unsigned char>(name[end]) & 0xC0) == 0x80) --end;
    name.resize(end);
}

}  // namespace

void CheckSnapshot(PvpEnemyPersistenceData& enemy) {
    // The smallest int is refused because it has no positive counterpart and the id is negated
    // further down.
    Expect(enemy.GameData && enemy.UUID != 0 && enemy.UUID != std::numeric_limits<int>::min(), "user_id");
    // PvpEnemyData reads this row later without a test for null.
    Expect(Tables().TBPvpEnemy->Get(enemy.WinCount, enemy.LoseCount), "win_num");
    MakePlain(enemy.UserInfo);
    // Whoever shares the run goes on with his own. Only what others get of it counts.
    auto checked = std::make_shared<PersistenceData>();
    PersistenceData& run = *checked;
    // Only parts copied here reach the game. Another getter in PvpEnemyData needs its part both
    // copied here and passed to CheckAll below.
    run.BattleRoleDataPersistenceData = enemy.GameData->BattleRoleDataPersistenceData;
    run.PokerPersistenceData = enemy.GameData->PokerPersistenceData;
    run.RemainsPersistenceData = enemy.GameData->RemainsPersistenceData;
    run.GameBuffPersistenceData = enemy.GameData->GameBuffPersistenceData;
    run.ComposePokerPersistenceData = enemy.GameData->ComposePokerPersistenceData;
    run.BossSkillPersistenceData = enemy.GameData->BossSkillPersistenceData;
    run.PvpEnemyPersistenceData.reset();

    BattleRoleDataPersistenceData& hero = run.BattleRoleDataPersistenceData;
    // Emptied before the walk, so nothing in it can get the run refused.
    hero.AchievementData = {};  // his own affair
    CheckAll(hero);
    CheckAll(run.PokerPersistenceData);
    CheckAll(run.RemainsPersistenceData);
    CheckAll(run.GameBuffPersistenceData);
    CheckAll(run.ComposePokerPersistenceData);
    CheckAll(run.BossSkillPersistenceData);
    // CheckAll has bounded the amounts in both directions; this also rules out debts.
    Expect(hero.Gold >= 0 && hero.Diamond >= 0, "Gold");
    Expect(Hero_ConfigBranch::Instance().GetOrDefault(hero.HeroId), "HeroId");

    // Opponents are known by the negative of their user's id.
    auto& merged = run.ComposePokerPersistenceData.ComposePokerSerDataList;
    // Every merged card is checked before any is dropped, as IsKnown relies on the pointers. An
    // opponent with UUID -42 is checked as user 42.
    for (const ComposePokerSerData& one : merged) CheckMerged(one, -enemy.UUID);
    Unknown unknown;
    unknown.Note("merged cards", std::erase_if(merged, [](const auto& one) { return !IsKnown(one); }));
    // Gathered after the dropping, so that deck cards which point to a dropped merged card go as
    // well.
    std::set<int> own;
    for (const ComposePokerSerData& one : merged) own.insert(one.CardData->Id);
    auto& cards = run.PokerPersistenceData.SinglePokerDeckDatas;
    unknown.Note("cards", std::erase_if(cards, [&](const PokerLocalizationData& card) {
                     // A malformed name refuses the whole run, even from within the removal. That
                     // leaves nothing half done, because the list belongs to the copy.
                     Expect(SaveDrovelUnitPic::IsName(card.PokerLocalizationId), "PokerLocalizationId");
                     return card.PokerId < 0 ? !own.contains(card.PokerId)
                                             : !Tables().TbCard->GetOrDefault(card.PokerId);
                 }));
    // Asked only after the removal: a deck of which nothing is known here is refused too, while
    // relics, skills and buffs may end up empty.
    Expect(!cards.empty(), "SinglePokerDeckDatas");
    unknown.Erase(run.RemainsPersistenceData.Remains, *Tables().TbRemains, "relics");
    unknown.Erase(run.BossSkillPersistenceData.Skills, *Tables().TbSkill, "skills");
    unknown.Note("lasting buffs", std::erase_if(run.GameBuffPersistenceData.GameBuffLocalizationDatas,
                                                [](const GameBuffLocalizationData& buff) {
                                                    const auto* row = Tables().TbBuff->GetOrDefault(buff.BuffId);
                                                    // Buffs that have a row but don't last are dropped
                                                    // and counted with the unknown ones.
                                                    return !row || !row->IsLasting();
                                                }));
    unknown.Tell();
    // The copy is handed over last. After a throw further up the enemy still has his old GameData,
    // and only his name may already be changed.
    enemy.GameData = std::move(checked);
}

}  // namespace game
