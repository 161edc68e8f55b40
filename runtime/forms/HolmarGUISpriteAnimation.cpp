/*
 * Registers a frame animation both as a part whose fields layouts can fill and as a control kind,
 * and runs it. Created takes the image from its owner and builds the frames from the layout's
 * names unless a collection was set before. Begin just sets state; Step then moves the frame while
 * the playing flag is set, and every change of frame goes through Show to SetSprite.
 */
#include "runtime/forms/HolmarGUISpriteAnimation.h"

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"

namespace runtime {

namespace {

const engine::Part<HolmarGUISpriteAnimation> Known("HolmarGUISpriteAnimation", [](auto& part) {
    using Animation = HolmarGUISpriteAnimation;
    part("frames", &Animation::frames)("m_FPS", &Animation::m_FPS)("m_Foward", &Animation::m_Foward);
    part("m_AutoPlay", &Animation::m_AutoPlay)("m_Loop", &Animation::m_Loop);
    part("m_IsNativeSize", &Animation::m_IsNativeSize);
});
const bool Bound =
    (engine::ControlKind::Add<HolmarGUISpriteAnimation>("USpriteAni", "frame animation of an image"), true);

}  // namespace

void HolmarGUISpriteAnimation::Created() {
    mImageSource = Owner().Get<engine::Picture>();
    if (!m_SpriteFrames && !frames.empty()) m_SpriteFrames = SpriteCollection::OfFrames(frames);
}

void HolmarGUISpriteAnimation::Started() {
    if (m_AutoPlay) Play();
}

// Keeps the current frame, so a play goes on from where the last one stood; Rewind goes to frame 0
// first.
void HolmarGUISpriteAnimation::Begin(bool forwards, std::function<void()> action) {
    mIsPlaying = true;
    m_Foward = forwards;
    mPlayEndAciton = std::move(action);
}

void HolmarGUISpriteAnimation::Stop() {
    Show(0);
    mIsPlaying = false;
}

void HolmarGUISpriteAnimation::Rewind() {
    Show(0);
    Play();
}

std::shared_ptr<engine::Sprite> HolmarGUISpriteAnimation::GetSpriteByIndex(int index) const {
    return m_SpriteFrames ? m_SpriteFrames->GetSprite(std::to_string(index)) : nullptr;
}

void HolmarGUISpriteAnimation::Show(int frame) {
    mCurFrame = frame;
    SetSprite();
}

void HolmarGUISpriteAnimation::SetSprite() {
    if (!mImageSource) return;
    mImageSource->Show(GetSpriteByIndex(mCurFrame));
    if (m_IsNativeSize) mImageSource->SetNativeSize();
}

void HolmarGUISpriteAnimation::Step() {
    if (!mIsPlaying || FrameCount() == 0) return;
    mDelta += engine::Application::The().Clock().Delta(engine::TimeKind::Game);
    // With m_FPS 5 a frame stands until more than 0.2 s have gathered. The surplus is dropped
    // below, so one step moves at most one frame, however long it took.
    if (mDelta <= 1 / m_FPS) return;
    mDelta = 0;
    const int last = FrameCount() - 1, next = mCurFrame + (m_Foward ? 1 : -1);
    if (next >= 0 && next <= last) {
        Show(next);
    } else if (m_Loop) {
        Show(m_Foward ? 0 : last);
    } else {
        mIsPlaying = false;
        // The action may begin the next play.
        const auto action = m_Foward ? std::exchange(mPlayEndAciton, nullptr) : nullptr;
        if (action) action();
    }
}

}  // namespace runtime
