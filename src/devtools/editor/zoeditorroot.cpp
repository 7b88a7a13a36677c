/*
 * Starts and drives the engine root for a test scene. First adds the displays and calls Init,
 * which brings up the engine root and requests the scene and then the two characters. These arrive
 * through callbacks, so Hero and Target can be null while frames already run. EachFrame and Late
 * pass each frame on to the engine root, and Destroyed takes it down again. The static accessors
 * go through _editorRoot, which Init sets. In effect profiler mode, displays and characters are
 * left out.
 */
#include "devtools/editor/zoeditorroot.h"

#include "camera/zocamera.h"
#include "devtools/editor/editordisplays.h"
#include "devtools/editor/zoeditorcamctrl.h"
#include "effects/art/lighting.h"
#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/input/gui.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/sound/audiolistener.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "scene/zoscene.h"
#include "ui/toolkit/zowidgethost.h"

using engine::Node;
using engine::Ref;

namespace
{

const auto editorRootType = engine::Register<ZoEditorRoot>("ZoEditorRoot").Base<engine::Component>();

// The actor comes only through the callback, which therefore also has to deal with a failed load.
void RequestCharacter(const std::string& model, EntityLoadCallback onLoad)
{
    ZoEntityParam request(model);
    request.LoadType = ZoENTITY_LOAD_TYPE::NO_WAITING;
    request.OnLoadResource = std::move(onLoad);
    ZoEngineRoot::ActorEntityPool()->LoadActorEntity(std::move(request));
}

void PlaceCharacter(ZoActorEntity& actor, const engine::vec3& position)
{
    actor.Position(position);
    // The scene is requested before the characters and may finish loading after they have arrived,
    // so they must survive a scene change.
    ZoStelletUtil::DontDestroyOnLoad(actor.Stellet());
    if (ZoEditorDisplayMemory* const memory = ZoEditorRoot::DisplayMemory())
        memory->SetDirty(true);
}

} // namespace

// Enabled calls this and Disabled calls RecoverTimeParam. Both have to cover the same values: one
// that is saved but not restored would keep a tool's change after the root is disabled.
void ZoEditorRoot::TimeParam::SaveTimeParam()
{
    HOOK_VOID(this);
    fixedDeltaTime = engine::Time::FixedStep();
    maximumDeltaTime = engine::Time::LargestFrame();
    timeScale = ZoEngineUtil::GetTimeScale();
    maximumParticleDeltaTime = engine::Time::LargestParticleStep();
}

void ZoEditorRoot::TimeParam::RecoverTimeParam() const
{
    HOOK_VOID(this);
    engine::Time::FixedStep(fixedDeltaTime);
    engine::Time::LargestFrame(maximumDeltaTime);
    engine::Time::LargestParticleStep(maximumParticleDeltaTime);
    ZoEngineUtil::SetTimeScale(timeScale);
}

// Constructor and destructor are defined here, where ZoActorEntity is a complete type; the header
// only declares it, though the members refer to it.
ZoEditorRoot::ZoEditorRoot() = default;
ZoEditorRoot::~ZoEditorRoot() = default;

void ZoEditorRoot::Describe(engine::Fields& f)
{
    f("SceneName", SceneName);
    f("HeroName", HeroName);
    f("MonsterName", MonsterName);
}

// The running root

ZoActorEntity* ZoEditorRoot::Hero()
{
    HOOK();
    return _editorRoot ? _editorRoot->mHero.Get() : nullptr;
}

ZoActorEntity* ZoEditorRoot::Target()
{
    HOOK();
    return _editorRoot ? _editorRoot->mTarget.Get() : nullptr;
}

ZoEditDisplayInfo* ZoEditorRoot::DisplayInfo()
{
    HOOK();
    return _editorRoot ? _editorRoot->Get<ZoEditDisplayInfo>() : nullptr;
}

ZoEditActionDisplayInfo* ZoEditorRoot::ActionDisplayInfo()
{
    HOOK();
    return _editorRoot ? _editorRoot->Get<ZoEditActionDisplayInfo>() : nullptr;
}

ZoEditorDisplayMemory* ZoEditorRoot::DisplayMemory()
{
    HOOK();
    return _editorRoot ? _editorRoot->Get<ZoEditorDisplayMemory>() : nullptr;
}

