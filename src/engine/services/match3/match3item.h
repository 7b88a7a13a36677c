#pragma once

#include "engine/core/node.h"
#include "engine/services/match3/match3board.h"

namespace engine
{

/// A piece on the match-3 board, and how it moves. Places are in squares, in the board's own space. What a motion shows
/// follows from its time alone, so it is the same at any frame rate.
class Match3Item : public Component
{
public:
    using Kind = Match3Kind;

    void BeginDrag(const vec2& pointer) { isDragged = true, dragStart = pointer; }
    void EndDrag() { isDragged = false; }

    Kind kind = Kind::NONE;
    Ref<Node> square;
    bool isUsableNow = true; // a tutorial allows only some
    bool mayLeaveSquare = true;
    bool isDragged = false;
    vec2 dragStart{0};
    bool isHint = false; // it rocks, to be noticed
    float ceiling = 0;   // a piece that falls in from above grows below this height

    /// Gives it a picture: the copy of a template, whose child "Sparks" shows when it bursts.
    Node* Show(const Node* picture);
    /// Puts a copy of another template on the picture, turned by so many degrees.
    void Wear(const Node* mark, float turn);
    void StandAt(const vec2& place);
    void SlideTo(const vec2& place);
    void FallTo(const vec2& place);
    /// Leans that way, where it can't go, and comes back.
    void Lean(const vec2& way);
    void Appear();
    /// Bursts after so many seconds. Its node goes with the last sparks.
    void Burst(float delay);

    /// Moves it on. True while the board has to wait for it.
    bool Move(float seconds);

private:
    using Motion = bool (Match3Item::*)();

    void Begin(Motion motion);
    void End();
    bool Sliding();
    bool Falling();
    bool Leaning();
    bool Appearing();
    bool Bursting();
    void Rest();
    void ShowAt(const vec2& place) { GetTransform().LocalPosition(vec3(place, 0)); }
    void Shape(float width, float height, float turn = 0);

    Ref<Node> mPicture;
    Motion mMotion = nullptr;
    vec2 mPlace{0}; // where it belongs
    vec2 mFrom{0};  // where the motion began, or the way that it leans
    float mTime = 0;
    bool mIsStill = true;
};

} // namespace engine
