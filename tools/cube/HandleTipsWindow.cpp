#include "tools/cube/HandleTipsWindow.h"

#include "engine/data/Text.h"
#include "engine/ui/Parts.h"

namespace cube {

static const engine::Part<HandleTipsWindow> Known("HandleTipsWindow", [](auto& part) {
    part("tipsBg", &HandleTipsWindow::tipsBg)("txtTips", &HandleTipsWindow::txtTips)("ani", &HandleTipsWindow::ani);
});

void HandleTipsWindow::Step() {
    if (isTipsShow || tipsQue.empty()) return;
    isTipsShow = true;
    const std::string next = tipsQue.front();
    tipsQue.pop();
    const engine::Scope::Use inside(WhileAwake());
    Detach(SetTips(next));
}

engine::Task<> HandleTipsWindow::SetTips(std::string tips) {
    txtTips->SetText(tips);
    tipsBg->Owner().SetActive(true);
    tipsBg->Area().SetSize({50.0f * static_cast<float>(engine::ToCharacters(tips).size()) + 50, 100});
    ani->Play();
    co_await engine::Delay(static_cast<std::int64_t>(ani->LengthOf() * 1000));
    tipsBg->Owner().SetActive(false);
    isTipsShow = false;
}

void HandleTipsWindow::Disabled() {
    tipsBg->Owner().SetActive(false);
    isTipsShow = false;
}

}  // namespace cube
