#pragma once

#include "engine/widgets/tween/uitweener.h"

/// Tweeners for the rectangle or widget on their node. Without one they change nothing.
namespace engine
{

class TweenAlpha : public ValueTweener<TweenAlpha, float>
{
public:
    TweenAlpha() : ValueTweener(1) {}
    float value() const;
    void value(float alpha);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenWidth : public ValueTweener<TweenWidth, int>
{
public:
    TweenWidth() : ValueTweener(100) {}
    int value() const;
    void value(int width);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenHeight : public ValueTweener<TweenHeight, int>
{
public:
    TweenHeight() : ValueTweener(100) {}
    int value() const;
    void value(int height);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenIntensity : public ValueTweener<TweenIntensity, float>
{
public:
    TweenIntensity() : ValueTweener(1) {}
    /// The widget's intensity; 5 when there is none.
    float value() const;
    void value(float intensity);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

/// Changes one number of a `UITexture`'s uv rectangle.
class TweenUV : public ValueTweener<TweenUV, float>
{
public:
    enum class TweenUVType
    {
        Offset_X,
        Offset_Y,
        Scale_X,
        Scale_Y
    };

    TweenUVType UVTweenType = TweenUVType::Offset_X;

    TweenUV() : ValueTweener(0) {}
    float value() const;
    void value(float number);
    void Describe(Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    float Rect::*Number() const;
};

} // namespace engine
