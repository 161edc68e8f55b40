/*
 * Shows a cube and moves it over the board. `MovePosInTime` sets up a straight path, and `Step`
 * follows it frame by frame until the time is up. The cell numbers are not touched here; whoever
 * moves the cube sets them.
 */
#include "tools/cube/CubeItem.h"

#include "engine/core/Application.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Parts.h"
#include "game/util/UtilExtensionsSetSprite.h"

namespace cube {

static const engine::Part<CubeItem> Known("CubeItem", [](auto& part) {
    part("rectTrans", &CubeItem::rectTrans)("imgIcon", &CubeItem::imgIcon);
});

void CubeItem::SetIconData(int kind) {
    iconIndex = kind;
    game::UtilExtensionsSetSprite::SetGameSprite(*imgIcon, "GameCubes/cube_" + std::to_string(kind));
}

// `time` must be above zero, as the speed is divided by it: 180 units in 0.25 seconds give 720 a
// second. A new call replaces a move that is still going on.
void CubeItem::MovePosInTime(float time, engine::Vector3 from, engine::Vector3 to) {
    rectTrans->Owner().SetPosition(from);
    moveTime = time;
    moveVel = (to - from) * (1 / time);
    targetPos = to;
    countTime = 0;
    isMove = true;
}

void CubeItem::Turn() {
    Owner().Get<engine::ClipPlayer>()->Play();
}

float CubeItem::TurnTime() const {
    return Owner().Get<engine::ClipPlayer>()->LengthOf();
}

void CubeItem::Step() {
    if (!isMove) return;
    const float delta = engine::Application::The().Clock().Delta();
    engine::Object& place = rectTrans->Owner();
    countTime += delta;
    isMove = countTime < moveTime;
    // The last step sets the target itself, so uneven frames leave no error in the place.
    place.SetPosition(isMove ? place.Position() + moveVel * delta : targetPos);
}

}  // namespace cube
