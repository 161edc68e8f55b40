/*
 * Shows, hides, attaches and ends entities in a small app that the tests move on frame by frame. A
 * Fighter writes its own calls into Told the moment they happen, while the fixture's event
 * handlers write into heard, which lags behind because events arrive in a later frame. The tests
 * compare both lists, so they check order as well as outcome. Told is shared by the whole program
 * and heard belongs to one test; both are emptied before the part a test is interested in.
 */
#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/entity/EntityComponent.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/ui/Layouts.h"
#include "support/AppTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Global because Fighters are made inside the entity system and have no way to the fixture. It
// outlives a test, so the fixture's constructor has to empty it.
std::vector<std::string> Told;

// Its behaviour is steered by the data it is shown with: "bad", "waits", "hides itself" and "hides
// all" each trigger one awkward case, and other data just gets written down.
struct Fighter : EntityLogic {
    int shows = 0;

    // The id is read at the time of speaking. One instance serves several entities in turn, so the
    // same Fighter can say "1 hide" and then "2 show".
    void Say(const std::string& what) { Told.push_back(std::to_string(Entity().Id()) + " " + what); }
    void OnInit(const Value& data) override {
        // Thrown before anything is said, so a failed init leaves no trace in Told and shows up
        // only as a failure event.
        if (data == Value("bad")) throw Error("bad data");
        Say("init");
    }
    void OnShow(const Value& data) override {
        EntityLogic::OnShow(data);
        ++shows;
        Say("show");
        if (data == Value("waits")) Detach(Wait());
        // Hides the entity while its own show is still under way, so the entity is gone before the
        // event about its showing is heard.
        if (data == Value("hides itself")) Get<EntityComponent>().HideEntity(Entity());
    }
    void OnHide(bool isShutdown, const Value& data) override {
        EntityLogic::OnHide(isShutdown, data);
        Say(isShutdown ? "shutdown" : "hide");
        // Passes the same data on, so the others hidden by this call do the same in turn and the
        // calls nest inside one another.
        if (data == Value("hides all")) Get<EntityComponent>().HideAllLoadedEntities(data);
    }
    void OnAttachTo(EntityLogic& parent, Object&, const Value&) override {
        Say("joins " + std::to_string(parent.Entity().Id()));
    }
    void OnDetachFrom(EntityLogic& parent, const Value&) override {
        Say("leaves " + std::to_string(parent.Entity().Id()));
    }
    Task<> Wait() {
        co_await Delay(100);
        Say("waited");
    }
};
// Adds nothing to Fighter. Only its being another type matters, as instances are not shared
// between classes.
struct Burst : Fighter {};

class EntityTest : public tests::AppTest {
protected:
    // Registers two prefabs, each with a child named "hand" to attach to, and turns the three
    // kinds of event into short lines in heard.
    EntityTest() {
        Told.clear();
        for (const std::string name : {"Soldier", "Spark"}) {
            Get<Layouts>().Add(name, "<object name=\"" + name + "\"><object name=\"hand\"/></object>");
            Get<ResourceComponent>().Index().Add(name + ".prefab", [name] { return Get<Layouts>().Get(name); });
        }
        auto& events = Get<EventComponent>();
        events.Subscribe<EntityShown>(On([this](const Value&, const std::shared_ptr<EntityShown>& event) {
            // The event can arrive after its entity has been hidden again. The pointer is then
            // null while the id still tells which one it was.
            heard.push_back("shown " + std::to_string(event->entityId) + (event->entity ? "" : ", gone"));
        }));
        events.Subscribe<EntityShowFailed>(On([this](const Value&, const std::shared_ptr<EntityShowFailed>& event) {
            heard.push_back("failed " + std::to_string(event->entityId));
        }));
        events.Subscribe<EntityHidden>(On([this](const Value&, const std::shared_ptr<EntityHidden>& event) {
            heard.push_back("hidden " + std::to_string(event->entityId));
        }));
    }
    void Show(int id, Value data = {}, const std::string& asset = "Soldier") {
        entities.ShowEntity<Fighter>(id, asset + ".prefab", "Battle", 0, std::move(data));
    }
    /// Shows some and forgets what was told until then.
    void Stand(std::initializer_list<int> ids) {
        // Two frames are needed: the first loads and shows the entities, the second delivers their
        // events. With one frame, the "shown" lines would arrive after the clearing and mix with
        // what the test looks for.
        for (const int id : ids) Show(id);
        Frames(2);
        Told.clear();
        heard.clear();
    }

    EntityComponent& entities = Get<EntityComponent>();
    std::vector<std::string> heard;
};

}  // namespace

TEST_F(EntityTest, AnInstanceIsMadeOnceAndShownAgain) {
    Show(1);
    EXPECT_TRUE(entities.IsLoadingEntity(1));
    // An id is taken from the moment it is asked for, not only once it is shown.
    EXPECT_THROW(Show(1), InvalidOperation);
    EXPECT_THAT(Told, IsEmpty());
    Frames(1);
    // The exchange empties the list as it reads it, so the next check sees only what came after
    // this one.
    EXPECT_THAT(std::exchange(Told, {}), ElementsAre("1 init", "1 show"));
    EXPECT_THAT(heard, IsEmpty());
    Frames(1);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("shown 1"));

    const Ref<Entity> entity(entities.GetEntity(1));
    auto* fighter = static_cast<Fighter*>(&entity->Logic());
    // Follows one showing, not the instance. It turns false at the hide and is still false below,
    // when the same Fighter is visible again as entity 2.
    const Shown<Fighter> shown(fighter);
    EXPECT_TRUE(fighter->Visible());
    entities.HideEntity(1);
    EXPECT_FALSE(entity);
    EXPECT_FALSE(shown);
    EXPECT_FALSE(fighter->Available());
    EXPECT_FALSE(fighter->Owner().IsActive());
    // Needs no frame and says no "init", since the instance entity 1 gave back is used at once.
    Show(2);
    EXPECT_THAT(std::exchange(Told, {}), ElementsAre("1 hide", "2 show"));
    EXPECT_EQ(&entities.GetEntity(2)->Logic(), fighter);
    EXPECT_EQ(fighter->shows, 2);
    EXPECT_FALSE(shown);
    Frames(1);
    EXPECT_THAT(heard, ElementsAre("hidden 1", "shown 2"));

    // Another class, and an asset of another name, have instances of their own.
    entities.HideEntity(2);
    Told.clear();
    entities.ShowEntity<Burst>(3, "Soldier.prefab", "Battle");
    Show(4, {}, "Spark");
    Frames(1);
    EXPECT_THAT(Told, ElementsAre("3 init", "3 show", "4 init", "4 show"));
}