// Only stores the wish, which EachFrame applies. It can therefore be called before the target has
// been loaded.
void ZoEditorRoot::SetTargetShow(bool isShow)
{
    HOOK_VOID(isShow);
    if (_editorRoot)
        _editorRoot->mTargetShow = isShow;
}

// Changes no hero that is already there; the name is read when InitHero or ReLoadHero makes the
// next request.
void ZoEditorRoot::SetHeroName(const std::string& name)
{
    HOOK_VOID(name);
    if (_editorRoot)
        _editorRoot->HeroName = name;
}

// Its life

void ZoEditorRoot::Enabled()
{
    HOOK_VOID(this);
    engine::Scenes::loaded += {this, &ZoEditorRoot::OnLevelFinishedLoading};
    mTimeParam.SaveTimeParam();
}

void ZoEditorRoot::Disabled()
{
    HOOK_VOID(this);
    engine::Scenes::loaded -= {this, &ZoEditorRoot::OnLevelFinishedLoading};
    mTimeParam.RecoverTimeParam();
}

void ZoEditorRoot::First()
{
    HOOK_VOID(this);
    ZoStelletUtil::DontDestroyOnLoad(GetNode());
    if (!IsEffectProfiler)
    {
        // The displays are in place before Init requests the characters, since PlaceCharacter
        // looks for the memory display on this node.
        GetNode()->Add<engine::AudioListener>();
        GetNode()->Add<ZoEditDisplayInfo>();
        GetNode()->Add<ZoEditActionDisplayInfo>();
        GetNode()->Add<ZoEditorDisplayMemory>();
    }
    Init();
}

void ZoEditorRoot::Init()
{
    HOOK_VOID(this);
    constexpr LOG_TYPE LOG = LOG_TYPE::LOG_FILE_AND_CONSOLE;
    constexpr int LOADS_AT_ONCE = 3;
    _editorRoot = this;
    gameStarted = true;
    engine::Gui::fontPath = ZoMainFrame::GUI_FONT;
    ZoWidgetHost::Install();
    // Has to come before startGame, because LoadScene needs the scene object of the engine root
    // and InitHero its actor pool.
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES, LOG, true);
    ZoEngineRoot::SetPlatformInfo(LOG, LOADS_AT_ONCE, LOADS_AT_ONCE, false);
    startGame();
    ZoEngineUtil::SetTargetFrameRateMode(0);
}

void ZoEditorRoot::startGame()
{
    HOOK_VOID(this);
    LoadScene();
    InitHero();
}

void ZoEditorRoot::EachFrame()
{
    HOOK_VOID(this);
    if (!gameStarted)
        return;
    TickEngine();
    if (mHero && engine::Input::IsButtonHeld(engine::Input::SECONDARY))
        TurnHero();
    // mTargetShow starts as false, so a target that arrives active is hidden in the next frame
    // unless SetTargetShow has asked for it.
    if (mTarget && mTarget->Stellet() && mTarget->Stellet()->IsActiveItself() != mTargetShow)
        mTarget->SetVisibleImmediately(mTargetShow); // it would undo a switch of its node
}

void ZoEditorRoot::TickEngine()
{
    ZoEngineRoot* const root = ZoEngineRoot::Root();
    if (!root)
        return;
    const auto now = static_cast<std::int64_t>(engine::Time::Real() * 1000 + 0.5);
    // Subtracting rounded absolute times keeps rounding errors from adding up: 2.0164 and 2.0331
    // seconds become 2016 and 2033, a tick of 17. The first tick has no predecessor and passes 0.
    const std::int64_t last = std::exchange(mRunMilliSecond, now);
    root->Update(last > 0 ? static_cast<std::uint32_t>(now - last) : 0);
}

void ZoEditorRoot::TurnHero()
{
    // One axis unit counts as ten pixels, and the whole width as a full turn. At 1920 pixels a
    // unit gives -1.875 degrees, which ClipYawDegree turns from a yaw of 0 into 358.125.
    const float turn = engine::Input::Axis("Mouse X") * -10 * 360 / static_cast<float>(engine::Screen::Width());
    mHeroYaw = ZoEditorCamCtrl::ClipYawDegree(mHeroYaw + turn);
    mHero->Rotation(engine::FromEuler({0, mHeroYaw, 0}));
}

