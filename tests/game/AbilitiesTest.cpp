// Every ability of the game, each on a line: somebody has it, its moment comes, and all that changes is what its text
// says.
#include <gmock/gmock.h>

#include <cmath>
#include <map>
#include <set>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"
#include "engine/entity/EntityComponent.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/skills/SkillManager.h"
#include "game/util/Lookups.h"
#include "game/util/TargetSelection.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/Cards.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using config::Attributes;
using config::SkillTriggerType;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::IsEmpty;

namespace {

/// `who` is the name of the ability, or of the creature that has it. What creatures can is tried on both sides.
///
/// "hero" is on the side of the ability, "foe" the other hero. The soldiers of the first are a, b, c … from the front,
/// the others x, y, z; their cards have the capital letters. `line` and `others` are those soldiers, "*" stands before
/// the one who has the ability. Eels can nothing that matters here: they have 10 attack and hit points and count 7.
///
/// `moments` come one after the other; `changes` are what each of them changed, with "|" between. Two numbers are
/// attack and hit points. Who has fallen isn't mentioned.
struct Case {
    // `moments` is cut at commas and `changes` is compared as a whole string, so there is one part
    // for each moment, empty when nothing moved. Four moments need three bars, as in Coal
    // Scuttle's "||hero embers +1|a +1/+0".
    const char *who, *moments, *changes;
    // With these defaults b has the ability and three stand against three. A row names its own
    // soldiers where their number or kind decides: One-Man Show strengthens three soldiers, and
    // with four the expected change is empty.
    const char *line = "Eel, *, Eel", *others = "Eel, Eel, Croaker";
};

// Within a part the changes stand in the order in which Count() lists them: the hero's line, the
// foe's line, the hero's numbers, the foe's, then diamonds and looks, and a card before its
// soldier. Another order fails, though the same things changed. Iron Shirt as an example: the duel
// begins and armour rises by 2, then x strikes 5 and only 5 - 2 = 3 hit points go.
constexpr Case Cases[] = {
    // Relics
    {"Grandfather's Glass", "hero wins", "foe hp -3"},
    {"Heckler", "fight", "x +2/+0"},
    {"Heavy Curtain", "fight", "x +1/+0, y +1/+0, z +1/+0"},
    {"Drumstick", "fight", "a +3/+0"},
    {"Stubborn Nail", "fight", "x -2/-2"},
    {"One-Man Show", "before count", "a +1/+1, b +1/+1, c +1/+1"},
    {"One-Man Show", "before count", "", "Eel, Eel, Eel, Eel"},
    {"Funeral Wreath", "duel, a falls", "hero last words +100|x -4/-4", "Sparkler, Eel"},
    {"Funeral Wreath", "duel, a falls", "hero last words +100|hero hp +4", "Sporeling, Eel"},
    {"Long Gloves", "duel, A palmed", "hero palmings +2|foe hp -2"},
    {"Season Ticket", "foe takes 5", "hero gold -5, foe hp -3, foe gold +5"},
    {"Thermos", "cycle over, hero is poisoned", "hero hp +1|hero hp +2"},
    {"Hot Towel", "duel", "hero hp +10"},
    {"Consolation Prize", "hero loses, tie", "a +1/+1, b +1/+1, c +1/+1|a +1/+1, b +1/+1, c +1/+1"},
    {"Rabbit's Foot", "A drawn, B drawn, C drawn, hero cuts a tie", "||foe hp -1|foe hp -5"},
    {"Lucky Seven", "A drawn, B drawn", "|hero hp +5", "Crab, Eel"},
    {"Back-Row Ticket", "fight", "c +3/+0"},
    {"Full House", "after count", ""},
    {"Full House", "after count", "a +1/+1, b +1/+1, c +1/+1, d +1/+1", "Eel, Eel, Eel, Eel"},
    {"Sticky Fingers", "fight", "hero gold +3, foe gold -3"},
    {"Sticky Fingers", "hero takes 48, fight", "hero gold +48, foe gold -48|hero gold +3, foe hp -1, foe gold -2"},
    {"Pepper Tin", "x strikes 5, y strikes 5", "hero hp -5|hero hp -5, foe hp -2"},
    {"Coal Scuttle", "cycle, cycle, cycle, fight", "||hero embers +1|a +1/+0"},
    {"Iron Shirt", "duel, x strikes 5", "hero armour +2|hero hp -3"},
    {"Bigger Bowl", "duel", "hero limit +1"},
    {"Opening Bell", "fight, fight", "|a first +1"},
    {"Oilpaper Umbrella", "fight, fight", "|a shield +1"},
    {"Drip Tray", "before count, x strikes 20, cycle over", "hero armour +15|hero hp -5|hero armour -15",
     "Eel, Eel, Eel, Eel"},
    {"Wet Floor Sign", "cycle, cycle, cycle over", "|foe limit -2|foe limit +2"},
    {"Bowling Ball", "fight", "x -3/-3, y -3/-3, z -3/-3, { -3/-3, | -3/-3", "Eel", "Eel, Eel, Eel, Eel, Eel"},
    {"Bowling Ball", "fight", "", "Eel", "Eel, Eel, Eel, Eel"},
    {"Water Sleeves", "cycle over", "hero hides +3/+3"},
    {"Condolence Money", "a falls", "hero gold +1, foe gold -1"},
    {"Window Box", "cycle", "hero new +2/+2, hero new last show +1, hero hand +1"},
    {"Kitchen Apron", "fight", "a +2/+0"},
    {"Sailor Cap", "duel", "hero palmings +2"},
    {"Matching Socks", "before count", "a +1/+1, b +1/+1", "Eel, Eel"},
    {"Matching Socks", "before count", ""},
    {"Washboard", "hero shuffles", "hero draws +2/+2"},
    {"Free Refill", "hero wins", "foe hp -6"},
    {"Free Refill", "hero wins", "", "Eel, Eel"},
    {"Heavy Purse", "fight", "a +3/+0"},
    {"Singed Eyebrows", "before count, x strikes 30, before count", "|hero hp -30|a +2/+2, b +2/+2, c +2/+2"},
    {"Baked Sweet Potato", "duel, cycle over", "hero embers +1|hero hp +1"},
    {"Farewell Tour", "fight, A dropped", "A last show +1, a +3/+3|A out +1, hero hand -1, hero out of play +1",
     "Crab, Eel"},
    {"Headhunter's Net", "fight, fight, fight", "||hero hand +1"},
    {"Overtime Pay", "fight", "a hits +1, hero gold -5"},
    {"Glass Heart", "duel, fight, x strikes 10", "hero % damage +30|a +3/+0, b +3/+0, c +3/+0|hero hp -13"},
    // Potions
    {"Heart Warmer", "used", "hero hp +20"},
    {"Firewater", "used", "foe hp -10"},
    {"Thunder Sheet", "used, fight, cycle over, fight", "|a -4/-4, b -4/-4, c -4/-4, x -4/-4, y -4/-4, z -4/-4||"},
    {"Fresh Paper", "used, cycle over", "A +6/+6|A -6/-6"},
    {"Paper Glue", "used, cycle over", "A points -4|A points +4"},
    {"Strong Tea", "used, cycle over, cycle, cycle over, cycle, cycle over, cycle, cycle over, cycle",
     "||hero new points -4, hero hand +1, hero stock -1|hero new points +4|hero new points -4, hero hand +1, hero "
     "stock -1||hero new points -4, hero hand +1, hero stock -1||"},
    {"Gold Dust", "used, fight, fight, fight, fight", "|a +4/+0, c +0/+4|a +4/+0, c +0/+4|a +4/+0, c +0/+4|"},
    {"Costume Trunk", "used, x strikes 5", "hero armour +3, hero disguise +1|hero hp -2"},
    {"Old Milk", "used, cycle over, cycle over, cycle over, cycle over", "|foe hp -4|foe hp -4|foe hp -4|foe hp -2"},
    {"Hand Cream", "used", "hero palmings +2, hero hides +5/+5"},
    {"Dried Mushrooms", "used", "hero new +3/+3, hero new +3/+3, hero new +3/+3, hero hand +3"},
    {"Banana Skin", "used", "foe hand -1, foe discards +1"},
    {"Echo Syrup", "used", "hero hand +1"},
    {"One Gulp", "used, cycle over, cycle, cycle over, cycle",
     "hero limit +4|hero limit -4|hero limit -2|hero limit +2|"},
    {"Bubble Bath", "used, cycle over", "a shield +1, b shield +1, c shield +1|a shield -1, b shield -1, c shield -1"},
    {"Bottled Hole", "used, cycle over", "foe limit -3|foe limit +3"},
    // Heroes, and what beaten bosses teach them
    {"Showman", "hero wins", "a +2/+0"},
    {"Thumb on the Pip", "used, cycle over", "A points -3|A points +3"},
    {"Monocle", "used", "looks +2"},
    {"Quick Change", "used", "hero hand -1, hero discards +1"},
    {"Service Charge", "cycle", "hero gold +2, foe gold -2"},
    {"Warm-up", "duel", "hero hides +3/+3"},
    {"Raise the Stakes", "used, cycle over", "hero limit +2, diamonds -1|hero limit -2"},
    {"Double or Nothing", "used, x strikes 5, cycle over",
     "hero % damage +50, foe % damage +50, diamonds -1|hero hp -7|hero % damage -50, foe % damage -50"},
    {"Switcheroo", "used, cycle over", "A points +2, diamonds -1|A points -2"},
    {"Cut the Deck", "used", "hero hand +1, hero stock -1, foe stock -1, foe out of play +1, diamonds -1"},
    {"Sure Thing", "used", "hero new +3/+3, hero hand +1, hero stock -1, diamonds -1"},
    {"High Card", "used", "hero hand +1, hero stock -1, foe new -3/-3, foe hand +1, foe stock -1, diamonds -1"},
    {"Wrong Hat", "used, cycle over", "Z points -2, diamonds -1|Z points +2"},
    {"Fresh Deck", "used", "hero palmings +1, hero stock +1, hero discards -1, diamonds -1"},
    {"Top Up", "used, cycle over", "Z points +1, diamonds -1|Z points -1"},
    {"Fold in Half", "used, cycle over", "A points -4, diamonds -1|A points +4"},
    {"Encore!", "used, fight, cycle over, fight", "diamonds -1|a hits +1||"},
    {"Back Yourself", "used, hero wins", "diamonds -1|hero gold +20, foe gold -20"},
    {"Back Yourself", "used, hero loses, cycle over, hero wins", "diamonds -1|hero gold -10, foe gold +10||"},
    // What events give and take
    {"Stuntman's lesson", "B gets it", "B +2/+0"},
    {"Stuntman's secret", "B gets it", "b first +1"},
    {"Star turn", "hero gets it, fight, fight", "|a +2/+0|a +2/+0"},
    {"Wide sleeves", "hero gets it", "hero palmings +1"},
    {"Pawned hat", "hero gets it", "hero max hp -10"},
    {"Pawned gloves", "hero gets it", "hero palmings -1"},
    {"Pawned monocle", "hero gets it, x strikes 5", "hero armour -1|hero hp -6"},
    {"Ticking Egg", "fight, hero has played 20, fight", "||x -5/-5"},
    {"Warm Egg", "hero has played 9, fight, hero has played 10, fight", "|||x -5/-5"},
    {"Postal Receipt", "duel", "hero gold +3, foe gold -3"},
    {"Loyalty Card", "cycle over, hero has spent 150, cycle over", "||hero hp +3"},
    {"The Bailiff's Pen", "duel, hero takes 5, duel", "foe hp -12|hero gold +5, foe gold -5|"},
    {"Hired Goose", "hero gets it, fight, fight", "|x -4/-4|x -4/-4"},
    {"Loyal Goose", "hero gets it, fight, fight", "|x -2/-2|x -2/-2"},
    {"Stunt Double", "hero gets it, x strikes 5", "hero armour +2|hero hp -3"},
    {"Instalments", "hero gets it, duel", "|hero gold -6, foe gold +6"},
    {"Taken in", "B gets it", "B points -2"},
    {"Let out", "B gets it", "B +5/+5, B points +2"},
    {"Secret pocket", "B gets it", "B +2/+2"},
    // Enemies
    {"Butterfingers", "hero shuffles", "hero gold -5, foe gold +5"},
    {"Smashed Glass", "x strikes 5, x strikes 5, x strikes 5", "hero hp -5|hero hp -5|hero hp -5, foe hp -2"},
    {"Sticky Hooves", "hero wins", "hero gold +4, foe gold -4"},
    {"Sticky Hooves", "hero takes 48, hero wins", "hero gold +48, foe gold -48|hero gold +4, foe hp -2, foe gold -2"},
    {"Money Rub", "hero takes 5", "hero hp +1, hero gold +5, foe gold -5"},
    {"Upstaging", "fight", "a first +1"},
    {"Leak", "cycle, cycle, cycle over", "|foe limit -3|foe limit +3"},
    {"Prickly Company", "b was hurt by a blow", "x -1/-1"},
    {"The Last Word", "b falls", "x -1/-1"},
    {"Crescendo", "cycle, cycle", "|hero draws +1/+0, hero dropped +1/+0"},
    {"Under Cover", "fight", "a shield +1, b shield +1"},
    {"Lampshade", "fight", "a shield +1"},
    {"Pickled", "hero loses", "A +1/+1, B +1/+1, C +1/+1, hero draws +1/+1, hero dropped +1/+1"},
    {"Method Acting", "fight", "hero hand +1"},
    {"Interest", "cycle, cycle, cycle",
     "hero gold +2, foe gold -2|hero gold +4, foe gold -4|hero gold +6, foe gold -6"},
    {"No Pairs", "fight", "a +2/+2, b +2/+2, c +2/+2"},
    {"No Pairs", "fight", "", "Eel, Eel, Eel", "Eel, Eel, Eel"},
    {"Side Effects", "hero wins, cycle over", "|foe hp -2"},
    {"Free Sample", "hero loses", "foe hp +3"},
    {"Sob Story", "hero loses", "a +4/+4, b +4/+4, c +4/+4"},
    {"Found Out", "hero wins", "a -4/-4, b -4/-4, c -4/-4"},
    {"Countdown", "cycle, cycle over, cycle", "hero limit -1, foe limit -1||hero limit -1, foe limit -1"},
    {"Heavy Thumb", "Z drawn, Y drawn, X drawn, cycle over", "||X points +2|X points -2", "Eel", "Eel, Eel, Eel"},
    {"Splash", "before count", "foe hp -3", "Eel, Eel, Eel, Eel"},
    {"Import Duty", "cycle, cycle", "|hero hand +1, foe stock -1"},
    {"Eat Up", "cycle, cycle", "|hero stock -1, foe hand +1"},
    {"Clean Plate", "fight", ""},
    {"Clean Plate", "fight", "a +3/+3", "Eel", "Eel, Eel"},
    {"Saw That", "X palmed", "hero gold +5, foe gold -5"},
    {"Big Friends", "fight", "a +10/+10, b +10/+10, c +10/+10"},
    {"Cut to Size", "fight", "x +2/+2", "Eel", "Scapeghost, Eel, Eel, Eel"},
    {"Cut to Size", "fight", ""},
    {"Going, Going, Gone", "cycle, cycle, cycle, cycle over",
     "||hero % damage +100, foe % damage +100|hero % damage -100, foe % damage -100"},
    {"Bad Loser", "hero loses", "foe hp -3"},
    {"Too Alike", "tie", "a +4/+4, b +4/+4, c +4/+4"},
    {"House Rule", "hero wins", "foe hp -3"},
    {"Stage Lights", "duel", "hero draws +19/+19"},  // of all places together: 2, 4, 6 and 7
    // Cinder
    {"Matchstick", "b plays, b plays", "b +2/+0, hero embers +1|b +4/+0, hero embers +1"},
    {"Sparkler", "b falls", "x -2/-2"},
    {"Imp", "arrives", "b first +1"},
    {"Bellows", "fight", "a +2/+0"},
    {"Soot Cat", "b kills", "b +3/+0"},
    {"Kettle", "b trades blows, b trades blows", "b +2/+0|b +2/+0"},
    {"Stoker", "fight, a plays, fight", "|a +2/+0, hero embers +1|b +1/+1", "Matchstick, *"},
    {"Anvil", "b hurt 7", "b -5/-5"},
    {"Double Bang", "arrives, fight, B dropped",
     "b hits +1|B last show +1|B out +1, hero hand -1, hero out of play +1"},
    {"Stove King", "fight", "b +3/+0, c +3/+0", "Eel, *, Imp"},
    {"Little Chilli", "b plays", "b +4/+0"},
    {"Little Chilli", "b plays", "", "Eel, *"},
    {"Damp Squib", "before count", "foe hp -6", "Eel, *, Eel, Eel"},
    {"Damp Squib", "before count", ""},
    {"Candle Stub", "b falls", "hero embers +2"},
    {"Fire Sale", "fight, a plays, fight",
     "hero gold +3, foe gold -3|a +2/+0, hero embers +1|hero gold +4, foe gold -4", "Matchstick, *"},
    {"Sniffles", "x falls, a trades blows", "|a -5/-5", "*", "Eel"},
    {"Hissy Pot", "b falls", "a -5/-5, c -5/-5, x -5/-5, y -5/-5", "Eel, *, Eel", "Eel, Eel"},
    {"Unlucky Star", "fight", "foe draws points +3"},
    {"Phoenix-ish", "b falls", "B +8/+8"},
    // Bramble
    {"Sporeling", "b falls", "hero hp +2"},
    {"Top Seed", "B drawn", "hero stock +1"},
    {"Pricklet", "b was hurt by a blow", "x -2/-2"},
    {"Acorn Guard", "b hurt 7, b hurt 1", "b shield -1|b -1/-1"},
    {"Snail", "b trades blows", "c +1/+1"},
    {"Vixen", "fight", "x -3/-3", "Eel, *, Eel", "Eel"},
    {"Hound", "fight", "b +2/+2", "Eel, *, Snail"},
    {"Honey Bear", "b hurt 7, b kills", "b -7/-7|b +6/+6"},
    {"Old Stump", "fight", "B +1/+1"},
    {"Oak Dame", "fight", "a +0/+5, c +0/+5"},
    {"Beanpole", "before count", "B +2/+2", "Eel, *, Crab"},
    {"Beanpole", "before count", "", "Eel, *"},
    {"Bunny", "B drawn", "hero dropped +1/+1, hero discards +1"},
    {"Stinker", "b was hurt by a blow", "x -2/+0"},
    {"Hoarder", "fight, hero takes 1, fight", "b +2/+2|hero gold +1, foe gold -1|b +3/+3"},
    {"Melon Muncher", "a falls, x falls", "hero hp +1|hero hp +1"},
    {"Two Peas", "fight", "a +2/+2, b +2/+2, c +2/+2"},
    {"Two Peas", "fight", "", "Eel, *"},
    {"Queen Bee", "fight", "x -6/-6"},
    {"Old Buffalo", "fight", "a armour +2, c armour +2"},
    // Tide
    {"Shrimp", "fight", ""},
    {"Shrimp", "fight", "b +2/+2", "Eel, *, Eel, Eel"},
    {"Crab", "b hurt 3", "b -2/-2"},
    {"Inkfish", "fight", "x -3/+0"},
    {"Puffer", "b hurt 1", "b +2/-1"},
    {"Croaker", "B drawn", "looks +1"},
    {"Eel", "B dropped", "hero gold +2, foe gold -2"},
    {"Finjack", "b strikes 5", "hero gold +6, foe hp -5, foe gold -6"},
    {"Whale", "fight", "b +6/+6", "Finjack, *, Croaker"},
    {"Whale", "fight", "", "Finjack, *, Crab"},
    {"White Streak", "arrives, cycle over", "hero limit +1|hero limit -1"},
    {"Bottle Post", "hero palms, B drawn", "hero palmings -1|hero palmings +1"},
    {"Goldfish", "B drawn", "looks +3"},
    {"Sleeve Seal", "A palmed, A palmed, cycle over", "B +3/+3|B +3/+3|B -6/-6"},
    {"Big Mouth", "B drawn", "foe hand -1, foe discards +1"},
    {"All Hands", "fight", "b hits +1"},
    {"All Hands", "fight", "", "Eel, *"},
    {"Doctor Tea", "arrives, cycle over", "foe limit -2|foe limit +2"},
    {"Mermaid", "fight", "hero hand +1"},
    {"Dragon King", "arrives, cycle over", "hero limit +2, foe limit +2|hero limit -2, foe limit -2"},
    // Hollow
    {"Duskwing", "b falls", "a +2/+0", "Eel, *"},
    {"Boo", "b falls", "a +2/+1"},
    {"Pauper", "b falls", "hero gold +2, foe gold -2"},
    {"Night Owl", "fight", "z -3/-3"},
    {"Rattle", "hero loses", "b +4/+4"},
    {"Empty Coat", "fight", "b +3/+3"},
    {"Empty Coat", "fight", "", "Eel, *, Eel, Eel"},
    {"Venom Tongue", "b strikes 5, cycle over, cycle over, cycle over, cycle over",
     "foe hp -5|foe hp -2|foe hp -2|foe hp -2|"},
    {"Scapeghost", "a falls", "b +2/+2"},
    {"Pit Digger", "fight", "x -5/-5"},
    {"Bone Lady", "fight", "x -2/-2, y -2/-2, z -2/-2"},
    {"Dead Loyal", "b falls", "a armour +2"},
    {"Bad Egg", "b falls, cycle over", "hero hp -2|foe hp -2"},
    {"Odd Sock", "fight", "b +3/+3"},
    {"Odd Sock", "fight", "", "Eel, *"},
    {"Dead Duck", "hero loses", "b +6/+6"},
    {"Piggy Bank", "b falls", "hero gold +6, foe gold -6"},
    {"Dead Weight", "b trades blows", "hero gold +2, foe gold -2"},
    {"Crybaby", "arrives, a falls, cycle over", "hero last words +100|x -4/-4|hero last words -100", "Sparkler, *"},
    {"Lord Last", "hero loses", "a +4/+4, b +4/+4, c +4/+4"},
    // Mutations
    {"Sharp Crease", "fight", "b +3/+0"},
    {"Double Glue", "fight", "b +0/+4"},
    {"Quick Fold", "fight", "b first +1"},
    {"Varnish", "fight", "b shield +1"},
    {"Paper Cut", "b attacks", "x -1/-1"},
    {"Bouncy", "b hurt 7, b was struck", "b -7/-7|b +2/+2"},
    {"Limelight", "fight, fight", "a +4/+2|a +2/+0", "*, Bellows"},
    {"Nothing to Lose", "b hurt 7", "b +4/+0, b shield -1", "Eel, *Acorn Guard"},
    {"Soggy", "fight", "b -3/+0"},
    {"Torn", "fight", "b +0/-3"},
    {"Stage Fright", "fight, b hurt 3", "b armour -1|b -4/-4"},
    {"Heckled", "b kills", "b -2/+0"},
    {"Running Ink", "fight", "a -2/+0"},
    {"Prima Donna", "fight", "c -2/+0"},
};

/// Counts what the player is shown of his next cards.
struct Looks : TablePictures {
    // Only copies lying in the show area count; for other cards the condition is false and adds 0.
    // Count() reads the sum, so Croaker's single look becomes "looks +1" and Goldfish's three
    // "looks +3".
    void Appear(const Card& card) override { count += card.IsCopy && card.Row() == ECardRow::ShowArea; }
    int count = 0;
};

// One fixture serves all rows. Try() sets up a duel for a row, lets its moments come one by one
// and compares Count() from before and after each. What acted is gathered meanwhile, so that
// Missing() can tell at the end which abilities no row has covered.
class AbilitiesTest : public testing::Test {
protected:
    AbilitiesTest() {
        duel.Table().SetPictures(looks);
        auto& chooser = duel.Table().Chooser;
        // Abilities that let somebody choose a card get their answer right here: the last card
        // offered, confirmed at once. The choice has to be the same each time, as the rows expect
        // fixed numbers.
        chooser.Asked.Add(engine::On([&chooser](const CardChoice& question) {
            chooser.Press(*question.Cards.back());
            chooser.Confirm();
        }));
        // Rows find abilities and creatures by their English names, so the texts are loaded anew
        // in English before any name is looked up by CardOf() or Named().
        GameEntry::Localization().RemoveAllRawStrings();
        GameEntry::Localization().Language = engine::Language::English;
        GameEntry::Config().LocalizationParseData();
        // Told when a skill starts. The name is noted only if the current row is about it, so an
        // ability that goes off by the way, say that of a soldier who merely fills the line,
        // doesn't count as tried.
        GameEntry::Event().Subscribe<SkillStartExcuteEventArgs>(
            engine::On([this](const engine::Value&, const std::shared_ptr<SkillStartExcuteEventArgs>& event) {
                const std::string name = event->Skill->SkillName();
                if (abilities.contains(name)) acted.insert(name);
            }));
    }

