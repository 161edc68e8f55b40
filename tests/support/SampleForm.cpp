/*
 * Runs a sample form with many kinds of controls: lists, grids, tabs, a slider, a choice of
 * language, tips and a dialog. `Speak` puts the texts of one language into the localization, from
 * which the form takes them by number, so it belongs before `Open`; `Shown` then finds the form.
 * On opening, the lists get callbacks that fill one item at a time, the first page is shown and a
 * welcome is typed out. Later the controls call the handlers, which change the page, the language
 * or the speech.
 */
#include "support/SampleForm.h"

#include <array>

#include <fmt/format.h>

#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Ui.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace tests {

using engine::Language;
using engine::LoopView;
using engine::Object;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

constexpr const char* Path = "Samples/SampleForm.prefab";

// One text in both languages under one number. A placeholder such as {0} has to stand in both, as
// `GetFormatStr` fills it in.
struct Both {
    int id;
    const char *english, *chinese;
};
constexpr Both Texts[] = {
    {9001, "Dress rehearsal", "彩排"},
    {9002, "Your name", "你的名字"},
    {9003, "Applause", "掌声"},
    {9004, "Stalls", "前座"},
    {9005, "Circle", "楼座"},
    {9006, "Box", "包厢"},
    {9007, "Best hat", "最佳帽子"},
    {9008, "Ghost", "幽灵"},
    {9009, "Ask", "提问"},
    {9010, "Guest {0}", "客人 {0}"},
    {9011, "Welcome! <color=#583F80FF>200 guests</color> are here, and each has a seat.",
     "欢迎！<color=#583F80FF>200 位客人</color>到场，人人有座。"},
    {9012, "A fine card. <sprite=1> The house pays <b>double</b> for it.", "好牌。<sprite=1> 庄家为它付<b>双倍</b>。"},
    {9013, "Shall the curtain rise?", "要拉开帷幕吗？"},
    {9014, "Curtain up!", "开幕！"},
    {9015, "{0} waves at you", "{0}向你挥手"},
    {90001, "Notice", "提示"},
    {90002, "Confirm", "确认"},
    {90003, "Cancel", "取消"},
    {90004, "Back", "返回"},
    {90005, "Go on", "继续"},
};
constexpr std::array Faces{"imp", "croaker", "rattle", "kegbeak", "vixen", "boo", "crab", "hound", "pauper", "shrimp"};
constexpr std::array Props{"hat", "bell", "coin", "gem", "cup", "deck", "map", "heart", "hourglass", "lock", "letter"};

// Ties the names of parts and handlers to members of the form. They are plain strings, so the
// compiler doesn't notice when a name no longer fits the layout.
const runtime::FormPart<SampleForm> Known([](auto& part) {
    using Form = SampleForm;
    part("m_TxtM_Speech", &Form::m_TxtM_Speech)("m_TxtM_Volume", &Form::m_TxtM_Volume);
    part("m_VListV_Guests", &Form::m_VListV_Guests)("m_HListV_Props", &Form::m_HListV_Props);
    part("m_VGridV_Shelf", &Form::m_VGridV_Shelf)("m_HGridV_Rack", &Form::m_HGridV_Rack);
    part("m_SRect_Prizes", &Form::m_SRect_Prizes)("m_RImg_View", &Form::m_RImg_View);
    part("m_OldAnim_Burst", &Form::m_OldAnim_Burst)("Pages", &Form::Pages)("HGroup_Tabs", &Form::HGroup_Tabs);
    part.Calls("OnVolume", &Form::OnVolume).Calls("OnLanguage", &Form::OnLanguage);
    part.Calls("Btn_AskEvent", &Form::Btn_AskEvent).Calls("Btn_CardEvent", &Form::Btn_CardEvent);
    part.Controls({"Trans_Hand",  "OldAnim_Burst", "NewAnim_Host",  "Rect_Middle",      "Canvas_Front",
                   "Group_Ghost", "VGroup_Rows",   "HGroup_Tabs",   "GGroup_Icons",     "TGroup_Seat",
                   "Btn_Ask",     "Img_Panel",     "RImg_View",     "Txt_Build",        "TxtM_Speech",
                   "Input_Name",  "Slider_Volume", "Mask_Heart",    "Mask2D_View",      "Tog_Applause",
                   "Sbar_Guests", "SRect_Prizes",  "Drop_Language", "USpriteAni_Glass", "VGridV_Shelf",
                   "HGridV_Rack", "VListV_Guests", "HListV_Props"});
});

std::string Text(int id) {
    return GameEntry::Localization().GetString(id);
}

}  // namespace

void SampleForm::Speak(Language language) {
    auto& texts = GameEntry::Localization();
    texts.Language = language;
    // The strings of the former language go first, as the new ones come in under the same numbers.
    texts.RemoveAllRawStrings();
    for (const Both& text : Texts) {
        // Every language but English gets the Chinese text.
        texts.AddRawString(std::to_string(text.id), language == Language::English ? text.english : text.chinese);
    }
    // The event comes after the last string, so that whoever hears it already finds the new texts.
    GameEntry::Messenger().SendEvent(runtime::EventName::EVENT_LANGUAGE_CHANGE);
}

void SampleForm::Open() {
    GameEntry::ResetUIFormHelper();
    runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
    auto& layouts = engine::Get<engine::Layouts>();
    // The folder is added once; a later call finds the layout there.
    if (!layouts.Has("SampleForm")) layouts.AddFolder(BRIMTAL_SAMPLES "/layouts");
    GameEntry::UI().OpenUIForm(Path, engine::NameOf(runtime::EUIGroupName::Panel));
}

