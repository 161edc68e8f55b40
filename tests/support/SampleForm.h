#pragma once

#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/LoopView.h"
#include "engine/ui/Picture.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/lists/CommonItemList.h"
#include "ui/toolkit/looks/BarBtn.h"
#include "ui/toolkit/text/TypewriterEffect.h"

namespace tests {

/// A form with every kind of control, opened as the game opens its own: to look at, to try each device on, and to
/// measure. Its layout is tests/samples/layouts/SampleForm.xml.
class SampleForm : public runtime::UIFixBaseForm {
public:
    static constexpr int Guests = 200;

    /// Opens it in the game's groups, over everything that the game's forms need. It stands some frames later.
    static void Open();
    /// Null while it isn't open.
    static SampleForm* Shown();
    /// Changes the language of the whole game, with the few texts that the sample needs.
    static void Speak(engine::Language language);

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void OnVolume(float value);
    void OnLanguage(int choice);
    void Btn_AskEvent();
    void Btn_CardEvent();

    engine::Ref<engine::Label> m_TxtM_Speech, m_TxtM_Volume;
    engine::Ref<engine::LoopView> m_VListV_Guests, m_HListV_Props, m_VGridV_Shelf, m_HGridV_Rack;
    engine::Ref<toolkit::CommonItemList> m_SRect_Prizes;
    engine::Ref<engine::RawPicture> m_RImg_View;
    engine::Ref<engine::Object> m_OldAnim_Burst, Pages, HGroup_Tabs;

private:
    void ShowPage(int page);
    void Fill(engine::LoopView& list);
    engine::Object* FillGuest(engine::LoopView& list, int index);
    void Say(int text);
};

}  // namespace tests
