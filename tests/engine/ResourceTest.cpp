/*
 * Checks how assets are found by path, loaded, shared and let go again. The fixture writes a small
 * data folder, points the program at it and registers a record type and a stand-alone loader for
 * Poster. Load asks for an asset with callbacks that note the outcome in reports, and nothing is
 * noted until the application runs a frame. Other tests await tasks, or use Need and BuiltIn,
 * which answer without a frame.
 */
#include "engine/assets/ResourceComponent.h"

#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Poster : Shared {
    std::string from;
    std::shared_ptr<Shared> holds;
};

struct Names : Shared {
    RECORD(Names);
    // The alias keeps the comma of the map type out of the macro arguments, where it would split
    // them.
    FIELD(int, Count, 7);
    using Map = std::map<std::string, std::string>;
    FIELD(Map, Icons);
};

class ResourceTest : public testing::Test {
protected:
    ResourceTest() {
        // Removes what an aborted run may have left, so that the tests see just the files written
        // here.
        Files::Delete(folder);
        for (const auto& [name, content] :
             {std::pair{"Assets/Zorv/a.txt", "text"}, std::pair{"Assets/Zorv/click.ogg", "sound"},
              std::pair{"Assets/Zorv/bad.asset", "{"}, std::pair{"Assets/Zorv/odd.xyz", ""},
              std::pair{"Assets/Zorv/names.asset", R"({"type": "Names", "Icons": {"a": "b"}})"},
              std::pair{"Resources/Settings/Own.asset", R"({"type": "Names"})"}}) {
            Files::Write(folder + "/" + name, content);
        }
        Program::SetDataFolder(folder);
        Get<ResourceComponent>().RegisterRecord<Names>();
        // The first list holds endings that paths may have, the second one more ending under which
        // the file may be stored. So click.mp3 is served from click.ogg.
        Get<ResourceComponent>().Register<Poster>({".png", ".wav", ".mp3"}, {".ogg"}, [](const AssetSource& source) {
            auto picture = std::make_shared<Poster>();
            picture->from = source.Bytes();
            return picture;
        });
    }
    ~ResourceTest() override {
        Program::SetDataFolder("");
        Files::Delete(folder);
    }

    void Load(const std::string& path, int priority = 0) {
        ResourceComponent::Callbacks callbacks;
        callbacks.success = [this](const std::string& path, const std::shared_ptr<Shared>& asset, const Value&) {
            // Notes the dynamic type of the asset, so the reports also show which loader was
            // chosen.
            reports.push_back(Files::NameOf(path) + " " + SimpleNameOf(typeid(*asset)));
            last = asset;
        };
        callbacks.failure = [this](const std::string& path, LoadStatus status, const std::string&, const Value&) {
            reports.push_back(Files::NameOf(path) + " " + NameOf(status));
        };
        Get<ResourceComponent>().Load("Assets/Zorv/" + path, callbacks, {}, priority);
    }

    Application app{{}};
    const std::string folder = Program::PersistentFolder() + "/data";
    std::vector<std::string> reports;
    std::shared_ptr<Shared> last;
};

}  // namespace

TEST_F(ResourceTest, EachLoadReportsOnceInALaterFrame) {
    for (const char* name : {"a.txt", "click.mp3", "names.asset", "bad.asset", "odd.xyz", "none.txt"}) Load(name);
    Load("a.txt", 80);
    EXPECT_THAT(reports, ElementsAre());
    app.Frame();
    // The second request for a.txt came last but has priority 80, so it is told before click.mp3.
    // The others keep the order of their requests. The failures differ in kind: bad.asset holds
    // unfinished JSON, odd.xyz is there but has no loader for its ending, and none.txt has no
    // file.
    EXPECT_THAT(reports, ElementsAre("a.txt TextAsset", "a.txt TextAsset", "click.mp3 Poster", "names.asset Names",
                                     "bad.asset Damaged", "odd.xyz UnknownKind", "none.txt Missing"));
    app.Frame();
    EXPECT_EQ(reports.size(), 7u);
}

