#pragma once

#include "engine/ui/Label.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace battle {

/// The name of a place that one comes to, on a board that is let down.
class UILevelAnimForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Object> m_Img_mask, m_Trans_NoFinishedLevel, m_Trans_FinishedLevel, Sign;
    engine::Ref<engine::Label> m_TxtM_Level, m_TxtM_Name, m_TxtM_FinishedLevel;

    static std::string NameOfPlace(int worldLevel);

    /// Shows the name, and closes a second later.
    engine::Task<> WaitClose(bool isEndLevel);
};

}  // namespace battle
