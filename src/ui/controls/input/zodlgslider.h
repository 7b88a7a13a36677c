#pragma once

#include "engine/widgets/controls/uislider.h"
#include "ui/dialog/object/zowivelobject.h"

class ZoDlgSlider : public ZoWivelObject
{
public:
    /// Where the slider stands, from 0 to 1.
    float value() const;
    void value(float newValue);
    float alpha() const;
    void alpha(float newValue);
    void ForceUpdate();

    int foregroundWidth() const;
    void foregroundWidth(int newValue);
    int foregroundHeight() const;
    void foregroundHeight(int newValue);
    int foregroundDepth() const;
    void foregroundDepth(int newValue);
    vec3 foregroundLocalPosition() const;
    void foregroundLocalPosition(const vec3& newValue);
    void GetForegroundLocalPositionFloat3(float& x, float& y, float& z) const;

    void SetDragFinished(const Action& handler);
    /// Sets the handler for changes of the value. It becomes the only one.
    void AddOnChangeEventDelegate(const Action& callback);
    void ClearOnChangeEventDelegate();
    /// True while the finger is on anything but the slider's thumb.
    bool IsThumbSlider() const;

    void OnCreate() override;
    void OnRelease() override;

private:
    engine::UISlider* mSlider() const { return Wrapped<engine::UISlider>(); }
    engine::UIWidget* Foreground() const { return mSlider() ? mSlider()->foregroundWidget() : nullptr; }
};

class ZoDlgScrollBar : public ZoDlgSlider
{
};
