/*
 * Builds the members of the tween wrappers from tables. A row names a kind, a type, a field and
 * what is read without a tweener, and the macros turn it into a getter and a setter that go
 * through Wrapped<Kind>() to the engine's tweener. Static constants enter the wrapper classes
 * under their script names before any of these members is needed. Only the two setters of
 * ZoDlgTweenTransform that take a dialog object are written by hand, and they end in the generated
 * ones.
 */
#include "ui/anim/wrappers/zodlgtweenkinds.h"

#include "engine/widgets/tween/widgettweens.h"
#include "ui/anim/tweens/effecttweens.h"
#include "ui/anim/tweens/tweenbezier.h"
#include "ui/anim/tweens/tweenshader.h"
#include "ui/anim/tweens/valuetweens.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::TweenAlpha, engine::TweenWidth, engine::TweenHeight;
using engine::TweenPosition, engine::TweenRotation, engine::TweenScale, engine::TweenTransform;

namespace
{

// The kind is pasted into the constant's name and into the script name: TweenAlpha gives
// wrappersOfTweenAlpha and "ZoDialog.ZoDlgTweenAlpha".
#define ENTER_KIND(Kind)                                                                                               \
    const auto wrappersOf##Kind = WrapperClass<ZoDlg##Kind, ZoDlgTweener>("ZoDialog.ZoDlg" #Kind).OfComponent<Kind>();
// The rows further down do not enter a class. A new kind must also stand in FOR_EACH_TWEEN_KIND.
FOR_EACH_TWEEN_KIND(ENTER_KIND)
#undef ENTER_KIND

} // namespace

// clang-format off
#define FIELD(Kind, Value, field, fallback) FORWARD_FIELD(ZoDlg##Kind, Wrapped<Kind>, Value, field, fallback)
// ENDS(TweenAlpha, float, 0, 1) makes from() fall back to 0 and to() to 1.
#define ENDS(Kind, Value, fromFallback, toFallback) \
    FIELD(Kind, Value, from, fromFallback) FIELD(Kind, Value, to, toFallback)
#define VALUE(Kind, Value, fallback) FORWARD_PROPERTY(ZoDlg##Kind, Wrapped<Kind>, Value, value, fallback)
#define CALL(Kind, ...) FORWARD(ZoDlg##Kind, Wrapped<Kind>, __VA_ARGS__)
// For a method that the tweener itself lacks: the expression before the arguments is what is done
// to it, such as effectPath = path.
#define CALL_AS(Kind, ...) FORWARD_AS(ZoDlg##Kind, Wrapped<Kind>, __VA_ARGS__)
// End goes into the method names and end is the field, so both spellings must be passed. Without a
// tweener the getter gives 0, 0, 0, also for To, where to() would answer vec3(1).
#define NUMBERS(Kind, End, end) \
    CALL_AS(Kind, Set##End##Float3, (float x, float y, float z), end = vec3(x, y, z), x, y, z) \
    void ZoDlg##Kind::Get##End##Float3(float& x, float& y, float& z) const \
    { \
        HOOK_VOID(this, x, y, z); \
        const vec3 point = Wrapped<Kind>() ? end() : vec3(0); \
        x = point.x, y = point.y, z = point.z; \
    }

// The last columns are what is read without a tweener.
ENDS(TweenAlpha,      float,              0,       1)
ENDS(TweenWidth,      int,                0,       1)
ENDS(TweenHeight,     int,                0,       1)
ENDS(TweenFillAmount, float,              0,       1)
ENDS(TweenUISlider,   float,              0,       1)
ENDS(TweenPosition,   engine::vec3,       vec3(0), vec3(1))
ENDS(TweenBezier,     engine::vec3,       vec3(0), vec3(1))
ENDS(TweenRotation,   engine::vec3,       vec3(0), vec3(1))
ENDS(TweenScale,      engine::vec3,       vec3(0), vec3(1))
ENDS(TweenTransform,  engine::Transform*, nullptr, nullptr)

VALUE(TweenAlpha,    float,        1)
VALUE(TweenWidth,    int,          1)
VALUE(TweenHeight,   int,          1)
VALUE(TweenUISlider, float,        0)
VALUE(TweenPosition, engine::vec3, vec3(1))
VALUE(TweenBezier,   engine::vec3, vec3(1))
VALUE(TweenScale,    engine::vec3, vec3(1))

FIELD(TweenPosition, bool,         worldSpace, false)
FIELD(TweenBezier,   bool,         worldSpace, false)
FIELD(TweenBezier,   bool,         usePoint2,  false)
FIELD(TweenBezier,   engine::vec3, point1,     vec3(0))
FIELD(TweenBezier,   engine::vec3, point2,     vec3(0))

NUMBERS(TweenPosition, From, from) NUMBERS(TweenPosition, To, to)
NUMBERS(TweenBezier,   From, from) NUMBERS(TweenBezier,   To, to)
NUMBERS(TweenRotation, From, from) NUMBERS(TweenRotation, To, to)

CALL(TweenPosition, SetDurationAndTargetPosInPlaying, (float seconds, const vec3& pos), seconds, pos)
CALL(TweenBezier,   SetDurationAndTargetPosInPlaying, (float seconds, const vec3& pos), seconds, pos)
CALL(TweenUISlider, SetStartToCurrentValue, ())
CALL(TweenUISlider, SetEndToCurrentValue, ())
CALL(TweenShader,   UpdateShaderParam, (int paramIndex, float begin, float end), paramIndex, begin, end)
CALL_AS(TweenFinishEffect, SetEffectPath, (const std::string& path), effectPath = path, path)
CALL_AS(TweenFinishSound,  SetSoundName, (const std::string& sound), soundName = sound, sound)

#undef FIELD
#undef ENDS
#undef VALUE
#undef CALL
#undef CALL_AS
#undef NUMBERS
    // clang-format on

    void ZoDlgTweenTransform::SetFrom(ZoDlgObjectBase* start)
{
    HOOK_VOID(this, start);
    // A null start has no transform to ask for. The write goes through the from() of the ENDS row,
    // which takes a pointer to the transform and not a position.
    if (start)
        from(start->GetTransform());
}

void ZoDlgTweenTransform::SetTo(ZoDlgObjectBase* end)
{
    HOOK_VOID(this, end);
    if (end)
        to(end->GetTransform());
}
