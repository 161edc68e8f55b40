#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

class ClipRun;
class Turn;

/// The animators' step of a frame: moves all clips that run on, in the order in which they were started.
///
/// While pictures come out, each of them goes on in each frame. Without, only what others notice counts, the ends of
/// clips and the events in them: nothing is moved until the next of these is due.
class ClipRunner : public FrameworkComponent {
public:
    void Add(ClipRun& run);
    void Remove(ClipRun& run);
    /// One of them has something to do in the next step.
    void Wake();

    /// Puts all parts where a picture would show them now. It happens by itself before anything is drawn or touched.
    void Show();
    bool IsShown() const { return m_IsShown; }

    void Attached() override;

private:
    void Run();

    std::vector<ClipRun*> m_Runs;
    bool m_IsShown = true;
    std::shared_ptr<Turn> m_EachFrame;
};

}  // namespace engine
