#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/ui/Cardboard.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// Shows a picture, a piece of cardboard, or both: the picture lies on the cardboard. With neither it is a plain area
/// of its colour.
class Picture : public Graphic {
public:
    enum class Kind { Plain, Sliced, Filled };

    Kind kind = Kind::Plain;
    /// For `Filled`: which way, and how much of it from 0 to 1. Cardboard without a picture fills to the right.
    Fill fill = Fill::Rightwards;
    float amount = 1;
    /// As large as the rectangle allows without changing its shape.
    bool keepsShape = false;
    /// As small as covers the whole rectangle in its own shape; it looks out at two sides. For what fills the screen.
    bool covers = false;
    /// Gets a little larger while the pointer is over the button that it belongs to.
    bool swells = false;
    /// With a picture that has none, nothing is drawn: for places that are filled later.
    bool emptyIsClear = false;
    std::optional<Cardboard> board;

    /// By its key, as `Ui::SetPictures` knows it. A missing one shows its key in a labelled shape.
    void Show(const std::string& key);
    void Show(std::shared_ptr<Sprite> sprite);
    const std::shared_ptr<Sprite>& Shown() const { return m_Sprite; }
    /// The key it was given, or the sprite's name.
    const std::string& Key() const { return m_Key; }
    bool IsSliced() const { return kind == Kind::Sliced; }
    /// Gives the element the picture's own size.
    void SetNativeSize();

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;

private:
    Rect Inside() const;

    std::shared_ptr<Sprite> m_Sprite;
    std::string m_Key;
};

/// Shows a whole texture, also one that is drawn into.
class RawPicture : public Graphic {
public:
    std::shared_ptr<Texture> texture;

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;
};

/// Shows nothing and only takes the pointer: for touch areas larger than what they belong to.
class TouchArea : public Graphic {
public:
    void CopyTo(engine::Object&) const override {}
};

}  // namespace engine
