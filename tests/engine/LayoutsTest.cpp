#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/ui/Label.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Ui.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct ShopForm : Component {
    Ref<RichLabel> m_TxtM_Gold;
    Ref<Object> TitleBar, Missing;
    std::vector<Ref<Picture>> Stars;
    std::shared_ptr<Template> Item;
    float speed = 1;
    int refreshed = 0;
    bool sawFields = false;

    void Btn_RefreshEvent() { ++refreshed; }
    void Created() override { sawFields = m_TxtM_Gold && TitleBar; }
};

const Part<ShopForm> Known("ShopForm", [](Part<ShopForm>& part) {
    part("m_TxtM_Gold", &ShopForm::m_TxtM_Gold)("TitleBar", &ShopForm::TitleBar);
    part("Missing", &ShopForm::Missing).Optional();
    part("Stars", &ShopForm::Stars)("Item", &ShopForm::Item)("speed", &ShopForm::speed);
    part.Calls("Btn_RefreshEvent", &ShopForm::Btn_RefreshEvent);
    part.Controls({"Btn_Refresh", "Img_Refresh", "TxtM_Gold", "Trans_Shelf", "SRect_Goods", "Btn_Gone?"});
});

struct ShopWare : Component {
    int price = 0;
};
const Part<ShopWare> KnownWare("ShopWare", [](Part<ShopWare>& part) { part("price", &ShopWare::price); });

constexpr const char* Shop = R"(<form name="ShopForm" speed="2.5">
  <use src="Bar" name="TitleBar"><set name="TxtM_Gold" text="125"/></use>
  <box name="Trans_Shelf" at="100,200,300,40"/>
  <box name="Stars"><image/><image/></box>
  <scroll name="SRect_Goods" anchor="center" size="400,300"/>
  <button name="Btn_Img_Refresh" anchor="bottom right" pos="-100,50" size="180,60" text="7" click="Btn_RefreshEvent"/>
  <template name="Item"><box name="Goods" size="50,60"><text name="Name" text="8"/></box></template>
</form>)";

class LayoutsTest : public testing::Test {
protected:
    LayoutsTest() {
        Get<Ui>().SetTexts([](int id) { return id == 7 ? "Refresh" : ""; });
        layouts.Add("Bar",
                    R"(<widget name="Bar" anchor="top wide" size="0,74"><text name="TxtM_Gold" text="0"/></widget>)");
        layouts.Add("ShopForm", Shop);
    }
    std::string ErrorOf(const std::string& xml) {
        const auto children = Get<Ui>().Root().Children().size();
        try {
            layouts.Read(xml, "test.xml")->Make(&Get<Ui>().Root());
        } catch (const Error& error) {
            EXPECT_EQ(Get<Ui>().Root().Children().size(), children) << "left something behind";
            return error.what();
        }
        return "";
    }
    Application app{{}};
    Layouts& layouts = Get<Layouts>();
};

}  // namespace

TEST_F(LayoutsTest, AFormStandsWithItsFieldsControlsAndHandlers) {
    Object& form = layouts.Make("ShopForm", &Get<Ui>().Root());
    auto& shop = *form.Get<ShopForm>();
    EXPECT_TRUE(shop.sawFields);
    EXPECT_EQ(shop.m_TxtM_Gold->Text(), "125");
    EXPECT_EQ(shop.Stars.size(), 2);
    EXPECT_EQ(shop.speed, 2.5f);
    const auto& bound = form.Get<BindList>()->bound;
    ASSERT_EQ(bound.size(), 6);
    EXPECT_EQ(bound[0].As<Button>()->Owner().Name(), "Btn_Img_Refresh");
    EXPECT_TRUE(bound[1].As<Picture>());
    EXPECT_LT((bound[3].As<Object>()->WorldPosition() - Vector3(-7.1f, 3.2f)).Length(), 1e-5);
    EXPECT_FALSE(bound[5]);

    bound[0].As<Button>()->Press();
    EXPECT_EQ(shop.refreshed, 1);
    EXPECT_EQ(form.Find("Btn_Img_Refresh/Text")->Get<Label>()->Text(), "Refresh");
    Get<Ui>().SetTexts([](int) { return "刷新"; });
    EXPECT_EQ(form.Find("Btn_Img_Refresh/Text")->Get<Label>()->Text(), "刷新");

    Object& one = shop.Item->Make(&form);
    Object& two = shop.Item->Make(&form);
    EXPECT_NE(&one, &two);
    EXPECT_TRUE(two.Find("Name"));
}

