#pragma once

#include "engine/ui/Layouts.h"

namespace engine {

/// Reads where an element of a layout is and how large, and returns its size on a screen of 1920 x 1080; `room` is the
/// same of the element around it.
///
///     anchor="top left"   nine places; "wide", "high" and "fill" stretch it      (without any of these: fill)
///     pos="x,y"           of its pivot from there, y up           size="w,h"
///     at="x,y,w,h"        instead of both: from the upper left corner of the element around it, y down
///     inset="l,t,r,b"     what a stretched one leaves free: four numbers, two (sides; top and bottom) or one
///     pivot="x,y"  scale="s"  turn="degrees"  depth="z"
Vector2 PlaceElement(RectTransform& area, AttributeReader& read, Vector2 room);
/// The same for objects of the stage: pos="x,y,z" scale="s" turn="x,y,z".
void PlaceInWorld(Object& object, AttributeReader& read);

/// Makes the tags of the engine's own elements known.
void AddElementKinds();

/// What every element may say besides: layout wishes, groups, canvases, masks, clicks.
void FinishElement(Making& making);

}  // namespace engine
