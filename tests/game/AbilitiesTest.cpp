// Every ability of the game, each on a line: given to somebody, its moment comes, and all that changes is what its text
// says.
#include <gmock/gmock.h>

#include <set>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/skills/SkillManager.h"
#include "game/util/Lookups.h"
#include "game/util/TargetSelection.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "support/DuelScene.h"

using namespace game;
using config::Attributes;
using config::SkillTriggerType;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// `who` is the name of a creature, or of the ability itself.
///
/// His own soldiers are a, b, c … from the front, the others x, y, z; their cards have capital letters. A creature is
/// b, and is tried on both sides. Heroes are "hero", on the side of the ability, and "foe". All others are eels and a
/// croaker, who can nothing that matters here: own 10/10 10/10 10/10, others 10/10 10/10 5/6. In `line`, "*" is the
/// bearer, or an eel.
///
/// `moments` come one after the other; `changes` are what each of them changed, with "|" between. Two numbers are
/// attack and hit points. Who has left isn't mentioned.
struct Case {
    const char *who, *moments, *changes;
    const char *line = "Eel, *, Eel", *others = "Eel, Eel, Croaker";
};

constexpr Case Relics[] = {
    {"Grandfather's Glass", "hero wins", "foe hp -3"},
    {"Heckler", "fight", "x +2/+0"},
    {"Heavy Curtain", "fight", "x +1/+1, y +1/+1, z +1/+1"},
    {"Drumstick", "fight", "a +3/+0"},
    {"Stubborn Nail", "fight", "x -2/-2"},
    {"One-Man Show", "before count", "a +1/+1, b +1/+1, c +1/+1"},
    {"One-Man Show", "before count", "", "Eel, Eel, Eel, Eel"},
    {"Funeral Wreath", "duel, a falls", "hero last words +100|x -4/-4", "Sparkler, Eel"},
    {"Long Gloves", "duel, A palmed", "hero palmings +2|foe hp -2"},
    {"Season Ticket", "foe takes 5 gold", "hero gold -5, foe hp -3, foe gold +5"},
    {"Thermos", "cycle over, hero is poisoned", "hero hp +1|hero hp +2"},
    {"Hot Towel", "duel", "hero hp +10"},
    {"Consolation Prize", "hero loses, tie", "a +1/+1, b +1/+1, c +1/+1|a +1/+1, b +1/+1, c +1/+1"},
    {"Rabbit's Foot", "A drawn, B drawn, C drawn, hero cuts a tie", "||foe hp -1|foe hp -5"},
    {"Lucky Seven", "A drawn, B drawn", "|hero hp +5", "Croaker, Eel"},
    {"Back-Row Ticket", "fight", "c +3/+0"},
    {"Full House", "after count", ""},
    {"Full House", "after count", "a +1/+1, b +1/+1, c +1/+1, d +1/+1", "Eel, Eel, Eel, Eel"},
    {"Sticky Fingers", "fight", "hero gold +3, foe gold -3"},
    {"Pepper Tin", "x strikes for 5, y strikes for 5", "hero hp -5|hero hp -5, foe hp -2"},
    {"Coal Scuttle", "cycle, cycle, cycle, fight", "||hero embers +1|a +1/+0"},
    {"Iron Shirt", "duel, x strikes for 5", "hero armour +2|hero hp -3"},
    {"Bigger Bowl", "duel", "hero limit +1"},
    {"Opening Bell", "fight, fight", "|a first +1"},
    {"Oilpaper Umbrella", "fight, fight", "|a shield +1"},
};

constexpr Case Potions[] = {
    {"Heart Warmer", "used", "hero hp +20"},
    {"Firewater", "used", "foe hp -10"},
    {"Thunder Sheet", "used", "a -4/-4, b -4/-4, c -4/-4, x -4/-4, y -4/-4, z -4/-4"},
    {"Fresh Paper", "used", "a +6/+6"},
    {"Gold Dust", "used, fight, fight, fight, fight", "|a +4/+0, c +0/+4|a +4/+0, c +0/+4|a +4/+0, c +0/+4|"},
    {"Costume Trunk", "used, x strikes for 5", "hero armour +3, hero disguise +1|hero hp -2"},
};

