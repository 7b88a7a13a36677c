/*
 * Plays cut-scenes one at a time, from loading the prefab to releasing it. PlaySequencer stops the
 * current one and loads the next; when its sequence is initialised and its models are there,
 * OnModLoaded starts it, at once or after a glide from the game's camera that Tick drives.
 * PlayFinished and Reset end it. The state of one showing lies in mCurrent, which Reset replaces
 * as a whole, while mLast may hold the one before until its successor is ready. Callbacks can
 * start or stop cut-scenes, so methods keep a reference to their scene and compare it with
 * mCurrent afterwards.
 */
#include "scene/cutscene/zoreelixman.h"

#include "camera/zocamera.h"
#include "diagnostics/logged.h"
#include "diagnostics/zologman.h"
#include "engine/rendering/camera.h"
#include "engine/sequence/sequence.h"
#include "entity/zorenderlayerdef.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "model/preloadmod.h"
#include "resources/assethold.h"
#include "script/hook.h"
#include "ui/toolkit/uiresconfig.h"
#include "ui/tools/zouitools.h"

using engine::Node;
using engine::Ref;
using engine::Sequence;

namespace
{

/// A frame longer than the first is a hitch; the cut-scene then goes on by the second.
constexpr float LONGEST_CUTSCENE_STEP = 0.5f, USUAL_CUTSCENE_STEP = 0.033f;
/// How many cut-scenes may be stopped for a new one, when each starts another from its callback.
constexpr int MOST_CUTSCENE_STOPS = 16;

} // namespace

// Stands for "no position set": -0.001 on each axis. ObserverProcess compares with Near, so a real
// position as close as that to this point would be ignored.
const engine::vec3 ZoReelixMan::INVALID_POSITION{-0.001f};
const engine::quat ZoReelixMan::INVALID_ROTATION = engine::FromEuler(engine::vec3(-0.001f));

// All that belongs to one showing. It is counted, so a method that holds a reference can still use
// it after a callback has made Reset put a new one in its place.
struct ZoReelixMan::CutScene : engine::Counted
{
    // The order matters: Reset takes all from Playing on as having been on the screen.
    enum class Stage
    {
        Idle, // PlaySequencer has not asked for it
        Loading,
        Playing, // or gliding in
        Stopping
    };

    // The second part covers a sequence that a script handed to PreloadProcess without
    // PlaySequencer, where the stage stays Idle. Identity also holds for a sequence whose node is
    // already gone, so that one still gets cleaned up.
    bool IsOn() const { return stage != Stage::Idle || sequence.Identity(); }
    bool BeginBlend();
    void Blend(float seconds);
    void ReleaseModels();
    void ReleaseSequence();

    Stage stage = Stage::Idle;
    std::string path;
    AssetHold asset;
    Ref<Sequence> sequence;
    std::vector<Ref<PreLoadMod>> models;
    Ref<engine::Transform> parent;
    // Each is taken out before it is called, so it runs once at most.
    Action allLoaded, finished;
    bool isSync = false, hasShadows = false, showsUI = false;

    // How its camera glides from the game's
    float time = 0, curTime = 0;
    // preCamera is the game's and is only read; curCamera is the sequence's start camera, which
    // the glide moves.
    Ref<engine::Transform> preCamera, curCamera;
    // Where the start camera stood before the glide moved it, and where it must end.
    engine::vec3 destPosition{0};
    engine::quat destRotation = engine::IDENTITY;
};

// There is a current scene from the start, and Reset puts in a new one, so the methods use
// mCurrent without a test for null.
ZoReelixMan::ZoReelixMan() : mCurrent(engine::Make<CutScene>()) {}
ZoReelixMan::~ZoReelixMan() = default;

ZoReelixMan& ZoReelixMan::Instance()
{
    static ZoReelixMan& instance = *new ZoReelixMan; // what it holds must not outlast the engine
    return instance;
}

bool ZoReelixMan::Init(const BeforePreLoadMod& beforePreLoadModCallback, const Action& onModLoadedCallback)
{
    HOOK(this, beforePreLoadModCallback, onModLoadedCallback);
    mBeforePreLoadModCallback = beforePreLoadModCallback;
    mOnModLoadedCallback = onModLoadedCallback;
    // Cleared first, so that a second Init does not mix old texts with new ones. The callbacks are
    // kept even if the texts fail to load.
    mTextMap.Clear();
    if (mTextMap.LoadData("Assets&Resources&Config&Language&Language_ZH_CN&reelix_text.txt"))
        return true;
    ZoLogMan::LogError("reelix_text string load error!");
    return false;
}

