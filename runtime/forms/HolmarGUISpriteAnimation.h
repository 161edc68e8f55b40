#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/Picture.h"
#include "runtime/assets/SpriteCollection.h"

namespace runtime {

/// Plays pictures one after the other on an image, at a fixed rate of the game's time. A control "USpriteAni_…" is
/// this. Layouts name its pictures: `<part type="HolmarGUISpriteAnimation" frames="glass.1 glass.2" m_Loop="true"/>`
class HolmarGUISpriteAnimation : public engine::Component {
public:
    /// Frame n is the sprite of the key n. Without it, those that the layout names.
    std::shared_ptr<SpriteCollection> m_SpriteFrames;
    std::vector<std::string> frames;
    float m_FPS = 5;
    bool m_Foward = true, m_AutoPlay = false, m_Loop = false;
    /// The image gets the size of each frame.
    bool m_IsNativeSize = true;

    /// The action is called when a forward play that doesn't loop has shown its last frame to the end.
    void Play(std::function<void()> action = nullptr) { Begin(true, std::move(action)); }
    void PlayReverse(std::function<void()> action = nullptr) { Begin(false, std::move(action)); }
    void Pause() { mIsPlaying = false; }
    void Resume() { mIsPlaying = true; }
    /// Back to the first frame.
    void Stop();
    void Rewind();
    bool IsPlaying() const { return mIsPlaying; }
    int FrameCount() const { return m_SpriteFrames ? m_SpriteFrames->Count() : 0; }
    /// Null when there is none.
    std::shared_ptr<engine::Sprite> GetSpriteByIndex(int index) const;
    /// Shows the current frame.
    void SetSprite();

    void Created() override;
    void Started() override;
    void Step() override;

private:
    void Begin(bool forwards, std::function<void()> action);
    void Show(int frame);

    engine::Ref<engine::Picture> mImageSource;
    int mCurFrame = 0;
    float mDelta = 0;
    bool mIsPlaying = false;
    std::function<void()> mPlayEndAciton;
};

}  // namespace runtime