constexpr Case Heroes[] = {
    {"Showman", "hero wins", "a +2/+0"},
    {"Service Charge", "cycle", "hero gold +2, foe gold -2"},
    {"Warm-up", "duel", "hero hides +3/+3"},
    {"Raise the Stakes", "used, cycle over", "hero limit +2, diamonds -1|hero limit -2"},
    {"Double or Nothing", "used, x strikes for 5, cycle over",
     "hero % damage +50, foe % damage +50, diamonds -1|hero hp -7|hero % damage -50, foe % damage -50"},
};

/// "hero" is the enemy's.
constexpr Case Enemies[] = {
    {"Butterfingers", "hero shuffles", "hero gold -5, foe gold +5"},
    {"Smashed Glass", "x strikes for 5, x strikes for 5, x strikes for 5",
     "hero hp -5|hero hp -5|hero hp -5, foe hp -2"},
    {"Sticky Hooves", "hero wins", "hero gold +4, foe gold -4"},
    {"Money Rub", "hero takes 5 gold", "hero hp +1, hero gold +5, foe gold -5"},
    {"Upstaging", "fight", "a first +1"},
    {"Leak", "cycle, cycle, cycle over", "|foe limit -3|foe limit +3"},
    {"Prickly Company", "b was hurt by a blow", "x -1/-1"},
    {"The Last Word", "b falls", "x -1/-1"},
    {"Crescendo", "cycle, cycle", "|hero draws +1/+0, hero dropped +1/+0"},
    {"Under Cover", "fight", "a shield +1, b shield +1"},
    {"Lampshade", "fight", "a shield +1"},
    {"Pickled", "hero loses", "A +1/+1, B +1/+1, C +1/+1, hero draws +1/+1, hero dropped +1/+1"},
    {"Interest", "cycle, cycle, cycle",
     "hero gold +2, foe gold -2|hero gold +4, foe gold -4|hero gold +6, foe gold -6"},
    {"House Rule", "hero wins", "foe hp -3"},
    {"Stage Lights", "duel", "hero draws +9/+9"},  // of all places together: 1, 3 and 5
};

constexpr Case Creatures[] = {
    // Cinder
    {"Matchstick", "b plays", "hero embers +1"},
    {"Sparkler", "b falls", "x -2/-2"},
    {"Imp", "arrives", "b first +1"},
    {"Bellows", "fight", "a +2/+0"},
    {"Soot Cat", "b kills", "b +3/+0"},
    {"Kettle", "b trades blows, b trades blows", "b +2/+0|b +2/+0"},
    {"Stoker", "fight, a plays, fight", "|hero embers +1|b +1/+1", "Matchstick, *"},
    {"Anvil", "b gets 7 damage", "b -5/-5"},
    {"Double Bang", "arrives, fight, B dropped", "b hits +1|B last show +1|B out +1"},
    {"Stove King", "fight", "b +3/+0, c +3/+0", "Eel, *, Imp"},
    // Bramble
    {"Sporeling", "b falls", "hero hp +2"},
    {"Pricklet", "b was hurt by a blow", "x -2/-2"},
    {"Acorn Guard", "b gets 7 damage, b gets 1 damage", "b shield -1|b -1/-1"},
    {"Snail", "b trades blows", "c +1/+1"},
    {"Vixen", "fight", "x -3/-3", "Eel, *, Eel", "Eel"},
    {"Hound", "fight", "b +2/+2", "Eel, *, Snail"},
    {"Honey Bear", "b gets 7 damage, b kills", "b -7/-7|b +6/+6"},
    {"Old Stump", "fight", "B +1/+1"},
    {"Oak Dame", "fight", "a +0/+5, c +0/+5"},
    // Tide
    {"Shrimp", "fight", ""},
    {"Shrimp", "fight", "b +2/+2", "Eel, *, Eel, Eel"},
    {"Crab", "b gets 3 damage", "b -2/-2"},
    {"Inkfish", "fight", "x -3/+0"},
    {"Puffer", "b gets 1 damage", "b +2/-1"},
    {"Eel", "B dropped", "hero gold +2, foe gold -2"},
    {"Finjack", "b strikes for 5", "hero gold +6, foe hp -5, foe gold -6"},
    {"Whale", "fight", "b +6/+6", "Finjack, *, Croaker"},
    {"Whale", "fight", "", "Finjack, *, Crab"},
    {"White Streak", "arrives, cycle over", "hero limit +1|hero limit -1"},
    // Hollow
    {"Duskwing", "b falls", "a +2/+0", "Eel, *"},
    {"Boo", "b falls", "a +2/+1"},
    {"Pauper", "b falls", "hero gold +2, foe gold -2"},
    {"Night Owl", "fight", "z -3/-3"},
    {"Rattle", "hero loses", "b +4/+4"},
    {"Empty Coat", "fight", "b +3/+3"},
    {"Empty Coat", "fight", "", "Eel, *, Eel, Eel"},
    {"Venom Tongue", "b strikes for 5, cycle over, cycle over, cycle over, cycle over",
     "foe hp -5|foe hp -2|foe hp -2|foe hp -2|"},
    {"Scapeghost", "a falls", "b +2/+2"},
    {"Pit Digger", "fight", "x -5/-5"},
    {"Bone Lady", "fight", "x -2/-2, y -2/-2, z -2/-2"},
};