    void Try(const Case& wanted) {
        // The name of a creature or of a monster skill makes this a row for both sides; other
        // names are skills of heroes or things that events give. CardOf() gives 0 for a name no
        // creature has, which is false here.
        const bool isCreatures = CardOf(wanted.who) || !Named(*Tables().TBMonsterSkill, wanted.who).empty();
        const bool isOfEvents = std::string_view(wanted.moments).find("gets it") != std::string_view::npos;
        // Catches a misspelt name before a scene is built for it. ASSERT leaves only Try(), so the
        // rows after this one are still tried. Rows with "gets it" are let through, for their
        // names may stand in the buff table alone, which isn't asked here.
        ASSERT_TRUE(isCreatures || isOfEvents || !Named(*Tables().TbSkill, wanted.who).empty())
            << "nothing is called " << wanted.who;
        for (const CampType side : {CampType::Player, CampType::Enemy}) {
            // A skill of a hero is tried on one side: the enemy's if some enemy in the tables has
            // it, otherwise the player's.
            if (!isCreatures && IsEnemys(wanted.who) != (side == CampType::Enemy)) continue;
            if (side == CampType::Enemy && std::string_view(wanted.changes).starts_with("looks"))
                continue;  // nobody looks
            SCOPED_TRACE(fmt::format("{}, {}", wanted.who, engine::NameOf(side)));
            SetTheScene(wanted, side);
            std::vector<std::string> changes;
            bool hasFought = false;
            for (const std::string_view moment : engine::Split(wanted.moments, ",")) {
                // Counting around each single moment leaves only what that moment did, since
                // whatever lasts from earlier ones is in both counts and cancels out. Fresh Paper
                // gives +6/+6 when used, and the end of the cycle shows -6/-6, not a return to 0.
                const Numbers before = Count();
                Comes(std::string(moment));
                changes.push_back(Difference(before, Count()));
                // Once a moment outside IsWhileDrawing() has come, the check below is off for the
                // rest of the row, since a soldier may then differ from his card. In Drip Tray's
                // row "before count" turns it off, and the later "cycle over" doesn't turn it on
                // again.
                hasFought = hasFought || !IsWhileDrawing(moment);
                if (hasFought) continue;
                for (const Pokers& cards : {hand, others}) {
                    for (const auto& card : cards) {
                        EXPECT_TRUE(!card->Soldier() || tests::IsAsHisCardSays(*card->Soldier())) << moment;
                    }
                }
            }
            // Even an empty part is joined, so the bars also tell at which moment something
            // changed. Compared as text, an effect too many fails just like a lacking one.
            EXPECT_EQ(fmt::format("{}", fmt::join(changes, "|")), wanted.changes);
            // exchange() empties the list while handing it over, so a complaint is reported for
            // the row and side it came up in and not again for the next.
            EXPECT_THAT(std::exchange(problems, {}), IsEmpty());
        }
    }

