#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Cast.h"
#include "engine/art/Motions.h"
#include "engine/draw/Texture.h"
#include "engine/motion/ClipRun.h"
#include "engine/stage/Feedback.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// A part of a figure as a sprite like any other. A puppet that shows it knows it for what it is.
struct PartSprite : Sprite {
    using Sprite::Sprite;
    WornPart worn;

    /// In the general colours. Null when there is no such drawing.
    static std::shared_ptr<PartSprite> Make(const std::string& drawing);
};

/// One part of a puppet, on an object of its own: it can be hidden, tinted, swapped, and moved away from the others.
class PuppetPart : public Component {
public:
    explicit PuppetPart(Slot slot) : slot(slot) {}

    const Slot slot;
    Color color;
    /// Its own way of being drawn; without one it looks as the whole puppet does.
    std::shared_ptr<Material> material;

    /// Part of the puppet's own look, with a rim. Takes away a picture from elsewhere.
    void Wear(WornPart part);
    const WornPart& Worn() const { return m_Worn; }
    /// Any other picture in its place. Its pivot hangs where the part hangs; null leaves the place empty. A
    /// `PartSprite` is worn, with a rim.
    void Show(std::shared_ptr<Sprite> sprite);
    /// The picture from elsewhere, or null.
    const std::shared_ptr<Sprite>& Shown() const { return m_Sprite; }
    bool IsEmpty() const { return !m_Sprite && m_Worn.drawing.empty(); }

private:
    friend class Puppet;

    void Place(const Vector3& position, float turn);

    WornPart m_Worn;
    std::shared_ptr<Sprite> m_Sprite;
    // As they were last drawn
    std::array<std::shared_ptr<Sprite>, 3> m_Faces;
    float m_Density = 0, m_Lines = 1;
    Vector3 m_Placed;
    bool m_IsPlaced = false;
};

/// A cut-out paper figure on the stage or on the screen: it wears a look, moves, and is drawn as one thing, all rims
/// first, so that no part throws its rim over another.
///
/// Its object's 0 0 is the ground between its feet and it looks left; who stands on the left side is mirrored. At scale
/// 1 it fits a soldier in the world (1.35 high), at scale 200 a form. The movement is worked out when it is drawn; a
/// run that draws nothing pays nothing for it.
///
/// Below the object: "UnitRoot/Shadow" and "UnitRoot/Root/BodySet/P_Body/HeadSet/P_Head" with head and hat.
class Puppet : public Graphic, public ClipPoser, public Flashable {
public:
    /// Makes the object with all its parts, an animator for its movements, one for what comes over it (see
    /// `PuppetEffect`), and a feedback player for blows.
    static engine::Object& Create(const PuppetLook& look, engine::Object* parent = nullptr);
    /// By its name; somebody unknown is a shadow.
    static engine::Object& Create(std::string_view name, engine::Object* parent = nullptr);
    /// The same on an object that is there already.
    static Puppet& Build(engine::Object& object, const PuppetLook& look);

    // What it wears
    const PuppetLook& Look() const { return m_Look; }
    void Dress(const PuppetLook& look);
    /// The whole figure becomes somebody else, as if it had just been made for him. Its object stays where it is.
    void Become(const PuppetLook& look);

    /// Where a part of the look comes from, in a form that can be saved: "Assets/Resources/Figures/NAME.png" and the
    /// kind of the part. A puppet has five, always in this order: head, hair, body with arms and legs, weapon, back.
    struct Source {
        std::string texture, name;
        Color color;
    };
    static constexpr int SourceCount = 5;
    std::vector<Source> Sources() const;
    static std::vector<Source> SourcesOf(std::string_view figure);
    /// What these say, put on entry by entry over `base`. One without a texture changes nothing; what is unknown is
    /// left empty.
    static PuppetLook LookOf(const std::vector<Source>& sources, const PuppetLook& base);
    /// Puts that on, and tints each part.
    void Dress(const std::vector<Source>& sources);

    /// All parts, also empty and hidden ones, from back to front. The shadow is none of them.
    const std::vector<PuppetPart*>& Parts() const { return m_Parts; }
    PuppetPart* Part(Slot slot) const { return m_Parts[static_cast<int>(slot)]; }
    /// What can be put on besides, with fixed places in the list: hair is what is under the hat, then the hat itself;
    /// weapons are in the front hand, at the belt, in the rear hand; one on the back. Empty for all other kinds.
    std::vector<PuppetPart*> PartsOf(PartKind kind) const;

    /// Of the paper around it: what may be chosen is gold, who will be hit is red.
    Color rim = Color::Hex(0xFFF3D6);
    bool hasRim = true;

    /// What comes over all of it for a while: set by its effects.
    struct Cover {
        engine::Look look;  ///< its tint multiplies, its effect takes the place of others
        float hit = 0;      ///< how far it is thrown back
        Color rim;
        bool hasRim = false;  ///< `rim` holds
    };
    Cover cover;
    /// For a moment, beside the cover.
    void Flash(engine::Color color, float amount) override;

    // How it moves
    /// Shows one moment of a clip: the animator calls this. Another clip takes over smoothly from what was seen before.
    void Show(std::string_view clip, float time) override;
    /// Puts back parts that were moved away, and stands.
    void Rest();

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;
    void Attached() override;

private:
    static float NextPhase();
    Pose Now() const;
    void Apply();
    /// New figures get their pictures together: they are made side by side, and packed so that they are drawn at once.
    void PrepareAll(float size);
    float Size() const;
    void DrawPart(DrawList& list, PuppetPart& part, int face, float density, float lines);

    PuppetLook m_Look;
    std::vector<Source> m_Sources;
    std::vector<PuppetPart*> m_Parts;
    engine::Object *m_Unit = nullptr, *m_Shadow = nullptr, *m_Root = nullptr, *m_Head = nullptr, *m_Effect = nullptr;
    Hold m_Hold = Hold::Swing;

    engine::Color m_Flash;
    float m_FlashAmount = 0;

    std::string m_Clip;
    float m_Moment = 0, m_Phase = 0;
    // What the present clip takes over from
    Pose m_Seen, m_Before;
    float m_Begun = 0, m_TakesOver = 0;
    bool m_WasSeen = false, m_IsPrepared = false;
};

}  // namespace engine
