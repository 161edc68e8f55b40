/*
 * Checks that calls into Java objects let go of each object they passed through, whether the call
 * returns or throws. A fake object stands in for the Java side and writes its calls and its
 * disposal into one shared list. The tests empty that list, make a call and compare the list as a
 * whole, so the order counts as well as the content.
 */
#include "boot/platform/AndroidCalls.h"

#include <gmock/gmock.h>

#include "engine/core/Error.h"

using boot::AndroidCalls;
using boot::AndroidJava;
using testing::ElementsAre;

namespace {

std::vector<std::string> Said;

/// Says what is asked of it, and yields how many arguments came.
struct Phone : boot::AndroidJavaObject {
    explicit Phone(std::string name) : name(std::move(name)) {}
    engine::Value Call(const std::string& method, const Args& args) override {
        Said.push_back(name + "." + method);
        // The work runs inside the call, which is why "work" is noted before the end of the object
        // that received it.
        if (!args.empty() && args[0].Is<boot::AndroidJavaRunnable>()) args[0].As<boot::AndroidJavaRunnable>()->run();
        return static_cast<int>(args.size());
    }
    engine::Value CallStatic(const std::string& method, const Args&) override {
        Said.push_back(name + "::" + method);
        // The call is noted before it throws, so the list shows that disposal follows a failure
        // too.
        throw engine::Error("no signal");
    }
    // The new object carries its path as its name, so "Phone::radio" and "Phone" can be told apart
    // in the list.
    engine::Value GetStatic(const std::string& field) override { return std::make_shared<Phone>(name + "::" + field); }
    void Dispose() override { Said.push_back("end of " + name); }
    std::string name;
};

const AndroidJava::Class Known("Phone", [](const auto&) { return std::make_shared<Phone>("Phone"); });
const AndroidJava::Class Player("game.brimtal.Player", [](const auto&) { return std::make_shared<Phone>("Player"); });

}  // namespace

TEST(AndroidCallsTest, LetGoOfWhatTheyWentThroughHoweverTheyEnd) {
    Said.clear();
    // Two arguments go in, so Play yields 2. The field's object must end before the one it was
    // read from.
    EXPECT_EQ(AndroidCalls::FindObject_CallMethod<int>("Phone", "radio", true, "Play", {1, 2}), 2);
    EXPECT_THAT(Said, ElementsAre("Phone::radio.Play", "end of Phone::radio", "end of Phone"));
    Said.clear();
    EXPECT_THROW(AndroidCalls::CreateObject_CallStaticMethod("Phone", {}, "Ring"), engine::Error);
    EXPECT_THAT(Said, ElementsAre("Phone::Ring", "end of Phone"));
    EXPECT_THROW(AndroidCalls::GetField<int>("Tablet", "size", false), engine::Error) << "there is none";
}

TEST(AndroidCallsTest, WorkIsHandedOverOnlyIfThereIsSome) {
    Said.clear();
    AndroidCalls::CallRunnable(std::make_shared<Phone>("Phone"), "Do", false, nullptr);
    AndroidCalls::RunOnAndroidUIThread([] { Said.push_back("work"); });
    EXPECT_THAT(Said, ElementsAre("end of Phone", "Player::currentActivity.runOnUiThread", "work",
                                  "end of Player::currentActivity"));
}
