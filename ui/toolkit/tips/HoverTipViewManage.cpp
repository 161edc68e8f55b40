#include "ui/toolkit/tips/HoverTipViewManage.h"

namespace toolkit {

// That nothing is seen stands in for the panel.
void HoverTipViewManage::CreateHoverTip(HoverTipEntries /*data*/, engine::Object& /*element*/) {}
void HoverTipViewManage::HideTip() {}

}  // namespace toolkit
