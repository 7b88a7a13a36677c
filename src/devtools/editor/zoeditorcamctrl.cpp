/*
 * Mouse and key input first changes the stored angles, distance and look height; three update
 * steps then turn these into a placement. The point looked at follows the hero, the rotation is
 * set from the angles, and the camera is put back from that point along its own view direction.
 * The last step reads the rotation that the second has just written, so their order matters.
 * Without a hero EachFrame does nothing. The distance exists as a wanted and a current value, and
 * the current one glides towards the wanted one.
 */
#include "devtools/editor/zoeditorcamctrl.h"

#include "devtools/editor/zoeditorroot.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "entity/zoactorentity.h"
#include "foundation/zomathutil.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

using engine::Input;

namespace
{

const auto editorCameraType = engine::Register<ZoEditorCamCtrl>("ZoEditorCamCtrl").Base<engine::Component>();

constexpr float PIXELS_AN_AXIS_UNIT = 10;
constexpr float LOOK_HEIGHT_STEP = 0.3f, MAX_LOOK_HEIGHT = 10;
/// When the hero is further away than this, the camera jumps to him instead of following.
constexpr float MAX_FOLLOW_DISTANCE = 5;

/// Turns an angle by whole turns until it lies between `low` and `low` + 360 degrees.
float WithinOneTurn(float degrees, float low)
{
    if (!std::isfinite(degrees))
        return 0;
    if (degrees >= low && degrees <= low + 360)
        return degrees;
    // fmod keeps the sign of the angle, hence the two cases. With a low of 0, 725 gives 5, 720
    // gives 360 and -10 gives 350; with a low of -180, 190 gives -170 and -190 gives 170.
    const float rest = std::fmod(degrees, 360.0f);
    if (degrees > 0)
        return rest <= low ? rest + 360 : rest > low + 360 ? rest - 360 : rest;
    return rest < low ? rest + 360 : rest;
}

} // namespace

void ZoEditorCamCtrl::SetDir(const vec3& direction)
{
    HOOK_VOID(this, direction);
    SetDir(direction, {0, 1, 0});
}

void ZoEditorCamCtrl::SetDir(const vec3& direction, const vec3& up)
{
    HOOK_VOID(this, direction, up);
    GetTransform().Rotation(engine::LookRotation(direction, up));
}

void ZoEditorCamCtrl::SetPos(const vec3& position)
{
    HOOK_VOID(this, position);
    Pos(position);
}

// A frame

void ZoEditorCamCtrl::EachFrame()
{
    HOOK_VOID(this);
    if (!ZoEditorRoot::Hero())
        return;
    if (Input::IsButtonHeld(Input::PRIMARY))
        OnCamRotate(Input::Axis("Mouse X") * PIXELS_AN_AXIS_UNIT, Input::Axis("Mouse Y") * PIXELS_AN_AXIS_UNIT);
    // Acts on release, so one press is one step however long the key is held. The height is static
    // and thus shared by all cameras of this class.
    if (Input::KeyWentUp(engine::Key::Up))
        _lookHeight = std::min(_lookHeight + LOOK_HEIGHT_STEP, MAX_LOOK_HEIGHT);
    else if (Input::KeyWentUp(engine::Key::Down))
        _lookHeight = std::max(_lookHeight - LOOK_HEIGHT_STEP, 0.0f);
    OnCamZooming(-Input::Wheel());

    const float seconds = engine::Time::Frame();
    UpdateCameraLookAtPos(seconds);
    UpdateCameraOrientation(seconds);
    UpdateCameraOffset(seconds);
}

void ZoEditorCamCtrl::UpdateCameraLookAtPos(float seconds)
{
    HOOK_VOID(this, seconds);
    const ZoActorEntity* const hero = ZoEditorRoot::Hero();
    const engine::Transform* const model = hero && hero->Model() ? hero->Model()->ModelTransform() : nullptr;
    if (!model)
        return;
    const vec3 goal = model->Position() + vec3(0, _lookHeight, 0);
    vec3 way = goal - mViewPos;
    const float length = ZoMathUtil::Normalize(way), step = _followCamSpeed * seconds;
    // At 0.02 seconds a frame the step is 0.1 metres. A remaining way shorter than that ends on
    // the goal, which keeps the point from swinging around it.
    mViewPos = length > MAX_FOLLOW_DISTANCE || length < step ? goal : mViewPos + way * step;
}

void ZoEditorCamCtrl::UpdateCameraOrientation(float seconds)
{
    HOOK_VOID(this, seconds);
    SetDir(engine::FromEuler({mPitch, mYaw, 0}) * vec3(0, 0, 1));
}

