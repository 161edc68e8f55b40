#pragma once

#include <functional>
#include <string>

#include "engine/core/Application.h"
#include "engine/draw/Image.h"

namespace tests {

/// Shows something that moves. The words behind its program's name say how:
///
///     (none)                            in a window
///     moments                           not at all, as fast as it can
///     FOLDER [FROM TO STEP]             as PNG files, strips of frames: from second FROM on, one every STEP seconds
///     FOLDER FROM TO STEP 1024x768      whole frames, as a screen of that size shows them
class Film {
public:
    Film(std::string name, int count, char** words);
    ~Film();

    engine::Application application;
    /// Only the moments are wanted.
    bool IsUnseen() const { return m_Folder == "moments"; }
    /// Runs frames until it is over, the last moment is reached, or the window has been closed. Frames that others run
    /// are filmed, too.
    void Run(const std::function<bool()>& isOver);

private:
    bool IsFiles() const { return !m_Folder.empty() && !IsUnseen(); }
    void Look();
    void AddToStrip(const engine::Image& frame, double time);
    void SaveStrip();
    void Write(const engine::Image& picture, const std::string& what) const;

    static constexpr int Columns = 2, Rows = 6, Width = 720, Height = 240, Screen = 405, Sky = 70;

    std::string m_Name, m_Folder;
    double m_Next = 0, m_To = 1e9, m_Step = 0.25;
    bool m_IsWhole = false;
    engine::Image m_Strip;
    int m_Count = 0;
    double m_Begun = 0;
    std::shared_ptr<void> m_EachFrame;
};

}  // namespace tests