    /// The names of all abilities that never acted in a case of their own.
    std::set<std::string> Missing() const {
        std::set<std::string> missing;
        // Goes by name, not by id: when several rows of the tables share a name, one of them
        // acting is enough for all.
        const auto look = [&](const auto& table) {
            for (const auto* row : table.DataList()) {
                // Some only have something to tell.
                const auto* moment = Tables().TbTrigger->GetOrDefault(row->TriggerId);
                // A trigger that isn't in the table gives null, and such an ability is still
                // expected to act. Only the type Resident excuses one.
                if (moment && moment->TriggerType == SkillTriggerType::Resident) continue;
                const std::string name = GameEntry::Localization().GetString(row->NameId);
                if (!acted.contains(name)) missing.insert(name);
            }
        };
        look(*Tables().TbSkill);
        look(*Tables().TBMonsterSkill);
        return missing;
    }

private:
    using Numbers = std::vector<std::pair<std::string, std::vector<int>>>;

    // Several rows may bear one name, so all their ids come back, in the order of the table. An
    // empty result means that this table doesn't know the name, which is how the callers tell
    // skills of heroes, monster skills and buffs apart.
    static std::vector<int> Named(const auto& table, std::string_view name) {
        std::vector<int> ids;
        for (const auto* row : table.DataList()) {
            if (GameEntry::Localization().GetString(row->NameId) == name) ids.push_back(row->Id);
        }
        return ids;
    }
    /// 0 when no creature has this name.
    static int CardOf(std::string_view creature) {
        const auto& cards = Tables().TbCard->DataList();
        // The projection turns each row into its creature's name for the comparison. With several
        // cards of one name the first in the table is taken.
        const auto found = std::ranges::find(cards, creature, &Util::MonsterNameByCardDataConfig);
        return found == cards.end() ? 0 : (*found)->Id;
    }
    static bool IsEnemys(std::string_view ability) {
        // The first id stands for the name: the ability is the enemies' when any enemy lists that
        // id. If no hero skill has this name the answer is no, and && stops before front() is
        // asked of an empty list.
        const std::vector<int> ids = Named(*Tables().TbSkill, ability);
        return !ids.empty() && std::ranges::any_of(Tables().TbEnemy->DataList(), [&](const auto* enemy) {
            return std::ranges::count(enemy->GetSkillIds(), ids.front()) > 0;
        });
    }

