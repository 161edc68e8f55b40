#pragma once

#include <string_view>

#include "engine/art/ArtLibrary.h"
#include "engine/art/SvgPainter.h"

namespace engine {

/// Puts drawings together into the larger pictures: whole figures, cards, places, the scenes of events.
///
/// All of it is painted as text (see `SvgPainter`), so a picture is made in one go and only when it is needed. Numbers
/// and names are not part of the pictures: the game writes them over.
class Composer {
public:
    explicit Composer(const ArtLibrary& art) : m_Art(art) {}

    struct Stand {
        Vector2 ground;  ///< the point between its feet
        float size = 1;  ///< 1: some 155 high without its hat
        bool mirrored = false, rim = true, shadow = true;
    };
    void Figure(SvgPainter& to, const PuppetLook& look, const Pose& pose, const Stand& stand) const;
    /// Somebody not met yet: one dark cut-out.
    void CutOut(SvgPainter& to, const PuppetLook& look) const;

    /// An icon, emblem, key or thing for the stage. 100 units of it become `size`.
    void Icon(SvgPainter& to, std::string_view name, Vector2 middle, float size, const Palette& colours,
              bool rim = true, float turn = 0, bool mirrored = false) const;

    static constexpr Vector2 CardSize{240, 336};
    /// The paper of a card and the picture's frame with the sky and the ground of one race, or of two.
    void CardFront(SvgPainter& to, std::string_view race, std::string_view secondRace = {}) const;
    /// The ribbon for the name; 0, 0 is the upper left of the card.
    void CardPlate(SvgPainter& to, std::string_view race) const;
    void CardPins(SvgPainter& to, int level, Vector2 middle) const;
    /// A whole card but for what is written on it. 0, 0 is its upper left.
    void Card(SvgPainter& to, const PuppetLook& look, int level) const;
    /// "cardback.1" to "cardback.6", or "enemy": the first one in teal.
    void CardBack(SvgPainter& to, std::string_view name) const;

    /// The glass of a side's points: full to the brim at the limit, spilling above it.
    void Glass(SvgPainter& to, float points, float limit = 21) const;
    /// Head and hat on a disc of 100 units around 0, 0.
    void Portrait(SvgPainter& to, const PuppetLook& look) const;

    /// All layers of a place; `slide` from -1 to 1 is how far the near one has moved.
    void Place(SvgPainter& to, std::string_view name, float slide = 0) const;
    void Scene(SvgPainter& to, const ArtLibrary::Scene& scene) const;

private:
    const ArtLibrary& m_Art;
};

}  // namespace engine
