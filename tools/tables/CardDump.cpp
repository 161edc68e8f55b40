/*
 * Writes the cards of one race as nested JSON. DumpCards picks the cards by the race of their
 * creature and hands each to a Dump of its own, which follows the ids from card to skills,
 * triggers, buffs and effects, and from there to cards again. Rows go through Whole, which reports
 * missing ones and stops circles by means of m_Open. TestAllCard puts the result into a file.
 */
#include "tools/tables/CardDump.h"

#include <algorithm>
#include <utility>
#include <vector>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/data/Text.h"
#include "engine/files/Files.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

using boot::Logger;
using engine::Json;
using game::Tables;

namespace {

std::string TextOf(int id) {
    return runtime::GameEntry::Localization().GetString(id);
}

/// What is missing is told, unless it is 0, which means nothing.
template <class Table>
auto* Find(const Table& table, const char* kind, int id) {
    // Null comes back for a missing row, whether or not it was reported, so callers have to test
    // it.
    auto* row = table.GetOrDefault(id);
    if (!row && id != 0) Logger::Error(fmt::format("没有配{}Id：{}", kind, id));
    return row;
}

std::string CreatureName(int id) {
    const auto* creature = Find(*Tables().TbMonster, "Monster", id);
    return creature ? creature->MonsterName : "";
}

/// Columns under their own names or others, "TargetRace1=Target1Race": enums by their names.
template <class Row>
void Copy(const Row& row, Json& to, std::string_view columns) {
    for (const std::string_view word : engine::Split(columns)) {
        const auto equals = word.find('=');
        // Left of the sign is the key, right of it the column: "TargetRace1=Target1Race" has the
        // sign at 11, so Target1Race is read and TargetRace1 written. Without a sign both are the
        // whole word.
        const std::string column(word.substr(equals == word.npos ? 0 : equals + 1));
        // Every word must name a column of Row, as the result of Find is used without a test.
        const engine::Field& field = *engine::RecordTypeOf<Row>().Find(column);
        Json value = engine::ToJson(field.type(), field.In(&row));
        const auto* number = dynamic_cast<const engine::IntType*>(&field.type());
        if (number && number->names) value = number->names->NameOf(value.AsInt());
        to.Set(word.substr(0, equals), std::move(value));
    }
}

class Dump {
public:
    Json Card(int id);

private:
    /// The row in full, unless it is being written just now: the row that it belongs to leads back to it.
    template <class Table, class Write>
    Json Whole(const Table& table, const char* kind, int id, Write write) {
        const auto* row = Find(table, kind, id);
        Json json;
        // Set before the early returns, so that each result tells at least its id.
        json.Set(fmt::format("{}Id", kind), id);
        // A buff 7 that leads back to itself ends there as just "BuffId": 7. A missing row is
        // null, which m_Open never holds, and passes on to the next test.
        if (std::ranges::count(m_Open, row) > 0) return json;
        if (!row) {
            json.Set(fmt::format("{}Name", kind), fmt::format("没有配{}", id));
            return json;
        }
        // Only rows on the way down to here are open. A row that is met twice side by side is
        // written in full both times.
        m_Open.push_back(row);
        write(*row, json);
        m_Open.pop_back();
        return json;
    }
    Json Trigger(int id);
    Json Buff(int id);
    Json Effect(int id);
    Json Skill(int id);
    Json All(const std::vector<int>& ids, Json (Dump::*one)(int)) {
        Json list = Json::Array();
        for (const int id : ids) list.Push((this->*one)(id));
        return list;
    }