    /// When the player sees cards, and no soldiers
    static bool IsWhileDrawing(std::string_view moment) {
        // Looked for anywhere in the moment, so "cycle" covers "cycle over" as well, and "takes"
        // covers "hero takes 48". Words that aren't here, like "falls", "strikes" or "fight", end
        // the comparison of soldiers with their cards in Try().
        constexpr std::string_view Moments[] = {"arrives", "cycle",    "drawn", "duel", "gets it",
                                                "palmed",  "shuffles", "takes", "used"};
        return std::ranges::any_of(Moments, [&](std::string_view one) { return moment.find(one) != moment.npos; });
    }

    // Before

    void SetTheScene(const Case& wanted, CampType side) {
        // The same seed for each scene, so that a random pick doesn't depend on which rows ran
        // before.
        engine::RandomOf(engine::RandomStream::General).SetSeed(1);
        // All rows share one duel, so what the last one left goes first, buffs, table and
        // entities, and only then a new duel begins. Anything that stayed behind could show up in
        // the numbers of the next row.
        CustomGameEntry::Get<BuffManager>().RemoveAllBuff();
        duel.Table().Clear();
        GameEntry::Entity().HideAllLoadedEntities();
        duel.Begin();
        // Has to be set before the piles are stacked and the lines dealt, as both ask which side
        // is the hero's.
        own = side;
        Cards().InitRandomPokerToBattleAndLeft(99);  // none is left over
        auto& skills = CustomGameEntry::Get<SkillManager>();
        for (const CampType one : {CampType::Player, CampType::Enemy}) {
            // Whatever skills the heroes hold at this point go, so that the ability of the row is
            // alone at work on them. The hit points are fixed as well: the player's 50 leave him
            // 20 after the table's hardest blow of 30.
            skills.RemoveSkillBySkillObserver(&HeroOf(one));
            HeroOf(one).Data()->SetCurHp(one == CampType::Player ? 50 : 20);
            LogicEntityBase& numbers = *Duel().GetEntityBase(one);
            numbers.SetCurrentPalmingTimes(numbers.MaxBattlePalmingTimes());
            const PokerPileInfo& piles = duel.Piles(one);
            // Count() reads the first card of the draw and palming piles without asking whether
            // there is one, so neither may be empty. Five cards to draw are enough for Strong Tea,
            // whose row takes three of them.
            for (const auto* pile : {&piles.DiscardPile, &piles.PalmingPile}) duel.Stack(**pile, {CardOf("Eel")});
            duel.Stack(*piles.DrawPile, std::vector(5, CardOf(one == own ? "Eel" : "Crab")));
        }
        // Known sums make a purse run dry where a row wants it to. When the hero takes 48, the foe
        // keeps 2; Sticky Fingers then wants 3, gets the 2 in gold, and the last one costs the foe
        // a hit point.
        game::Hero().Gold = duel.Enemy().Gold = 50;
        game::Hero().Diamond = 1;
        game::Hero().CumRound = game::Hero().CumSpend = 0;

        const int creature = CardOf(wanted.who);
        hand.clear();
        // The others must be dealt first: Deal() sets bearer each time, and the call that counts
        // is the one for the hero's line.
        others = Deal(Util::GetOpponentCamp(own), wanted.others, 0);
        // Kept as a function because rows that begin with "arrives" deal the hero's line only when
        // that moment comes, so that what the arrival does lies between two counts. Until then
        // hand is empty and there is no a, b or c to name.
        arrive = [this, line = wanted.line, creature] { hand = Deal(own, line, creature); };
        const std::string_view moments = wanted.moments;
        if (!moments.starts_with("arrives")) arrive();
        abilities = {wanted.who};
        used = Named(*Tables().TbSkill, wanted.who);
        if (creature) {
            // The skills of a creature and of its card may have names of their own in the tables.
            // They are added so that the creature's row covers them for Missing(). Nobody has to
            // be given anything, as the creature itself is dealt into the line.
            const auto& card = Tables().TbCard->Get(creature);
            const auto* monster = Util::GetMonsterByCardDataConfig(&card);
            for (const int id : monster->GetSkillIds()) abilities.insert(Util::MonsterSkillNameById(id));
            for (const int id : card.GetSkillIds()) {
                abilities.insert(GameEntry::Localization().GetString(Tables().TbSkill->Get(id).NameId));
            }
        } else if (moments.find("gets it") != moments.npos) {
            // Events put its buffs on somebody.
        } else if (used.empty()) {
            // Neither a creature nor a skill of a hero, so it is a monster skill, such as a
            // mutation, and the marked soldier gets it. This needs the line dealt already, so a
            // row of this kind can't begin with "arrives".
            skills.InitSkill(SkillConfigType::MonsterSkill, Named(*Tables().TBMonsterSkill, wanted.who),
                             bearer->Soldier(), false);
        } else {
            // The hero gets all ids that bear the name. If the row says "used", Comes() plays the
            // same list.
            skills.InitSkill(SkillConfigType::GameSkill, used, &HeroOf(own), false);
        }
    }

