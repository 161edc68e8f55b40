/*
 * Checks that records declared with RECORD and FIELD turn into JSON and back, that enums know the
 * names of their members, and that the JSON reader and writer keep to their rules. The sample
 * records cover nesting, maps, optional and shared values and inheritance. Writing goes from
 * record to Json to text; reading takes the same path back and throws an Error that names the
 * place at fault.
 */
#include "engine/data/Record.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Last shares the value 4 with Time, and Below is negative, so names and values don't match one to
// one or start at 0.
ENUM(Unit, None, Round, Game = 3, Time, Last = Time, Below = -2, Hex = 0x10);
// The text holds a comma and quotes, which must pass through the macro unharmed. Plain has no text
// of its own and follows Green with 5.
ENUM(Front, Red MEANS("#501D26, \"dark\""), Green = 4 MEANS("#344A28"), Plain);

using Counts = std::map<int, int>;
using ByUnit = std::map<Unit, std::string>;

struct Ability {
    RECORD(Ability);
    FIELD(int, Id);
    FIELD(std::vector<Ability>, Inner);
};

struct Potion {
    RECORD(Potion);
    FIELD(int, Id);
    FIELD(std::string, Name);
    FIELD(float, Chance, 0.1f);
    // The member has the same name as its type, so the type is written with :: to keep the two
    // apart.
    FIELD(::Unit, Unit, ::Unit::Game);
    FIELD(std::optional<std::string>, Hint);
    FIELD(std::vector<Ability>, Effects);
    // The map type goes by an alias because the comma in std::map<int, int> would split the
    // macro's argument.
    FIELD(Counts, Sold);
    FIELD(ByUnit, Names);
    FIELD(std::shared_ptr<Ability>, Last);
    using Triple = std::array<std::int64_t, 3>;
    FIELD(Triple, Place, 1, 2, 3);
    FIELD(std::vector<bool>, Flags);
    // Declared without FIELD, so it is neither written nor read and keeps its 5.
    int notSaved = 5;
};

struct BigPotion : Potion {
    RECORD(BigPotion, Potion);
    FIELD(int, Skill1, 7);
    FIELD(int, Skill2, 8);
    // A string among numbered ints: a search for ints must stop before it.
    FIELD(std::string, Skill3);
    FIELD(Color, Tint);
    FIELD(Json, Extra);
};

}  // namespace

TEST(RecordTest, ReadsBackWhatItWrote) {
    BigPotion potion;
    potion.Id = -4;
    potion.Name = "Gr\xC3\xBCn \"\\\n\x01";
    // An empty hint is not the same as none: it has to be written as "" and not as null.
    potion.Hint = "";
    potion.Effects = {Ability{1, {Ability{2, {}}}}, Ability{}};
    potion.Sold = {{-3, 1}, {12, 2}};
    potion.Names = {{Unit::Time, "t"}};
    potion.Last = std::make_shared<Ability>(Ability{9, {}});
    potion.Flags = {true, false};
    potion.Extra = Json::Parse(R"({"a":[1,2.5,null]})");

    const std::string text = ToJson(potion).Write();
    // The fields of the base come first. An enum is written as its number, also as a key of a map:
    // Time gives "4". The float 0.1f appears as 0.1, without the digits a double would add.
    EXPECT_EQ(text,
              "{\"Id\":-4,\"Name\":\"Gr\xC3\xBCn \\\"\\\\\\n\\u0001\",\"Chance\":0.1,\"Unit\":3,\"Hint\":\"\","
              R"("Effects":[{"Id":1,"Inner":[{"Id":2,"Inner":[]}]},{"Id":0,"Inner":[]}],"Sold":{"-3":1,"12":2},)"
              R"("Names":{"4":"t"},"Last":{"Id":9,"Inner":[]},"Place":[1,2,3],"Flags":[true,false],)"
              R"("Skill1":7,"Skill2":8,"Skill3":"","Tint":{"r":1.0,"g":1.0,"b":1.0,"a":1.0},)"
              R"("Extra":{"a":[1,2.5,null]}})");
    const auto again = FromJson<BigPotion>(Json::Parse(text));
    EXPECT_EQ(ToJson(again).Write(), text);
    EXPECT_EQ(again.Chance, 0.1f);
    EXPECT_EQ(again.notSaved, 5);
}

TEST(RecordTest, KeepsWhatIsMissingAndIgnoresTheUnknown) {
    // The second argument is the record to start from. Id isn't in the text and stays 3, while a
    // null empties the string, the optional and the list. The unknown Colour is passed over.
    const auto potion = FromJson<Potion>(Json::Parse(R"({"Name":null,"Hint":null,"Effects":null,"Colour":[{}]})"),
                                         Potion{.Id = 3, .Name = "x", .Hint = "y", .Effects = {Ability{}}});
    EXPECT_EQ(potion.Id, 3);
    EXPECT_EQ(potion.Unit, Unit::Game);
    EXPECT_EQ(potion.Name, "");
    EXPECT_EQ(potion.Hint, std::nullopt);
    EXPECT_TRUE(potion.Effects.empty());
    EXPECT_THAT(potion.Place, ElementsAre(1, 2, 3));
}

