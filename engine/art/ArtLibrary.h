#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Cast.h"
#include "engine/art/Drawing.h"
#include "engine/art/Motions.h"
#include "engine/stage/Feedback.h"

namespace engine {

/// Every drawing of the game and what is composed of them, as plain data: no pixels, no window.
///
/// Reading all of it takes a few milliseconds. Pictures are made from it by `Pictures`, and only those that are asked
/// for.
class ArtLibrary {
public:
    /// Gives the text of a file by its name, "parts.txt".
    using Reader = std::function<std::string(std::string_view name)>;

    /// A figure, a drawing or a card in a composed scene.
    struct Thing {
        enum class Kind { Figure, Drawing, Card, Cut };
        Kind kind = Kind::Drawing;
        std::string name, pose;
        Vector2 place;
        float size = 1, turn = 0;
        int level = 1;
        bool mirrored = false, flat = false;  ///< flat: without rim and shadow
    };
    struct Scene {
        std::string name;
        Vector2 size;
        std::string place;  ///< the backdrop, or "plain"
        Vector2 corner;     ///< the upper left of what is seen of the backdrop
        float zoom = 1;
        std::vector<Thing> things;
    };

    /// Throws `Error` with file and line when anything in the files is wrong.
    explicit ArtLibrary(const Reader& read);
    /// From the program's data folder.
    static std::shared_ptr<const ArtLibrary> OfProgram();

    const Drawing* Find(std::string_view name) const;
    /// The drawing, or an error that names it.
    const Drawing& Get(std::string_view name) const;
    const std::map<std::string, Drawing, std::less<>>& Drawings() const { return m_Drawings; }

    /// The general colours with those of that name in front: a race, a place, a card back. An unknown name changes
    /// none.
    const Palette& Colours(std::string_view name = "base") const;

    const engine::Cast& Cast() const { return m_Cast; }
    /// Never fails: an unknown name gives the shadow.
    const PuppetLook& Look(std::string_view name) const;
    const engine::Motions& Motions() const { return m_Motions; }
    const engine::Feedbacks& Feedbacks() const { return m_Feedbacks; }
    /// What every figure throws on the ground, in the general colours.
    const WornPart& Shadow() const { return m_Shadow; }
    Hold HoldOf(const PuppetLook& look) const;

    /// A picture that the game asks for under another name; null when there is none.
    struct Alias {
        std::string key;
        bool grey = false;
        float opacity = 1;
    };
    const Alias* FindAlias(std::string_view name) const;
    const std::map<std::string, Alias, std::less<>>& Aliases() const { return m_Aliases; }

    const std::vector<Scene>& Scenes() const { return m_Scenes; }
    const Scene* FindScene(std::string_view name) const;

private:
    void ReadDrawings(std::string_view file, const Reader& read);
    void ReadScenes(std::string_view file, std::string_view text);

    std::map<std::string, Drawing, std::less<>> m_Drawings;
    std::map<std::string, Palette, std::less<>> m_Colours;
    engine::Cast m_Cast;
    engine::Motions m_Motions;
    engine::Feedbacks m_Feedbacks;
    WornPart m_Shadow;
    std::vector<Scene> m_Scenes;
    std::map<std::string, Alias, std::less<>> m_Aliases;
};

}  // namespace engine