    Character& HeroOf(CampType side) {
        return side == CampType::Player ? static_cast<Character&>(duel.Hero()) : duel.Enemy();
    }

    // Turns a line as the table writes it into dealt cards and gives them back from the front on,
    // for either side. Also sets bearer to the card with the star; without a star it is the front
    // one.
    Pokers Deal(CampType side, const char* line, int creature) {
        std::vector<int> ids;
        std::size_t marked = 0;
        for (std::string_view name : engine::Split(line, ",")) {
            const bool isMarked = name.starts_with('*');
            // The comma puts both steps under the if. marked is taken before the push below, so it
            // is the place this card is about to get: 1 in "Eel, *Acorn Guard".
            if (isMarked) name.remove_prefix(1), marked = ids.size();
            // A star is replaced by the creature of the row. When the row is about a skill,
            // creature is 0 and the star only marks: a bare one becomes an Eel, and "*Acorn Guard"
            // stays an Acorn Guard.
            ids.push_back(isMarked && creature ? creature : CardOf(name.empty() ? "Eel" : name));
        }
        // The player's newest soldier stands in front, the enemy's at the end.
        if (side == CampType::Player) std::ranges::reverse(ids);
        Pokers cards = duel.Deal(side, ids);
        if (side == CampType::Player) std::ranges::reverse(cards);
        bearer = cards[marked];
        PokerManager::AnnounceCards();  // aces count what fits
        return cards;
    }

