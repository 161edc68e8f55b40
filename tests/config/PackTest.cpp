/*
 * Holds the built tables against the rest of the game: the pictures they name must be paintable,
 * and the ability enums must be used by some row. The fixture loads the tables anew for each test,
 * first the version list and then the tables, stepping frames in between. The second test gathers
 * the values in use under the name of their enum and compares them with the members that EnumOf
 * lists.
 */
#include <gmock/gmock.h>

#include "boot/updates/TableConfigComponent.h"
#include "config/ConfigComponent.h"
#include "config/source/References.h"
#include "config/source/TablePrinter.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/art/Artwork.h"
#include "engine/core/Application.h"

using namespace config;

/// The game's own tables, as the build made them.
class PackTest : public testing::Test {
protected:
    // A failed ASSERT here keeps the test body from running, so the tests may use tables without
    // checking it for null.
    void SetUp() override {
        const auto lists = engine::Get<boot::TableConfigComponent>().InitConfigVersion();
        ASSERT_TRUE(app.FrameUntil([&] { return lists.Done(); }, 100));
        const auto load = engine::Get<ConfigComponent>().LoadAllUserConfig();
        ASSERT_TRUE(app.FrameUntil([&] { return load.Done(); }, 100));
        tables = engine::Get<ConfigComponent>().Tables;
    }

    // Declared before tables, so it is created first and outlives them.
    engine::Application app{{.headless = true}};
    std::shared_ptr<const Tables> tables;
};

TEST_F(PackTest, WhatTheTablesShowIsDrawn) {
    auto& artwork = engine::Get<engine::Artwork>();
    int count = 0;
    for (const Tables::Info& info : Tables::All()) {
        const TableBase& table = *tables->Find(info.name);
        for (const engine::Field& field : info.row->Fields()) {
            // The note is tested in the loop condition, so a field that is no picture gets no pass
            // at all.
            for (std::size_t i = 0; field.note == "picture" && i < table.Count(); ++i) {
                // The cast relies on fields with the note "picture" being of type std::string.
                const auto& name = *static_cast<const std::string*>(field.In(table.RowAt(i)));
                engine::Artwork::Painted painted;
                if (name.empty()) continue;
                ++count;
                EXPECT_TRUE(artwork.Paint(name, painted))
                    << info.name << " " << KeyOf(info, table.RowAt(i)) << ", " << field.name << ": " << name;
            }
        }
    }
    // Without a lower limit the test would also pass if no field had the note or all names were
    // empty.
    EXPECT_GT(count, 100);
}

/// The pack is also what the rules are tried with: each kind of moment, target, buff … has somebody who uses it.
TEST_F(PackTest, EveryKindOfAbilityIsUsed) {
    std::map<std::string, std::set<std::int64_t>> used;
    const auto use = [&](const char* kind, auto value) { used[kind].insert(static_cast<int>(value)); };
    const auto useTargets = [&](const auto& row) {
        for (const int number : {1, 2}) {
            use("TargetType", row.Target(number).Type);
            use("TargetRangeType", row.Target(number).Range);
            use("TargetSelectType", row.Target(number).Select);
        }
    };
    for (const auto* skill : tables->TbSkill->DataList()) {
        use("SkillTriggerType", skill->SkillType);
        use("SkillType", skill->SkillTypeEnums);
    }
    // Monster skills go into the same two sets as player skills, so a member used by either side
    // counts.
    for (const auto* skill : tables->TBMonsterSkill->DataList()) {
        use("SkillTriggerType", skill->SkillType);
        use("SkillType", skill->SkillTypeEnums);
    }
    for (const auto* buff : tables->TbBuff->DataList()) {
        use("SkillTriggerType", tables->TbTrigger->Get(buff->TriggerId).TriggerType);
        use("ChangeType", buff->BuffType);
        use("StackType", buff->StackType);
        use("DurationType", buff->DurationType);
        for (const RatioType ratio : buff->GetEffectRatioTypes()) use("RatioType", ratio);
        useTargets(*buff);
    }
    for (const auto* effect : tables->TbEffects->DataList()) {
        use("EffectType", effect->EffectType);
        useTargets(*effect);
    }
    std::set<std::string> unused;
    // This goes over the kinds entered above. A kind for which no row called use() would go
    // unnoticed.
    for (const auto& [kind, values] : used) {
        for (const auto& member : EnumOf(kind)->Members()) {
            // Members with the value 0 are left out and need no user.
            if (member.value && !values.contains(member.value)) unused.insert(kind + "." + member.name);
        }
    }
    // These never end, scale nothing, come too late or reach nobody.
    EXPECT_THAT(unused,
                testing::ElementsAre("DurationType.Round", "RatioType.CreatureCount", "RatioType.LuckyRatio",
                                     "RatioType.RaceRatio", "SkillTriggerType.OnBattleEnd",
                                     "SkillTriggerType.OnGameEnd", "TargetRangeType.Card", "TargetRangeType.Remove"));
}