/// On the soldier with the asterisk
constexpr Case Mutations[] = {
    {"Sharp Crease", "fight", "b +3/+0"},
    {"Double Glue", "fight", "b +0/+4"},
    {"Quick Fold", "fight", "b first +1"},
    {"Varnish", "fight", "b shield +1"},
    {"Paper Cut", "b attacks", "x -1/-1"},
    {"Bouncy", "b gets 7 damage, b was struck", "b -7/-7|b +2/+2"},
    {"Limelight", "fight, fight", "a +4/+2|a +2/+0", "*, Bellows"},
    {"Nothing to Lose", "b gets 7 damage", "b +4/+0, b shield -1", "Eel, *Acorn Guard"},
    {"Soggy", "fight", "b -3/+0"},
    {"Torn", "fight", "b +0/-3"},
    {"Stage Fright", "fight, b gets 3 damage", "b armour -1|b -4/-4"},
    {"Heckled", "b kills", "b -2/+0"},
    {"Running Ink", "fight", "a -2/+0"},
    {"Prima Donna", "fight", "c -2/+0"},
};

class AbilitiesTest : public testing::Test {
protected:
    AbilitiesTest() {
        engine::Log::SetSink([this](engine::LogLevel level, const std::string& line) {
            if (level >= engine::LogLevel::Warning) problems.push_back(line);
        });
        GameEntry::Localization().RemoveAllRawStrings();
        GameEntry::Localization().Language = engine::Language::English;
        GameEntry::Config().LocalizationParseData();
        GameEntry::Event().Subscribe<SkillStartExcuteEventArgs>(
            engine::On([this](const engine::Value&, const std::shared_ptr<SkillStartExcuteEventArgs>& event) {
                acted.insert(event->Skill->SkillName());
            }));
    }
    ~AbilitiesTest() override { engine::Log::SetSink({}); }

    void Try(const Case& wanted, CampType side) {
        SCOPED_TRACE(fmt::format("{}, {}", wanted.who, engine::NameOf(side)));
        SetTheScene(wanted, side);
        std::vector<std::string> changes;
        for (const std::string_view moment : engine::Split(wanted.moments, ",")) {
            const Numbers before = Count();
            Comes(std::string(moment));
            changes.push_back(Difference(before, Count()));
        }
        EXPECT_EQ(fmt::format("{}", fmt::join(changes, "|")), wanted.changes);
        EXPECT_THAT(std::exchange(problems, {}), IsEmpty());
    }

    static int CreatureNamed(std::string_view name) {
        for (const auto* row : GameEntry::Config().Tables->TbCard->DataList()) {
            if (Util::MonsterNameByCardDataConfig(row) == name) return row->Id;
        }
        return 0;
    }
    static std::vector<int> AbilitiesNamed(const auto& table, std::string_view name) {
        std::vector<int> ids;
        for (const auto* row : table.DataList()) {
            if (GameEntry::Localization().GetString(row->NameId) == name) ids.push_back(row->Id);
        }
        return ids;
    }
    static bool IsEnemys(int skill) {
        return std::ranges::any_of(GameEntry::Config().Tables->TbEnemy->DataList(), [&](const auto* enemy) {
            return std::ranges::count(enemy->GetSkillIds(), skill) > 0;
        });
    }

