#pragma once

#include "engine/core/node.h"

namespace engine
{

/// A piece on the match-3 board.
class Match3Item : public Component
{
public:
    enum class Kind
    {
        NONE = 0,
        MULTICOLOR = 1,
        VERTICAL_STRIPED = 4,
        HORIZONTAL_STRIPED = 5,
        INGREDIENT = 6
    };

    void BeginDrag(const vec2& pointer) { isDragged = true, dragStart = pointer; }
    void EndDrag() { isDragged = false; }

    Kind kind = Kind::NONE;
    Ref<Node> square;
    bool isUsableNow = true; // a tutorial allows only some
    bool mayLeaveSquare = true;
    bool isDragged = false;
    vec2 dragStart{0};
};

/// Marks a boost's explosion with the square that it clears.
class Match3Boost : public Component
{
public:
    Ref<Node> square;
};

} // namespace engine
