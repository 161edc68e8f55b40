/*
 * Shows one of four pages over the board and answers their buttons. `Init` picks the page and, at
 * the end of a game, fills in the scores that `GameRoot` has stored by then. The buttons act
 * through `root`, which `Init` sets, so it has to run before any of them is used.
 */
#include "tools/cube/HandleMenuWindow.h"

#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/entry/GameEntry.h"
#include "tools/cube/GameRoot.h"

namespace cube {

static const engine::Part<HandleMenuWindow> Known("HandleMenuWindow", [](auto& part) {
    using Window = HandleMenuWindow;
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

void HandleMenuWindow::Init(OpType type) {
    root = GameRoot::Instance;
    opType = type;
    helpRoot->SetActive(type == OpType::Help);
    pauseRoot->SetActive(type == OpType::Pause);
    endRoot->SetActive(type == OpType::End);
    ResultRoot->SetActive(type == OpType::Result);
    if (type == OpType::End || type == OpType::Result) ShowScores();
}

void HandleMenuWindow::ShowScores() {
    // Both end pages are filled whichever is shown, so the labels need no choice by page.
    for (const auto& label : {txtCurrent, txtCurrentFail, txtCurrentSucc}) {
        label->SetText(std::to_string(root->MCurScore()));
    }
    for (const auto& label : {txtHistory, txtHistoryFail, txtHistorySucc}) {
        label->SetText(std::to_string(root->MScore()));
    }
    // Reaching the score exactly is enough: 500 points win when 500 are asked for.
    const bool hasWon = root->MCurScore() >= root->WinScore;
    SuccBg->SetActive(hasWon);
    FailBg->SetActive(!hasWon);
    imgRecord->SetActive(root->IsNewRecord());
}

void HandleMenuWindow::OnBtnContinueClicked() {
    root->PlayUIClick();
    // Lifts the hold on the board, whether it came from the pause or from the help shown in the
    // first game.
    root->SetFightRun();
    Owner().SetActive(false);
}

void HandleMenuWindow::OnBtnBackLobbyClicked() {
    root->PlayUIClick();
    Owner().SetActive(false);
    // Comes last, because it runs the function of whoever began the game.
    root->ExitFight();
}

void HandleMenuWindow::OnBtnRuleClicked() {
    root->PlayUIClick();
    // Only the page changes; the board stays held until the player continues.
    Init(OpType::Help);
}

void HandleMenuWindow::OnBtnAgainClicked() {
    root->PlayUIClick();
    // The restart lifts the hold as well, so the new game runs without `SetFightRun`.
    root->ReStartFight();
    Owner().SetActive(false);
}

void HandleMenuWindow::OnBtnShareClicked() {
    root->PlayUIClick();
    root->OpenTipsWindow(runtime::GameEntry::Localization().GetString(ShareTip));
}

}  // namespace cube
