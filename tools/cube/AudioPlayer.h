#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace cube {

/// Plays one sound at a time, over and over if it shall. It falls silent when its object is switched off.
class AudioPlayer : public engine::Component {
public:
    std::string clip;  ///< the name of its file, "bomb"
    bool loop = false;
    /// As music: with the player's volume for music, in place of a sound.
    bool isMusic = false;

    /// From the start.
    void Play();
    void Stop();
    /// Also while it is still loading.
    bool IsPlaying() const;

    void Disabled() override { Stop(); }

private:
    int m_SerialId = 0;
};

}  // namespace cube