TEST_F(LayoutsTest, AButtonIsWhatItsNameSaysAndOnlyOnce) {
    for (const char* xml :
         {R"(<button name="ShopWare" price="5"/>)", R"(<button name="ShopWare" price="5" parts="ShopWare"/>)"}) {
        Object& ware = layouts.Read(xml, "test.xml")->Make(&Get<Ui>().Root());
        const auto found = ware.GetAllInChildren<ShopWare>(true);
        ASSERT_EQ(found.size(), 1) << xml;
        EXPECT_EQ(found[0]->price, 5) << xml;
    }
}

TEST_F(LayoutsTest, FaultsNameFileAndLine) {
    struct Case {
        const char *xml, *error;
    };
    const Case cases[] = {
        {"<form>\n<imege/>\n</form>", "test.xml:2: <imege> is no known kind"},
        {"<form>\n\n<image name=\"Img_A\" colour=\"red\"/></form>",
         "test.xml:3: <image Img_A> has no attribute \"colour\""},
        {"<form><image size=\"10,x\"/></form>", "test.xml:1: <image> size=\"10,x\" is no number"},
        {"<form>\n<use src=\"Nobody\"/></form>", "test.xml:2: <use> there is no layout \"Nobody\""},
        {"<form>\n<use src=\"Bar\"><set name=\"TxtM_X\"/></use></form>",
         "test.xml:2: <set TxtM_X> Bar has no such element"},
        {"<form><button click=\"Nothing\"/></form>", "nobody around it has the method \"Nothing\""},
        {"<form>\n<image>\n</form>", "test.xml:3"},
        {"<form name=\"ShopForm\"><text name=\"TxtM_Gold\"/></form>", "finds nothing that fits its field \"TitleBar\""},
    };
    for (const Case& c : cases) EXPECT_THAT(ErrorOf(c.xml), HasSubstr(c.error)) << c.xml;
}

TEST_F(LayoutsTest, TheNearerPlaceCounts) {
    layouts.AddStyles(R"(<styles><style name="low" anchor="bottom" pos="0,50" size="300,80"/></styles>)");
    layouts.Add("Tile", R"(<widget name="Tile" at="5,5,90,90"/>)");
    Object& form = layouts
                       .Read(R"(<form><image name="A" style="low" at="10,20,30,40"/><image name="B" style="low"/>
                                   <use src="Tile" name="C" anchor="center" size="60,70"/></form>)",
                             "f.xml")
                       ->Make(&Get<Ui>().Root());
    const auto size = [&](const char* name) { return RectTransform::On(*form.Find(name)).Size(); };
    EXPECT_EQ(size("A"), Vector2(30, 40));
    EXPECT_EQ(size("B"), Vector2(300, 80));
    EXPECT_EQ(size("C"), Vector2(60, 70));
}

TEST_F(LayoutsTest, BindingFindsWhatIsMissingOrWrong) {
    Object& form =
        layouts.Read("<form name=\"F\">\n<image name=\"Btn_A\"/>\n</form>", "f.xml")->Make(&Get<Ui>().Root());
    const auto errorOf = [&](const std::string& name) -> std::string {
        try {
            BindControls(form, {name});
        } catch (const Error& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(errorOf("Btn_A"), "f.xml:2: \"Btn_A\" is no button");
    EXPECT_EQ(errorOf("Img_B"), "f.xml:1: F has no control \"Img_B\"");
    EXPECT_EQ(errorOf("Foo_A"), "f.xml:1: the prefix of \"Foo_A\" is no kind of control");
}
