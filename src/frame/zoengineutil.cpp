/*
 * Carries out the general helpers of ZoEngineUtil: the name hash, switches for world and time,
 * tools for developers, and steps that report how they ended. The public functions first pass
 * their arguments to HOOK or HOOK_VOID, and most then hand the work to an engine class. State kept
 * between calls is the standard frame rate and the list of marker cubes.
 */
#include "frame/zoengineutil.h"

#include "diagnostics/zorecordeffect.h"
#include "engine/animation/dynamicbone.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "platform/platformlogic.h"
#include "script/hook.h"

std::vector<engine::Ref<engine::Node>> ZoEngineUtil::CacheCube;

// Each byte is added to 31 times the hash so far: "ab" gives 97 * 31 + 98 = 3105, and an empty
// string gives 0. Upper and lower case differ. Files refer to things by these numbers, so another
// formula would no longer match them.
std::uint32_t ZoEngineUtil::GetStringHashCode(const std::string& str)
{
    HOOK(str);
    // 64 bits hold the product before the remainder is taken; in 32 bits it would wrap and give
    // other numbers for longer names.
    std::uint64_t hash = 0;
    for (const char character : str)
        hash = (hash * 31 + static_cast<unsigned char>(character)) % 0xFFFFFFFF; // not 2^32
    return static_cast<std::uint32_t>(hash);
}

// World and time

void ZoEngineUtil::VisibleSceneNode(const std::string& nodeName, bool isVisible)
{
    HOOK_VOID(nodeName, isVisible);
    // The loop walks over a copy of the list, so it stays valid even if activating a node adds or
    // removes roots. Children of that name are not touched.
    for (const engine::Ref<engine::Node>& root : std::vector(engine::Scenes::Active().Roots()))
        if (root->Name() == nodeName)
            root->Activate(isVisible);
}

float ZoEngineUtil::GetTimeScale()
{
    HOOK();
    return engine::Time::Scale();
}

void ZoEngineUtil::SetTimeScale(float scale)
{
    HOOK_VOID(scale);
    engine::Time::Scale(scale);
}

void ZoEngineUtil::SetGravity(float gx, float gy, float gz)
{
    HOOK_VOID(gx, gy, gz);
    engine::Physics::Gravity({gx, gy, gz});
}

void ZoEngineUtil::SetDynamicBoneEnable(bool isEnable)
{
    HOOK_VOID(isEnable);
    engine::DynamicBone::areAllOn = isEnable;
}

void ZoEngineUtil::SetEngineTargetFrameRate(int targetFrameRate)
{
    HOOK_VOID(targetFrameRate);
    // The rate has to be stored first, because mode 0 reads it back in the next call.
    msStandardTargetFrameRate = targetFrameRate;
    SetTargetFrameRateMode(0);
}

void ZoEngineUtil::SetTargetFrameRateMode(int targetFrameRateMode)
{
    HOOK_VOID(targetFrameRateMode);
    // With a standard rate of 60, mode 45 sets 45 and leaves the standard alone, and mode 0 then
    // returns to 60.
    Internal_SetTargetFrameRate(targetFrameRateMode ? targetFrameRateMode : msStandardTargetFrameRate);
}

void ZoEngineUtil::Internal_SetTargetFrameRate(int targetFrameRate)
{
    HOOK_VOID(targetFrameRate);
    engine::Application::targetFrameRate = targetFrameRate;
}

// For developers

void ZoEngineUtil::ReloadDebugConf()
{
    HOOK_VOID();
    PlatformLogic::LoadInfo();
}

bool ZoEngineUtil::ChangeRecordEffectState(bool isStart)
{
    HOOK(isStart);
    return ZoRecordEffect::GetInstance()->ChangeRecordEffectState(isStart);
}

void ZoEngineUtil::DrawPosByCube(const engine::quat& qua, const engine::vec3& pos, const engine::Color& color,
                                 float scale)
{
    HOOK_VOID(qua, pos, color, scale);
    const engine::Ref<engine::Node> cube = engine::NewCube();
    cube->GetTransform().Position(pos);
    cube->GetTransform().Rotation(qua);
    cube->GetTransform().LocalScale(engine::vec3(scale));
    cube->Get<engine::Renderer>()->Material()->MainColor(color);
    // Every call adds another cube, even at the same position; the list is how DestroyPosCube
    // finds them.
    CacheCube.push_back(cube);
}

void ZoEngineUtil::DestroyPosCube()
{
    HOOK_VOID();
    // The list is emptied before the first cube is destroyed, so a second call finds nothing to
    // destroy again.
    for (const engine::Ref<engine::Node>& cube : std::exchange(CacheCube, {}))
        ZoStelletUtil::Destroy(cube.Get());
}

void ZoEngineUtil::VarneDebugLog(const std::string& msg)
{
    HOOK_VOID(msg);
    engine::Console::Information("VarneDebugLog:  " + msg);
}

void ZoEngineUtil::SetHelpIntPoint(const engine::vec2& p)
{
    HOOK_VOID(p);
}

void ZoEngineUtil::SubmitBIData(const std::string& key, const std::string& value, const std::string& serverid,
                                const std::string& roleid, const std::string& level, const std::string& vipLevel,
                                const std::string& timestamp)
{
    HOOK_VOID(key, value, serverid, roleid, level, vipLevel, timestamp);
}

engine::Ref<engine::RunningSteps> ZoEngineUtil::StartThrowingCoroutine(engine::Component& host,
                                                                       engine::Steps enumerator, const Done& done)
{
    HOOK(host, enumerator, done);
    // The wrapper is only a temporary here; its steps are moved out and belong to the running
    // coroutine from then on.
    return host.Start(std::move(RunThrowingIterator(std::move(enumerator), done)->steps));
}

engine::Ref<ZoEngineUtil::ThrowingIterator> ZoEngineUtil::RunThrowingIterator(engine::Steps enumerator,
                                                                              const Done& done)
{
    HOOK(enumerator, done);
    return engine::Make<ThrowingIterator>(RunAndReport(std::move(enumerator), done));
}

// Both parameters are taken by value, because the coroutine may resume long after the caller's own
// objects are gone.
engine::Steps ZoEngineUtil::RunAndReport(engine::Steps enumerator, Done done)
{
    // Stays without a value when the steps end normally, which differs from an error whose text is
    // empty.
    std::optional<std::string> error;
    try
    {
        co_await std::move(enumerator);
    }
    catch (...)
    {
        error = engine::ExceptionText();
        engine::ReportException();
    }
    // This stands outside the try block, so an exception from the callback itself is not caught
    // here and cannot lead to a second call.
    done(error);
}
