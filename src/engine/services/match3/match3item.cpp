/*
 * Animates a piece by one motion at a time. Calls such as SlideTo or Burst go through Begin, which
 * resets the shape, notes the starting point and picks a member function. Move then adds the
 * frame's seconds and runs that function; once End has cleared it, Rest shows dragging or a hint
 * instead. Places are set on the node, but size and turn on the picture below it.
 */
#include "engine/services/match3/match3item.h"

#include <cmath>
#include <numbers>

namespace engine
{

namespace
{

const auto registeredMatch3Item = Register<Match3Item>("Match3Item");

// Seconds
constexpr float SLIDE = 0.16f, LEAN = 0.24f, APPEAR = 0.25f, SQUASH = 0.2f, BURST = 0.2f, SPARKS = 0.8f;
constexpr float GRAVITY = 45; // squares a second, squared
constexpr float SQUASHED = 0.2f, SWOLLEN = 0.2f, HELD = 1.12f;
constexpr float ROCKING = 6, ROCKED = 12; // a second, degrees

/// From 0 to 1 and back.
float Bow(float share)
{
    return share < 1 ? std::sin(share * std::numbers::pi_v<float>) : 0;
}

} // namespace

Node* Match3Item::Show(const Node* picture)
{
    Destroy(mPicture);
    return mPicture = CloneUnder(picture, *GetNode());
}

void Match3Item::Wear(const Node* mark, float turn)
{
    if (const Ref<Node> copy = mPicture ? CloneUnder(mark, *mPicture) : nullptr)
        copy->GetTransform().LocalRotation(AngleAxis(turn, {0, 0, 1}));
}

void Match3Item::StandAt(const vec2& place)
{
    mPlace = place;
    ShowAt(place);
    End();
}

void Match3Item::SlideTo(const vec2& place)
{
    mPlace = place;
    Begin(&Match3Item::Sliding);
}

void Match3Item::FallTo(const vec2& place)
{
    // A piece still above its old place only gets a new target: mFrom and mTime stay, so its speed
    // carries on instead of starting from zero.
    const bool isOnItsWay = mMotion == &Match3Item::Falling && GetTransform().LocalPosition().y > mPlace.y;
    mPlace = place;
    if (isOnItsWay)
        return;
    Begin(&Match3Item::Falling);
    Falling(); // or it would show for a frame above the board
}

void Match3Item::Lean(const vec2& way)
{
    Begin(&Match3Item::Leaning);
    // After Begin, which has put the current position into mFrom.
    mFrom = way;
}

void Match3Item::Appear()
{
    Begin(&Match3Item::Appearing);
}

void Match3Item::Burst(float delay)
{
    Begin(&Match3Item::Bursting);
    // After Begin, which zeroes mTime; Bursting waits while the time is below 0.
    mTime = -delay;
}

// Motions. Each gives whether the board has to wait for it.

void Match3Item::Begin(Motion motion)
{
    End();
    mMotion = motion;
    mFrom = vec2(GetTransform().LocalPosition());
    mTime = 0;
}

void Match3Item::End()
{
    mMotion = nullptr;
    mIsStill = true;
    Shape(1, 1);
}

bool Match3Item::Move(float seconds)
{
    mTime += seconds;
    if (mMotion)
        return (this->*mMotion)();
    Rest();
    return false;
}

bool Match3Item::Sliding()
{
    const float share = std::min(mTime / SLIDE, 1.0f);
    ShowAt(glm::mix(mFrom, mPlace, share * share * (3 - 2 * share)));
    if (share < 1)
        return true;
    End();
    return false;
}

bool Match3Item::Falling()
{
    // From distance = g / 2 * t * t: a fall of 10 squares lands after sqrt(20 / 45), about 0.67 s.
    const float landing = std::sqrt(std::max(mFrom.y - mPlace.y, 0.0f) * 2 / GRAVITY);
    const float height = std::max(mPlace.y, mFrom.y - GRAVITY / 2 * mTime * mTime);
    // Full size up to the ceiling and nothing one square above it; at ceiling + 0.25 it is 0.75.
    const float size = std::clamp(ceiling + 1 - height, 0.0f, 1.0f);
    const float squash = std::max(mTime - landing, 0.0f) / SQUASH;
    ShowAt({mPlace.x, height});
    Shape(size * (1 + SQUASHED / 2 * Bow(squash)), size * (1 - SQUASHED * Bow(squash)));
    if (squash >= 1)
        End();
    // The board goes on 0.1 s after the landing, while the piece finishes its squash.
    return mTime < landing + SQUASH / 2;
}

bool Match3Item::Leaning()
{
    const float share = mTime / LEAN;
    ShowAt(mPlace + mFrom * Bow(share));
    if (share < 1)
        return true;
    End();
    return false;
}

bool Match3Item::Appearing()
{
    const float share = std::min(mTime / APPEAR, 1.0f), size = share + SWOLLEN * Bow(share);
    Shape(size, size);
    if (share < 1)
        return true;
    End();
    return false;
}

bool Match3Item::Bursting()
{
    if (mTime < 0)
        return true;
    if (const Ref<Node> sparks = mPicture ? mPicture->Find("Sparks") : nullptr)
    {
        // Moved out of the picture, which shrinks to nothing, so that the sparks don't shrink with
        // it.
        sparks->Parent(GetNode());
        sparks->Activate(true);
    }
    const float share = std::min(mTime / BURST, 1.0f), size = (1 - share * share) * (1 + SWOLLEN * 2 * Bow(share));
    Shape(size, size);
    if (mTime > SPARKS)
        Destroy(GetNode());
    return share < 1;
}

/// Shows whether it is held, or a hint.
void Match3Item::Rest()
{
    const bool isStill = !isDragged && !isHint;
    // The first still frame after a drag or hint gets past this, to set the plain shape back.
    if (isStill && mIsStill)
        return;
    mIsStill = isStill;
    const float wave = isHint ? std::sin(mTime * ROCKING) : 0, size = isDragged ? HELD : 1 + SWOLLEN * wave * wave;
    Shape(size, size, ROCKED * wave);
}

void Match3Item::Shape(float width, float height, float turn)
{
    // At width 1.1 and height 0.8 the picture moves down by 0.15, so it squashes towards its foot.
    if (mPicture)
        mPicture->GetTransform().SetLocal({0, (height - width) / 2, 0}, AngleAxis(turn, {0, 0, 1}),
                                          {width, height, width});
}

} // namespace engine
