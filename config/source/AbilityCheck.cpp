/*
 * Looks through buffs, triggers, skills, effects, relics and potions for rows that can be read but
 * make no sense in play, and adds each find to a report instead of stopping. CheckAbilities runs
 * four passes on one Abilities object. They share the tables, which they only read, and the
 * report, and no pass uses what another found. Descriptions take one common path: a pass lists the
 * words its row can fill in, and Text reports the words in braces that would stay empty.
 */
#include <algorithm>

#include <fmt/format.h>

#include "config/source/TableCheck.h"
#include "config/source/TablePrinter.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/TextTables.h"

namespace config {

namespace {

/// A whole number, or "1" or "2", an attribute, an operator and a number, as in "1,Fuel,*,1".
bool IsAmount(const std::string& text, Attributes attribute) {
    // This attribute takes the name of a RatioType instead of an amount, and may be left empty.
    if (attribute == Attributes::RatioTypeAddAttr) return text.empty() || NamesOf(RatioType()).Find(text);
    if (IsWholeNumber(text)) return true;
    // Starts with one part and adds one at each comma, so empty parts are kept: "1,Fuel,*," gives
    // four parts, the last one empty, and is turned down below.
    std::vector<std::string> parts(1);
    for (const char c : text) {
        if (c == ',') {
            parts.emplace_back();
        } else {
            parts.back() += c;
        }
    }
    char* end = nullptr;
    return parts.size() == 4 && (parts[0] == "1" || parts[0] == "2") && NamesOf(Attributes()).Find(parts[1]) &&
           parts[2].size() == 1 && std::string("+-*/").find(parts[2]) != std::string::npos && !parts[3].empty() &&
           (std::strtod(parts[3].c_str(), &end), *end == '\0') && !(parts[2] == "/" && std::stod(parts[3]) == 0);
}

// Each public method is one pass over its tables. The object keeps only references, so the tables
// and the report must outlive it.
class Abilities {
public:
    Abilities(const Tables& tables, TableReport& report) : m_Tables(tables), m_Report(report) {}

    void Buffs() {
        for (const auto* buff : m_Tables.TbBuff->DataList()) {
            const auto say = [&](const char* column, const std::string& text) {
                m_Report.Add("TbBuff", buff, column, text);
            };
            // Set by check below, so both lists of changes must go through it before the words are
            // built.
            bool isDescribed = false;
            const auto check = [&](const std::vector<AttributesAndMulti>& changes, const char* column) {
                for (const auto& change : changes) {
                    if (!IsAmount(change.StringAttributesValue, change.Attributes)) {
                        say(column, "no amount: \"" + change.StringAttributesValue + "\"");
                    }
                    // What RatioMulti has to hold depends on RatioType: a whole number for Const,
                    // the name of a race for RaceCount. Other kinds aren't looked at here.
                    if (change.RatioType == RatioType::Const && !IsWholeNumber(change.RatioMulti))
                        say(column, "Const needs a number");
                    if (change.RatioType == RatioType::RaceCount && !NamesOf(RaceType()).Find(change.RatioMulti)) {
                        say(column, "RaceCount needs a race, not \"" + change.RatioMulti + "\"");
                    }
                    // One changed attribute with a row in TbAttribute, from either list, is enough
                    // to fill in {attribute}.
                    isDescribed |= m_Tables.TbAttribute->GetOrDefault(engine::NameOf(change.Attributes)) != nullptr;
                }
            };
            check(buff->GetFixedAttributesAndMultis(), "FixedChange");
            check(buff->GetFloatAttributesAndMultis(), "AttributeAmount");
            if (buff->TargetType1 == TargetType::Both || buff->TargetType2 == TargetType::Both) {
                say("TargetType", "Both reaches nobody; All is both sides");
            }
            if (buff->DurationType == DurationType::Round) say("DurationType", "Round never ends");
            if (!buff->TriggerId) say("TriggerId", "without one it never acts");
            // Only amounts above 1 are reported: with this range and duration, 2 is a find and 1
            // passes.
            if (buff->TargetRange1 == TargetRangeType::GameBuffOwner && buff->DurationType == DurationType::Game &&
                buff->DurationAmount > 1) {
                say("DurationAmount", "what the run itself has doesn't come back after a duel");
            }

            // A word with false is known but has nothing to show in this row, which Text treats
            // like an unknown word. {attribute} also passes for a BuffType of None.
            Words words = {{"trigger", HasText(buff->TriggerId)},
                           {"effects", !buff->Effects.empty()},
                           {"attribute", isDescribed || buff->BuffType == ChangeType::None},
                           {"duration", buff->DurationType != DurationType::None}};
            AddNumbered(words, buff->Buffs.size());
            Text("TbBuff", buff, buff->DescId, words);
        }
        // This row has a fixed id and rules of its own. A table without it passes.
        const auto* consume = m_Tables.TbBuff->GetOrDefault(3);
        if (consume && (consume->StackType != StackType::Only || !consume->GetFixedAttributesAndMultis().empty() ||
                        !consume->GetFloatAttributesAndMultis().empty())) {
            m_Report.Add("TbBuff", consume, "", "marks consumed cards: it must be Only and change no attribute");
        }
    }