    // Meanwhile

    /// Null when it is nobody's name.
    Observer* Find(const std::string& name) {
        // Goes by own, which lets one row serve both sides: when the enemy has the ability, "hero"
        // is the enemy and "foe" the player.
        if (name == "hero") return &HeroOf(own);
        if (name == "foe") return &HeroOf(Util::GetOpponentCamp(own));
        // Words such as "duel" or "tie" end here, which tells Comes() that nobody in particular
        // acts.
        if (name.size() != 1) return nullptr;
        const bool isCard = name[0] < 'a';
        // The letters of the others begin 23 after a, so other is negative for the hero's line,
        // while y gives 24 - 23 = 1, the second of the others. More than three go on in ASCII
        // after z, with { and | as the fourth and fifth, as in Bowling Ball's row. at() throws
        // when a letter has no card.
        const int letter = name[0] - (isCard ? 'A' : 'a'), other = letter - ('x' - 'a');
        const auto& card =
            other < 0 ? hand.at(static_cast<std::size_t>(letter)) : others.at(static_cast<std::size_t>(other));
        return isCard ? static_cast<Observer*>(card.get()) : card->Soldier();
    }

    /// "fight", "b falls", "x strikes 5": who, what, how much.
    void Comes(const std::string& moment) {
        // "x strikes 5" loses its first word, as x is somebody, then its last, as 5 is a number,
        // and "strikes" is left to be compared. "cycle over" keeps both words, since neither is
        // the case.
        std::string what = moment;
        const ObserverRef who(Find(moment.substr(0, moment.find(' '))));
        if (who) what.erase(0, moment.find(' ') + 1);
        int amount = 0;
        // For a single word rfind() gives npos, and npos + 1 wraps round to 0, so the whole word
        // is tried as a number.
        if (const auto number = engine::ReadNumber<int>(what.substr(what.rfind(' ') + 1))) {
            amount = *number;
            what.erase(what.rfind(' '));
        }

        using enum SkillTriggerType;
        // Moments that are nothing but a trigger. The key is what remains after name and number
        // are cut off, so "hero cuts a tie" is found as "cuts a tie", while plain "tie" is the
        // result of a round further down.
        const std::map<std::string, SkillTriggerType> raised = {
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
        auto& soldiers = CustomGameEntry::Get<SoldierManager>();
        if (const auto found = raised.find(what); found != raised.end()) {
            // who is empty for moments that concern the whole table, like "fight". The check for
            // the dead comes after the trigger, so that soldiers brought down by an ability are
            // dealt with before Count() looks.
            duel.Raise(found->second, who, who);
            return duel.Await(soldiers.SoldierCheckDie());
        }

        auto& buffs = CustomGameEntry::Get<BuffManager>();
        // Tells both heroes of the same result, each with his own trigger and himself as the one
        // concerned. A win or a loss calls it twice, first for the moment before the result and
        // then for the result itself; a tie has one trigger for both.
        const auto result = [&](SkillTriggerType hero, SkillTriggerType foe) {
            for (const auto& [type, name] : {std::pair(hero, "hero"), std::pair(foe, "foe")}) {
                duel.Raise(type, Find(name), ObserverRef(Find(name)));
            }
        };
        if (what == "arrives") {
            arrive();
        } else if (what == "used") {
            for (const int id : used) duel.Await(CustomGameEntry::Get<SkillManager>().PlayerActiveSkill(id));
        } else if (what == "gets it") {
            // A skill of a hero brings its list of buffs; for a name that isn't one, the buffs of
            // that name are taken. Then no creature has added further names, so the first in
            // abilities is the row's own.
            const std::vector<int> ids =
                used.empty() ? Named(*Tables().TbBuff, *abilities.begin()) : Tables().TbSkill->Get(used.front()).Buffs;
            for (const int id : ids) duel.Await(buffs.AddBuff(id, who, who, nullptr, 0));
            // The buffs were added directly and not by starting a skill, so the name is noted by
            // hand. merge() takes the nodes out of its source, hence the copy, which leaves
            // abilities whole.
            acted.merge(std::set(abilities));
        } else if (what == "has played") {
            // The total is set, not added to: Warm Egg does nothing at 9 and strikes at 10.
            // Count() doesn't list it, so the part for this moment stays empty.
            game::Hero().CumRound = amount;
        } else if (what == "has spent") {
            game::Hero().CumSpend = amount;
        } else if (what == "palms") {
            // Only the number goes down, no card moves. Bottle Post's row shows -1 for this and +1
            // when the card is drawn.
            LogicEntityBase& numbers = *Duel().GetEntityBase(who->TriggerObserverCampType());
            numbers.SetCurrentPalmingTimes(numbers.CurrentPalmingTimes() - 1);
        } else if (what == "is poisoned") {
            duel.Await(buffs.AddBuff(Named(*Tables().TbBuff, "Poison").front(), who, nullptr, nullptr, 0));
        } else if (what == "drawn") {
            // CardDrawn() is given a shared pointer, which the card makes of itself. The actor has
            // to be a capital letter, as a small one is the soldier and not the card.
            duel.Await(MainLinePhaseManager::CardDrawn(who.As<Poker>()->shared_from_this()));
        } else if (what == "wins") {
            result(BeforeWinCard, BeforeLoseCard);
            result(WinCard, LoseCard);
        } else if (what == "loses") {
            result(BeforeLoseCard, BeforeWinCard);
            result(LoseCard, WinCard);
        } else if (what == "tie") {
            result(DrawCard, DrawCard);
        } else if (what == "cycle over") {
            // The end of a cycle is both an event and a trigger. Rows with "cycle over" get the
            // two, the event first.
            duel.Send(runtime::AZorvEventName::EVENT_ON_CYCLE_OVER);
            duel.Raise(CycleEndState);
        } else if (what == "takes") {
            // The gold comes out of the other's purse, so rows with "takes" expect a matching
            // loss, as in "hero gold +48, foe gold -48".
            duel.Await(
                who.As<Character>()->RefreshBuffAttribute(nullptr, {{Attributes::SelfPlayerCoin, amount}}, true));
            for (int i = 0; i < 30; ++i) app.Frame();  // nobody waits for what gold sets off at whoever gets it
        } else if (what == "strikes") {
            // The blow lands on the hero across the table and not on a soldier: x strikes the
            // hero, b the foe.
            Character& struck = HeroOf(Util::GetOpponentCamp(who->TriggerObserverCampType()));
            duel.Await(struck.OnHit(amount, who, true, 1, false, false));
        } else if (what == "hurt" || what == "falls") {
            // A fall is a wound of 99, where an Eel has 10 hit points. What a soldier can do about
            // damage still counts for a wound: a Crab hurt 3 loses 2, and Acorn Guard's shield
            // takes a whole 7. The hero is named as the source, whoever is hurt.
            const int damage = what == "falls" ? 99 : amount;
            duel.Await(who.As<Soldier>()->ChangeAttribute({{Attributes::CreatureDamage, damage}}, {}, Find("hero")));
            duel.Await(soldiers.SoldierCheckDie());
        } else {
            // Reached by a misspelt moment, and also when the actor's soldier is gone: Find() then
            // gives null and his letter stays in the text.
            ADD_FAILURE() << "no such moment: " << moment;
        }
    }

    // After

    /// All that an ability could change.
    Numbers Count() {
        // A list and not a map, as its order is the order of the changes in the rows. Names may
        // come more than once: there is a "hero new" for each card in his hand beyond his line.
        Numbers all;
        const auto add = [&](const std::string& name, const Poker& card) {
            // What the points of the card give is taken off, so a change of points shows under
            // "points" alone: Paper Glue's row has "A points -4" and no loss of attack.
            all.push_back(
                {name, {card.PokerAttack() - card.PokerPoint2Attack(), card.PokerHP() - card.PokerPoint2Hp()}});
            all.push_back({name + " points", {card.CardPointBonus()}});
            // Flags count as 0 or 1, so one that is set reads +1 and one that is cleared -1.
            all.push_back({name + " last show", {card.PokerIsConsume()}});
            all.push_back({name + " out", {card.HasDestroyed()}});
        };
        const auto addLine = [&](char first, const Pokers& cards) {
            for (const auto& card : cards) {
                const std::string name(1, first), cardName(1, static_cast<char>(first - 'a' + 'A'));
                // Goes on with each card, whether its soldier stands or not, so y is still y when
                // x has fallen.
                ++first;
                add(cardName, *card);
                const Soldier* who = card->Soldier();
                // Difference() walks the later list, so a soldier who fell between two counts has
                // no entry there and is left out of the changes.
                if (!who) continue;
                // Without what his card gives him
                all.push_back({name, {who->ExportAttack() - card->ExportAttack(), who->ExportHp() - card->ExportHp()}});
                all.push_back({name + " first", {who->ExportAttackFirst()}});
                all.push_back({name + " shield", {who->ExportHolyShield()}});
                all.push_back({name + " armour", {who->ExportDamageReduce()}});
                all.push_back({name + " hits", {who->ExportHitCombo()}});
            }
        };
        addLine('a', hand);
        addLine('x', others);
        // A float may lie a hair below the whole percent, and cutting it off would then lose one;
        // hence the rounding.
        const auto percent = [](float ratio) { return static_cast<int>(std::lround(ratio * 100)); };
        for (const std::string name : {"hero", "foe"}) {
            const CampType side = Find(name)->TriggerObserverCampType();
            const LogicEntityBase& numbers = *Duel().GetEntityBase(side);
            const CharacterData& data = *HeroOf(side).Data();
            all.push_back({name + " hp", {data.CurHp()}});
            all.push_back({name + " max hp", {data.ExportMaxHp()}});
            all.push_back({name + " gold", {Heroes().GetRoleGoldByCampType(side)}});
            all.push_back({name + " limit", {numbers.MaxCardPoint()}});
            all.push_back({name + " palmings", {numbers.CurrentPalmingTimes()}});
            all.push_back({name + " armour", {numbers.CurrentDamageReduce()}});
            all.push_back({name + " embers", {numbers.CurrentFuel()}});
            all.push_back({name + " last words", {percent(numbers.DeathrattleRatio)}});
            all.push_back({name + " % damage", {percent(numbers.PlayerEffectRatio)}});
            all.push_back({name + " disguise", {!data.NewResourceName.empty()}});
            const PokerPileInfo& piles = duel.Piles(side);
            add(name + " draws", *piles.DrawPile->GetPokers().front());
            // Unlike the other two piles this one may run empty, as when Fresh Deck takes a card
            // out of it.
            if (piles.DiscardPile->GetCount() > 0) add(name + " dropped", *piles.DiscardPile->GetPokers().front());
            add(name + " hides", *piles.PalmingPile->GetPokers().front());
            const Pokers& line = side == own ? hand : others;
            for (const auto& card : piles.HandPile->GetPokers()) {
                if (std::ranges::count(line, card) == 0) add(name + " new", *card);
            }
            // The dealt line is taken off, so this counts only cards gained or lost. It also keeps
            // the deal of an "arrives" row out: three more in the hand and three more in the line
            // make no change.
            all.push_back({name + " hand", {piles.HandPile->GetCount() - static_cast<int>(line.size())}});
            all.push_back({name + " stock", {piles.DrawPile->GetCount()}});
            all.push_back({name + " discards", {piles.DiscardPile->GetCount()}});
            all.push_back({name + " out of play", {piles.RemovePile->GetCount()}});
        }
        all.push_back({"diamonds", {game::Hero().Diamond}});
        all.push_back({"looks", {looks->count}});
        return all;
    }

    static std::string Difference(const Numbers& before, const Numbers& after) {
        std::vector<std::string> changes;
        for (const auto& [name, numbers] : after) {
            // Where a name comes several times, each entry is measured against the first one
            // before. In Strong Tea's row the second drawn card goes from -4 points back to 0
            // while the first stood at 0 already, so both give 0 and the sixth part is empty.
            const auto found = std::ranges::find(before, name, &Numbers::value_type::first);
            std::vector<int> moved = numbers;
            // Without an earlier entry the numbers stay as they are, as if they had been 0 before.
            // So a soldier who arrives is counted in full, and Imp's row shows "b first +1"
            // although there was no b.
            for (std::size_t i = 0; found != before.end() && i < moved.size(); ++i) moved[i] -= found->second[i];
            // Left out only if all its numbers stayed. With +2 and 0 it is a change, written
            // "+2/+0", because the sign in the format goes to each number of the join.
            if (std::ranges::count(moved, 0) == std::ssize(moved)) continue;
            changes.push_back(fmt::format("{} {:+}", name, fmt::join(moved, "/")));
        }
        return fmt::format("{}", fmt::join(changes, ", "));
    }

    // Comes first, so that it is built before the duel and the rest and destroyed after them.
    engine::Application app{{}};
    tests::DuelScene duel;
    std::shared_ptr<Looks> looks = std::make_shared<Looks>();
    CampType own{};
    // Both from the front on, and not shortened when somebody falls, so a letter keeps its card
    // through the whole row.
    Pokers hand, others;
    std::shared_ptr<Poker> bearer;
    std::function<void()> arrive;
    std::vector<int> used;
    // abilities is replaced for each scene; acted only grows, over all rows and both rounds of the
    // test.
    std::set<std::string> abilities, acted;
    std::vector<std::string> problems;
    // Built with problems, so it has to stand after it.
    tests::Logged logged{problems};
};

TEST_F(AbilitiesTest, DoWhatTheirTextsSay) {
    // Each row is tried with the setting off and on, and what it expects must hold for both.
    for (const bool atOnce : {false, true}) {
        CustomGameEntry::GameConfig()._userDieImmediately = atOnce;
        for (const Case& one : Cases) Try(one);
    }
    // Asked only after all rows. An ability that is new in the tables fails here until it has a
    // row in which it acts, unless its trigger is Resident.
    EXPECT_THAT(Missing(), IsEmpty()) << "these have no line above";
}

}  // namespace