// Five cases in one run: an asset nobody registered, an init that throws, a hide while still
// loading, a show that hides itself, and an id that was never shown. The last passes silently.
// "hidden 3" comes first because that hide happened before a frame had run.
TEST_F(EntityTest, WhatCannotBeShownIsTold) {
    Show(1, {}, "Nobody");
    Show(2, "bad");
    Show(3);
    entities.HideEntity(3);
    Show(4, "hides itself");
    entities.HideEntity(77);
    Frames(2);
    EXPECT_THAT(heard, ElementsAre("hidden 3", "failed 1", "failed 2", "shown 4, gone", "hidden 4"));
    EXPECT_THAT(entities.GetAllLoadedEntities(), IsEmpty());
    // The ids that failed or were hidden are free again, so all three can be shown now.
    Stand({1, 2, 3});
    EXPECT_EQ(entities.GetAllLoadedEntities().size(), 3);
}

// Both flows wait 100 ms, about 6 frames, so 20 frames are ample. Entity 3 takes over the instance
// of entity 1; had the old flow survived the hide, it would now say "3 waited".
TEST_F(EntityTest, AFlowEndsWithTheShowThatBeganIt) {
    Show(1, "waits");
    Show(2, "waits");
    Frames(2);
    entities.HideEntity(1);
    Show(3);  // the same instance
    Told.clear();
    Frames(20);
    EXPECT_THAT(Told, ElementsAre("2 waited"));
}

TEST_F(EntityTest, AttachedOnesGoWithTheirParent) {
    Stand({1, 2, 3});
    Entity &parent = *entities.GetEntity(1), &child = *entities.GetEntity(2), &grandchild = *entities.GetEntity(3);
    parent.Owner().SetPosition({5, 0, 0});
    entities.AttachEntity(child, parent, "hand");
    entities.AttachEntity(grandchild, child);
    entities.AttachEntity(parent, grandchild);  // in a circle: nothing happens
    // Attaching keeps the place in the world: the parent stands at x = 5, yet the child stays at
    // 0. Setting its position to 1 afterwards counts from the hand, which gives 5 + 1 = 6.
    EXPECT_EQ(child.Owner().WorldPosition().x, 0);
    child.Owner().SetPosition({1, 0, 0});
    EXPECT_EQ(child.Owner().WorldPosition().x, 6);
    EXPECT_EQ(child.Owner().Parent(), parent.Owner().Find("hand"));
    EXPECT_THAT(entities.GetChildEntities(1), ElementsAre(&child));

    entities.HideEntity(1);
    // The deepest goes first, and each one leaves its parent before it is hidden, so a parent is
    // still shown while its children say goodbye.
    EXPECT_THAT(Told, ElementsAre("2 joins 1", "3 joins 2", "3 leaves 2", "3 hide", "2 leaves 1", "2 hide", "1 hide"));
    // The child's object must not stay below the parent's hand, or it would share the fate of an
    // instance it no longer belongs to.
    EXPECT_EQ(child.Owner().Parent(), &entities.GetEntityGroup("Battle")->Root());
}

TEST_F(EntityTest, EntitiesEndHoweverTheyEnd) {
    // Three ways to end the same scene: hidden in one call, hidden by calls nested in each other's
    // OnHide, and objects destroyed without asking the entity system. Each has to give the same
    // result.
    const std::vector<std::pair<std::string, std::function<void()>>> ends = {
        {"all hidden", [this] { entities.HideAllLoadedEntities(); }},
        {"each hides all others", [this] { entities.HideAllLoadedEntities("hides all"); }},
        {"objects destroyed", [this] {
             for (Entity* entity : entities.GetAllLoadedEntities()) entity->Owner().Destroy();
         }}};
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        Stand({1, 2, 3});
        entities.AttachEntity(*entities.GetEntity(3), *entities.GetEntity(2));
        Show(4);
        end();
        EXPECT_THAT(entities.GetAllLoadedEntities(), IsEmpty());
        // Covers entity 4 if it was still loading when the end came and so was not among the
        // loaded ones.
        entities.HideAllLoadingEntities();
        Frames(2);
        // The exact list also shows that nobody is reported twice, even when the hides are nested.
        EXPECT_THAT(heard, testing::UnorderedElementsAre("hidden 1", "hidden 2", "hidden 3", "hidden 4"));
    }
    Get<ObjectPoolComponent>().ReleaseAllUnused();
    Stand({5});
    app.Quit();
    // An entity still shown when the app quits gets its OnHide with isShutdown set, and gets it
    // once.
    EXPECT_THAT(Told, ElementsAre("5 shutdown"));
}
