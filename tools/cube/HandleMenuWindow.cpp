#include "tools/cube/HandleMenuWindow.h"

#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/entry/GameEntry.h"
#include "tools/cube/GameRoot.h"

namespace cube {

using Window = HandleMenuWindow;

static const engine::Part<Window> Known("HandleMenuWindow", [](auto& part) {
    part("helpRoot", &Window::helpRoot)("pauseRoot", &Window::pauseRoot);
    part("endRoot", &Window::endRoot)("ResultRoot", &Window::ResultRoot);
    part("txtCurrent", &Window::txtCurrent)("txtHistory", &Window::txtHistory);
    part("txtCurrentFail", &Window::txtCurrentFail)("txtHistoryFail", &Window::txtHistoryFail);
    part("txtCurrentSucc", &Window::txtCurrentSucc)("txtHistorySucc", &Window::txtHistorySucc);
    part("SuccBg", &Window::SuccBg)("FailBg", &Window::FailBg)("imgRecord", &Window::imgRecord);
    part.Calls("OnBtnContinueClicked", &Window::OnBtnContinueClicked);
    part.Calls("OnBtnBackLobbyClicked", &Window::OnBtnBackLobbyClicked);
    part.Calls("OnBtnRuleClicked", &Window::OnBtnRuleClicked);
    part.Calls("OnBtnAgainClicked", &Window::OnBtnAgainClicked);
    part.Calls("OnBtnShareClicked", &Window::OnBtnShareClicked);
});

static constexpr int ShareTip = 95204;

void Window::Init(OpType type) {
    root = GameRoot::Instance;
    opType = type;
    helpRoot->SetActive(type == OpType::Help);
    pauseRoot->SetActive(type == OpType::Pause);
    endRoot->SetActive(type == OpType::End);
    ResultRoot->SetActive(type == OpType::Result);
    if (type == OpType::End || type == OpType::Result) ShowScores();
}

void Window::ShowScores() {
    for (const auto& label : {txtCurrent, txtCurrentFail, txtCurrentSucc}) {
        label->SetText(std::to_string(root->MCurScore()));
    }
    for (const auto& label : {txtHistory, txtHistoryFail, txtHistorySucc}) {
        label->SetText(std::to_string(root->MScore()));
    }
    const bool hasWon = root->MCurScore() >= root->WinScore;
    SuccBg->SetActive(hasWon);
    FailBg->SetActive(!hasWon);
    imgRecord->SetActive(root->IsNewRecord());
}

void Window::OnBtnContinueClicked() {
    root->PlayUIClick();
    root->SetFightRun();
    Owner().SetActive(false);
}

void Window::OnBtnBackLobbyClicked() {
    root->PlayUIClick();
    Owner().SetActive(false);
    root->ExitFight();
}

void Window::OnBtnRuleClicked() {
    root->PlayUIClick();
    Init(OpType::Help);
}

void Window::OnBtnAgainClicked() {
    root->PlayUIClick();
    root->ReStartFight();
    Owner().SetActive(false);
}

void Window::OnBtnShareClicked() {
    root->PlayUIClick();
    root->OpenTipsWindow(runtime::GameEntry::Localization().GetString(ShareTip));
}

}  // namespace cube
