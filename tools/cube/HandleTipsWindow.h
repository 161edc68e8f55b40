#pragma once

#include <queue>
#include <string>

#include "engine/core/Flow.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

namespace cube {

/// Short messages, one after the other.
class HandleTipsWindow : public engine::Component {
public:
    engine::Ref<engine::Picture> tipsBg;
    engine::Ref<engine::Label> txtTips;
    engine::Ref<engine::ClipPlayer> ani;

    void AddTips(const std::string& tips) { tipsQue.push(tips); }

    void Step() override;
    void Disabled() override;

private:
    engine::Task<> SetTips(std::string tips);

    std::queue<std::string> tipsQue;
    bool isTipsShow = false;
};

}  // namespace cube
