#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"

namespace forms {

/// A place for a cup or a life.
class AddOrReduceItem : public engine::Component {
public:
    engine::Ref<engine::Picture> m_EmptyImage, m_AddImage;

    /// After so many milliseconds it is filled, or emptied, with a movement.
    void Add(int delay);
    void Reduce(int delay);

private:
    engine::Task<> Play(int delay, bool isAdd);
};

/// So many places for cups or lives, some of them filled.
///
///     <row name="hpList" parts="AddAndReduceList" EmptySprite="icon.heart-empty" AddSprite="icon.heart"
///     ItemSize="112,112"/>
class AddAndReduceList : public engine::Component {
public:
    std::shared_ptr<engine::Template> Item;
    std::string EmptySprite, AddSprite;
    engine::Vector2 ItemSize;

    /// `start` of them are filled, then `end` are, that many milliseconds later.
    void SetAnimation(int totalCount, int start, int end, int delay);
    /// The filled ones as pictures of their own below another object, where they are seen now.
    std::vector<engine::Object*> GetShowingItems(engine::Object& parent) const;

private:
    int m_Filled = 0;
};

}  // namespace forms