    /// The names of all abilities that have a moment and never acted.
    std::set<std::string> Missing() const {
        std::set<std::string> missing;
        const auto& tables = *GameEntry::Config().Tables;
        const auto look = [&](const auto& table) {
            for (const auto* row : table.DataList()) {
                const std::string name = GameEntry::Localization().GetString(row->NameId);
                const auto* moment = tables.TbTrigger->GetOrDefault(row->TriggerId);
                const bool hasMoment = !moment || moment->TriggerType != SkillTriggerType::Resident;
                if (hasMoment && !acted.contains(name)) missing.insert(name);
            }
        };
        look(*tables.TbSkill);
        look(*tables.TBMonsterSkill);
        return missing;
    }

    engine::Application app{{}};
    tests::DuelScene duel;

private:
    using Numbers = std::vector<std::pair<std::string, std::vector<int>>>;

    void SetTheScene(const Case& wanted, CampType side) {
        CustomGameEntry::Get<BuffManager>().RemoveAllBuff();
        duel.Table().Clear();
        duel.Begin();
        own = side;
        for (const CampType one : {CampType::Player, CampType::Enemy}) {
            CustomGameEntry::Get<SkillManager>().RemoveSkillBySkillObserver(&HeroOf(one));
            HeroOf(one).Data()->SetCurHp(one == CampType::Player ? 50 : 20);
            for (auto* pile : {&duel.Piles(one).DrawPile, &duel.Piles(one).DiscardPile, &duel.Piles(one).PalmingPile}) {
                duel.Stack(**pile, {CreatureNamed("Eel")});
            }
        }
        duel.Run().BattleRoleData->Gold = duel.Enemy().Gold = 50;
        duel.Run().BattleRoleData->Diamond = 1;
        hand.clear();
        others = Deal(Util::GetOpponentCamp(own), wanted.others, 0);
        const int creature = CreatureNamed(wanted.who);
        const auto names = engine::Split(wanted.line, ",");
        const auto place = std::ranges::find_if(names, [](auto name) { return name.starts_with('*'); });
        const auto deal = [&, creature] { hand = Deal(own, wanted.line, creature); };
        arrive = deal;
        if (!std::string_view(wanted.moments).starts_with("arrives")) deal();
        used.clear();
        if (creature) return;

        const auto& tables = *GameEntry::Config().Tables;
        auto& skills = CustomGameEntry::Get<SkillManager>();
        const auto bearer = place == names.end() ? 0u : static_cast<std::size_t>(place - names.begin());
        const std::vector<int> soldiers = AbilitiesNamed(*tables.TBMonsterSkill, wanted.who);
        if (!soldiers.empty()) {
            skills.InitSkill(SkillConfigType::MonsterSkill, soldiers, hand[bearer]->Soldier(), false);
        } else {
            used = AbilitiesNamed(*tables.TbSkill, wanted.who);
            EXPECT_FALSE(used.empty()) << "nobody has this name";
            skills.InitSkill(SkillConfigType::GameSkill, used, &HeroOf(own), false);
        }
    }

    Character& HeroOf(CampType side) {
        return side == CampType::Player ? static_cast<Character&>(duel.Hero()) : duel.Enemy();
    }

    /// The first one stands in front: the player's newest, the enemy's oldest.
    Pokers Deal(CampType side, const char* line, int bearer) {
        std::vector<int> ids;
        for (std::string_view name : engine::Split(line, ",")) {
            const bool isBearer = name.starts_with('*');
            if (isBearer) name.remove_prefix(1);
            ids.push_back(isBearer && bearer ? bearer : CreatureNamed(name.empty() ? "Eel" : name));
        }
        if (side == CampType::Player) std::ranges::reverse(ids);
        Pokers cards = duel.Deal(side, ids);
        if (side == CampType::Player) std::ranges::reverse(cards);
        return cards;
    }

