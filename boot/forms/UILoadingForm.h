#pragma once

#include <string>

#include "boot/forms/UIBaseForm.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

namespace boot {

/// The closed curtain with a bar that shows how far the start has come.
class UILoadingForm : public UIBaseForm {
public:
    engine::Ref<engine::Picture> m_Img_Background;
    engine::Ref<engine::Object> m_Trans_Progress;
    engine::Ref<engine::Picture> m_Img_ProgressValue;
    engine::Ref<engine::Label> m_TxtM_Tips;
    /// Runs along the bar; may be missing.
    engine::Ref<engine::Object> m_Runners;

    void Created() override { OnInit({}); }
    /// Shows that share of the bar with the tip below it. At its end the bar goes and the last tip stays.
    void RefreshProgress(float curProgress, float totalProgress, const std::string& tips = "");

private:
    void FadeIn();
};

}  // namespace boot
