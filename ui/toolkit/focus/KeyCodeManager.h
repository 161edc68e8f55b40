#pragma once

#include "engine/scene/Component.h"

namespace toolkit {

/// Opens and closes the settings with Escape, the menu button of gamepads and the back key of phones. What lies above
/// them comes first: an open list closes, a question is answered as by B. Before there is a scene, as at the login, it
/// is nothing but B.
/// Reached by `CustomGameEntry::KeyCodeManager()`.
class KeyCodeManager : public engine::FrameworkComponent {
public:
    void Step() override;
};

}  // namespace toolkit