    /// One of the moments that the table names, such as "fight" or "b falls".
    void Comes(const std::string& moment) {
        const auto space = moment.find(' ');
        const std::string name = moment.substr(0, space);
        const Observer* who = nullptr;
        const auto find = [&](const Pokers& cards, char first) {
            const auto place = static_cast<std::size_t>((name[0] | 0x20) - first);
            if (name.size() > 1 || place >= cards.size()) return;
            who = name[0] < 'a' ? static_cast<const Observer*>(cards[place].get()) : cards[place]->Soldier();
        };
        find(hand, 'a');
        find(others, 'x');
        const Observer* const hero = &HeroOf(own);
        const Observer* const foe = &HeroOf(Util::GetOpponentCamp(own));
        if (name == "hero") who = hero;
        if (name == "foe") who = foe;
        const std::string what = who ? moment.substr(space + 1) : moment;

        const ObserverRef about(who);
        const auto raise = [&](std::initializer_list<std::pair<SkillTriggerType, const Observer*>> events) {
            for (const auto& [type, whom] : events) duel.Raise(type, whom, ObserverRef(whom));
        };
        using enum SkillTriggerType;
        const std::map<std::string, SkillTriggerType> plain = {
            {"duel", OnGameStart},
            {"cycle", CycleStartState},
            {"before count", BeforePokerPointPK},
            {"after count", AfterPokerPointPK},
            {"fight", OnBattleStart},
            {"palmed", OnSwapCard},
            {"dropped", OnPokerDrop},
            {"cuts a tie", CompareEqual},
            {"shuffles", OnCharShuffle},
            // These stand in for the blows of the fight.
            {"plays", OnPokerToSoldier},
            {"trades blows", BeforeSoldierAttak},
            {"attacks", OnSoldierAttak},
            {"was struck", OnSoldierBeAttacked},
            {"was hurt by a blow", OnSoldierBeAttackedHurt},
            {"kills", OnSoldierKill},
        };
        const std::map<std::string, std::function<void()>> others = {
            {"arrives", arrive},
            {"used",
             [&] {
                 for (const int id : used) duel.Await(CustomGameEntry::Get<SkillManager>().PlayerActiveSkill(id));
             }},
            {"drawn", [&] { duel.Await(MainLinePhaseManager::CardDrawn(about.As<Poker>()->shared_from_this())); }},
            {"wins",
             [&] {
                 raise({{BeforeWinCard, hero}, {BeforeLoseCard, foe}, {WinCard, hero}, {LoseCard, foe}});
             }},
            {"loses",
             [&] {
                 raise({{BeforeWinCard, foe}, {BeforeLoseCard, hero}, {WinCard, foe}, {LoseCard, hero}});
             }},
            {"tie",
             [&] {
                 raise({{DrawCard, hero}, {DrawCard, foe}});
             }},
            {"cycle over",
             [&] {
                 duel.Send(runtime::AZorvEventName::EVENT_ON_CYCLE_OVER);
                 duel.Raise(CycleEndState);
             }},
            {"is poisoned",
             [&] { duel.Await(CustomGameEntry::Get<BuffManager>().AddBuff(Poison, about, nullptr, nullptr, 0)); }},
            {"takes 5 gold",
             [&] {
                 duel.Await(
                     about.As<Character>()->RefreshBuffAttribute(nullptr, {{Attributes::SelfPlayerCoin, 5}}, true));
             }},
            {"strikes for 5",
             [&] {
                 const CampType side = Util::GetOpponentCamp(about->TriggerObserverCampType());
                 duel.Await(HeroOf(side).OnHit(5, about, true, 1, false, false));
             }},
            {"gets 1 damage", [&] { Hurt(about, 1); }},
            {"gets 3 damage", [&] { Hurt(about, 3); }},
            {"gets 7 damage", [&] { Hurt(about, 7); }},
            {"falls", [&] { Hurt(about, 99); }},
        };
        if (const auto found = others.find(what); found != others.end()) return found->second();
        ASSERT_TRUE(plain.contains(what)) << what;
        duel.Raise(plain.at(what), about, about);
    }

    void Hurt(const ObserverRef& whom, int damage) {
        duel.Await(whom.As<Soldier>()->ChangeAttribute({{Attributes::CreatureDamage, damage}}, {}, &HeroOf(own)));
        duel.Await(CustomGameEntry::Get<SoldierManager>().SoldierCheckDie());
    }