    void Moments() {
        for (const auto* trigger : m_Tables.TbTrigger->DataList()) {
            // In these rows the id must equal the number of the TriggerType: row 5 with the moment
            // of number 7 is reported. From 39 on, ids are free.
            if (trigger->Id >= 1 && trigger->Id <= 38 && static_cast<int>(trigger->TriggerType) != trigger->Id) {
                m_Report.Add("TbTrigger", trigger, "TriggerType",
                             "rows 1 to 38 are the plain triggers of these moments");
            }
            static const std::set<std::string> operators = {"", "e", "g", "l", "%"};
            if (!operators.contains(trigger->Operator))
                m_Report.Add("TbTrigger", trigger, "Operator", "is e, g, l or %");
            // Only "%" limits the Amount; the other operators may compare with 0 or less.
            if (trigger->Operator == "%" && trigger->Amount <= 0) {
                m_Report.Add("TbTrigger", trigger, "Amount", "a multiple needs a number above 0");
            }
        }
    }

    // Both skill tables go through Skill for the rules they share, and then through those of their
    // own. Relics and potions only have their texts checked.
    void Skills() {
        for (const auto* skill : m_Tables.TbSkill->DataList()) {
            Skill("TbSkill", skill, skill->Effects);
            if (skill->Effects.empty() && skill->Buffs.empty()) {
                m_Report.Add("TbSkill", skill, "", "does nothing: it has neither effects nor buffs");
            }
            // Skills of these three kinds wait for a press, so they must have the moment
            // OnActiveSkill. Other kinds may have any moment that Skill lets through.
            const bool isPressed = skill->SkillTypeEnums == SkillType::RoleActiveSkill ||
                                   skill->SkillTypeEnums == SkillType::PotionActiveSkill ||
                                   skill->SkillTypeEnums == SkillType::BossActiveSkill;
            if (isPressed && skill->SkillType != SkillTriggerType::OnActiveSkill) {
                m_Report.Add("TbSkill", skill, "TriggerId", "what the player uses needs a trigger of OnActiveSkill");
            }
            if (skill->SkillTypeEnums == SkillType::BossActiveSkill && !ButtonOpens(skill->Effects)) {
                m_Report.Add("TbSkill", skill, "Effects",
                             "its button never opens: that takes AddPoint, Compare, or Bet or SuperBet without PalmN");
            }
        }
        for (const auto* skill : m_Tables.TBMonsterSkill->DataList()) {
            // These rows pass no effects, so {effects} in their texts is reported unless it is a
            // key word.
            Skill("TBMonsterSkill", skill, {});
            if (skill->Buffs.empty()) m_Report.Add("TBMonsterSkill", skill, "Buffs", "does nothing without one");
            if (skill->SkillType == SkillTriggerType::OnBattleEnd) {
                m_Report.Add("TBMonsterSkill", skill, "TriggerId", "the soldiers are gone by then");
            }
            // There may be no such trigger, hence the test before it is used. The find needs both
            // halves: a trigger for the soldier's own fall, and a buff whose first target is the
            // creature in front or behind.
            const auto* trigger = m_Tables.TbTrigger->GetOrDefault(skill->TriggerId);
            if (trigger && trigger->TriggerType == SkillTriggerType::OnSoldierDead &&
                trigger->TriggerTarget == TargetType::Self &&
                std::any_of(skill->Buffs.begin(), skill->Buffs.end(), [&](int id) {
                    const auto* buff = m_Tables.TbBuff->GetOrDefault(id);
                    return buff && buff->TargetRange1 == TargetRangeType::Creature &&
                           (buff->TargetSelect1 == TargetSelectType::Front ||
                            buff->TargetSelect1 == TargetSelectType::Back);
                })) {
                m_Report.Add("TBMonsterSkill", skill, "Buffs", "who falls has left the line: nobody stands beside him");
            }
        }
        // {skill} is the one word, besides key words, that texts of relics and potions can use.
        for (const auto* relic : m_Tables.TbRemains->DataList()) {
            Text("TbRemains", relic, relic->DescId, {{"skill", !relic->GetSkillIds().empty()}});
        }
        for (const auto* potion : m_Tables.TBPotion->DataList()) {
            Text("TBPotion", potion, potion->DescId, {{"skill", !potion->GetSkillIds().empty()}});
        }
    }