std::optional<std::string> ZoReelixMan::GetString(const std::string& key)
{
    HOOK(this, key);
    const std::string* const text = mTextMap.GetString(key);
    return text ? std::optional(ZoUITools::GetTextByPlatfrom(*text)) : std::nullopt;
}

// Loading

void ZoReelixMan::PlaySequencer(const std::string& path, float time, bool bui, bool sync,
                                const Action& finishedCallback, bool shadow, engine::Transform* parent,
                                const Action& loadCallBack, bool isDelayReleaseLastRes)
{
    HOOK_VOID(this, path, time, bui, sync, finishedCallback, shadow, parent, loadCallBack, isDelayReleaseLastRes);
    if (path.empty())
        return ZoLogMan::LogError("the path is IsNullOrEmpty");
    if (!path.ends_with(".prefab"))
        return ZoLogMan::LogError({"the path is Error.", path});

    // Held by reference, because the callbacks run by the stops below may destroy the parent
    // before it is used.
    const Ref<engine::Transform> place = parent;
    int stops = 0;
    do
    {
        // Set again in each round, since a callback that starts a cut-scene of its own leaves the
        // flag false.
        mIsDelayReleaseLastRes = isDelayReleaseLastRes;
        StopCurSequencer();
    } while (mCurrent->IsOn() && ++stops < MOST_CUTSCENE_STOPS);
    mIsDelayReleaseLastRes = isDelayReleaseLastRes;
    // After the loop this makes a fresh scene. If a callback has started yet another cut-scene
    // after 16 stops, that one is dropped without its finished callback. A scene in mLast survives
    // only if the delayed release was asked for.
    Reset(true);
    mIsDelayReleaseLastRes = false;

    mCurrent->stage = CutScene::Stage::Loading;
    mCurrent->path = path;
    mCurrent->finished = finishedCallback;
    // NaN and infinity become 0, which means no glide; an infinite glide would never reach its
    // end.
    mCurrent->time = std::isfinite(time) ? time : 0;
    mCurrent->showsUI = bui;
    mCurrent->isSync = sync;
    mCurrent->hasShadows = shadow;
    LoadSequencer(path, sync, place,
                  [this, loadCallBack]
                  {
                      // The steps below run in this order for a reason: the new scene is shown and
                      // started first, and only then is the old one released, so that the screen
                      // is not left without a picture. Each is skipped once a callback has
                      // replaced the scene.
                      const Ref<CutScene> scene = mCurrent;
                      if (scene->sequence)
                          scene->sequence->GetNode()->Activate(true);
                      Logged(loadCallBack);
                      if (scene == mCurrent)
                          OnModLoaded();
                      if (scene == mCurrent)
                          ReleaseSequencerLastAssets();
                      if (scene == mCurrent)
                          Tick(0); // its first picture shows all as the clips begin
                  });
}

void ZoReelixMan::SetObserverPositionAndRotation(const engine::vec3& position, const engine::quat& rotation)
{
    HOOK_VOID(this, position, rotation);
    // Used up by the next ObserverProcess, so it must be set before the cut-scene is loaded and
    // again for each further one.
    mObserverOriPos = position;
    mObserverOriRotation = rotation;
}

void ZoReelixMan::LoadSequencer(const std::string& path, bool sync, engine::Transform* parent, const Action& loaded)
{
    HOOK_VOID(this, path, sync, parent, loaded);
    const Ref<CutScene> scene = mCurrent;
    // Stored in the scene, since a requested asset may arrive long after this call has returned.
    scene->parent = parent;
    scene->allLoaded = loaded;
    // While the engine is not running, the asset is loaded at once even if `sync` is false.
    if (sync || !ZoEngineRoot::IsRunning())
        OnSequencerAssetLoaded(path, scene->asset.Load(path));
    else
        scene->asset.Request(path, {this, &ZoReelixMan::OnSequencerAssetLoaded});
}

