// A fight with everything that a stage can show, then every place and every icon.
//   sample_stage                         plays it in a window
//   sample_stage moments                 tells what happens, without a window
//   sample_stage FOLDER [FROM TO STEP]   strips of its frames as PNG files, to look at movements: from second FROM on,
//                                        a frame every STEP seconds
#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/window/Window.h"
#include "support/StageShow.h"

using namespace engine;

namespace {

/// Frames beside each other, in time order, without most of the sky and the table.
class Strip {
public:
    static constexpr int Columns = 2, Rows = 6, Width = 720, Height = 240, Screen = 405, Sky = 70;

    explicit Strip(std::string folder) : m_Folder(std::move(folder)) {}

    void Add(const Image& frame, double time) {
        if (m_Count == 0) {
            m_Sheet = Image(Columns * Width, Rows * Height);
            m_From = time;
        }
        const int left = m_Count % Columns * Width, top = m_Count / Columns * Height;
        for (int y = 0; y < std::min(frame.height - Sky, Height); ++y) {
            std::copy_n(frame.At(0, y + Sky), 4 * std::min(frame.width, Width), m_Sheet.At(left, top + y));
        }
        if (++m_Count == Columns * Rows) Save();
    }
    void Save() {
        if (m_Count == 0) return;
        const std::string path = fmt::format("{}/stage-{:06.2f}.png", m_Folder, m_From);
        std::ofstream(path, std::ios::binary) << m_Sheet.EncodePng();
        std::puts(path.c_str());
        m_Count = 0;
    }

private:
    std::string m_Folder;
    Image m_Sheet;
    int m_Count = 0;
    double m_From = 0;
};

}  // namespace

int main(int count, char** words) try {
    const std::string folder = count > 1 ? words[1] : "";
    const bool isDrawn = !folder.empty() && folder != "moments";
    Log::SetLevel(LogLevel::Warning);
    Application application({.headless = !folder.empty()});
    if (isDrawn || folder.empty()) engine::Get<Window>().Open({.picturesOnly = isDrawn});
    if (isDrawn) engine::Get<Screen>().SetSize(Strip::Width, Strip::Screen);

    const double from = count > 2 ? std::atof(words[2]) : 0, to = count > 3 ? std::atof(words[3]) : 1e9;
    const double step = count > 4 ? std::atof(words[4]) : 0.25;
    Strip strip(folder);
    tests::StageShow show;
    show.Play();
    double next = from;
    while (!show.IsOver()) {
        const double now = application.Clock().Time();
        if (now > to) break;
        if (isDrawn && now >= next) {
            next = std::max(next + step, now);
            engine::Get<Screen>().Capture([&strip, now](const Image& frame) { strip.Add(frame, now); });
        }
        if (!application.Frame()) return 0;
    }
    if (isDrawn) strip.Save();
    if (!isDrawn) {
        for (const std::string& moment : show.Moments()) std::puts(moment.c_str());
    }
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
