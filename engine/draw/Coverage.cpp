#include "engine/draw/Coverage.h"

#include <algorithm>

#include "engine/draw/Image.h"

namespace engine {

namespace {

constexpr int Cell = 32, Smallest = 4 * Cell;
/// So far beyond a cell lie pixels that are seen in it when the picture is shrunk.
constexpr int Around = 3;

enum class Kind { Empty, Solid, Mixed };

Kind KindOf(const Image& image, int left, int top) {
    const int x0 = std::max(left - Around, 0), x1 = std::min(left + Cell + Around, image.width);
    const int y0 = std::max(top - Around, 0), y1 = std::min(top + Cell + Around, image.height);
    int least = 255, most = 0;
    for (int y = y0; y < y1; ++y) {
        const auto* opacity = image.At(x0, y) + 3;
        for (int x = x0; x < x1; ++x, opacity += 4) {
            least = std::min<int>(least, *opacity);
            most = std::max<int>(most, *opacity);
        }
        if (least < 255 && most > 0) return Kind::Mixed;
    }
    return most == 0 ? Kind::Empty : Kind::Solid;
}

/// Whether a good part of a side would look like stairs. A line that is half covered is soft already.
bool ReachesEdge(const Image& image) {
    const auto isHard = [&](int x, int y) { return image.At(x, y)[3] > 160; };
    const int right = image.width - 1, bottom = image.height - 1;
    int top = 0, low = 0, left = 0, far = 0;
    for (int x = 0; x <= right; ++x) {
        top += isHard(x, 0);
        low += isHard(x, bottom);
    }
    for (int y = 0; y <= bottom; ++y) {
        left += isHard(0, y);
        far += isHard(right, y);
    }
    return std::max(top, low) > image.width / 4 || std::max(left, far) > image.height / 4;
}

}  // namespace

Coverage Coverage::Of(const Image& image) {
    Coverage coverage;
    coverage.reachesEdge = ReachesEdge(image);
    if (image.width < Smallest || image.height < Smallest) return coverage;
    struct Block {
        int left, right, top, bottom;
        Kind kind;
    };
    std::vector<Block> done, open;  // open ones reach down to the row before
    for (int top = 0; top < image.height; top += Cell) {
        const int bottom = std::min(top + Cell, image.height);
        std::vector<Block> row;
        for (int left = 0; left < image.width; left += Cell) {
            const int right = std::min(left + Cell, image.width);
            const Kind kind = KindOf(image, left, top);
            if (!row.empty() && row.back().kind == kind) {
                row.back().right = right;
            } else {
                row.push_back({left, right, top, bottom, kind});
            }
        }
        // What stands just below one of the same kind and width belongs to it.
        for (Block& block : row) {
            const auto above = std::ranges::find_if(open, [&](const Block& one) {
                return one.left == block.left && one.right == block.right && one.kind == block.kind;
            });
            if (above == open.end()) continue;
            block.top = above->top;
            open.erase(above);
        }
        done.insert(done.end(), open.begin(), open.end());
        open = std::move(row);
    }
    done.insert(done.end(), open.begin(), open.end());

    const float width = static_cast<float>(image.width), height = static_cast<float>(image.height);
    for (const Block& block : done) {
        if (block.kind == Kind::Empty) continue;
        coverage.parts.push_back({block.left / width, block.top / height, block.right / width, block.bottom / height,
                                  block.kind == Kind::Solid});
    }
    return coverage;
}

}  // namespace engine