void ZoReelixMan::OnSequencerAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    const Ref<Node> source = engine::Cast<Node>(asset);
    if (!source || !source->Get<Sequence>())
    {
        ZoLogMan::LogError({"the cut-scene ", asset ? "has no sequence: " : "can't be loaded: ", path});
        // A failed load ends like a cut-scene that is over: the stage is Loading, so PlayFinished
        // is reached and the caller's finished callback still runs.
        return StopCurSequencer();
    }
    const Ref<CutScene> scene = mCurrent;
    const Ref<Node> node = ZoStelletUtil::Instantiate(source);
    UIResConfig::LoadAllRefrence(node);
    // Making the copy may run code that starts another cut-scene; the copy then belongs to nobody
    // and goes again.
    if (!node || scene != mCurrent)
        return ZoStelletUtil::Destroy(node);
    node->Activate(false); // its scenery is not to be seen before its characters are there
    ZoStelletUtil::DontDestroyOnLoad(node);
    if (scene->parent)
    {
        engine::Transform& own = node->GetTransform();
        own.Parent(scene->parent);
        // Placed exactly at the parent, without a turn of its own, but with the scale of the
        // prefab kept.
        own.SetLocal(engine::vec3(0), engine::IDENTITY, own.LocalScale());
    }
    node->Name(source->Name());
    ObserverProcess(node);
    // A copy is passed because PreloadProcess takes a reference and writes to this very field.
    PreloadProcess(node, Action(scene->allLoaded));
}

void ZoReelixMan::ObserverProcess(Node* node)
{
    HOOK_VOID(this, node);
    const Sequence* const sequence = node ? node->Get<Sequence>() : nullptr;
    if (!sequence || !sequence->observer)
        return;
    engine::Transform& observer = sequence->observer->GetTransform();
    // The exchange puts the mark back, so a position serves one cut-scene only. Position and
    // rotation are tested apart, and one may be set without the other.
    if (!engine::Near(mObserverOriPos, INVALID_POSITION))
        TransformExtensions::SetPosition(observer, std::exchange(mObserverOriPos, INVALID_POSITION));
    if (!engine::Near(mObserverOriRotation, INVALID_ROTATION))
        observer.Rotation(std::exchange(mObserverOriRotation, INVALID_ROTATION));
}

void ZoReelixMan::PreloadProcess(Node* node, const Action& all)
{
    HOOK_VOID(this, node, all);
    if (!node)
        return;
    const Ref<CutScene> scene = mCurrent;
    const Ref<Sequence> sequence = node->Get<Sequence>();
    if (scene->sequence.Identity() != sequence.Identity())
        scene->ReleaseSequence(); // a script puts its own in place of the one that plays
    scene->allLoaded = all;
    scene->sequence = sequence;
    if (sequence)
    {
        // Set before the models are asked for, so that no report of the sequence is missed while
        // they load.
        sequence->initialised = {this, &ZoReelixMan::SequenceInited};
        sequence->cameraChanged = {this, &ZoReelixMan::OnCameraChanged};
    }

    // All are listed before the first is asked for, since it may answer at once.
    scene->models.clear();
    if (const Node* const group = node->Find("PreLoad"))
        for (const Ref<Node>& child : group->Children())
            if (PreLoadMod* const model = child->Get<PreLoadMod>())
                scene->models.emplace_back(model);
    // Goes through a copy, since a callback may stop the cut-scene and so empty the list.
    for (const Ref<PreLoadMod>& model : std::vector(scene->models))
    {
        // The callback is copied too, so it stays whole if it calls Init and replaces itself.
        Logged([&, before = mBeforePreLoadModCallback] { before(model); });
        if (scene != mCurrent)
            return;
        // The callback may have destroyed the model.
        if (!model)
            continue;
        model->modelLoaded = {this, &ZoReelixMan::SubModelLoaded};
        if (bEditor)
            model->LoadModelForEditor();
        else
            model->LoadModel(scene->isSync, scene->hasShadows);
        // A model that is there at once reports from within LoadModel, which can start the
        // cut-scene and even end it.
        if (scene != mCurrent)
            return;
    }
    // Needed when there are no models or all have answered already, as no further report would
    // come then. Otherwise it changes nothing.
    SubModelLoaded();
}

bool ZoReelixMan::IsAllModLoaded() const
{
    HOOK(this);
    // Models that are gone count as loaded, or the cut-scene would wait for them without end. An
    // empty list counts as loaded too.
    return std::ranges::all_of(mCurrent->models, [](const auto& model) { return !model || model->isLoaded; });
}

