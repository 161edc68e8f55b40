/*
 * Judges whether a picture still looks like its stored reference. `Compare` measures two images
 * part by part, and `CompareWithReference` holds the results against fixed limits and turns a
 * failure into a line of text.
 */
#include "support/Pictures.h"

#include <fmt/format.h>

#include <cstdlib>
#include <fstream>
#include <iterator>

namespace tests {

namespace {

constexpr int VisibleStep = 24;
// Both limits have to hold. Of 100 x 100 pixels, up to 40 may differ visibly.
constexpr double MostPixels = 0.004, MostAverage = 0.6;

bool Write(const std::string& path, const std::string& bytes) {
    std::ofstream file(path, std::ios::binary);
    file << bytes;
    // Flushing first brings out errors that would otherwise wait in the buffer; a file that didn't
    // open gives false too.
    return static_cast<bool>(file.flush());
}

}  // namespace

Difference Compare(const engine::Image& a, const engine::Image& b) {
    Difference difference;
    difference.sameSize = a.width == b.width && a.height == b.height;
    // Two empty images of the same size count as equal, and leave here before the divisions by
    // zero pixels.
    if (!difference.sameSize || a.IsEmpty()) return difference;
    double sum = 0;
    std::size_t visible = 0;
    for (std::size_t i = 0; i < a.pixels.size(); i += 4) {
        int most = 0;
        for (std::size_t part = 0; part < 4; ++part) {
            // Colours count as far as they can be seen.
            const auto shown = [&](const engine::Image& image) {
                // A colour of 200 under an alpha of 51 counts as 200 * 51 / 255 = 40, and under an
                // alpha of 0 as nothing. Alpha itself is compared as it is.
                return part == 3 ? image.pixels[i + 3] : image.pixels[i + part] * image.pixels[i + 3] / 255;
            };
            const int step = std::abs(shown(a) - shown(b));
            most = std::max(most, step);
            sum += step;
        }
        // The largest of the four steps decides, so a pixel counts once at most: 23 passes, 24 is
        // visible.
        visible += most >= VisibleStep;
    }
    difference.average = sum / static_cast<double>(a.pixels.size());
    difference.share = static_cast<double>(visible) / (static_cast<double>(a.pixels.size()) / 4);
    return difference;
}

std::string CompareWithReference(const engine::Image& picture, const std::string& name) {
    const std::string path = BRIMTAL_TESTS "/pictures/" + name + ".png";
    if (const char* wish = std::getenv("BRIMTAL_NEW_PICTURES"); wish && std::string(wish) == "1") {
        return Write(path, picture.EncodePng()) ? "" : path + " can't be written";
    }
    std::ifstream file(path, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    Difference difference;
    // A missing or empty file leaves `sameSize` false, so it can't pass the check below.
    if (!bytes.empty()) difference = Compare(picture, engine::Image::Decode(bytes));
    if (difference.sameSize && difference.share <= MostPixels && difference.average <= MostAverage) return "";
    const std::string now = name + "-now.png";
    Write(now, picture.EncodePng());
    if (bytes.empty()) return fmt::format("there is no {}; the picture is in {}", path, now);
    return fmt::format(
        "{} differs: {:.2f} % of the pixels, {:.2f} on average{}; look at {}, and run with "
        "BRIMTAL_NEW_PICTURES=1 to keep it",
        name, difference.share * 100, difference.average, difference.sameSize ? "" : ", another size", now);
}

}  // namespace tests
