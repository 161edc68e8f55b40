#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/draw/View.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

class Selectable;

/// What canvases show, sorted as it is drawn, with all that the elements inherit. Found anew when the tree has changed.
///
/// It answers both questions that need this order: what to draw, and what lies under the pointer.
class DrawOrder {
public:
    explicit DrawOrder(bool inWorld) : m_InWorld(inWorld) {}

    void Draw(DrawList& list);

    struct Hit {
        Graphic* graphic;
        Vector2 local;  ///< in the units of the element
    };
    /// All elements that would take the pointer at a point of the screen, the topmost first.
    std::vector<Hit> At(Vector2 screen, const View& view);
    /// The first of them only.
    const Hit* TopAt(Vector2 screen, const View& view);

    /// All shown graphics, the lowest first.
    std::vector<Graphic*> Shown();

private:
    struct Entry {
        Graphic* graphic;
        Canvas* canvas;
        int order, group, clip;
        Selectable* control;  // the button that it belongs to
    };
    struct Group {
        CanvasGroup* group;
        int outer;
        float opacity, shade;
        bool catches;
    };
    struct Clip {
        Component* mask;
        int outer;
        int depth;
    };

    void Refresh();
    void Walk(Object& object, Entry inherited);
    void SumGroups();
    void SetClip(DrawList& list, int from, int to) const;
    void Begin(DrawList& list, int clip) const;
    bool Inside(int clip, const Ray& ray) const;
    bool Test(const Entry& entry, Vector2 screen, const Ray& ray, Hit& hit) const;

    const bool m_InWorld;
    std::uint64_t m_Seen = 0;
    std::vector<std::pair<Canvas*, std::pair<bool, int>>> m_Orders;  // as they were when the list was made
    std::vector<std::pair<SortingGroup*, int>> m_Units;
    std::vector<Entry> m_Entries;
    std::vector<Group> m_Groups;
    std::vector<Clip> m_Clips;
    Hit m_Top{};
};

}  // namespace engine