void ZoReelixMan::SequenceInited(Sequence* sequence)
{
    HOOK_VOID(this, sequence);
    SubModelLoaded();
}

// Reached from the sequence, from each model and from the end of PreloadProcess, in whatever order
// they come. The last one finds everything ready and runs the callback.
void ZoReelixMan::SubModelLoaded()
{
    HOOK_VOID(this);
    if (mCurrent->sequence && mCurrent->sequence->IsInitialised() && IsAllModLoaded())
        std::exchange(mCurrent->allLoaded, nullptr)();
}

void ZoReelixMan::ResetModTransform()
{
    HOOK_VOID(this);
    for (const Ref<PreLoadMod>& model : std::vector(mCurrent->models))
        if (model)
            model->ResetTransform();
}

// Playing

void ZoReelixMan::OnModLoaded()
{
    HOOK_VOID(this);
    const Ref<CutScene> scene = mCurrent;
    const Ref<Sequence> sequence = scene->sequence;
    if (!sequence)
        return;
    if (scene->isSync)
        Logged([&] { sequence->PreloadEffects(); });
    sequence->IgnoreLayer(ZoRenderLayerDef::RL_UI);
    sequence->IgnoreLayer(ZoRenderLayerDef::RL_UI_FREE);
    // Set only now, so the sequence cannot report an end through it before it has been started.
    sequence->finished = {this, &ZoReelixMan::PlayFinished};
    scene->stage = CutScene::Stage::Playing;
    ZoEngineUtil::SetCameraCullAndDistance(false, 200);
    // Without a game camera or a start camera there is nothing to glide between, so it plays at
    // once.
    if (scene->time > 0 && !scene->BeginBlend())
        scene->time = 0;
    if (scene->time <= 0)
    {
        // A pause asked for during loading comes after the start, so the sequence is begun and
        // then held.
        PlayCurSequencer();
        if (mIsPause)
            PauseCurSequencer();
    }
    // Runs even if the glide has only just begun and the sequence does not play yet.
    Logged(mOnModLoadedCallback);
}

bool ZoReelixMan::CutScene::BeginBlend()
{
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    preCamera = camera ? camera->GetMainCameraTransform() : nullptr;
    if (!preCamera || !sequence || !sequence->startCamera)
        return false;
    curCamera = &sequence->startCamera->GetTransform();
    // Must be read before Blend, which moves this camera.
    destPosition = curCamera->Position();
    destRotation = curCamera->Rotation();
    // Puts the start camera where the game's camera is before the switch, so the picture does not
    // jump.
    Blend(0);
    sequence->SwitchTo(sequence->startCamera);
    return true;
}

void ZoReelixMan::CutScene::Blend(float seconds)
{
    // The share is taken before the time is added, so each picture shows the time reached so far.
    // With a glide of 1 second and steps of 0.4 the shares are 0, 0.4 and 0.8; then curTime is 1.2
    // and Tick sets the last one, 1.
    const float share = std::min(curTime / time, 1.0f);
    // Counted even if a camera is gone, so that the glide still comes to its end and the sequence
    // starts.
    curTime += seconds;
    if (!preCamera || !curCamera)
        return;
    TransformExtensions::SetPosition(*curCamera, engine::Slerp(preCamera->Position(), destPosition, share));
    curCamera->Rotation(engine::Slerp(preCamera->Rotation(), destRotation, share));
}

void ZoReelixMan::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
    const Ref<CutScene> scene = mCurrent;
    if (scene->sequence.Identity() && !scene->sequence) // its node went with its parent
        return StopCurSequencer();
    if (scene->sequence && !ZoEngineRoot::IsEditor())
        scene->sequence->Step(seconds > LONGEST_CUTSCENE_STEP ? USUAL_CUTSCENE_STEP : seconds);
    // The step may have ended this cut-scene or started another. A time of 0 means that there is
    // no glide left to drive.
    if (scene != mCurrent || scene->stage != CutScene::Stage::Playing || scene->time == 0)
        return;
    if (scene->curTime < scene->time)
        return scene->Blend(seconds);
    // curTime has reached the full time, so the share is 1 and the camera lands exactly on its
    // destination.
    scene->Blend(0);
    // Ends the glide for good: later ticks return above, and ResumeCurSequencer no longer leaves
    // the start to Tick.
    scene->time = scene->curTime = 0;
    if (mIsPause)
        PauseCurSequencer();
    else
        PlayCurSequencer();
}

