/*
 * Checks how values are saved under a key, down to the bytes and to a save that is cut short. Each
 * key has two files: one in Extensions holds the name of the value's type, and one in DataType,
 * with that name as its ending, holds the value. The tests write through the store, change the
 * files behind its back and read again, watching the returned value, the errors and the list of
 * damaged keys. The last one covers SaveFileTool, which writes files outside this scheme.
 */
#include "runtime/saves/LocalDataSaveUtil.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "runtime/saves/SaveFileTool.h"
#include "support/AppTest.h"

using namespace runtime;
using engine::Files;
using testing::ElementsAre;
using testing::HasSubstr;
using Store = LocalDataSaveUtil;

namespace {

struct Progress {
    RECORD(Progress);
    // The default of 7 differs from an int's own 0, so a test can tell a field filled in by
    // default from one that was lost.
    FIELD(int, Gold, 7);
    FIELD(std::vector<std::string>, Cards);
};

class LocalDataSaveTest : public tests::AppTest {
protected:
    LocalDataSaveTest() { Store::DeleteAllData(); }
    ~LocalDataSaveTest() override {
        // The hook goes first, because it may throw or refer to locals of a finished test, and the
        // deletion that follows would run it.
        Files::BeforeEachStep({});
        Store::DeleteAllData();
        Store::TakeDamaged();
        Store::CurrentAccount = nullptr;
    }

    // Lists the type files before the value files, which is the order the expectations rely on.
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const char* folder : {"/Extensions", "/DataType"}) {
            for (const auto& file : Files::List(root + folder)) names.push_back(Files::NameOf(file));
        }
        return names;
    }

    const std::string root = engine::Program::PersistentFolder();
};

}  // namespace

TEST_F(LocalDataSaveTest, FilesHoldExactlyTheseBytes) {
    using namespace std::string_literals;
    // The s suffix keeps the zero bytes; as a plain literal the text would end at its first one.
    const std::string head = "\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0"s;
    const auto text = [&](const std::string& length, const std::string& value) {
        return head + "\6\1\0\0\0"s + length + value + "\x0b";
    };
    Store::SetData("k", "abc");
    EXPECT_EQ(Files::Read(root + "/Extensions/k.dat"), text("\6", "String"));
    EXPECT_EQ(Files::Read(root + "/DataType/k.String"), text("\3", "abc"));

    Store::SetData("progress", Progress{.Gold = 3, .Cards = {"é"}});
    EXPECT_EQ(Files::Read(root + "/Extensions/progress.dat"), text("\x8", "Progress"));
    // The length counts bytes, not characters: é takes two, which makes 25, or 0x19.
    EXPECT_EQ(Files::Read(root + "/DataType/progress.Progress"), text("\x19", R"({"Gold":3,"Cards":["é"]})"));

    const std::string longText(300, 'x');  // its length takes two bytes
    Store::SetData("long", longText);
    // Seven bits go into each byte, lowest first, and the high bit says that more follow: 300 = 2
    // * 128 + 44, so 44 + 128 = 0xac comes before 2.
    EXPECT_EQ(Files::Read(root + "/DataType/long.String"), text("\xac\x02", longText));
    EXPECT_EQ(Store::GetData<std::string>("long"), longText);
}

TEST_F(LocalDataSaveTest, ValuesComeBackByKeyAndType) {
    Store::SetData("id", -42);
    Store::SetData("share", 0.1f);
    Store::SetData("seen", true);
    Store::SetData("list", std::vector<int>{1, 2});
    Store::SetData("array", std::array<int, 2>{1, 2});
    EXPECT_EQ(Store::GetData<int>("id"), -42);
    EXPECT_EQ(Store::GetData<float>("share"), 0.1f);
    EXPECT_TRUE(Store::GetData<bool>("seen"));
    EXPECT_THAT(*Store::GetData<std::vector<int>>("list"), ElementsAre(1, 2));
    // The ending comes from the type of the value, so a vector and an array of the same numbers
    // get different ones.
    EXPECT_THAT(Names(), ElementsAre("array.dat", "id.dat", "list.dat", "seen.dat", "share.dat", "array.Array",
                                     "id.Int32", "list.List", "seen.Boolean", "share.Single"));

    // A key that was never saved gives the type's empty value and isn't an error.
    EXPECT_EQ(Store::GetData<int>("none"), 0);
    EXPECT_FALSE(Store::GetData<Progress>("none"));
    EXPECT_TRUE(errors.empty());

    // A record in the place of a text; a stored record that knows fewer fields
    Store::SetData("id", Progress{.Gold = 1});
    EXPECT_EQ(Store::GetData<Progress>("id")->Gold, 1);
    // The missing Gold gets its default of 7, and the unknown Old is skipped.
    Files::Write(root + "/DataType/id.Progress", ObjectStream::Write(R"({"Cards":[],"Old":1})"));
    EXPECT_EQ(Store::GetData<Progress>("id")->Gold, 7);

    Store::Delete("id");
    EXPECT_FALSE(Store::DataExist("id"));
    EXPECT_FALSE(Files::Exists(root + "/DataType/id.Progress"));
}