    std::vector<const void*> m_Open;
};

Json Dump::Card(int id) {
    return Whole(*Tables().TbCard, "Card", id, [&](const config::CardData_Config& card, Json& json) {
        // CardMonster is text. If it isn't a number or names no row, the card keeps only its
        // CardId.
        const auto creatureId = engine::ReadNumber<int>(card.CardMonster);
        const auto* creature = creatureId ? Tables().TbMonster->GetOrDefault(*creatureId) : nullptr;
        if (!creature) {
            Logger::Error(fmt::format("没有配CardId：{}", card.Id));
            return;
        }
        json.Set("MonsterId", creature->Id);
        // Here MonsterId serves as the id of a text, while the row's own key is Id.
        json.Set("MonsterName", TextOf(creature->MonsterId));
        Copy(*creature, json, "Rank Attack HitCombo DamageReduce HolyShield AttackFirst Consume RatioTypeAddAttr");
        Json abilities = Json::Array();
        for (const int skillId : creature->GetSkillIds()) {
            const int index = static_cast<int>(abilities.AsArray().size());
            // These rows come from TBMonsterSkill, unlike those in Dump::Skill. Both are called
            // "Skill", but m_Open compares addresses, so equal ids don't get mixed up.
            Json one = Whole(*Tables().TBMonsterSkill, "Skill", skillId, [&](const auto& skill, Json& ability) {
                ability.Set("Index", index);
                ability.Set("SkillName", TextOf(skill.NameId));
                ability.Set("SkillDesc", TextOf(skill.DescId));
                Copy(skill, ability, "MutationType SkillEnum=SkillTypeEnums SkillActiveCondition=SkillType");
                if (skill.TriggerId != 0) ability.Set("TestTrigger", Trigger(skill.TriggerId));
                ability.Set("TestBuffs", All(skill.Buffs, &Dump::Buff));
            });
            abilities.Push(std::move(one));
        }
        json.Set("TestMonsterSkills", std::move(abilities));
    });
}

Json Dump::Trigger(int id) {
    return Whole(*Tables().TbTrigger, "Trigger", id, [&](const config::Trigger_Config& trigger, Json& json) {
        Copy(trigger, json, "TriggerName TriggerType TriggerDesc");
        json.Set("TriggerMonsterName", CreatureName(trigger.TriggerMonster));
        const auto* card = Find(*Tables().TbCard, "Card", trigger.TriggerCard);
        // Text that can't be read as a number becomes 0, for which Find logs nothing.
        json.Set("TriggerCardName", card ? CreatureName(engine::ReadNumber<int>(card->CardMonster).value_or(0)) : "");
        Copy(trigger, json, "TriggerPoint");
        if (trigger.TriggerSkill != 0) json.Set("TestSkill", Skill(trigger.TriggerSkill));
        Copy(trigger, json,
             "IsTriggerSelfBuff=IsTriggerSelfbuff TriggerBuff TriggerCount TriggerTarget TriggerAttribute Operator "
             "Amount");
    });
}

Json Dump::Buff(int id) {
    return Whole(*Tables().TbBuff, "Buff", id, [&](const config::BuffData_Config& buff, Json& json) {
        Copy(buff, json, "BuffName");
        json.Set("BuffDesc", TextOf(buff.DescId));
        Copy(buff, json, "BuffType");
        json.Set("TestEffects", All(buff.Effects, &Dump::Effect));
        json.Set("TestBuffs", All(buff.Buffs, &Dump::Buff));
        Copy(buff, json, "IsShowIcon StackType");
        // Id 0 isn't left out here: if the table has no row 0, the result is "TriggerId": 0 with
        // "没有配0" as its TriggerName, without a log line.
        json.Set("Trigger", Trigger(buff.TriggerId));
        Copy(buff, json,
             "DurationType TargetType1 TargetRange1 TargetAmount1 TargetSelect1 TargetRace1=Target1Race "
             "TargetType2 TargetRange2 TargetAmount2 TargetSelect2 TargetRace2=Target2Race");
        // Without the test, a buff with no card would get an entry for card 0.
        if (buff.CardId != 0) json.Set("TargetCard", Card(buff.CardId));
        Copy(buff, json,
             "FixedAttributeChange FixedChange ChangeRatioType ChangeRatio "
             "Attribute1 AttributeAmount1 Amount1RatioType Amount1Ratio "
             "Attribute2 AttributeAmount2 Amount2RatioType Amount2Ratio "
             "Attribute3 AttributeAmount3 Amount3RatioType");
    });
}

Json Dump::Skill(int id) {
    return Whole(*Tables().TbSkill, "Skill", id, [&](const config::Skill_Config& skill, Json& json) {
        json.Set("SkillName", TextOf(skill.NameId));
        json.Set("SkillDesc", TextOf(skill.DescId));
        json.Set("TestTrigger", Trigger(skill.TriggerId));
        Copy(skill, json, "SkillActiveCondition=SkillType CoolDownAmount CoolDownType CostType CostAmount");
        json.Set("TestEffects", All(skill.Effects, &Dump::Effect));
        json.Set("TestBuffs", All(skill.Buffs, &Dump::Buff));
    });
}

Json Dump::Effect(int id) {
    return Whole(*Tables().TbEffects, "Effect", id, [&](const config::Effects_Config& effect, Json& json) {
        Copy(effect, json,
             "EffectName EffectType TargetType1 TargetRange1 TargetAmount1 TargetSelect1 "
             "TargetType2 TargetRange2 TargetAmount2 TargetSelect2");
        if (effect.CardId != 0) json.Set("TestCard", Card(effect.CardId));
        json.Set("TestBuffs", All(effect.Buffs, &Dump::Buff));
    });
}

}  // namespace

Json DumpCards(int raceId) {
    Json cards = Json::Array();
    for (const config::CardData_Config* card : Tables().TbCard->DataList()) {
        const auto creatureId = engine::ReadNumber<int>(card->CardMonster);
        // Cards without a readable creature are skipped without a word, while a readable id with
        // no row ends the whole dump below.
        if (!creatureId) continue;
        const auto* creature = Tables().TbMonster->GetOrDefault(*creatureId);
        if (!creature) {
            Logger::Error(fmt::format("没有配MonsterId：{}", *creatureId));
            // Null instead of a partial list; TestAllCard knows the failure by it.
            return {};
        }
        if (creature->RaceId == raceId) cards.Push(Dump().Card(card->Id));
    }
    Json all;
    all.Set("TestCards", std::move(cards));
    return all;
}

bool TestAllCard(int raceId, const std::string& path) {
    const Json cards = DumpCards(raceId);
    if (cards.IsNull()) return false;
    // A race without cards still gives a file, with an empty list. If the write throws, the
    // exception reaches the caller.
    engine::Files::Write(path, cards.Write(2));
    return true;
}

}  // namespace tools