TEST(RecordTest, AWrongTypeFailsTheWholeRead) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"Id":"3"})", "Id: text"},
        {R"({"Id":3.5})", "Id: fraction"},
        {R"({"Id":3000000000})", "Id: whole number"},
        {R"({"Id":null})", "Id: null"},
        {R"({"Chance":true})", "Chance: bool"},
        {R"({"Name":5})", "Name: whole number"},
        {R"({"Effects":[{"Id":1},{"Inner":[{"Id":[]}]}]})", "Effects[1].Inner[0].Id: array"},
        {R"({"Effects":{}})", "Effects: object"},
        {R"({"Sold":{"1":2,"x":3}})", "Sold.x: text"},
        {R"({"Place":[1,2]})", "Place: array"},
        {R"([])", "array where an object"},
    };
    // The message leads to the value through lists and records, as in Effects[1].Inner[0].Id. Null
    // is refused for an int, 3000000000 exceeds 32 bits, and Place needs exactly three numbers.
    for (const auto& [text, message] : cases) {
        try {
            FromJson<Potion>(Json::Parse(text));
            ADD_FAILURE() << text;
        } catch (const Error& error) {
            EXPECT_THAT(error.what(), HasSubstr(message));
        }
    }
}

TEST(RecordTest, FindsNumberedFields) {
    BigPotion potion;
    // Counting starts at 1 and ends at Skill3, which is a string. Asked for singly, 3 fails by its
    // type and 4 because there is no such field.
    EXPECT_THAT(Numbered<int>(potion, "Skill"), ElementsAre(7, 8));
    EXPECT_EQ(*FindNumbered<int>(potion, "Skill", 2), 8);
    EXPECT_EQ(FindNumbered<int>(potion, "Skill", 3), nullptr);
    EXPECT_EQ(FindNumbered<int>(potion, "Skill", 4), nullptr);
}

TEST(EnumTest, NamesItsMembers) {
    EXPECT_EQ(static_cast<int>(Unit::Hex), 16);
    for (const auto& member : NamesOf(Unit()).Members()) {
        EXPECT_EQ(FindEnum<Unit>(member.name), static_cast<Unit>(member.value));
    }
    EXPECT_EQ(ParseEnum<Unit>("Below"), Unit::Below);
    // Of two names with one value the first is given. A value without a name comes back as its
    // number, and an unknown name, here one in the wrong case, as None.
    EXPECT_EQ(NameOf(Unit::Last), "Time");
    EXPECT_EQ(NameOf(static_cast<Unit>(77)), "77");
    EXPECT_EQ(ParseEnum<Unit>("round"), Unit::None);
    EXPECT_EQ(TextOf(Front::Red), "#501D26, \"dark\"");
    EXPECT_EQ(TextOf(Front::Green), "#344A28");
    EXPECT_EQ(TextOf(Front::Plain), "Plain");
    EXPECT_EQ(static_cast<int>(Front::Plain), 5);
}

TEST(JsonTest, TellsWhereTheTextIsBroken) {
    const std::pair<std::string, const char*> cases[] = {
        {"{\"a\":1,\n \"b\":x}", "save.json:2:6: "},
        {"", "save.json:1:"},
        {"[1] 2", "save.json:1:5: "},
        {"\"\xFF\"", "save.json:1:"},
        {std::string(100000, '['), "too deeply nested"},
        {R"({"token": "secret)", "save.json:1:"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Json::Parse(text, "save.json");
            ADD_FAILURE() << text.substr(0, 20);
        } catch (const Error& error) {
            EXPECT_THAT(error.what(), AllOf(HasSubstr(message), Not(HasSubstr("secret"))));
        }
    }
}

TEST(JsonTest, RepeatedNamesCostNoMoreThanOthers) {
    std::string text = "{";
    // Each round repeats "a" and adds a new name, which leaves 200000 + 1 members. Comparing every
    // name with all earlier ones would far exceed the time allowed.
    for (int i = 0; i < 200'000; ++i) text += fmt::format(R"("a":{},"{}":0,)", i, i);
    text.back() = '}';
    const auto begun = std::chrono::steady_clock::now();
    const Json json = Json::Parse(text);
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(10));
    EXPECT_EQ(json.AsObject().size(), 200'001u);
    // The last value wins but stays at the place of the first.
    EXPECT_EQ(json.AsObject().front(), (Json::Member{"a", 199'999}));
    EXPECT_EQ(json.AsObject().back().name, "199999");
}

TEST(JsonTest, WritesForPeopleAndMachines) {
    const Json json = Json::Parse(R"( {"b" : [1, -9223372036854775808, 1e3, 0.1], "a" : {}, "b" : [true]} )");
    EXPECT_EQ(json.Write(), R"({"b":[true],"a":{}})");
    EXPECT_EQ(json.Write(2), "{\n  \"b\": [\n    true\n  ],\n  \"a\": {}\n}");
    // 1e3 stays a fraction and is written as 1000.0. The last number is too large for a signed
    // 64-bit integer, so it becomes a double and is rounded to 2^64.
    EXPECT_EQ(Json::Parse("[-9223372036854775808,1e3,18446744073709551615]").Write(),
              "[-9223372036854775808,1000.0,18446744073709551616.0]");
    // A byte that isn't valid UTF-8 is replaced by U+FFFD, so what is written is valid text.
    EXPECT_EQ(Json("a\xC0z").Write(), "\"a\xEF\xBF\xBDz\"");
    // Looking up an absent name gives null, and looking further into null gives null again, so a
    // chain needs no checks. Asking an object for a number does throw.
    EXPECT_TRUE(json["a"]["x"]["y"].IsNull());
    EXPECT_THROW(json["a"].AsInt(), Error);
}