void ZoReelixMan::PlayCurSequencer()
{
    HOOK_VOID(this);
    if (const Ref<Sequence> sequence = mCurrent->sequence)
        Logged([&] { sequence->Play(); });
}

void ZoReelixMan::PauseCurSequencer()
{
    HOOK_VOID(this);
    // Remembered even without a sequence. The flag is not reset with the scene, so a cut-scene
    // loaded while it is set starts paused.
    mIsPause = true;
    if (mCurrent->sequence)
        mCurrent->sequence->Pause();
}

void ZoReelixMan::ResumeCurSequencer()
{
    HOOK_VOID(this);
    mIsPause = false;
    // While it loads or glides, clearing the flag is enough, because OnModLoaded or Tick will
    // start it. Playing it here would begin too early.
    const bool startsByItself = mCurrent->stage == CutScene::Stage::Loading || mCurrent->time > 0;
    if (!startsByItself)
        PlayCurSequencer();
}

// Called by the sequence when it cuts, and with null by StopCurSequencer to give the view back to
// the game.
void ZoReelixMan::OnCameraChanged(engine::Camera* camera)
{
    ZoCamera* const game = ZoEngineRoot::ZoCamera();
    if (!game)
        return;
    game->CameraForSeq(nullptr);
    game->CameraForSeq(camera);
    if (camera)
        ZoEngineRoot::BuildBaseCameraStack(camera, nullptr); // the dialogs stay on top
}

// Ends the current cut-scene in any stage. If Skip or Stop already leads to PlayFinished, the
// scene is no longer current and nothing more is done; if not, as while loading, PlayFinished is
// called at the end. With the delayed release, the sequence is not stopped and keeps the camera,
// so its last picture stays.
void ZoReelixMan::StopCurSequencer()
{
    HOOK_VOID(this);
    const Ref<CutScene> scene = mCurrent;
    const Ref<Sequence> sequence = scene->sequence;
    if (sequence && scene->stage == CutScene::Stage::Playing)
    {
        scene->stage = CutScene::Stage::Stopping; // a script that hears of it may stop it too
        sequence->Skip();
    }
    if (scene == mCurrent && sequence && !mIsDelayReleaseLastRes)
        sequence->Stop();
    if (scene != mCurrent)
        return;
    if (!mIsDelayReleaseLastRes)
        OnCameraChanged(nullptr);
    if (scene->IsOn())
        PlayFinished(sequence);
}

void ZoReelixMan::PlayFinished(Sequence* sequence)
{
    HOOK_VOID(this, sequence);
    const Ref<CutScene> scene = mCurrent;
    if (scene->sequence != sequence)
        return; // its last event has started the next one, for which it stays
    // Comes before the callback, so that the callback finds no cut-scene running and can start the
    // next one. The callback is read from `scene`, since mCurrent is already a new one.
    Reset(false);
    Logged(std::exchange(scene->finished, nullptr));
}

// Letting go

void ZoReelixMan::ReleaseReelixMan()
{
    HOOK_VOID(this);
    // Without the delay nothing may stay, so Reset releases mLast as well as the current scene. No
    // finished callback runs.
    mIsDelayReleaseLastRes = false;
    Reset(true);
}

void ZoReelixMan::Reset(bool isClearCallBack)
{
    HOOK_VOID(this, isClearCallBack);
    const Ref<CutScene> scene = mCurrent;
    if (isClearCallBack)
        scene->finished = nullptr;
    // One that has not started yet goes in any case, and leaves the one before on the screen.
    const bool stays = mIsDelayReleaseLastRes && scene->stage >= CutScene::Stage::Playing;
    // At most one old scene is kept: it goes when another takes its place or when no delay is
    // wanted. With the delay and a current scene that has not started, it stays.
    if (mLast && (stays || !mIsDelayReleaseLastRes))
        ReleaseSequencerLastAssets();
    if (stays)
        mLast = scene;
    else
    {
        // These three work on mCurrent, so they must come before it is replaced.
        ReleaseSequencerAssetRes();
        ReleaseModRes();
        ReleaseSequencerInstanceRes();
    }
    // A new scene is made only if the release has not already led to one.
    if (scene == mCurrent)
        mCurrent = engine::Make<CutScene>();
}