    void Effects() {
        for (const auto* effect : m_Tables.TbEffects->DataList()) {
            const auto say = [&](const char* column, const char* text) {
                m_Report.Add("TbEffects", effect, column, text);
            };
            if (effect->EffectType == EffectType::Draw && effect->TargetRange2 != TargetRangeType::Hand) {
                say("TargetRange2", "cards are drawn into a hand");
            }
            if (effect->EffectType == EffectType::Drop && effect->TargetRange2 != TargetRangeType::Hand) {
                say("TargetRange2", "cards are dropped from a hand");
            }
            // {card} needs a CardId other than 0. The buffs are numbered as for skills.
            Words words = {{"card", effect->CardId != 0}};
            AddNumbered(words, effect->Buffs.size());
            Text("TbEffects", effect, effect->DescId, words);
        }
    }

private:
    /// The button of a boss's skill looks at the kinds of its effects, in this order, and follows the last.
    bool ButtonOpens(const std::vector<int>& effects) const {
        // An id without a row in TbEffects counts as none of the kinds.
        const auto has = [&](EffectType kind) {
            return std::any_of(effects.begin(), effects.end(), [&](int id) {
                const auto* effect = m_Tables.TbEffects->GetOrDefault(id);
                return effect && effect->EffectType == kind;
            });
        };
        // These two decide before PalmN is looked at: Bet with PalmN stays shut, but Bet, PalmN
        // and Compare together open.
        if (has(EffectType::AddPoint) || has(EffectType::Compare)) return true;
        return !has(EffectType::PalmN) && (has(EffectType::Bet) || has(EffectType::SuperBet));
    }

    /// What a text can fill in, and whether there is anything to say.
    using Words = std::map<std::string, bool>;

    // A template because the two skill tables have different row types with the same columns. The
    // caller passes the effects, since only one of the tables has them.
    template <class Row>
    void Skill(const char* table, const Row* skill, const std::vector<int>& effects) {
        const auto* trigger = m_Tables.TbTrigger->GetOrDefault(skill->TriggerId);
        const auto say = [&](const char* column, const char* text) { m_Report.Add(table, skill, column, text); };
        // A skill whose trigger has no row passes this test in silence.
        if (trigger && trigger->TriggerType != skill->SkillType) {
            say("SkillType", "is another moment than that of its trigger");
        }
        if (skill->SkillTypeEnums == SkillType::None) say("SkillTypeEnums", "is missing: nobody would have it");
        // A TriggerBuff of 0 means any buff, which is too wide for a skill with this moment.
        if (trigger && trigger->TriggerType == SkillTriggerType::OnGetBuff && !trigger->TriggerBuff) {
            say("TriggerId", "a skill needs to know which buff it waits for");
        }
        if (skill->SkillType == SkillTriggerType::OnGameEnd) {
            say("TriggerId", "the duel is over by then, and buffs reach nobody any more");
        }
        Words words = {{"trigger", HasText(skill->TriggerId)}, {"effects", !effects.empty()}};
        AddNumbered(words, skill->Buffs.size());
        Text(table, skill, skill->DescId, words);
    }

    // False for a trigger that has no row as well as for one without a description; either way
    // {trigger} would stay empty.
    bool HasText(int triggerId) const {
        const auto* trigger = m_Tables.TbTrigger->GetOrDefault(triggerId);
        return trigger && trigger->DescId;
    }

    // Two buffs give buff, buff1 and buff2, so a text with {buff3} is reported. Without buffs,
    // buff is there but false.
    static void AddNumbered(Words& words, std::size_t buffs) {
        words["buff"] = buffs > 0;
        for (std::size_t i = 1; i <= buffs; ++i) words[fmt::format("buff{}", i)] = true;
    }

    void Text(const char* table, const void* row, int textId, const Words& words) {
        // An id of 0, or one that no language table has, ends the check without a report.
        const LanguageRow* text = textId ? FindText(m_Tables, textId) : nullptr;
        if (!text) return;
        // A set, so a word that is empty in both languages is reported once for the row.
        std::set<std::string> empty;
        for (const std::string* language : {&text->English, &text->Schinese}) {
            for (const std::string& word : BracedWords(*language)) {
                const auto known = words.find(word);
                const bool isFilled = known != words.end() && known->second;
                // A word the row can't fill in may still be a key word, which has a row of its own
                // in TbKeyWord.
                if (!isFilled && !m_Tables.TbKeyWord->GetOrDefault(word)) empty.insert(word);
            }
        }
        for (const std::string& word : empty) {
            m_Report.Add(table, row, "DescId", "{" + word + "} has nothing to show here");
        }
    }

    const Tables& m_Tables;
    TableReport& m_Report;
};

}  // namespace

void CheckAbilities(const Tables& tables, TableReport& report) {
    Abilities abilities(tables, report);
    abilities.Buffs();
    abilities.Moments();
    abilities.Skills();
    abilities.Effects();
}

}  // namespace config
