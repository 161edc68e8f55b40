/*
 * Checks how prefab instances and remote bundles are loaded, shown, hidden and used again. Each
 * test has an Application of its own with two known assets in its index, and moves time by hand,
 * so that an answer given within a call can be told from one that needs a frame. Callbacks write
 * what they get into local lists, which are compared after each step. The bundle test adds a local
 * server and starts the Application a second time, to see what the persistent folder has kept.
 */
#include "runtime/assets/AssetObjectComponent.h"

#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/files/FileSystem.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/ui/Layouts.h"
#include "runtime/assets/RemoteLoadBundleComponent.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/entry/GameEntry.h"
#include "support/TestServer.h"

using namespace runtime;
using engine::Value;
using testing::ElementsAre;

namespace {

// Returns the bytes of a pack that holds one layout, named after the bundle. The FileSystem is a
// temporary and is gone at the end of its statement, before the file is read back.
std::string Bundle(const std::string& name) {
    const std::string path = engine::Program::PersistentFolder() + "/made.bundle";
    engine::FileSystem(path, 4, 4).WriteFile(name + ".xml", "<object name=\"" + name + "\"/>");
    return engine::Files::Read(path);
}

std::shared_ptr<engine::Shared> NewBar() {
    return engine::Get<engine::Layouts>().Read("<object name=\"Bar\"/>", "Bar");
}

class AssetObjectTest : public testing::Test {
protected:
    AssetObjectTest() { Begin(); }
    // The old Application has to go before the new one is made; a plain assignment would build the
    // second while the first still lives. The index starts anew with it, so both assets are added
    // again.
    void Begin() {
        app.reset();
        app = std::make_unique<engine::Application>(engine::Application::Options());
        GameEntry::Resource().Index().Add("Bar.prefab", NewBar);
        // An asset that loads but is no object, for the loaders that have to turn it down.
        GameEntry::Resource().Index().Add("Text.txt", [] { return std::make_shared<engine::TextAsset>(""); });
    }
    void Frames(int count) {
        while (count--) app->Frame();
    }

    std::unique_ptr<engine::Application> app;
};

}  // namespace

TEST_F(AssetObjectTest, InstancesAreGivenBackAndUsedAgain) {
    auto& objects = engine::Get<AssetObjectComponent>();
    std::vector<std::pair<Value, int>> got;
    // Returns the id of the request and notes each answer with its instance and id. Success and an
    // instance must come together.
    const auto load = [&](const std::string& path) {
        return AssetObjectComponentExtension::LoadGameObject(objects, path, "",
                                                             [&](bool success, const Value& instance, int id) {
                                                                 EXPECT_EQ(success, bool(instance));
                                                                 got.emplace_back(instance, id);
                                                             });
    };
    const int first = load("Bar.prefab"), second = load("Bar.prefab"), missing = load("No.prefab");
    EXPECT_TRUE(objects.IsLoadingAssetObject("Bar.prefab"));
    // Nothing has been answered so far; this one frame answers all three, in the order they were
    // asked.
    Frames(1);
    ASSERT_EQ(got.size(), 3u);
    EXPECT_EQ(got[1].second, second);
    // Two requests for one path get an instance each.
    EXPECT_NE(got[0].first, got[1].first);
    EXPECT_EQ(got[2].second, 0);
    // Neither an id whose load failed nor one that is already hidden may upset the call.
    objects.HideObject(missing);
    objects.HideObject(first);
    objects.HideObject(first);
    EXPECT_FALSE(got[0].first.Find<engine::Object>()->IsActive());
    const int again = load("Bar.prefab");
    // The hidden instance is handed out before load returns, without a frame, and under a new id.
    ASSERT_EQ(got.size(), 4u) << "within the call";
    EXPECT_EQ(got[3], std::pair(got[0].first, again));

    // Both instances are in use again, so this request has to load. Hidden before it is ready, it
    // must never call back, and the list stays at four.
    const int unwanted = load("Bar.prefab");
    objects.HideObject(unwanted);  // while it loads
    Frames(2);
    EXPECT_EQ(got.size(), 4u);
    objects.HideObject(second);
    objects.HideObject(again);
    // The pool lets its instances go first, and only then can the assets behind them be unloaded.
    GameEntry::ObjectPool().ReleaseAllUnused();
    GameEntry::Resource().UnloadUnused();
    EXPECT_EQ(GameEntry::Resource().LoadedCount(), 0u) << "nothing is held";
    // The list still has the value, but a value whose object is gone counts as empty.
    EXPECT_FALSE(got[0].first);
}