void ZoEditorCamCtrl::UpdateCameraOffset(float seconds)
{
    HOOK_VOID(this, seconds);
    const float step = GetCamOffsetSpeed() * seconds;
    // min and max end the glide exactly at the wanted distance. From 6 to 12 metres it takes one
    // second.
    mDistanceCur = mDistanceDes > mDistanceCur ? std::min(mDistanceCur + step, mDistanceDes)
                                               : std::max(mDistanceCur - step, mDistanceDes);
    SetPos(mViewPos - mDistanceCur * Dir());
}

// Steering

void ZoEditorCamCtrl::OnCamRotate(float horizontal, float vertical)
{
    HOOK_VOID(this, horizontal, vertical);
    if (!ZoEditorRoot::Hero())
        return;
    mYawDes = mYaw = ClipYawDegree(mYaw + GetDegreePixcelRatioWidth() * horizontal);
    mPitch -= GetDegreePixcelRatioHeight() * vertical;
    // mPitch is limited in place as well, so dragging past the limit stores up no excess that must
    // be dragged back.
    mPitchDes = ClipPitchDegree(mPitch);
}

void ZoEditorCamCtrl::OnCamZooming(float amount)
{
    HOOK_VOID(this, amount);
    // EachFrame calls this even when the wheel rests. Without the test for 0, the wanted distance
    // would be reset to the current one each time, and a glide begun by SetGameCamParam would
    // stop.
    if (amount != 0 && ZoEditorRoot::Hero())
        mDistanceDes = mDistanceCur =
            std::clamp(mDistanceCur + GetZoomDistanceRate() * amount, _minDistance, GetRealMaxDistance());
}

void ZoEditorCamCtrl::SetGameCamParam(float distance, float yaw, float pitch)
{
    HOOK_VOID(this, distance, yaw, pitch);
    mDistanceDes = distance;
    mYawDes = yaw;
    mPitchDes = pitch;
}

float ZoEditorCamCtrl::GetDestYaw() const
{
    HOOK(this);
    return mYawDes;
}

float ZoEditorCamCtrl::GetDestPitch() const
{
    HOOK(this);
    return mPitchDes;
}

float ZoEditorCamCtrl::GetDestDistance() const
{
    HOOK(this);
    return mDistanceDes;
}

float ZoEditorCamCtrl::GetMovePitchDest(float& distance) const
{
    HOOK(this, distance);
    distance = std::clamp(distance, _minDistance, _maxDistance);
    // The share runs from 0 at 1 metre to 1 at 12 metres. At 6.5 metres it is 0.5, so the pitch
    // may reach 22.5 degrees; close to the hero the limit never falls below 15.
    const float share = (distance - _minDistance) / (_maxDistance - _minDistance);
    return std::clamp(mPitch, _minMovePitchAngle, std::max(_maxMovePitchAngleLow, share * _maxMovePitchAngleHigh));
}

// Measures

float ZoEditorCamCtrl::GetCamOffsetSpeed()
{
    HOOK();
    return _cameraOffsetSpeed;
}

float ZoEditorCamCtrl::GetRealMaxDistance()
{
    HOOK();
    return _maxDistance;
}

float ZoEditorCamCtrl::GetZoomDistanceRate()
{
    HOOK();
    return _zoomDistanceRate;
}

float ZoEditorCamCtrl::GetDegreePixcelRatioWidth()
{
    HOOK();
    // Dragging across the whole width makes one full turn: with 1920 pixels, each is worth 0.1875
    // degrees.
    return 360 / static_cast<float>(engine::Screen::Width());
}

float ZoEditorCamCtrl::GetDegreePixcelRatioHeight()
{
    HOOK();
    return 180 / static_cast<float>(engine::Screen::Height());
}

float ZoEditorCamCtrl::ClipYawDegree(float yaw)
{
    HOOK(yaw);
    return WithinOneTurn(yaw, 0);
}

float ZoEditorCamCtrl::ClipPitchDegree(float& pitch)
{
    HOOK(pitch);
    // NaN needs its own test, because clamp would let it through.
    return pitch = std::isnan(pitch) ? 0 : std::clamp(pitch, -89.0f, 60.0f);
}

float ZoEditorCamCtrl::ClipDegreeDiff(float difference)
{
    HOOK(difference);
    difference = WithinOneTurn(difference, -180);
    return std::abs(difference) < 0.01f ? 0 : difference;
}
