// A fight with everything that a stage can show, then every place and every icon.
//   sample_stage                         plays it in a window
//   sample_stage moments                 tells what happens, without a window
//   sample_stage FOLDER [FROM TO STEP]   strips of its frames as PNG files, to look at movements: from second FROM on,
//                                        a frame every STEP seconds
//   sample_stage FOLDER FROM TO STEP 1024x768    whole frames, as a screen of that size shows them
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

    void AddWhole(const Image& frame, double time) const {
        Write(frame, fmt::format("{}/stage-{}x{}-{:06.2f}.png", m_Folder, frame.width, frame.height, time));
    }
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
        Write(m_Sheet, fmt::format("{}/stage-{:06.2f}.png", m_Folder, m_From));
        m_Count = 0;
    }

private:
    static void Write(const Image& picture, const std::string& path) {
        std::ofstream(path, std::ios::binary) << picture.EncodePng();
        std::puts(path.c_str());
    }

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
    int width = Strip::Width, height = Strip::Screen;
    const bool isWhole = count > 5 && std::sscanf(words[5], "%dx%d", &width, &height) == 2;
    if (isDrawn) engine::Get<Screen>().SetSize(width, height);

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
            engine::Get<Screen>().Capture([&strip, now, isWhole](const Image& frame) {
                isWhole ? strip.AddWhole(frame, now) : strip.Add(frame, now);
            });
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