TEST_F(ResourceTest, PathsAreKeysWhateverFileStandsBehindThem) {
    const ResourceComponent& assets = Get<ResourceComponent>();
    for (const char* there : {"a.txt", "click.mp3", "click.wav", "click.ogg"}) {
        EXPECT_TRUE(assets.Exists(std::string("Assets/Zorv/") + there)) << there;
    }
    // The ending is part of the key, a loader for other endings does not help click.txt, and case
    // counts.
    for (const char* gone : {"a.json", "a", "click.txt", "A.txt"}) {
        EXPECT_FALSE(assets.Exists(std::string("Assets/Zorv/") + gone)) << gone;
    }
    Files::Write(folder + "2/Zorv/a.txt", "newer");
    // Files of this folder appear below the given prefix, so its Zorv/a.txt takes the same key as
    // the first one. The folder added last wins.
    Get<ResourceComponent>().Index().AddFolder(folder + "2", "Assets/");
    EXPECT_EQ(Get<ResourceComponent>().Need<TextAsset>("Assets/Zorv/a.txt")->text, "newer");
}

TEST_F(ResourceTest, AnAssetLastsAsLongAsItIsUsed) {
    ResourceComponent& assets = Get<ResourceComponent>();
    // This asset has no file: the function makes it on demand. It holds the text, so two assets
    // are loaded whenever the picture is.
    assets.Index().Add("Assets/made.png", [&assets] {
        auto picture = std::make_shared<Poster>();
        picture->holds = assets.Need<TextAsset>("Assets/Zorv/a.txt");
        return picture;
    });
    const auto load = [&] {
        const auto task = assets.LoadAsync("Assets/made.png");
        app.Frame();
        return task.Result();
    };
    std::shared_ptr<Shared> first = load();
    // The second load gives the same object but counts as a load of its own, so one Unload does
    // not free it.
    EXPECT_EQ(load(), first);
    assets.Unload(first);
    // A plain pointer remembers the address without keeping the picture in use.
    Shared* const place = first.get();
    first.reset();
    assets.UnloadUnused();
    EXPECT_EQ(assets.LoadedCount(), 2u) << "one load still holds it, and it holds another";
    first = load();
    EXPECT_EQ(first.get(), place);
    // Two loads are open here, one left from before and the one just made, so it takes two calls.
    // After them only the pointer in first keeps the picture.
    assets.Unload(first);
    assets.Unload(first);
    assets.UnloadUnused();
    EXPECT_EQ(assets.LoadedCount(), 2u) << "somebody shows it";
    first.reset();
    assets.UnloadUnused();
    // One pass frees both: the picture goes, and with it the last user of the text.
    EXPECT_EQ(assets.LoadedCount(), 0u);
}

TEST_F(ResourceTest, CanBeAwaitedAndFailsWithAReason) {
    const auto text = Get<ResourceComponent>().LoadAsync<TextAsset>("Assets/Zorv/a.txt");
    const auto wrong = Get<ResourceComponent>().LoadAsync<TextAsset>("Assets/Zorv/click.mp3");
    const auto missing = Get<ResourceComponent>().LoadAsync<TextAsset>("Assets/Zorv/none.txt");
    app.Frame();
    EXPECT_EQ(text.Result()->text, "text");
    // A wrong type and a missing file do not throw at the request. The error waits in the task
    // until its result is asked for.
    for (const auto& [task, why] : {std::pair{wrong, "is a Poster, not a TextAsset"}, std::pair{missing, "no asset"}}) {
        try {
            task.Result();
            ADD_FAILURE() << why;
        } catch (const Error& error) {
            EXPECT_THAT(error.what(), HasSubstr(why));
        }
    }
}

TEST_F(ResourceTest, BuiltInAssetsAreThereAtOnce) {
    const auto record = Get<ResourceComponent>().BuiltIn<Names>("Settings/Own");
    ASSERT_TRUE(record);
    // The file does not mention Count, so the default of the field remains.
    EXPECT_EQ(record->Count, 7);
    EXPECT_EQ(Get<ResourceComponent>().BuiltIn<Names>("Settings/Own"), record);
    // Neither a missing asset nor one of another type throws here; both give null.
    EXPECT_FALSE(Get<ResourceComponent>().BuiltIn<Names>("Settings/None"));
    EXPECT_FALSE(Get<ResourceComponent>().BuiltIn<TextAsset>("Settings/Own"));
}
