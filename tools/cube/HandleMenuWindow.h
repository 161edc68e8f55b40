#pragma once

#include "engine/data/Enum.h"
#include "engine/ui/Label.h"

namespace cube {

class GameRoot;

ENUM(OpType, None, Help, Pause, End, Result);

/// The pages that lie before the board: help, pause, and two for the end of a game.
class HandleMenuWindow : public engine::Component {
public:
    engine::Ref<engine::Object> helpRoot, pauseRoot, endRoot, ResultRoot;
    engine::Ref<engine::Label> txtCurrent, txtHistory, txtCurrentFail, txtHistoryFail, txtCurrentSucc, txtHistorySucc;
    engine::Ref<engine::Object> SuccBg, FailBg, imgRecord;

    /// Shows one page.
    void Init(OpType type);

    void OnBtnContinueClicked();
    void OnBtnBackLobbyClicked();
    void OnBtnRuleClicked();
    void OnBtnAgainClicked();
    void OnBtnShareClicked();

private:
    void ShowScores();

    OpType opType = OpType::None;
    engine::Ref<GameRoot> root;
};

}  // namespace cube
