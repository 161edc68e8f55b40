#pragma once

#include "engine/scene/Component.h"

namespace toolkit {

/// Opens and closes the settings with Escape, and with the back key of phones. Reached by
/// `CustomGameEntry::KeyCodeManager()`.
class KeyCodeManager : public engine::FrameworkComponent {
public:
    void Step() override;
};

}  // namespace toolkit