void ZoReelixMan::ReleaseSequencerAssetRes()
{
    HOOK_VOID(this);
    mCurrent->asset.Release();
    mCurrent->path.clear();
}

void ZoReelixMan::ReleaseModRes()
{
    HOOK_VOID(this);
    mCurrent->ReleaseModels();
}

void ZoReelixMan::ReleaseSequencerInstanceRes()
{
    HOOK_VOID(this);
    mCurrent->ReleaseSequence();
}

void ZoReelixMan::ReleaseSequencerLastAssets()
{
    HOOK_VOID(this);
    // Emptied first, so that a call from within the release finds nothing left to do.
    if (const Ref<CutScene> last = std::exchange(mLast, nullptr))
    {
        last->ReleaseModels();
        last->ReleaseSequence();
    }
}

void ZoReelixMan::CutScene::ReleaseModels()
{
    // The list is emptied before any model is destroyed, and each loses its callback first, so
    // none can report to a cut-scene that is going.
    for (const Ref<PreLoadMod>& model : std::exchange(models, {}))
        if (model)
        {
            model->modelLoaded = nullptr;
            model->DestroyModel();
        }
}

void ZoReelixMan::CutScene::ReleaseSequence()
{
    // A second call from within finds null and returns.
    const Ref<Sequence> old = std::exchange(sequence, nullptr);
    if (!old)
        return;
    // Cut before Stop, which could otherwise lead back to PlayFinished or OnCameraChanged in the
    // middle of the release.
    old->initialised = old->finished = nullptr;
    old->cameraChanged = nullptr;
    old->Stop();
    ZoCamera* const game = ZoEngineRoot::ZoCamera();
    // The game's view is given back only if it still shows this sequence's camera; a newer
    // cut-scene may have taken it. This must be asked before SwitchTo(nullptr) changes the active
    // camera.
    if (game && game->CameraForSeq() == old->ActiveCamera())
        game->CameraForSeq(nullptr);
    old->SwitchTo(nullptr);
    ZoStelletUtil::Destroy(old->GetNode());
}

// Questions

/// The current sequence, or while that is not there yet the one that stays on the screen for it.
Sequence* ZoReelixMan::Shown() const
{
    return mLast && !mCurrent->sequence.Identity() ? mLast->sequence : mCurrent->sequence;
}

Sequence* ZoReelixMan::GetCurSequencer() const
{
    HOOK(this);
    return Shown();
}

std::optional<std::string> ZoReelixMan::GetCurSequencerPath() const
{
    HOOK(this);
    // Also empty for a sequence that a script handed to PreloadProcess itself, as only
    // PlaySequencer sets the path.
    return mCurrent->path.empty() ? std::nullopt : std::optional(mCurrent->path);
}

bool ZoReelixMan::IsShowUI() const
{
    HOOK(this);
    return mCurrent->showsUI;
}

bool ZoReelixMan::IsPlaying() const
{
    HOOK(this);
    // True during the glide and while paused too, but false while loading and as soon as a stop
    // has begun.
    return mCurrent->stage == CutScene::Stage::Playing;
}

bool ZoReelixMan::IsCurSequencerCanSkip() const
{
    HOOK(this);
    const Sequence* const sequence = Shown();
    // Asks the shown sequence, so while the next one loads the answer is that of the one still on
    // the screen.
    return sequence && sequence->canSkip;
}

float ZoReelixMan::GetCurSequencerSkipDelayTime() const
{
    HOOK(this);
    const Sequence* const sequence = Shown();
    return sequence ? sequence->skipDelay : 0;
}

engine::Camera* ZoReelixMan::GetCurSequencerActiveCamera() const
{
    HOOK(this);
    const Sequence* const sequence = Shown();
    return sequence ? sequence->ActiveCamera() : nullptr;
}

std::int32_t ZoReelixMan::GetShowDataSet() const
{
    HOOK(this);
    const Sequence* const sequence = Shown();
    return sequence ? sequence->showData : 0;
}

bool ZoReelixMan::IsLastSequencerCamera(engine::Camera* camera) const
{
    HOOK(this, camera);
    // Compares with the camera found below the old node, which need not be the one that was active
    // last.
    return camera && mLast && mLast->sequence && mLast->sequence->GetNode()->GetBelow<engine::Camera>() == camera;
}
