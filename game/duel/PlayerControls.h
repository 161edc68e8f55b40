#pragma once

namespace game {

/// What the player may do just now. Buttons, keys and bots all look here; the machines of the duel set it.
class PlayerControls {
public:
    bool IsInteractive() const { return m_IsOpen; }
    /// Draw and palm; standing and abilities only need `IsInteractive`.
    bool CanDraw() const { return m_IsOpen && !m_IsBust; }

    // Both are announced. Nothing happens without a duel.
    void Interactive() { Set(true); }
    void Noninteractive() { Set(false); }
    /// He has too many points: only standing and abilities are left.
    void HitBtnNoninteractive() { m_IsBust = true; }

private:
    void Set(bool isOpen);

    bool m_IsOpen = false, m_IsBust = false;
};

}  // namespace game
