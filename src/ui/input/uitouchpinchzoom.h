#pragma once

#include "engine/core/transform.h"

#include <unordered_map>

namespace engine
{
struct Gesture;
}

/// Scales a target while two fingers pinch over the UI. Factors count from the scale that the target had at first.
class UITouchPinchZoom : public engine::Component
{
public:
    engine::Ref<engine::Transform> target; // the own node unless set
    float speed = 1;
    float minScale = 0.3f, maxScale = 2.5f;        // while pinching
    float minScaleFinal = 0.5f, maxScaleFinal = 2; // once the fingers are lifted
    bool enable = true;

    engine::vec3 curScale() const;
    void curScale(const engine::vec3& scale);

    void SetScale(float factor, bool isEnd);
    /// Scales the target, within the limits for lifted fingers; 1 is its scale at the start.
    void SetScaleRatio(float factor);
    void OnPinch(float amount, bool isEnd);
    void StopPinch();
    void Zoom(const engine::Gesture& gesture, bool zoomIn, bool isEnd);

    void On_PinchIn(const engine::Gesture& gesture);
    void On_PinchOut(const engine::Gesture& gesture);
    void On_PinchEnd(const engine::Gesture& gesture);
    void On_TouchUp(const engine::Gesture& gesture);

    void First();
    void Enabled();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    engine::Transform* Scaled() const;
    const engine::vec3& OriScale();

    float mCurScale = 1;
    std::unordered_map<std::int32_t, engine::vec3> mOriScales; // by the target's instance id
};
