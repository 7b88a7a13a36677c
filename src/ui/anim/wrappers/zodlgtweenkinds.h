#pragma once

#include "ui/anim/wrappers/zodlgtweener.h"

// A wrapper for each kind of tweener, with that kind's values. One that is bound to another kind reads its defaults,
// and still plays that tweener.

/// `from` and `to` are only written: the tween neither starts again nor is sampled.
#define TWEEN_ENDS(Value)                                                                                              \
    Value from() const;                                                                                                \
    void from(Value start);                                                                                            \
    Value to() const;                                                                                                  \
    void to(Value end)
/// What the node shows now.
#define TWEEN_VALUE(Value)                                                                                             \
    Value value() const;                                                                                               \
    void value(Value now)

class ZoDlgTweenAlpha : public ZoDlgTweener
{
public:
    TWEEN_ENDS(float);
    TWEEN_VALUE(float);
};

class ZoDlgTweenWidth : public ZoDlgTweener
{
public:
    TWEEN_ENDS(int);
    TWEEN_VALUE(int);
};

class ZoDlgTweenHeight : public ZoDlgTweener
{
public:
    TWEEN_ENDS(int);
    TWEEN_VALUE(int);
};

class ZoDlgTweenFillAmount : public ZoDlgTweener
{
public:
    TWEEN_ENDS(float);
};

class ZoDlgTweenUISlider : public ZoDlgTweener
{
public:
    TWEEN_ENDS(float);
    TWEEN_VALUE(float);
    void SetStartToCurrentValue();
    void SetEndToCurrentValue();
};

class ZoDlgTweenPosition : public ZoDlgTweener
{
public:
    TWEEN_ENDS(vec3);

    // In plain numbers, so that scripts allocate nothing. To get them, a script passes any three numbers.
    void SetFromFloat3(float x, float y, float z);
    void GetFromFloat3(float& x, float& y, float& z) const;
    void SetToFloat3(float x, float y, float z);
    void GetToFloat3(float& x, float& y, float& z) const;

    TWEEN_VALUE(vec3);
    bool worldSpace() const;
    void worldSpace(bool on);
    /// Starts again from where the node is now, to another target.
    void SetDurationAndTargetPosInPlaying(float seconds, const vec3& pos);
};

class ZoDlgTweenBezier : public ZoDlgTweener
{
public:
    TWEEN_ENDS(vec3);

    // In plain numbers, so that scripts allocate nothing. To get them, a script passes any three numbers.
    void SetFromFloat3(float x, float y, float z);
    void GetFromFloat3(float& x, float& y, float& z) const;
    void SetToFloat3(float x, float y, float z);
    void GetToFloat3(float& x, float& y, float& z) const;

    TWEEN_VALUE(vec3);
    bool worldSpace() const;
    void worldSpace(bool on);
    bool usePoint2() const;
    void usePoint2(bool on);
    vec3 point1() const;
    void point1(vec3 point);
    vec3 point2() const;
    void point2(vec3 point);
    /// Starts again from where the node is now, to another target.
    void SetDurationAndTargetPosInPlaying(float seconds, const vec3& pos);
};

class ZoDlgTweenRotation : public ZoDlgTweener
{
public:
    TWEEN_ENDS(vec3);

    // In plain numbers, so that scripts allocate nothing. To get them, a script passes any three numbers.
    void SetFromFloat3(float x, float y, float z);
    void GetFromFloat3(float& x, float& y, float& z) const;
    void SetToFloat3(float x, float y, float z);
    void GetToFloat3(float& x, float& y, float& z) const;
};

class ZoDlgTweenScale : public ZoDlgTweener
{
public:
    TWEEN_ENDS(vec3);
    TWEEN_VALUE(vec3);
};

class ZoDlgTweenTransform : public ZoDlgTweener
{
public:
    TWEEN_ENDS(Transform*);
    // These take the place of another object; null changes nothing.
    void SetFrom(ZoDlgObjectBase* start);
    void SetTo(ZoDlgObjectBase* end);
};

class ZoDlgTweenShader : public ZoDlgTweener
{
public:
    /// Sets the ends of one of the layout's shader values, counted from 0.
    void UpdateShaderParam(int paramIndex, float begin, float end);
};

class ZoDlgTweenFinishEffect : public ZoDlgTweener
{
public:
    /// Sets the effect that comes at the end, by a name as UIManager's AddEffect takes it.
    void SetEffectPath(const std::string& path);
};

class ZoDlgTweenFinishSound : public ZoDlgTweener
{
public:
    /// Sets the sound that comes at the end, by a path as UIManager's PlaySound takes it.
    void SetSoundName(const std::string& sound);
};

#undef TWEEN_ENDS
#undef TWEEN_VALUE

/// All kinds: the wrapper of TweenAlpha is ZoDlgTweenAlpha, and so on.
#define FOR_EACH_TWEEN_KIND(X)                                                                                         \
    X(TweenAlpha)                                                                                                      \
    X(TweenWidth) X(TweenHeight) X(TweenFillAmount) X(TweenUISlider) X(TweenPosition) X(TweenBezier) X(TweenRotation)  \
        X(TweenScale) X(TweenTransform) X(TweenShader) X(TweenFinishEffect) X(TweenFinishSound)
