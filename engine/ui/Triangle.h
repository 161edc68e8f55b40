#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

/// A plain triangle that points somewhere: for drop-downs and arrow buttons.
class Triangle : public Graphic {
public:
    enum class Way { Down, Up, Left, Right };

    Triangle() { catchesPointer = false; }
    Way way = Way::Down;

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;
};

}  // namespace engine
