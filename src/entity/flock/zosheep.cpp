/*
 * Moves one animal over the ground and ties its scene node to an actor that is loaded later.
 * InitSheep must come first: it creates the node, chooses the birthplace and requests the model.
 * The state machine does nothing until OnEntityLoaded has reported success; from then on its
 * states set a destination and a speed here and call TickMove until the animal arrives. Release
 * undoes all this and cuts the link to the flock.
 */
#include "entity/flock/zosheep.h"

#include "engine/core/random.h"
#include "engine/services/text.h"
#include "entity/flock/zoflockman.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "scene/zoscene.h"
#include "script/hook.h"

// The name is built from flock, zone and number, such as Sheep_7_2_0. Without a flock the id
// counts as 0.
ZoSheep::ZoSheep(ZoFlock* flock, int zoneIndex, int index) : mFlock(flock), mZoneIndex(zoneIndex)
{
    mName = "Sheep_" + std::to_string(flock ? flock->GetFlockID() : 0) + "_" + std::to_string(zoneIndex) + "_" +
            std::to_string(index);
}

// The angle is turned into a fixed offset on the ground: radius 2 at 90 degrees gives about (0, 0,
// 2).
ZoSheep::ZoSheep(ZoFlock* flock, float radius, float angle) : mFlock(flock)
{
    mBindOffset = vec3(std::cos(glm::radians(angle)), 0, std::sin(glm::radians(angle))) * radius;
    mName = "Sheep_Bind_" + std::to_string(flock ? flock->GetFlockID() : 0) + "_" + engine::Text(radius) + "_" +
            engine::Text(angle);
}

ZoSheep::~ZoSheep() = default;

void ZoSheep::InitSheep()
{
    HOOK_VOID(this);
    // An existing node means that the animal has been set up already, so a second call changes
    // nothing.
    if (!mFlock || transform)
        return;
    const std::string model = mFlock->GetModelPath();
    const bool isBound = mFlock->GetProcessType() == ENUM_FLOCK_PROCESS_TYPE::FOLLOW_MASTER;
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet(mName);
    transform = &node->GetTransform();
    mBornPos = isBound ? GetSheepBindPos() : GetRandomPoint(mZoneIndex);
    SetPos(mBornPos);
    node->Parent(ZoFlockMan::GetInstance().GetRootObj());
    if (!ZoEngineRoot::IsRunning())
        return;
    mEntity = ZoEngineUtil::LoadActorEntity(model, static_cast<int>(LOADPRIORITY::LOW), 0, 0,
                                            {this, &ZoSheep::OnEntityLoaded}, 0, true, false, false, 0);
    if (mEntity)
        mEntity->EnableVellux(true);
}

void ZoSheep::OnEntityLoaded(const ZoEntityMessageParam& message)
{
    HOOK_VOID(this, message);
    // Release clears mEntity, so a message that arrives after it ends here.
    const engine::Ref<ZoActorEntity> entity = mEntity;
    if (!message.IsEntityLoadSuccess() || !entity)
        return;
    isLoaded = true;
    entity->Parent(transform);
    entity->LocalPosition(vec3(0));
    entity->LocalRotation(engine::IDENTITY); // a used one faces where its last owner did
    StopAction();
}

void ZoSheep::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
    mFsm.Tick(seconds);
}

void ZoSheep::Killed()
{
    HOOK_VOID(this);
    mFsm.DispatchEvent(ENUM_SHEEP_FSM_EVENT_ID::EVENT_DEAD);
}

void ZoSheep::Release()
{
    HOOK_VOID(this);
    // Without a flock the state machine stops switching, even if Release is called while a state
    // is being entered.
    mFlock = nullptr;
    isLoaded = false;
    // The members are emptied before the calls, so a repeated Release finds nothing to free. The
    // actor is handed back before the node that carries it is destroyed.
    if (const auto entity = std::exchange(mEntity, nullptr); entity && ZoEngineRoot::IsRunning())
        ZoEngineUtil::ReleaseActorEntity(entity);
    if (const auto own = std::exchange(transform, nullptr))
        ZoStelletUtil::Destroy(own->GetNode());
}

// Walking

