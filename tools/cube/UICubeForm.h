#pragma once

#include "runtime/forms/UIFixBaseForm.h"
#include "tools/cube/GameRoot.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace cube {

/// Where the cubes' game is played: the music of the card game rests meanwhile, and keys and gamepads reach all cubes.
///
/// Opened with a number, it is played for so many points within a minute.
class UICubeForm : public runtime::UIFixBaseForm {
public:
    /// From anywhere; 0: for the best score.
    static void Open(int winScore = 0);

    engine::Ref<GameRoot> Game;
    engine::Ref<toolkit::HandleKeysConfigList> Keys;

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;

private:
    void LayOutCubes();
    void KeepFocus();

    std::uint64_t m_SeenBoard = 0;
    int m_FocusX = 0, m_FocusY = 0;  // on the board
    bool m_HadMenu = false, m_HasFallen = false;
};

}  // namespace cube