// Null when there is no such form, and also when its logic is of another type.
SampleForm* SampleForm::Shown() {
    const engine::UIForm* form = GameEntry::UI().GetUIForm(Path);
    return form ? dynamic_cast<SampleForm*>(&form->Logic()) : nullptr;
}

void SampleForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    for (int page = 0; page < static_cast<int>(HGroup_Tabs->Children().size()); ++page) {
        // Each listener keeps its own copy of `page`. Tab 0 opens page 0, tab 1 page 1, so tabs
        // and pages have to stand in the same order.
        HGroup_Tabs->Children()[page]->Get<engine::Button>()->Clicked.Add(this, [this, page] { ShowPage(page); });
    }
    // If there is no such picture, the view keeps the texture it has.
    if (const auto view = engine::Get<engine::Ui>().Picture("place.docks")) m_RImg_View->texture = view->texture;
}

void SampleForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    m_VListV_Guests->Init(Guests, [this](LoopView& list, int index) { return FillGuest(list, index); });
    // These three need no more than an icon in each item, so they share one way of filling.
    for (LoopView* list : {m_HListV_Props.Get(), m_VGridV_Shelf.Get(), m_HGridV_Rack.Get()}) Fill(*list);
    std::vector<toolkit::CommonItemDataPtr> prizes;
    for (int i = 0; i < 8; ++i) {
        prizes.push_back(toolkit::CommonItemData::Create(i));
        // The form's own object has to carry a `HandleKeysConfigList`, as the result is used
        // without a check.
        prizes.back()->OnBindDataAction = [this](int index, toolkit::CommonItem&) {
            auto& manager = runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
            manager.SplitItemListHandleKey(index, 1, *m_SRect_Prizes, *Owner().Get<toolkit::HandleKeysConfigList>(), 1,
                                           0);
        };
        // The item needs a child named Chosen, which is visible only while the item is selected.
        prizes.back()->OnSelectedAction = [](int, bool selected, toolkit::CommonItem& item) {
            item.Owner().Find("Chosen")->SetActive(selected);
        };
    }
    // The list takes the prizes over, so both callbacks are set before this and `prizes` isn't
    // used afterwards.
    m_SRect_Prizes->ApplyData(std::move(prizes));
    ShowPage(0);
    Say(9011);
}

void SampleForm::Fill(LoopView& list) {
    list.Init(Guests, [](LoopView& list, int index) {
        Object* item = list.NewItem();
        // The eleven props repeat: index 11 shows the hat again and index 13 the coin.
        item->Find("Icon")->Get<engine::Picture>()->Show(std::string("icon.") + Props[index % Props.size()]);
        return item;
    });
}

Object* SampleForm::FillGuest(LoopView& list, int index) {
    Object* item = list.NewItem();
    // People count from 1, so index 0 becomes guest 1. The finished name is stored in the label,
    // and a change of language reaches it only when the item is filled again.
    const std::string name = GameEntry::Localization().GetFormatStr("9010", {std::to_string(index + 1)});
    item->Find("Portrait")->Get<engine::Picture>()->Show(std::string("portrait.") + Faces[index % Faces.size()]);
    item->Find("Name")->Get<engine::Label>()->SetText(name);
    // Ten seats make a row: index 0 is A0, 9 is A9 and 23 is C3. The letters last up to index 259,
    // which is Z9.
    item->Find("Seat")->Get<engine::Label>()->SetText(
        fmt::format("{}{}", static_cast<char>('A' + index / 10), index % 10));
    auto& button = *item->Get<engine::Button>();
    // An item that was filled before still has its former listener; without this, one click would
    // greet the old guest as well as the new one.
    button.Clicked.Clear();
    // The name is copied into the listener, since the click comes long after this function has
    // returned. The greeting around it is looked up at the click.
    button.Clicked.Add(this, [name] { UIExtension::OpenTips(GameEntry::Localization().GetFormatStr("9015", {name})); });
    return item;
}

void SampleForm::ShowPage(int page) {
    // Exactly the page with this index is active and the others are switched off; an index outside
    // the range would hide them all. The tabs below follow the same rule.
    for (int i = 0; i < static_cast<int>(Pages->Children().size()); ++i) Pages->Children()[i]->SetActive(i == page);
    for (int i = 0; i < static_cast<int>(HGroup_Tabs->Children().size()); ++i) {
        HGroup_Tabs->Children()[i]->Get<toolkit::BarBtn>()->RefreshActive(i == page);
    }
}

void SampleForm::Say(int text) {
    // The effect sits on the same object as the label and types the text out, so the whole of it
    // isn't there at once.
    m_TxtM_Speech->Owner().Get<toolkit::TypewriterEffect>()->WordByWord(Text(text));
}

void SampleForm::OnVolume(float value) {
    // The value is taken as a share of one and rounded to whole percents: 0.756 becomes 76%.
    m_TxtM_Volume->SetText(fmt::format("{:.0f}%", value * 100));
}

void SampleForm::OnLanguage(int choice) {
    // The first choice is English and any other is Chinese, so the order in the dropdown matters.
    Speak(choice == 0 ? Language::English : Language::ChineseSimplified);
    // The guests on view still hold names built in the former language, so they are filled again,
    // and the welcome is typed anew.
    m_VListV_Guests->RefreshShown();
    Say(9011);
}

void SampleForm::Btn_CardEvent() {
    m_OldAnim_Burst->Get<engine::ClipPlayer>()->Play();
    Say(9012);
}

void SampleForm::Btn_AskEvent() {
    // The answer is looked up when the dialog calls back, so it comes in the language of that
    // moment. The callback captures nothing and doesn't need the form to be still there.
    UIExtension::OpenCommonDialog(Text(9013), [](const engine::Value&) { UIExtension::OpenTips(Text(9014)); });
}

}  // namespace tests