TEST_F(LocalDataSaveTest, ADeathWhileSavingLeavesTheOldValueOrTheNew) {
    struct Died {};
    const auto old = [] { Store::SetData("k", Progress{.Gold = 1}); };
    for (const bool otherType : {false, true}) {
        bool finished = false;
        // Each round lets the save die one step later, until a round gets through without dying.
        // That covers every step without knowing their number; the limit of 20 stops a save that
        // never finishes.
        for (int deadStep = 1; !finished; ++deadStep) {
            ASSERT_LT(deadStep, 20);
            Store::DeleteAllData();
            old();
            int step = 0;
            Files::BeforeEachStep([&](Files::WriteStep) {
                if (++step == deadStep) throw Died();
            });
            finished = true;
            try {
                if (otherType) {
                    Store::SetData("k", "two");
                } else {
                    Store::SetData("k", Progress{.Gold = 2});
                }
            } catch (const Died&) {
                finished = false;
            }
            Files::BeforeEachStep({});
            // The stored type tells which of the two values survived, and so how it has to be
            // read.
            const std::string type = Store::DataExistAndGetValue("k");
            if (otherType && type == "String") {
                EXPECT_EQ(Store::GetData<std::string>("k"), "two") << deadStep;
            } else {
                const auto left = Store::GetData<Progress>("k");
                ASSERT_TRUE(left) << deadStep;
                // The old value is allowed after any death, the new one just where both have the
                // same type.
                EXPECT_TRUE(left->Gold == 1 || (!otherType && left->Gold == 2)) << deadStep;
                // After a save that ran to its end the old value must be gone.
                EXPECT_FALSE(finished && left->Gold == 1);
            }
        }
    }
    // No round may have met a half-written file, as reading one would have been reported.
    EXPECT_TRUE(errors.empty());
}

TEST_F(LocalDataSaveTest, WhatIsDamagedIsKeptAndTold) {
    const std::string value = root + "/DataType/k.Progress";
    // In order: an empty file, one cut off in its head, JSON that isn't closed, a text where a
    // number belongs, and a surplus byte after a complete value.
    for (const std::string& damaged : {std::string(), std::string("\0\1\0", 3), ObjectStream::Write("{\"Gold\":1"),
                                       ObjectStream::Write(R"({"Gold":"much"})"), ObjectStream::Write("x") + "x"}) {
        Store::SetData("k", Progress{});
        Files::Write(value, damaged);
        errors.clear();
        EXPECT_FALSE(Store::GetData<Progress>("k"));
        EXPECT_THAT(errors, testing::Contains(HasSubstr("GetData Error:")));
        EXPECT_THAT(Store::TakeDamaged(), ElementsAre("k"));
        // Taking the list empties it, so a damaged key is told once.
        EXPECT_THAT(Store::TakeDamaged(), ElementsAre());
        EXPECT_FALSE(Store::DataExist("k"));
        Store::SetData("k", Progress{});
        // The bytes found must outlast a new save under the same key, so that nothing is lost by
        // going on.
        EXPECT_EQ(Files::Read(value + ".damaged"), damaged);
        Files::Delete(value + ".damaged");
    }

    // Of a damaged type name, or of none, nothing is lost
    Store::SetData("k", Progress{.Gold = 5});
    // The value can still be found, since the type asked for gives the name of its file.
    Files::Write(root + "/Extensions/k.dat", "?");
    EXPECT_EQ(Store::GetData<Progress>("k")->Gold, 5);
    Files::Delete(root + "/Extensions/k.dat");
    EXPECT_TRUE(Store::DataExist("k"));
    EXPECT_EQ(Store::GetData<Progress>("k")->Gold, 5);
    // A value file of another type beside the right one must not be taken for it.
    Files::Write(root + "/DataType/k.String", "of an earlier type");
    EXPECT_EQ(Store::GetData<Progress>("k")->Gold, 5);
    Store::KeepCopy("k");
    EXPECT_EQ(Files::Read(value + ".damaged"), Files::Read(value));
    Store::Delete("k");
    EXPECT_FALSE(Store::DataExist("k"));

    Store::SetData("k", "abc");
    Files::Delete(root + "/DataType/k.String");
    // Here the type file promises a value that isn't there, which is an error, unlike a key that
    // was never saved.
    EXPECT_EQ(Store::GetData<std::string>("k"), "");
    EXPECT_THAT(errors.back(), HasSubstr("Doesn't Exit:/DataType/k.String"));
}

