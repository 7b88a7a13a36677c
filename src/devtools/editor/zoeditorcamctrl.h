#pragma once

#include "engine/core/node.h"

/// The test scene's camera, which circles the hero: the left mouse button turns it, the wheel brings it closer, and the
/// arrow keys raise and lower where it looks. Angles are degrees; a positive pitch looks down.
class ZoEditorCamCtrl : public engine::Component
{
public:
    using vec3 = engine::vec3;

    /// How high above the feet of the hero the camera looks, in metres.
    static inline float _lookHeight = 1.2f;

    vec3 Pos() const { return GetTransform().Position(); }
    void Pos(const vec3& position) { GetTransform().Position(position); }
    vec3 Dir() const { return GetTransform().Forward(); }
    vec3 Right() const { return GetTransform().Right(); }
    vec3 Up() const { return GetTransform().Up(); }
    virtual void SetDir(const vec3& direction);
    virtual void SetDir(const vec3& direction, const vec3& up);
    virtual void SetPos(const vec3& position);

    /// Turns the camera, by how many pixels the mouse has moved.
    void OnCamRotate(float horizontal, float vertical);
    void OnCamZooming(float amount);
    /// Sets where the camera goes. Only the distance is really used; the angles are kept for whoever asks.
    void SetGameCamParam(float distance, float yaw, float pitch);
    float GetDestYaw() const;
    float GetDestPitch() const;
    float GetDestDistance() const;
    /// The current pitch, limited to what is allowed at a distance. The distance is limited too.
    float GetMovePitchDest(float& distance) const;

    void EachFrame();
    void UpdateCameraLookAtPos(float seconds);
    void UpdateCameraOrientation(float seconds);
    void UpdateCameraOffset(float seconds);

    static float GetCamOffsetSpeed();
    static float GetRealMaxDistance();
    static float GetZoomDistanceRate();
    static float GetDegreePixcelRatioWidth();
    static float GetDegreePixcelRatioHeight();
    /// Turns an angle by whole turns until it lies between 0 and 360 degrees. A number that is not finite gives 0.
    static float ClipYawDegree(float yaw);
    static float ClipPitchDegree(float& pitch);
    /// Turns a difference of angles by whole turns until it lies between -180 and 180 degrees. A number that is not
    /// finite gives 0.
    static float ClipDegreeDiff(float difference);

private:
    static constexpr float _cameraOffsetSpeed = 6, _followCamSpeed = 5; // metres a second
    static constexpr float _maxDistance = 12, _minDistance = 1, _zoomDistanceRate = 0.5f;
    static constexpr float _minMovePitchAngle = 0, _maxMovePitchAngleHigh = 45, _maxMovePitchAngleLow = 15;

    float mDistanceDes = 6, mDistanceCur = 6;
    float mPitchDes = 15, mPitch = 15;
    float mYawDes = 0, mYaw = 0;
    vec3 mViewPos{0};
};
