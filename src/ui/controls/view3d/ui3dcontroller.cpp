/*
 * Turns UI that stands in the world towards a camera and scales it with depth, so that its size in
 * the picture stays the same. Enabled controllers sit in a static list that
 * LateUpdateUI3DController walks, and ForceUpdate does the same work for one of them at once.
 */
#include "ui/controls/view3d/ui3dcontroller.h"

#include "camera/zocamera.h"
#include "engine/core/fields.h"
#include "engine/widgets/pass.h"
#include "foundation/nodes/transformextensions.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{
const auto controller3DType = engine::Register<UI3DController>("UI3DController").Base<engine::Component>();
} // namespace

void UI3DController::LateUpdateUI3DController()
{
    HOOK_VOID();
    engine::StepAll(msUI3DControllers, &UI3DController::_LateUpdate);
}

void UI3DController::_LateUpdate()
{
    HOOK_VOID(this);
    ForceUpdate();
}

void UI3DController::ForceUpdate()
{
    HOOK_VOID(this);
    // The camera found is stored, so later updates keep it for as long as the reference is set.
    if (const ZoCamera* game = ZoEngineRoot::ZoCamera(); !_targetCamera)
        _targetCamera = game ? game->MainCamera() : engine::Camera::Main();
    if (!_targetCamera || !GetNode())
        return;
    const engine::Transform& eye = _targetCamera->GetTransform();
    engine::Transform& own = GetTransform();
    if (_faceToCamera)
        own.Rotation(eye.Rotation());
    if (!_keepScale)
        return;
    // The plane passes through the piece and faces the eye, so this is the depth along the view
    // axis, not the straight distance. At depth 10 and _scale 1 the local scale is 10 * 1 * 0.003
    // = 0.03.
    const float depth = engine::Plane(-eye.Forward(), own.Position()).SignedDistance(eye.Position());
    TransformExtensions::SetLocalScale(own, engine::vec3(depth * _scale * SCALE_RATIO));
}

void UI3DController::Enabled()
{
    HOOK_VOID(this);
    msUI3DControllers.push_back(this);
}

void UI3DController::Disabled()
{
    // The list holds raw pointers, so a controller must leave it before it is destroyed.
    HOOK_VOID(this);
    std::erase(msUI3DControllers, this);
}

void UI3DController::Describe(engine::Fields& f)
{
    f("_targetCamera", _targetCamera);
    f("_faceToCamera", _faceToCamera);
    f("_keepScale", _keepScale);
    f("_scale", _scale);
}
