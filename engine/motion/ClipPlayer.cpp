/*
 * Plays one clip at a time through a ClipRun, which calls Advance back until the clip has ended.
 */
#include "engine/motion/ClipPlayer.h"

namespace engine {

const AnimationClip* ClipPlayer::Find(std::string_view clip) const {
    if (!m_Clips || m_Clips->clips.empty()) return nullptr;
    return clip.empty() ? &m_Clips->clips.front() : m_Clips->Find(clip);
}

void ClipPlayer::Play(std::string_view name) {
    const AnimationClip* clip = Find(name);
    if (!clip || !IsAwake()) return;
    Stop();
    if (m_Run.Controller() != m_Clips) m_Run.Use(Owner(), m_Clips);
    m_Run.Begin(clip);
    m_Run.Start();
}

void ClipPlayer::Stop() {
    m_Run.Halt();
}

float ClipPlayer::LengthOf(std::string_view name) const {
    const AnimationClip* clip = Find(name);
    return clip ? clip->length : 0;
}

void ClipPlayer::Enabled() {
    if (playsAtOnce) Play();
}

void ClipPlayer::Disabled() {
    if (!IsPlaying()) return;
    // Use puts the parts back to rest, and Stop then has no picture left to write.
    m_Run.Use(Owner(), m_Clips);
    Stop();
}

void ClipPlayer::Advance() {
    // An event in Go may destroy this player, so self is asked before m_Run is touched again.
    const Ref<ClipPlayer> self = this;
    m_Run.Go();
    if (self && m_Run.HasEnded()) Stop();
}

}  // namespace engine
