#include "support/Film.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/window/Window.h"

namespace tests {

using engine::Image;

Film::Film(std::string name, int count, char** words)
    : application({.headless = count > 1}), m_Name(std::move(name)), m_Folder(count > 1 ? words[1] : "") {
    engine::Log::SetLevel(engine::LogLevel::Warning);
    if (!IsUnseen()) engine::Get<engine::Window>().Open({.picturesOnly = IsFiles()});
    if (count > 2) m_Next = std::atof(words[2]);
    if (count > 3) m_To = std::atof(words[3]);
    if (count > 4) m_Step = std::atof(words[4]);
    int width = Width, height = Screen;
    m_IsWhole = count > 5 && std::sscanf(words[5], "%dx%d", &width, &height) == 2;
    if (!IsFiles()) return;
    engine::Get<engine::Screen>().SetSize(width, height);
    m_EachFrame = application.During(engine::Phase::Input, [this] { Look(); });
}

Film::~Film() {
    SaveStrip();
}

void Film::Run(const std::function<bool()>& isOver) {
    while (!isOver() && application.Clock().Time() <= m_To && application.Frame()) {
    }
}

void Film::Look() {
    const double now = application.Clock().Time();
    if (now < m_Next || now > m_To) return;
    m_Next = std::max(m_Next + m_Step, now);
    engine::Get<engine::Screen>().Capture([this, now](const Image& frame) {
        if (!m_IsWhole) return AddToStrip(frame, now);
        Write(frame, fmt::format("{}x{}-{:06.2f}", frame.width, frame.height, now));
    });
}

/// Beside the one before, without most of the sky and the table.
void Film::AddToStrip(const Image& frame, double time) {
    if (m_Count == 0) {
        m_Strip = Image(Columns * Width, Rows * Height);
        m_Begun = time;
    }
    const int left = m_Count % Columns * Width, top = m_Count / Columns * Height;
    for (int y = 0; y < std::min(frame.height - Sky, Height); ++y) {
        std::copy_n(frame.At(0, y + Sky), 4 * std::min(frame.width, Width), m_Strip.At(left, top + y));
    }
    if (++m_Count == Columns * Rows) SaveStrip();
}

void Film::SaveStrip() {
    if (m_Count == 0) return;
    Write(m_Strip, fmt::format("{:06.2f}", m_Begun));
    m_Count = 0;
}

void Film::Write(const Image& picture, const std::string& what) const {
    const std::string path = fmt::format("{}/{}-{}.png", m_Folder, m_Name, what);
    engine::Files::Write(path, picture.EncodePng());
    std::puts(path.c_str());
}

}  // namespace tests
