#include <gmock/gmock.h>

#include "boot/forms/DialogParams.h"
#include "boot/forms/RadarMap.h"
#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/util/AssetUtility.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/draw/Screen.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Parts.h"
#include "engine/ui/UIComponent.h"
#include "support/AppTest.h"

using namespace boot;
using engine::Canvas;
using engine::Value;

namespace {

constexpr EventId Called{0x7777};

struct PlainForm : UIBaseForm {
    int calls = 0;
    void OnRegisterEvent() override { RegisterEvent(Called, engine::On<&PlainForm::Hear>(this)); }
    void OnUnRegisterEvent() override { UnRegisterEvent(Called, engine::On<&PlainForm::Hear>(this)); }
    void Hear() { ++calls; }
    using UIBaseForm::LanguageRefresh;
};
const engine::Part<PlainForm> Known("PlainForm", [](auto&) {});

class BootFormsTest : public tests::AppTest {
protected:
    PlainForm& Open(const std::string& name, const std::string& group) {
        auto& index = engine::Get<engine::ResourceComponent>().Index();
        index.Add(name, [this] { return layouts.Read(xml, "test.xml"); });
        const int id = ui.OpenUIForm(name, group);
        app.Frame();
        return static_cast<PlainForm&>(ui.GetUIForm(id)->Logic());
    }

    engine::UIComponent& ui = GameEntryMain::UI();
    engine::Layouts& layouts = engine::Get<engine::Layouts>();
    std::string xml = R"(<form name="PlainForm"/>)";
};

}  // namespace

TEST_F(BootFormsTest, CanvasesLieAsHighAsGroupAndPlaceSay) {
    struct Case {
        int group, authored, below;
        int expected;
    };
    int number = 0;
    for (const Case& one : std::vector<Case>{
             {3, 5, 2, 10208}, {3, 5, 0, 10008}, {0, 0, 0, 10000}, {3000, 0, 0, 13000}, {6000, -3, 10, 16997}}) {
        const std::string group = "Group" + std::to_string(++number);
        ASSERT_TRUE(UIExtension::AddUIGroup(group, one.group));
        EXPECT_FALSE(UIExtension::AddUIGroup(group, 1));
        EXPECT_EQ(ui.GetUIGroup(group)->Helper()->Owner().Get<Canvas>()->order, 10000 + one.group);
        xml = R"(<form name="PlainForm"/>)";
        for (int i = 0; i < one.below; ++i) Open(group + "Below" + std::to_string(i) + ".prefab", group);
        xml = "<form name=\"PlainForm\" order=\"" + std::to_string(one.authored) + "\"><box name=\"Above\" order=\"" +
              std::to_string(one.authored + 2) + "\" active=\"false\"/></form>";
        PlainForm& form = Open(group + "Top.prefab", group);
        EXPECT_EQ(form.Depth(), one.expected);
        const auto* above = form.Owner().Find("Above")->Get<Canvas>();
        EXPECT_EQ(above->order, one.expected + 2);

        while (ui.GetUIGroup(group)->GetAllUIForms().size() > 1) {
            ui.CloseUIForm(*ui.GetUIGroup(group)->GetAllUIForms().front());
        }
        EXPECT_EQ(form.Depth(), 10000 + one.group + one.authored);
        EXPECT_EQ(above->order, form.Depth() + 2);
    }
}

TEST_F(BootFormsTest, LabelsFollowTheLanguageAndEventsTheOpening) {
    auto& texts = GameEntryMain::Localization();
    texts.AddRawString("1001", "Start");
    xml = R"(<form name="PlainForm">
        <text name="A" text="1001"/><text name="B" text="1002!"/><text name="C" text="1001"/>
        <text name="Gold" text="145"/></form>)";
    UIExtension::AddUIGroup("Panel", 1);
    PlainForm& form = Open("Labels.prefab", "Panel");
    const auto text = [&](const char* name) -> engine::Label& {
        return *form.Owner().Find(name)->Get<engine::Label>();
    };
    EXPECT_EQ(text("A").Text(), "Start");
    EXPECT_EQ(text("Gold").Text(), "145");
    text("Gold").SetText("62");
    text("C").SetText("");
    texts.RemoveAllRawStrings();
    texts.AddRawString("1001", "开始");
    form.LanguageRefresh(false);
    EXPECT_EQ(text("A").Text(), "开始");
    EXPECT_EQ(text("B").Text(), "1002!");
    EXPECT_EQ(text("C").Text(), "");
    EXPECT_EQ(text("Gold").Text(), "62") << "the sample must not come back";

    form.SendEvent(Called);
    UIExtension::CloseUIWithUIGroup("Panel");
    UIExtension::CloseUIWithUIGroup("Panel");
    form.SendEvent(Called);
    EXPECT_EQ(form.calls, 1);
}