    /// All that an ability could change.
    Numbers Count() {
        Numbers all;
        const auto card = [&](const std::string& name, const Poker& one) {
            all.push_back({name, {one.PokerAttack() - one.PokerPoint2Attack(), one.PokerHP() - one.PokerPoint2Hp()}});
            all.push_back({name + " points", {one.CardPointBonus()}});
            all.push_back({name + " last show", {one.PokerIsConsume()}});
            all.push_back({name + " out", {one.HasDestroyed()}});
        };
        const auto line = [&](char letter, const Pokers& cards) {
            for (const auto& one : cards) {
                const std::string name(1, letter++);
                if (const Soldier* who = one->Soldier()) {
                    all.push_back(
                        {name, {who->ExportAttack() - one->ExportAttack(), who->ExportHp() - one->ExportHp()}});
                    all.push_back({name + " first", {who->ExportAttackFirst()}});
                    all.push_back({name + " shield", {who->ExportHolyShield()}});
                    all.push_back({name + " armour", {who->ExportDamageReduce()}});
                    all.push_back({name + " hits", {who->ExportHitCombo()}});
                }
                card(std::string(1, static_cast<char>(name[0] - 0x20)), *one);
            }
        };
        line('a', hand);
        line('x', others);
        for (const auto& [name, side] : {std::pair("hero ", own), std::pair("foe ", Util::GetOpponentCamp(own))}) {
            const LogicEntityBase& entity = *duel.Duel().GetEntityBase(side);
            const CharacterData& data = *HeroOf(side).Data();
            const int gold = CustomGameEntry::Get<PlayerEntityManager>().GetRoleGoldByCampType(side);
            const auto percent = [](float ratio) { return static_cast<int>(std::lround(ratio * 100)); };
            for (const auto& [what, number] :
                 std::initializer_list<std::pair<const char*, int>>{{"hp", data.CurHp()},
                                                                    {"gold", gold},
                                                                    {"limit", entity.MaxCardPoint()},
                                                                    {"palmings", entity.CurrentPalmingTimes()},
                                                                    {"armour", entity.CurrentDamageReduce()},
                                                                    {"embers", entity.CurrentFuel()},
                                                                    {"last words", percent(entity.DeathrattleRatio)},
                                                                    {"% damage", percent(entity.PlayerEffectRatio)},
                                                                    {"disguise", !data.NewResourceName.empty()}}) {
                all.push_back({name + std::string(what), {number}});
            }
            const PokerPileInfo& piles = duel.Piles(side);
            card(name + std::string("draws"), *piles.DrawPile->GetPokers().front());
            card(name + std::string("dropped"), *piles.DiscardPile->GetPokers().front());
            card(name + std::string("hides"), *piles.PalmingPile->GetPokers().front());
        }
        all.push_back({"diamonds", {duel.Run().BattleRoleData->Diamond}});
        return all;
    }

    static std::string Difference(const Numbers& before, const Numbers& after) {
        std::vector<std::string> changes;
        for (const auto& [name, numbers] : after) {
            const auto found = std::ranges::find(before, name, &Numbers::value_type::first);
            std::vector<std::string> moved;
            bool isOther = false;
            for (std::size_t i = 0; i < numbers.size(); ++i) {
                const int change = numbers[i] - (found == before.end() ? 0 : found->second[i]);
                moved.push_back(fmt::format("{:+}", change));
                isOther |= change != 0;
            }
            if (isOther) changes.push_back(fmt::format("{} {}", name, fmt::join(moved, "/")));
        }
        return fmt::format("{}", fmt::join(changes, ", "));
    }

    static constexpr int Poison = 4;

    CampType own{};
    Pokers hand, others;
    std::vector<int> used;
    std::function<void()> arrive;
    std::set<std::string> acted;
    std::vector<std::string> problems;
};

TEST_F(AbilitiesTest, DoWhatTheirTextsSay) {
    for (const Case& one : Relics) Try(one, CampType::Player);
    for (const Case& one : Potions) Try(one, CampType::Player);
    for (const Case& one : Heroes) Try(one, CampType::Player);
    for (const Case& one : Enemies) Try(one, CampType::Enemy);
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        for (const Case& one : Creatures) Try(one, side);
        for (const Case& one : Mutations) Try(one, side);
    }
    // The list stands in for the cases of those that move cards.
    EXPECT_THAT(Missing(), ElementsAre("Cut the Deck"));
}

}  // namespace
