#pragma once

#include "engine/widgets/uiwidget.h"
#include "ui/dialog/object/dlginterfaces.h"
#include "ui/dialog/object/zowivelobject.h"

#include <optional>

class ZoDlgTouchDragMove;
class ZoDlgTouchDragRotate;
class ZoDlgTouchPinchZoom;

/// A widget as scripts see it. Like every wrapper it ignores writes and reads fixed values once its component is gone.
class ZoDlgWidget : public ZoWivelObject, public ZoDlgIState
{
public:
    using Color = engine::Color;
    using vec2 = engine::vec2;

    ZoDlgWidget();
    ~ZoDlgWidget() override;

    float alpha() const;
    void alpha(float value);
    Color color() const;
    void color(Color value);
    float intensity() const;
    void intensity(float value);
    engine::Shader* shader() const;
    void shader(engine::Shader* value);
    int depth() const;
    void depth(int value);

    int width() const;
    void width(int value);
    int height() const;
    void height(int value);
    void SetDimensions(int w, int h);
    engine::UIWidget::Pivot pivot() const;
    void pivot(engine::UIWidget::Pivot value);
    std::optional<std::vector<vec3>> worldCorners() const;
    vec3 worldCenter() const;
    vec2 localSize() const;

    void SetHighlight(bool isHighlight) override;
    bool IsHighlight() const override;
    void SetGray(bool isGray) override;
    bool IsGray() const override;
    void SetLowlight(bool isLowlight);
    bool IsLowlight() const;
    Color GetOriColor() const;

    /// Whether the node has a box collider; logs an error when it has none.
    bool CheckBoxCollider() const;

    // Turning by a finger. It needs a box collider on the node, and the setters do nothing until it was enabled.
    void EnableDragRotate(bool enable);
    void SetRotateMaxAngle(int maxAngle);
    void SetDefaultRotate(const quat& defaultRotate);
    void SetDragRotateTarget(Transform* target);
    void SetDragRotateTarget(ZoDlgObjectBase* target);
    void SetDragRotateSpeed(float speed);
    void SetOnDragCallback(const Action& onDragCallback);
    void ReleaseOnDragCallback();

    // Zooming by two fingers. It needs a box collider on the node, and the setters do nothing until it was enabled.
    void EnablePinchZoom(bool enable);
    void SetPinchZoomTarget(Transform* target);
    void SetPinchZoomTarget(ZoDlgObjectBase* target);
    void SetPinchZoomSpeed(float speed);
    void SetPinchZoomScale(float minScale, float maxScale, float minScaleFinal, float maxScaleFinal);

    // Moving by a finger. It needs a box collider on the node, and the setters do nothing until it was enabled.
    void EnableDragMove(bool enable);
    void SetDragMoveTarget(Transform* target);
    void SetDragMoveTarget(ZoDlgObjectBase* target);
    void SetDragMoveSpeed(float speed);
    void SetDragMoveCenter(const vec2& center);
    void SetDragMoveSize(const vec2& size);

    void OnRelease() override;

private:
    engine::UIWidget* mWidget() const { return Wrapped<engine::UIWidget>(); }
    template <class Gesture>
    void EnableGesture(engine::Ref<Gesture>& gesture, bool enable);

    engine::Ref<ZoDlgTouchDragRotate> mDragRotate;
    engine::Ref<ZoDlgTouchPinchZoom> mPinchZoom;
    engine::Ref<ZoDlgTouchDragMove> mDragMove;
};