void ZoEditorRoot::Late()
{
    HOOK_VOID(this);
    if (ZoEngineRoot* const root = ZoEngineRoot::Root(); root && gameStarted)
        root->LateUpdate();
}

void ZoEditorRoot::Destroyed()
{
    HOOK_VOID(this);
    // The characters were loaded through the engine root's pool, so they are let go before that
    // root is destroyed.
    mHero = mTarget = nullptr;
    ZoEngineRoot::DestroyRoot();
    // Another root may have taken over in its Init; its entry must stay.
    if (_editorRoot.Identity() == this)
        _editorRoot = nullptr;
}

// The scene

void ZoEditorRoot::SetSceneName(const std::string& name)
{
    HOOK_VOID(this, name);
    SceneName = name;
}

void ZoEditorRoot::LoadScene()
{
    HOOK_VOID(this);
    if (!engine::Application::isPlaying)
        return;
    if (IsEffectProfiler)
        SceneName = "Assets&Tools&Editor&EditorScene&EffectProfilerScene";
    if (SceneName == curScene || SceneName.empty())
        return;
    // Records the request, not its success, so asking again for the same name does nothing even
    // while the scene is still loading.
    curScene = SceneName;
    ZoEngineRoot::Scene()->LoadScene(ScnLoadParam(curScene));
}

void ZoEditorRoot::OnLevelFinishedLoading(engine::Scene& scene, engine::Scenes::Mode mode)
{
    HOOK_VOID(this, scene, mode);
    if (ZoEngineRoot* const root = ZoEngineRoot::Root())
        root->OnLevelWasLoaded();
}

void ZoEditorRoot::SceneLoaded(engine::Scene& scene)
{
    HOOK_VOID(this, scene);
    OnEnterScene();
}

void ZoEditorRoot::OnEnterScene()
{
    HOOK_VOID(this);
    for (const char* const helper : {"Directional light", "Cube"})
        ZoStelletUtil::Destroy(Node::FindInWorld(helper));
    ZoCamera* const rig = ZoEngineRoot::ZoCamera();
    if (!rig) // its own scene comes before the engine root
        return;
    // Hands the camera of the entered scene to the rig, passing over the one the rig already uses
    // and tagged nodes that have no camera.
    for (const Node* const node : Node::FindAllWithTag("MainCamera"))
        if (engine::Camera* const camera = node->Get<engine::Camera>(); camera && camera != rig->MainCamera())
            rig->MainCamera(camera);
}

// The characters

void ZoEditorRoot::InitHero()
{
    HOOK_VOID(this);
    if (IsEffectProfiler)
        return;
    RequestCharacter(HeroName, {this, &ZoEditorRoot::OnLoadHero});
    RequestCharacter(MonsterName, {this, &ZoEditorRoot::OnLoadTarget});
}

void ZoEditorRoot::ReLoadHero()
{
    HOOK_VOID(this);
    InitHero();
}

void ZoEditorRoot::OnLoadHero(const ZoEntityMessageParam& message)
{
    HOOK_VOID(this, message);
    // A failed load leaves the previous hero in place, so Hero keeps returning him.
    if (!message.IsEntityLoadSuccess())
        return;
    mHero = message.OutActorEntity();
    if (!mHero)
        return;
    PlaceCharacter(*mHero, engine::vec3(0));
    ZoDraxTools::GetOrAddComponent<DichroismRoleDir>(mHero->Stellet());
}

void ZoEditorRoot::OnLoadTarget(const ZoEntityMessageParam& message)
{
    HOOK_VOID(this, message);
    if (!message.IsEntityLoadSuccess())
        return;
    mTarget = message.OutActorEntity();
    if (!mTarget)
        return ZoLogMan::LogError("onLoadTarget Error, mTarget == null");
    const engine::vec3 place(2, 0, 2.5f);
    PlaceCharacter(*mTarget, place);
    // The hero stands at the origin, so the reversed position is the direction towards him. Its
    // height is 0, which keeps the target upright.
    mTarget->Rotation(engine::LookRotation(-place));
}