TEST_F(AssetObjectTest, LoadersNeverFailTheirWaiter) {
    auto& resource = GameEntry::Resource();
    engine::Object &parent = engine::Object::Create("parent"), &gone = engine::Object::Create("gone");
    using Helper = ResourceComponentExtension;
    const auto bar = Helper::LoadAssetAsync(resource, "Bar.prefab", &parent);
    const auto late = Helper::LoadAssetAsync(resource, "Bar.prefab", &gone);
    const auto text = Helper::LoadAssetAsync(resource, "Text.txt", &parent);
    const auto missing = Helper::LoadEffectEntity(resource, "Nothing", &parent);
    const auto typed = Helper::LoadAssetAsync<engine::TextAsset>(resource, "Text.txt"),
               wrong = Helper::LoadAssetAsync<engine::TextAsset>(resource, "Bar.prefab");
    // The parent goes while its load is under way, so that task has to end with an empty result.
    gone.Destroy();
    Frames(1);
    ASSERT_TRUE(bar.Done() && late.Done() && text.Done() && missing.Done() && typed.Done() && wrong.Done());
    EXPECT_EQ(bar.Result()->Parent(), &parent);
    // A lost parent, an asset that is no object and a missing effect all end as empty results, not
    // as errors.
    EXPECT_FALSE(late.Result() || text.Result() || missing.Result());
    EXPECT_TRUE(typed.Result());
    EXPECT_FALSE(wrong.Result());

    // A merged figure is the common body, dressed by whoever knows it.
    std::string dressed;
    ResourceComponentExtension::ReplaceSpriteData = [&](engine::Object&, const std::string& name) { dressed = name; };
    resource.Index().Add("Assets/Zorv/AssetsHotfix/BusinessAssets/Drovel/Drovel_Units/Unit001.prefab", NewBar);
    const auto merged = Helper::LoadDrovelCharacter(resource, "-17_2", &parent);
    Frames(1);
    EXPECT_TRUE(merged.Result());
    EXPECT_EQ(dressed, "-17_2");
    // The hook is static and its lambda refers to a local string, so it must not outlive this
    // test.
    ResourceComponentExtension::ReplaceSpriteData = nullptr;
}

TEST_F(AssetObjectTest, RemoteBundlesAreFetchedWhenTheyChangeAndCheckedWhenTheyCome) {
    const std::string lamp = Bundle("Lamp"), forged = Bundle("Forged");
    // A line of the list has a name, a checksum and one more field. Lamp's sum fits its bytes,
    // Forged's doesn't, Empty isn't listed and holds no pack, and the line "nonsense" must not
    // spoil those around it.
    TestServer server(TestServer::Files{
        {"/BundleVersionList.dat", "Lamp.bundle:" + engine::Md5(lamp) + ":x\nnonsense\r\nForged.bundle:00ff\n"},
        {"/Lamp.bundle", lamp},
        {"/Forged.bundle", forged},
        {"/Empty.bundle", "no bundle"}});
    RemoteLoadBundleComponent* bundles = nullptr;
    engine::Object* root = nullptr;
    // The roots are set before anything is shown, and four frames give the version list time to
    // arrive.
    const auto begin = [&] {
        Begin();
        root = &engine::Object::Create("root");
        bundles = &engine::Get<RemoteLoadBundleComponent>();
        bundles->m_BundleInstanceRoot = bundles->m_BundleGroupInstanceRoot = root;
        bundles->InitDownloadAssetInfo(server.Address("/"));
        Frames(4);
    };
    begin();

    std::vector<std::string> told;
    // Notes each outcome as text, "1 Lamp" for an instance and "4 failed" for a failure.
    const auto show = [&](int id, const std::string& address) {
        bundles->ShowAsset(
            address, std::make_shared<EntityData>(id, 0, "", ""),
            [&told](const Value& instance, const std::shared_ptr<EntityData>& data) {
                told.push_back(std::to_string(data->Id()) + " " + instance.Find<engine::Object>()->Name());
            },
            [&told, id](const Value&) { told.push_back(std::to_string(id) + " failed"); });
    };
    // The second request comes while the first is still loading; both are answered, each with its
    // own instance.
    show(1, server.Address("/Lamp.bundle"));
    show(2, server.Address("/Lamp.bundle"));
    Frames(10);
    // The exchange empties the list, so that the next check sees only what came after it.
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("1 Lamp", "2 Lamp"));
    EXPECT_EQ(root->Children().size(), 2u);
    bundles->HideAsset(1);
    show(3, server.Address("/Lamp.bundle"));
    Frames(1);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("3 Lamp"));
    // Id 3 got the instance that id 1 gave back: a new one would have made three children.
    EXPECT_EQ(root->Children().size(), 2u) << "the same instance";

    int id = 4;
    // Ids 4 to 7 fail in turn by a wrong checksum, by content that is no bundle, by a file the
    // server lacks and by an address without a usable file name.
    for (const char* path : {"/Forged.bundle", "/Empty.bundle", "/Missing.bundle", "/.."}) {
        show(id, server.Address(path));
        Frames(8);
        EXPECT_THAT(std::exchange(told, {}), ElementsAre(std::to_string(id++) + " failed")) << path;
    }
    show(9, "");
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("9 failed"));

    begin();  // the next run has the file, and it is what the list says
    // Counted after the version list was fetched, so that a single request for the bundle itself
    // would show.
    const std::size_t asked = server.Seen().size();
    show(1, server.Address("/Lamp.bundle"));
    Frames(4);
    EXPECT_THAT(told, ElementsAre("1 Lamp"));
    EXPECT_EQ(server.Seen().size(), asked);
}
