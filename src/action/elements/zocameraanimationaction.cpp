/*
 * Plays queued clips on the main camera or on a helper node, whose pose the camera then takes
 * over. BeginAction empties the queue and fills it from the record; in the editor each Update then
 * follows the running clip, starts the next one, or calls Reset when none is left. Reset drops the
 * camera, so Update does nothing more until SetMainCam finds it again. The hero's node is static
 * and shared by all elements.
 */
#include "action/elements/zocameraanimationaction.h"

#include "action/data/camerarecords.h"
#include "attack/zoobjectanimation.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

const engine::Callback<void(engine::Node*)> ZoCameraAnimationAction::HeroObj{&ZoCameraAnimationAction::OnSetGameobj};

// In the game the element starts out as fired, so CheckTrigger passes over it until a stop or
// LoopTrigger clears the mark.
ZoCameraAnimationAction::ZoCameraAnimationAction()
{
    if (ZoEngineRoot::IsEditor())
        FindMainCamera(); // not yet an object that a script may get
    else
        mTriggered = true;
}

void ZoCameraAnimationAction::OnSetGameobj(engine::Node* hero)
{
    HOOK_VOID(hero);
    RelativeP = hero;
}

void ZoCameraAnimationAction::SetMainCam()
{
    HOOK_VOID(this);
    FindMainCamera();
}

void ZoCameraAnimationAction::FindMainCamera()
{
    const std::vector<engine::Node*> cameras = engine::Node::FindAllWithTag("MainCamera");
    if (cameras.empty())
        return ZoLogMan::LogMsg("main camera doesn't have a parent!");
    mMainCamTrans = &cameras.front()->GetTransform();
}

// The clips

bool ZoCameraAnimationAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    const auto* const data = GetData<ZoActionCameraAnimationData>();
    if (!ZoActionBase::BeginAction() || !data)
        return false;
    mQueAnimation.clear();
    mCurCameraAni.clear();
    if (data->AniName().empty())
        return true;
    if (data->RotWithM)
    {
        // The exchange stores the new node and hands back the one of an earlier play to be
        // destroyed, so repeated begins do not pile up nodes.
        ZoStelletUtil::Destroy(std::exchange(RelativeObj, ZoStelletUtil::NewStellet("rot")));
        if (RelativeP)
            RelativeObj->GetTransform().Parent(RelativeP->GetTransform().Parent());
    }
    PlayCamAnimation(data->AniName());
    return true;
}

void ZoCameraAnimationAction::PlayCamAnimation(const std::string& name)
{
    HOOK_VOID(this, name);
    mQueAnimation.push_back(name);
}

void ZoCameraAnimationAction::PlayCamAnimation(const std::vector<std::string>& names)
{
    HOOK_VOID(this, names);
    mQueAnimation.insert(mQueAnimation.end(), names.begin(), names.end());
}

bool ZoCameraAnimationAction::CheckEndCamAni() const
{
    HOOK(this);
    return mCurCameraAni.empty();
}

engine::Node* ZoCameraAnimationAction::AnimatedNode() const
{
    return RelativeObj ? RelativeObj.Get() : mMainCamTrans ? mMainCamTrans->GetNode() : nullptr;
}

// Leaves out the base Update, so this call never fires the element. An update that finds no clip
// running and an empty queue resets at once, so clips have to be queued before the first update.
void ZoCameraAnimationAction::Update()
{
    HOOK_OVER_VOID(ZoActionBase::Update(), this);
    if (!ZoEngineRoot::IsEditor() || !mMainCamTrans)
        return;
    if (!mCurCameraAni.empty() && ZoObjectAnimation::IsAnimationPlay(AnimatedNode(), mCurCameraAni))
        FollowClip();
    else if (mQueAnimation.empty())
        Reset();
    else
    {
        mCurCameraAni = std::move(mQueAnimation.front());
        mQueAnimation.erase(mQueAnimation.begin());
        ZoObjectAnimation::PlayAnimByPathName(mCurCameraAni, AnimatedNode(), false);
    }
}

void ZoCameraAnimationAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    if (ZoEngineRoot::IsEditor())
        Reset();
}

bool ZoCameraAnimationAction::Reset()
{
    HOOK(this);
    mQueAnimation.clear();
    // AnimatedNode reads RelativeObj and mMainCamTrans, so the clip has to be stopped before they
    // are cleared.
    if (!mCurCameraAni.empty() && mMainCamTrans)
        ZoObjectAnimation::StopAnimByPathName(std::exchange(mCurCameraAni, {}), AnimatedNode());
    mMainCamTrans = nullptr;
    ZoStelletUtil::Destroy(std::exchange(RelativeObj, nullptr));
    // This clears it for every element; OnSetGameobj has to set it again before another clip can
    // turn with the hero.
    RelativeP = nullptr;
    return true;
}

// The camera

void ZoCameraAnimationAction::FollowClip()
{
    const engine::Node* const animated = AnimatedNode();
    if (!animated)
        return;
    engine::vec3 position = animated->GetTransform().Position();
    engine::quat rotation = animated->GetTransform().Rotation();
    if (RelativeObj && RelativeP)
    {
        // Only the hero's turn about the vertical axis counts. With the hero at (10, 0, 0) and
        // turned by half a circle, a clip position of (0, 0, 2) puts the camera at (10, 0, -2).
        const engine::quat turn = engine::FromEuler({0, RelativeP->GetTransform().Euler().y, 0});
        position = RelativeP->GetTransform().Position() + turn * position;
        rotation = engine::LookRotation(turn * animated->GetTransform().Forward());
    }
    SetPos(position);
    SetDir(rotation);
    ApplyCamTrans(Pos, Dir());
}

void ZoCameraAnimationAction::SetDir(const engine::quat& rotation)
{
    HOOK_VOID(this, rotation);
    mRotation = rotation;
}

void ZoCameraAnimationAction::SetPos(const engine::vec3& position)
{
    HOOK_VOID(this, position);
    Pos = position;
}

void ZoCameraAnimationAction::ApplyCamTrans(const engine::vec3& position, const engine::vec3& direction)
{
    HOOK_VOID(this, position, direction);
    if (!mMainCamTrans)
        return;
    mMainCamTrans->Position(position);
    mMainCamTrans->Forward(direction);
}

float ZoCameraAnimationAction::GetAngle() const
{
    HOOK(this);
    // The clamp keeps a rounding error just above 1 from making acos return NaN. A forward z of
    // 0.5 gives 60 degrees, to whichever side the hero is turned.
    return RelativeP ? glm::degrees(std::acos(std::clamp(RelativeP->GetTransform().Forward().z, -1.0f, 1.0f))) : 0;
}
