#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// Small pictures that fly out of an element, on the stage or on the screen: sparks, coins, scraps of paper.
///
/// Lengths are in the units of the element's object, times in game seconds. Once it has left, a piece flies on by
/// itself, whatever the element does. A run that draws nothing makes none.
class Particles : public Graphic {
public:
    struct Range {
        float from = 0, to = 0;
    };

    Particles() { catchesPointer = false; }

    std::vector<std::string> pictures;  ///< by their keys, one of them for each piece
    float rate = 0;                     ///< pieces a second
    int burst = 0;                      ///< pieces at once when it begins
    float duration = 1;                 ///< how long pieces come; 0: until `Stop`
    int limit = 60;                     ///< never more at a time
    bool playsAtOnce = true;            ///< whenever it is switched on

    Range life{0.5f, 0.8f}, speed{1, 2}, size{0.2f, 0.3f}, spin;  ///< spin in degrees a second
    float angle = 90, spread = 360;                               ///< degrees; 90 is up
    Vector2 area;                                                 ///< they begin somewhere in this rectangle
    Vector2 gravity;
    float drag = 0;      ///< how much of its speed a piece loses, a second
    float grow = 1;      ///< its size at the end
    bool along = false;  ///< they point where they fly
    engine::Color last;  ///< the colour at the end; `color` is the one at the start
    TimeKind clock = TimeKind::Game;

    /// With a target, pieces turn to it on their way and end their life there.
    Ref<Object> attractor;

    void Play();
    /// No new ones; those that fly go on.
    void Stop() { m_Left = 0; }
    std::size_t Count() const { return m_Pieces.size(); }

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object&) const override {}
    void Enabled() override;
    void Disabled() override;

private:
    struct Piece {
        Vector3 place, speed;
        float age, life, size, turn, spin;
        int picture;
    };

    void Advance();
    void Emit();

    std::vector<Piece> m_Pieces;
    double m_Left = 0, m_Due = 0;
    std::shared_ptr<void> m_EachFrame;
};

/// A ribbon along the way that its object has come.
class Trail : public Graphic {
public:
    Trail() { catchesPointer = false; }

    float width = 0.2f, life = 0.2f;  ///< units of the object, seconds
    engine::Color edge{0, 0, 0, 0};   ///< a second ribbon behind the first; none while it is clear
    float border = 0.05f;             ///< how much wider that one is

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object&) const override {}
    void Enabled() override;
    void Disabled() override;

private:
    struct Point {
        Vector3 place;
        double time;
    };

    void DrawRibbon(DrawList& list, float width, const engine::Color& color) const;

    std::vector<Point> m_Points;  // the latest last
    std::shared_ptr<void> m_EachFrame;
};

/// A picture that goes on to both sides for ever, each second time mirrored so that its edges meet: the layers of a
/// place, which may slide as far as they like.
class Backdrop : public Graphic {
public:
    Backdrop() { catchesPointer = false; }

    /// Its uppermost row of pixels goes on upwards, its lowest one downwards, where screens of other shapes see more.
    bool goesOnUp = false, goesOnDown = false;

    /// By its key. It has its own size, its middle stands on the object.
    void Show(const std::string& key);
    const std::string& Key() const { return m_Key; }

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;

private:
    std::string m_Key;
    std::shared_ptr<Sprite> m_Sprite;
};

}  // namespace engine