bool ZoSheep::TickMove(float seconds)
{
    HOOK(this, seconds);
    if (!transform)
        return false;
    const vec3 now = transform->Position();
    const vec3 way(mDestPos.x - now.x, 0, mDestPos.z - now.z);
    // Height is left out of the way. The time is capped, so a frame of 2 seconds at speed 4 gives
    // a step of 2 and not 8.
    const float distance = glm::length(way), step = mMoveSpeed * std::min(seconds, maxDeltaTime);
    if (distance > 0.00001f && glm::dot(way / distance, mFacing) < 0.999999f) // on a straight way it turns once
        SetDir(way);
    // The negated comparison also takes NaN and a distance of zero as arrival, so the division
    // below has a divisor above zero.
    if (!(std::abs(step) < distance)) // in each frame, for one that keeps up with its master
    {
        SetPos(mDestPos);
        return true;
    }
    // From (0, 0) to (3, 4) the distance is 5; a step of 0.2 leads to (0.12, 0.16). SetPos then
    // supplies the height.
    SetPos(vec3(now.x, 0, now.z) + way / distance * step);
    return false;
}

engine::vec3 ZoSheep::GetPos() const
{
    HOOK(this);
    return transform ? transform->Position() : vec3(0);
}

void ZoSheep::SetPos(const vec3& point)
{
    HOOK_VOID(this, point);
    // One NaN or infinite coordinate makes the sum not finite, and the animal stays where it is.
    if (!std::isfinite(point.x + point.y + point.z))
        return;
    ZoScene* const scene = ZoEngineRoot::Scene();
    const float height = scene ? scene->GetGroundHeight(point) : point.y;
    if (transform)
        transform->Position({point.x, height, point.z});
}

void ZoSheep::ResetPos()
{
    HOOK_VOID(this);
    SetPos(mBornPos);
}

void ZoSheep::SetDestPos(const vec3& point)
{
    HOOK_VOID(this, point);
    mDestPos = {point.x, 0, point.z};
}

void ZoSheep::SetDir(const vec3& direction)
{
    HOOK_VOID(this, direction);
    // TickMove compares the way with this unit vector to see whether a turn is needed.
    mFacing = engine::Normalised(direction);
    if (transform)
        transform->Forward(direction);
}

float ZoSheep::DistanceH(const vec3& a, const vec3& b)
{
    HOOK(a, b);
    return std::hypot(a.x - b.x, a.z - b.z);
}

engine::vec3 ZoSheep::GetRandomPoint(int index) const
{
    HOOK(this, index);
    return mFlock ? mFlock->GetRandomPoint(index) : vec3(0);
}

engine::vec3 ZoSheep::GetSheepBindPos() const
{
    HOOK(this);
    // The offset keeps its direction in the world; it does not turn with the master.
    const vec3 place = (mFlock ? mFlock->GetMasterPos() : vec3(0)) + mBindOffset;
    return {place.x, 0, place.z};
}

// Speed and animation

void ZoSheep::SetSpeedConfig(int speedConfigIndex)
{
    HOOK_VOID(this, speedConfigIndex);
    const ZoFlockSpeedConfig* const speeds = mFlock ? mFlock->GetSpeedConfig(speedConfigIndex) : nullptr;
    if (!speeds)
        return;
    mMoveSpeed = engine::Random::Float(speeds->minMoveSpeed, speeds->maxMoveSpeed);
    const float range = speeds->maxMoveSpeed - speeds->minMoveSpeed;
    // The animation speed sits at the same fraction of its range as the walking speed. With 1 to 3
    // for walking and 0.5 to 1.5 for animation, a speed of 2.5 gives 1.25. Equal limits would
    // divide by zero, so they give the minimum.
    mAnimSpeed = std::lerp(speeds->minAnimSpeed, speeds->maxAnimSpeed,
                           range == 0 ? 0 : (mMoveSpeed - speeds->minMoveSpeed) / range);
}

void ZoSheep::SetSheepRunSpeed(float runSpeed)
{
    HOOK_VOID(this, runSpeed);
    mMoveSpeed = runSpeed;
}

void ZoSheep::PlayAction(const std::string& actName, float animSpeed)
{
    HOOK_VOID(this, actName, animSpeed);
    if (mEntity && isLoaded)
        mEntity->PlayVelluxAnimation(actName, 0, animSpeed);
}

void ZoSheep::StopAction()
{
    HOOK_VOID(this);
    if (mEntity)
        mEntity->StopVelluxAnimation();
}

std::string ZoSheep::GetSheepName() const
{
    HOOK(this);
    return transform ? transform->Name() : mName;
}
