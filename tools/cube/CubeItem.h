#pragma once

#include "engine/ui/Picture.h"
#include "engine/ui/RectTransform.h"

namespace cube {

/// One cube on the board: its kind, its cell, and its way down.
class CubeItem : public engine::Component {
public:
    engine::Ref<engine::RectTransform> rectTrans;
    engine::Ref<engine::Picture> imgIcon;
    int xIndex = 0, yIndex = 0;  ///< column and row, see `Cell`
    int iconIndex = 0;

    /// 0 to 4 are colours, 5 is a bomb, 6 a lightning.
    void SetIconData(int kind);
    /// Moves there evenly, in seconds of game time.
    void MovePosInTime(float time, engine::Vector3 from, engine::Vector3 to);

    bool IsSameType(const CubeItem& other) const { return iconIndex == other.iconIndex; }
    /// The same cell.
    bool Equals(const CubeItem& other) const { return xIndex == other.xIndex && yIndex == other.yIndex; }

    /// Turns round; it shows its edge after half the time that this gives.
    void Turn();
    float TurnTime() const;

    void Step() override;

private:
    bool isMove = false;
    float moveTime = 0, countTime = 0;
    engine::Vector3 moveVel, targetPos;
};

}  // namespace cube