TEST_F(LocalDataSaveTest, WhatCantBeReadMayBeWholeAndStays) {
    Store::SetData("k", Progress{.Gold = 1});
    const std::string value = root + "/DataType/k.Progress", kept = value + ".kept";
    std::filesystem::rename(value, kept);
    std::filesystem::create_symlink("/proc/self/mem", value);  // a file that is there, but nobody can read it
    EXPECT_FALSE(Store::GetData<Progress>("k"));
    // Failing to read is no proof of damage, so the key isn't listed.
    EXPECT_THAT(Store::TakeDamaged(), ElementsAre());
    // Saving is refused, because it would replace a value that may be intact. The new value is
    // kept in memory, where the next read finds it.
    EXPECT_FALSE(Store::SetData("k", Progress{.Gold = 2}));
    EXPECT_EQ(Store::GetData<Progress>("k")->Gold, 2) << "this run goes on with it";

    // Renaming replaces the link itself and brings the intact file back to its place.
    std::filesystem::rename(kept, value);
    // These 600 frames give a delayed save the time to overwrite the file, which must not happen.
    Frames(10 * 60);
    EXPECT_EQ(ObjectStream::ReadText(Files::Read(value)), R"({"Gold":1,"Cards":[]})");
}

TEST_F(LocalDataSaveTest, OnlyPlainNamesBecomeFiles) {
    Files::Write(root + "/outside.dat", "x");
    // The first would lead from Extensions to the file just written: Extensions/../outside.dat is
    // outside.dat in the root folder. Every call has to refuse such names, Delete included.
    for (const char* name : {"../outside", "..", "", "a/b", "/etc/passwd", "a\\b"}) {
        EXPECT_FALSE(Store::SetData(name, 1)) << name;
        EXPECT_FALSE(Store::DataExist(name)) << name;
        EXPECT_EQ(Store::GetData<int>(name), 0) << name;
        Store::Delete(name);
    }
    EXPECT_TRUE(Files::Exists(root + "/outside.dat"));
    EXPECT_TRUE(Names().empty());

    // The name of a type comes from a file too
    Store::SetData("k", 1);
    Files::Write(root + "/Extensions/k.dat", ObjectStream::Write("x/../../../outside.dat"));
    Store::Delete("k");
    EXPECT_TRUE(Files::Exists(root + "/outside.dat"));
    Files::Delete(root + "/outside.dat");
}

TEST_F(LocalDataSaveTest, SomeValuesBelongToAnAccount) {
    Store::SetRoleData("KefuData", 1);
    EXPECT_TRUE(errors.empty()) << "nobody to ask";

    Store::Account account;
    // The store asks this function at each call, so the changes to the account below take effect
    // at once.
    Store::CurrentAccount = [&] { return account; };
    EXPECT_EQ(Store::GetRoleData<int>("KefuData"), 0);
    EXPECT_THAT(errors.back(), HasSubstr("当前还未登录,无法读取数据：KefuData"));
    account.IsLogin = true;
    // Being logged in isn't enough; without an id there is no key to save under.
    EXPECT_FALSE(Store::SetRoleData("KefuData", 1));
    EXPECT_THAT(errors.back(), HasSubstr("mainServerData null 无法保存数据:KefuData"));
    account.Id = 42;
    EXPECT_TRUE(Store::SetRoleData("KefuData", 5));
    // The id is put in front of the key, which keeps accounts apart within the same store.
    EXPECT_EQ(Store::GetData<int>("42_KefuData"), 5);
    EXPECT_TRUE(Store::RoleDataExist("KefuData"));
    account.Id = 43;
    EXPECT_EQ(Store::GetRoleData<int>("KefuData"), 0) << "another account's";
}

TEST_F(LocalDataSaveTest, FilesBesideTheStore) {
    const std::string folder = SaveFileTool::PersistentDataPathExtNs() + "/UnitPics";
    SaveFileTool::SaveData(folder + "/a.png", "bytes");
    SaveFileTool::SaveData(folder + "/b.json", Progress{});
    // Records are written here as bare JSON, without the frame of bytes the store puts around its
    // values.
    EXPECT_EQ(Files::Read(folder + "/b.json"), R"({"Gold":7,"Cards":[]})");
    SaveFileTool::Delete(folder + "/b.json");
    SaveFileTool::Delete(folder + "/none");
    // Delete removes files but leaves a folder that isn't empty, and a missing path is no error.
    // DeleteDir removes the folder with its contents.
    SaveFileTool::Delete(folder);
    EXPECT_TRUE(SaveFileTool::Exist(folder + "/a.png")) << "the folder had something in it";
    SaveFileTool::DeleteDir(folder);
    EXPECT_FALSE(SaveFileTool::Exist(folder, true));
}
