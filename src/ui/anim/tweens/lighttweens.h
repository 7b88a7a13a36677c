#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/tween/uitweener.h"

#include <optional>

/// A tweener of a shader effect of its node's widget. The widget is looked for once, and one that comes later is not
/// seen.
template <class Kind, class Value, class Widget>
class WidgetEffectTweener : public engine::ValueTweener<Kind, Value>
{
protected:
    using engine::ValueTweener<Kind, Value>::ValueTweener;

    Widget* Cache() const
    {
        if (!mCached)
            mCached = this->template Get<Widget>();
        return *mCached;
    }

private:
    mutable std::optional<engine::Ref<Widget>> mCached;
};

// Tweeners of the light that moves across a sprite. Without a sprite they read white, or 5.

class TweenLightMoveColor : public WidgetEffectTweener<TweenLightMoveColor, engine::Color, engine::UIBasicSprite>
{
public:
    TweenLightMoveColor() : WidgetEffectTweener(engine::WHITE) {}
    engine::Color value() const;
    void value(const engine::Color& tint);
    engine::Color color() const { return value(); }
    void color(const engine::Color& tint) { value(tint); }
    void SetCurrentValueToStart();
    void SetCurrentValueToEnd();

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenLightMoveProcess : public WidgetEffectTweener<TweenLightMoveProcess, float, engine::UIBasicSprite>
{
public:
    TweenLightMoveProcess() : WidgetEffectTweener(-0.5f, 0.5f) {}
    float value() const;
    void value(float place);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenLightMoveRotate : public WidgetEffectTweener<TweenLightMoveRotate, float, engine::UIBasicSprite>
{
public:
    TweenLightMoveRotate() : WidgetEffectTweener(-0.5f, 0.5f) {}
    float value() const;
    void value(float angle);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

/// Changes "_Process" in the draw call of a texture, and so for all widgets in that. It reads 0 while the texture is
/// not drawn.
class TweenMoveConvexProcess : public WidgetEffectTweener<TweenMoveConvexProcess, float, engine::UITexture>
{
public:
    TweenMoveConvexProcess() : WidgetEffectTweener(1) {}
    float value() const;
    void value(float process);

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    engine::Material* DrawnMaterial() const;
};
