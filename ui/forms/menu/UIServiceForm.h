#pragma once

#include <string>
#include <vector>

#include "engine/data/Enum.h"
#include "engine/data/Record.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// When the player has written to us, as it is kept on his device.
struct HistoryDatas {
    RECORD(HistoryDatas);
    FIELD(std::vector<std::string>, historyDatas);
};

struct ServiceHistoryItemData : toolkit::CommonItemData {
    std::string Content;
};

class ServiceHistoryItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Label> m_TxtContent;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

/// Where the player writes to us, and sees when he did. Only the moment is kept, with his account; nothing is sent.
class UIServiceForm : public runtime::UIFixBaseForm {
public:
    enum class ETabType { FeedBack, History };

    engine::Ref<engine::Button> m_Btn_Feedback, m_Btn_History;
    engine::Ref<engine::Label> m_TxtM_title;
    engine::Ref<engine::Button> m_Btn_Close;
    engine::Ref<engine::Object> m_Trans_Feedback;
    engine::Ref<engine::Button> m_Btn_Type, m_Btn_Bug, m_Btn_Safe, m_Btn_Other;
    engine::Ref<engine::InputField> m_Input_Desc, m_Input_Phone;
    engine::Ref<engine::Button> m_Btn_Submit;
    engine::Ref<engine::Object> m_Trans_History, NothingSent;
    engine::Ref<toolkit::CommonItemList> m_HistoryItemList;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void RefreshUI(ETabType type);
    void Btn_SubmitEvent();
    void Reset();

private:
    std::vector<engine::Ref<engine::Button>> QuestionTypeBtns() const;
    void ChooseTab(ETabType type);
    void ChooseType(int type);
    void SetButtonMove(ETabType type);
    void RefreshFeedBack();
    void RefreshHistory();

    int _currentQuestionTypeIndex = 0;
    ETabType _selectedTab = ETabType::FeedBack;
};

}  // namespace forms
