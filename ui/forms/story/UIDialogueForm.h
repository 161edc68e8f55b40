#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/flow/forms/PlotDialogue.h"
#include "game/road/RoadDialogue.h"
#include "ui/forms/story/EventSelectionItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/text/TypewriterEffect.h"

namespace forms {

/// Somebody talks to the hero, page after page: a click completes the text, the next one goes on. On some pages the
/// player answers.
class UIDialogueForm : public game::PlotDialogue, public SelectionForm {
public:
    engine::Ref<engine::Button> m_Btn_Mask;
    // Of both looks
    engine::Ref<engine::Object> m_Trans_Content, m_Trans_ContentStyle;
    engine::Ref<engine::Label> m_TxtM_Content, m_TxtM_ContentStyle;
    engine::Ref<engine::Object> Next, NextStyle;  ///< a click goes on
    engine::Ref<engine::Object> m_Trans_SelectionContent;
    engine::Ref<toolkit::CommonItemList> m_ItemList_Selections;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

    void Refresh(int eventId) override;
    bool OnSelectionChoice(config::EventSelectionData eventSelectionData) override;
    void Btn_MaskEvent();

private:
    toolkit::TypewriterEffect& Typewriter() const;
    engine::Object& Arrow() const { return _styleId == 1 ? *NextStyle : *Next; }
    void Say(const std::string& text);
    void StopVoice();
    void Show();
    void ShowSelections();
    void OnSelectionsShown();

    engine::Ref<toolkit::HandleKeysConfigList> m_Keys;
    std::shared_ptr<game::RoadDialogue> m_Dialogue;
    int _styleId = 0;
    bool _hasSelections = false;
    int CurrentSoundSerialId = 0;
};

}  // namespace forms
