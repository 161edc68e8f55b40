#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/ui/Parts.h"
#include "engine/ui/UIComponent.h"
#include "support/AppTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> Told;

struct TestForm : UIFormLogic {
    int openings = 0;
    bool closesItself = false;

    void Say(const std::string& what) { Told.push_back(Name() + " " + what); }
    void OnInit(const Value& data) override {
        if (data == Value("bad")) throw Error("bad data");
        Say("init");
    }
    void OnOpen(const Value& data) override {
        UIFormLogic::OnOpen(data);
        ++openings;
        Say("open");
        if (data == Value("close")) Get<UIComponent>().CloseUIForm(*Form());
    }
    void OnClose(bool isShutdown, const Value& data) override {
        UIFormLogic::OnClose(isShutdown, data);
        Say(isShutdown ? "shutdown" : "close");
    }
    void OnPause() override { Say("pause"); }
    void OnResume() override { Say("resume"); }
    void OnCover() override { Say("cover"); }
    void OnReveal() override { Say("reveal"); }
    void OnRefocus(const Value&) override { Say("refocus"); }
    void OnDepthChanged(int group, int depth) override { Say("at " + std::to_string(group + depth)); }
};
struct FormA : TestForm {};
struct FormB : TestForm {};
struct FormC : TestForm {};
const Part<FormA> KnownA("FormA", [](auto&) {});
const Part<FormB> KnownB("FormB", [](auto&) {});
const Part<FormC> KnownC("FormC", [](auto&) {});

class UIFormsTest : public tests::AppTest {
protected:
    UIFormsTest() {
        Told.clear();
        for (const std::string name : {"FormA", "FormB", "FormC", "Unknown"}) {
            Get<Layouts>().Add(name, "<form name=\"" + name + "\"/>");
            Get<ResourceComponent>().Index().Add(name + ".prefab", [name] { return Get<Layouts>().Get(name); });
        }
        ui.AddUIGroup("Panel", 3000);
        ui.AddUIGroup("PopUI", 5000);
        auto& events = Get<EventComponent>();
        events.Subscribe<UIFormOpened>(On([this](const Value&, const std::shared_ptr<UIFormOpened>& event) {
            heard.push_back("opened " + std::to_string(event->serialId) + (event->form ? "" : ", gone"));
        }));
        events.Subscribe<UIFormOpenFailed>(On([this](const Value&, const std::shared_ptr<UIFormOpenFailed>& event) {
            heard.push_back("failed " + std::to_string(event->serialId));
        }));
        events.Subscribe<UIFormClosed>(On([this](const Value&, const std::shared_ptr<UIFormClosed>& event) {
            heard.push_back("closed " + std::to_string(event->serialId));
        }));
    }
    int Open(const std::string& name, bool pauses = false, Value data = {}, const std::string& group = "Panel") {
        return ui.OpenUIForm(name + ".prefab", group, 0, pauses, std::move(data));
    }
    std::vector<std::string> Taken(std::vector<std::string>& list) { return std::exchange(list, {}); }

    UIComponent& ui = Get<UIComponent>();
    std::vector<std::string> heard;
};

}  // namespace

TEST_F(UIFormsTest, AFormOpensLaterAndItsInstanceAtOnceTheNextTime) {
    const int id = Open("FormA");
    EXPECT_TRUE(ui.IsLoadingUIForm(id));
    EXPECT_THAT(Told, IsEmpty());
    Frames(1);
    EXPECT_THAT(Taken(Told), ElementsAre("FormA init", "FormA open", "FormA at 3000"));
    EXPECT_THAT(heard, IsEmpty());
    Frames(1);
    EXPECT_THAT(Taken(heard), ElementsAre("opened 1"));

    const Ref<UIForm> form(ui.GetUIForm(id));
    const Ref<UIFormLogic> logic(&form->Logic());
    ui.CloseUIForm(id);
    EXPECT_FALSE(form);
    EXPECT_FALSE(logic->Owner().IsActive());
    const int again = Open("FormA", false, {}, "PopUI");
    EXPECT_THAT(Taken(Told), ElementsAre("FormA close", "FormA open", "FormA at 5000"));
    EXPECT_EQ(&ui.GetUIForm(again)->Logic(), logic.Get());
    EXPECT_EQ(static_cast<FormA&>(*logic).openings, 2);
    Frames(1);
    EXPECT_THAT(Taken(heard), ElementsAre("closed 1", "opened 2"));

    ui.CloseUIForm(again);
    Get<ObjectPoolComponent>().ReleaseAllUnused();
    EXPECT_FALSE(logic);
    Open("FormA");
    Frames(2);
    EXPECT_THAT(Told, ElementsAre("FormA close", "FormA init", "FormA open", "FormA at 3000"));
}

TEST_F(UIFormsTest, FormsCoverAndPauseThoseBelow) {
    Open("FormA");
    Frames(1);
    Told.clear();
    const int b = Open("FormB", true);
    Frames(1);
    EXPECT_THAT(Taken(Told), ElementsAre("FormB init", "FormB open", "FormB at 3001", "FormA cover", "FormA pause"));
    Open("FormC");
    Frames(1);
    EXPECT_THAT(Taken(Told), ElementsAre("FormC init", "FormC open", "FormC at 3002", "FormB cover"));
    UIForm* a = ui.GetUIForm("FormA.prefab");
    EXPECT_TRUE(a->IsPaused() && a->Logic().Visible());

    ui.RefocusUIForm(*a);
    EXPECT_THAT(Taken(Told), ElementsAre("FormA at 3002", "FormA reveal", "FormA resume", "FormC at 3001",
                                         "FormC cover", "FormB at 3000", "FormA refocus"));
    EXPECT_EQ(ui.GetUIGroup("Panel")->CurrentUIForm(), a);
    ui.CloseUIForm(b);
    EXPECT_THAT(Taken(Told), ElementsAre("FormB close", "FormA at 3001", "FormC at 3000"));
    ui.CloseAllLoadedUIForms();
    EXPECT_THAT(Taken(Told), ElementsAre("FormC close", "FormA at 3000", "FormA close"));
}

TEST_F(UIFormsTest, WhatCannotOpenOrIsClosedBeforeItOpensIsTold) {
    const int missing = Open("Nothing"), unknown = Open("Unknown"), bad = Open("FormA", false, "bad");
    const int nowhere = Open("FormB", false, {}, "Nowhere");
    const int closed = Open("FormC");
    ui.CloseUIForm(closed);
    Frames(3);
    EXPECT_THAT(Told, IsEmpty());
    EXPECT_THAT(Taken(heard),
                testing::UnorderedElementsAre("failed 1", "failed 2", "failed 3", "failed 4", "closed 5"));
    for (const int id : {missing, unknown, bad, nowhere, closed}) {
        EXPECT_FALSE(ui.HasUIForm(id) || ui.IsLoadingUIForm(id));
    }

    Open("FormA", false, "close");
    Open("FormB");
    ui.CloseAllLoadingUIForms();
    Open("FormA", false, "close");
    Frames(3);
    EXPECT_THAT(heard, ElementsAre("closed 6", "closed 7", "opened 8, gone", "closed 8"));
}

TEST_F(UIFormsTest, TheEndClosesAllAndOpensNone) {
    Open("FormA");
    Frames(1);
    Open("FormB");
    Told.clear();
    app.Quit();
    EXPECT_THAT(Taken(Told), ElementsAre("FormA shutdown"));
    Open("FormA");
    Frames(2);
    EXPECT_THAT(Told, IsEmpty());
}