TEST_F(BootFormsTest, LaunchScreensShowProgressAndQuestions) {
    UIInitRootForm::Place();
    EXPECT_FALSE(UIExtension::ZorvUIInitRootForm());
    UIExtension::OpenUIInitRootForm();
    UIInitRootForm& root = *UIExtension::ZorvUIInitRootForm();
    Frames(2);
    const auto& loading = *root.UILoadingForm;
    EXPECT_TRUE(loading.Owner().IsActiveInTree());
    EXPECT_FALSE(loading.m_Trans_Progress->IsActive());
    EXPECT_FALSE(root.m_Trans_LaunchView->IsActive());
    EXPECT_EQ(root.FadeImage->color.a, 0);

    struct Step {
        float now, all;
        const char* tip;
        bool shown;
        float share;
        const char* expected;
    };
    for (const Step& step : {Step{3, 4, "three", true, 0.75f, "three"}, Step{4, 4, "four", false, 1, "three"},
                             Step{0, 0, "none", false, 1, "three"}, Step{0, 5, "again", true, 0, "again"}}) {
        root.OnRefreshLoadingProgress(step.now, step.all, step.tip);
        EXPECT_EQ(loading.m_Trans_Progress->IsActive(), step.shown) << step.tip;
        EXPECT_EQ(loading.m_Img_ProgressValue->amount, step.share) << step.tip;
        EXPECT_EQ(loading.m_TxtM_Tips->Text(), step.expected) << step.tip;
    }

    // The answer to one question asks the next one, which stays.
    auto& dialog = *root.UIDialogForm;
    const auto second = std::make_shared<DialogParams>();
    second->Message = "Sure?";
    const auto first = std::make_shared<DialogParams>();
    first->UserData = 7;
    first->OnClickConfirm = [&](const Value& data) {
        EXPECT_EQ(data, Value(7));
        root.OnOpenUIDialogForm(second);
    };
    first->OnClickBackground = [](const Value&) { ADD_FAILURE() << "closed by a click beside it"; };
    root.OnOpenUIDialogForm(first);
    dialog.Btn_bgEvent();
    EXPECT_TRUE(dialog.Owner().IsActive());
    dialog.Btn_SureEvent();
    EXPECT_TRUE(dialog.Owner().IsActive());
    EXPECT_EQ(dialog.m_TxtM_Content->Text(), "Sure?");
    root.OnOpenUIDialogForm(5);
    dialog.Btn_CancelEvent();
    EXPECT_FALSE(dialog.Owner().IsActive());
}

TEST_F(BootFormsTest, TheScreenIsCoveredAndUncovered) {
    UIInitRootForm::Place();
    UIExtension::OpenUIInitRootForm();
    UIInitRootForm& root = *UIInitRootForm::Instance();
    auto& image = *root.UIFadeForm->m_Img_bg;
    app.Clock().SetSpeed(0);  // also while the game is paused
    const auto opening = root.OpenFadeForm(FadeAnimType::Move);
    EXPECT_EQ(image.Owner().Position().y, 1080);
    EXPECT_EQ(image.color.a, 1);
    Frames(20);
    EXPECT_FALSE(opening.Done());
    Frames(12);
    EXPECT_TRUE(opening.Done());
    EXPECT_EQ(image.Owner().Position().y, 0);
    const auto closing = root.CloseFadeForm(FadeAnimType::Fade);
    Frames(32);
    EXPECT_TRUE(closing.Done());
    EXPECT_EQ(image.color.a, 0);
    EXPECT_FALSE(root.UIFadeForm->Owner().IsActive());

    int closes = 0;
    root.OpenLoadingUI([&] { ++closes; });
    root.OpenLoadingUI([&] { ++closes; });
    Frames(31);
    EXPECT_NEAR(root.UILoadingImage->Rotation().z, std::sin(-45 * 3.14159f / 180), 0.05f);
    root.OnClickCloseLoadingUI();
    root.OnClickCloseLoadingUI();
    EXPECT_EQ(closes, 2);
    EXPECT_FALSE(root.UILoading->IsActive());
}

TEST_F(BootFormsTest, FramesCarryChangesToTheirEnd) {
    auto& object = engine::Object::Create("It");
    auto& group = object.Add<engine::CanvasGroup>();
    app.Clock().SetSpeed(0);
    group.opacity = 0;
    const auto fading = UIExtension::FadeToAlpha(&group, 1, 0.1f);
    std::vector<float> seen;
    while (!fading.Done()) {
        seen.push_back(group.opacity);
        app.Frame();
    }
    EXPECT_EQ(group.opacity, 1);
    EXPECT_TRUE(std::ranges::is_sorted(seen));
    EXPECT_GE(seen.size(), 6u);
    EXPECT_TRUE(UIExtension::FadeToAlpha(&group, 0.25f, 0).Done());
    EXPECT_EQ(group.opacity, 0.25f);

    const auto shrinking = UIExtension::ToScale(&object, 0, 0.1f);
    Frames(8);
    EXPECT_TRUE(shrinking.Done());
    EXPECT_EQ(object.Scale(), engine::Vector3());
    const auto orphan = UIExtension::ToScale(&object, 1, 1);
    object.Destroy();
    Frames(2);
    EXPECT_TRUE(orphan.Done());
}

TEST_F(BootFormsTest, ChartsHaveACornerForEachValue) {
    auto& object = engine::Object::Create("Chart", &UIExtension::GetInstanceRoot());
    engine::RectTransform::On(object).SetSizeDelta({100, 80});
    auto& chart = object.Add<RadarMap>();
    const auto corners = [&] {
        app.Frame();
        RadarMap::Mesh mesh;
        chart.Build(mesh);
        std::vector<int> distances;
        for (std::size_t i = 1; i < mesh.vertices.size(); ++i) {
            distances.push_back(static_cast<int>(std::round(mesh.vertices[i].place.Length())));
        }
        EXPECT_EQ(mesh.triangles.size(), distances.size() * 3);
        return distances;
    };
    EXPECT_THAT(corners(), testing::ElementsAre(40, 40, 40, 40, 40, 40));
    chart.EachPercent[1] = 0;
    chart.SideCount = 8;
    EXPECT_THAT(corners(), testing::ElementsAre(40, 5, 40, 40, 40, 40, 40, 40));
    chart.SideCount = 2;
    EXPECT_EQ(corners().size(), 8u);
}

TEST(BootAssetUtility, FormsLieInFoldersWithoutTheWordForm) {
    EXPECT_EQ(AssetUtility::UI::GetUIFormAsset("UIFormShopForm"),
              "Assets/Zorv/AssetsHotfix/UI/UIForms/UIShop/UIFormShopForm.prefab");
}
