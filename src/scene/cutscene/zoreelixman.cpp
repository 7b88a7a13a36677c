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

const engine::vec3 ZoReelixMan::INVALID_POSITION{-0.001f};
const engine::quat ZoReelixMan::INVALID_ROTATION = engine::FromEuler(engine::vec3(-0.001f));

ZoReelixMan::ZoReelixMan() = default;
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

    const Ref<engine::Transform> place = parent;
    int stops = 0;
    do
    {
        mIsDelayReleaseLastRes = isDelayReleaseLastRes;
        mIsNextComing = true;
        StopCurSequencer();
        mIsNextComing = false;
    } while ((mIsLoading || mIsPlaying) && ++stops < MOST_CUTSCENE_STOPS);
    mIsDelayReleaseLastRes = isDelayReleaseLastRes && !mIsLoading;
    Reset(true);

    mIsShadow = shadow;
    mCurSequencerPath = path;
    mFinishedCallback = finishedCallback;
    mTime = std::isfinite(time) ? time : 0;
    mIsShowUI = bui;
    mIsSync = sync;
    mIsLoading = true;
    LoadSequencer(path, sync, place,
                  [this, loadCallBack, resets = mResets]
                  {
                      if (mCurSequencer)
                          mCurSequencer->GetNode()->Activate(true);
                      Logged(loadCallBack);
                      if (resets == mResets)
                          OnModLoaded();
                      if (resets == mResets)
                          ReleaseSequencerLastAssets();
                      if (resets == mResets)
                          Tick(0); // or its first frame shows all as it was before the clips
                  });
}

void ZoReelixMan::SetObserverPositionAndRotation(const engine::vec3& position, const engine::quat& rotation)
{
    HOOK_VOID(this, position, rotation);
    mObserverOriPos = position;
    mObserverOriRotation = rotation;
}

void ZoReelixMan::LoadSequencer(const std::string& path, bool sync, engine::Transform* parent, const Action& loaded)
{
    HOOK_VOID(this, path, sync, parent, loaded);
    mParentTransform = parent;
    mOnSequencerLoaded = loaded;
    if (sync || !ZoEngineRoot::IsRunning())
        OnSequencerAssetLoaded(path, mAsset.Load(path));
    else
        mAsset.Request(path, {this, &ZoReelixMan::OnSequencerAssetLoaded});
}

void ZoReelixMan::OnSequencerAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    const Ref<Node> source = engine::Cast<Node>(asset);
    if (!source || !source->Get<Sequence>())
    {
        ZoLogMan::LogError({"the cut-scene ", asset ? "has no sequence: " : "can't be loaded: ", path});
        return StopCurSequencer();
    }
    const std::uint32_t resets = mResets;
    const Ref<Node> node = ZoStelletUtil::Instantiate(source);
    UIResConfig::LoadAllRefrence(node);
    if (!node || resets != mResets)
        return ZoStelletUtil::Destroy(node);
    node->Activate(false); // its scenery is not to be seen before its characters are there
    ZoStelletUtil::DontDestroyOnLoad(node);
    if (mParentTransform)
    {
        engine::Transform& own = node->GetTransform();
        own.Parent(mParentTransform);
        own.SetLocal(engine::vec3(0), engine::IDENTITY, own.LocalScale());
    }
    node->Name(source->Name());
    ObserverProcess(node);
    PreloadProcess(node, Action(mOnSequencerLoaded));
}

void ZoReelixMan::ObserverProcess(Node* node)
{
    HOOK_VOID(this, node);
    const Sequence* const sequence = node ? node->Get<Sequence>() : nullptr;
    if (!sequence || !sequence->observer)
        return;
    engine::Transform& observer = sequence->observer->GetTransform();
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
    mOnAllModelLoaded = all;
    mCurSequencer = node->Get<Sequence>();
    if (mCurSequencer)
    {
        mCurSequencer->initialised = {this, &ZoReelixMan::SequenceInited};
        mCurSequencer->cameraChanged = {this, &ZoReelixMan::OnCameraChanged};
    }

    // All are listed before the first is asked for, since it may answer at once.
    mModList.clear();
    if (const Node* const group = node->Find("PreLoad"))
        for (const Ref<Node>& child : group->Children())
            if (PreLoadMod* const model = child->Get<PreLoadMod>())
                mModList.emplace_back(model);
    const std::uint32_t resets = mResets;
    for (const Ref<PreLoadMod>& model : Models(mModList))
    {
        Logged([&, before = mBeforePreLoadModCallback] { before(model); });
        if (resets != mResets)
            return;
        if (!model)
            continue;
        model->modelLoaded = {this, &ZoReelixMan::SubModelLoaded};
        if (bEditor)
            model->LoadModelForEditor();
        else
            model->LoadModel(mIsSync, mIsShadow);
        if (resets != mResets)
            return;
    }
    SubModelLoaded();
}

bool ZoReelixMan::IsAllModLoaded() const
{
    HOOK(this);
    return std::ranges::all_of(mModList, [](const auto& model) { return !model || model->isLoaded; });
}

void ZoReelixMan::SequenceInited(Sequence* sequence)
{
    HOOK_VOID(this, sequence);
    SubModelLoaded();
}

void ZoReelixMan::SubModelLoaded()
{
    HOOK_VOID(this);
    if (mCurSequencer && mCurSequencer->IsInitialised() && IsAllModLoaded())
        std::exchange(mOnAllModelLoaded, nullptr)();
}

void ZoReelixMan::ResetModTransform()
{
    HOOK_VOID(this);
    for (const Ref<PreLoadMod>& model : Models(mModList))
        if (model)
            model->ResetTransform();
}

// Playing

void ZoReelixMan::OnModLoaded()
{
    HOOK_VOID(this);
    const Ref<Sequence> sequence = mCurSequencer;
    if (!sequence)
        return;
    if (mIsSync)
        Logged([&] { sequence->PreloadEffects(); });
    sequence->IgnoreLayer(ZoRenderLayerDef::RL_UI);
    sequence->IgnoreLayer(ZoRenderLayerDef::RL_UI_FREE);
    sequence->finished = {this, &ZoReelixMan::PlayFinished};
    mIsPlaying = true;
    ZoEngineUtil::SetCameraCullAndDistance(false, 200);
    if (mTime > 0 && !BeginBlend())
        mTime = 0;
    if (mTime <= 0)
    {
        PlayCurSequencer();
        if (mIsPause)
            PauseCurSequencer();
    }
    Logged(mOnModLoadedCallback);
}

bool ZoReelixMan::BeginBlend()
{
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    mPreCamera = camera ? camera->GetMainCameraTransform() : nullptr;
    if (!mPreCamera || !mCurSequencer || !mCurSequencer->startCamera)
        return false;
    mCurCamera = &mCurSequencer->startCamera->GetTransform();
    mDestPosition = mCurCamera->Position();
    mDestRotation = mCurCamera->Rotation();
    Blend(0);
    mCurSequencer->SwitchTo(mCurSequencer->startCamera);
    return true;
}

void ZoReelixMan::Blend(float seconds)
{
    const float share = std::min(mCurTime / mTime, 1.0f);
    mCurTime += seconds;
    if (!mPreCamera || !mCurCamera)
        return;
    TransformExtensions::SetPosition(*mCurCamera, engine::Slerp(mPreCamera->Position(), mDestPosition, share));
    mCurCamera->Rotation(engine::Slerp(mPreCamera->Rotation(), mDestRotation, share));
}

void ZoReelixMan::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
    if (mCurSequencer.Identity() && !mCurSequencer && !mAsset.IsWaiting()) // its node went with its parent
        return StopCurSequencer();
    const std::uint32_t resets = mResets;
    if (mCurSequencer && !ZoEngineRoot::IsEditor())
        mCurSequencer->Step(seconds > LONGEST_CUTSCENE_STEP ? USUAL_CUTSCENE_STEP : seconds);
    if (resets != mResets || !mIsPlaying || mTime == 0)
        return;
    if (mCurTime < mTime)
        return Blend(seconds);
    Blend(0);
    mTime = mCurTime = 0;
    if (mIsPause)
        PauseCurSequencer();
    else
        PlayCurSequencer();
}

void ZoReelixMan::PlayCurSequencer()
{
    HOOK_VOID(this);
    if (const Ref<Sequence> sequence = mCurSequencer)
        Logged([&] { sequence->Play(); });
}

void ZoReelixMan::PauseCurSequencer()
{
    HOOK_VOID(this);
    mIsPause = true;
    if (mCurSequencer)
        mCurSequencer->Pause();
}

void ZoReelixMan::ResumeCurSequencer()
{
    HOOK_VOID(this);
    mIsPause = false;
    if (mTime <= 0 && (!mIsLoading || mIsPlaying)) // one that loads or glides in starts by itself
        PlayCurSequencer();
}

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

void ZoReelixMan::StopCurSequencer()
{
    HOOK_VOID(this);
    const std::uint32_t resets = mResets;
    const Ref<Sequence> sequence = mCurSequencer;
    if (mIsLoading && (mIsPlaying || !mIsNextComing))
        mIsDelayReleaseLastRes = false; // nothing is coming that would release the one before
    if (sequence && std::exchange(mIsPlaying, false))
        sequence->Skip(); // a script that hears of it may stop it too
    if (sequence && mIsDelayReleaseLastRes)
        sequence->Pause(); // its picture stays as it is until the next one starts
    else if (sequence)
        sequence->Stop();
    if (resets != mResets)
        return;
    if (!mIsDelayReleaseLastRes)
        OnCameraChanged(nullptr);
    if (sequence.Identity() || mIsLoading || mIsPlaying)
        PlayFinished(sequence);
}

void ZoReelixMan::PlayFinished(Sequence* sequence)
{
    HOOK_VOID(this, sequence);
    const Action finished = std::exchange(mFinishedCallback, nullptr);
    Reset(false);
    Logged(finished);
}

// Letting go

void ZoReelixMan::ReleaseReelixMan()
{
    HOOK_VOID(this);
    mIsDelayReleaseLastRes = false;
    Reset(true);
}

void ZoReelixMan::Reset(bool isClearCallBack)
{
    HOOK_VOID(this, isClearCallBack);
    ++mResets;
    mOnSequencerLoaded = mOnAllModelLoaded = nullptr;
    if (isClearCallBack)
        mFinishedCallback = nullptr;
    mIsSync = mIsShadow = mIsShowUI = mIsLoading = mIsPlaying = false;
    mParentTransform = mPreCamera = mCurCamera = nullptr;
    mTime = mCurTime = 0;
    // One that has not started yet goes in any case.
    const bool staysCurrent = mIsDelayReleaseLastRes && mCurSequencer.Identity() == mLastSequencer.Identity();
    if (staysCurrent && mAsset.IsHeld())
        mLastAsset = std::move(mAsset);
    ReleaseSequencerAssetRes();
    if (staysCurrent)
        return;
    ReleaseModRes();
    ReleaseSequencerInstanceRes();
    if (!mIsDelayReleaseLastRes)
        ReleaseLast();
}

void ZoReelixMan::ReleaseSequencerAssetRes()
{
    HOOK_VOID(this);
    mAsset.Release();
    mCurSequencerPath.clear();
}

void ZoReelixMan::ReleaseModRes()
{
    HOOK_VOID(this);
    Release(std::exchange(mModList, {}));
}

void ZoReelixMan::ReleaseSequencerInstanceRes()
{
    HOOK_VOID(this);
    Release(std::exchange(mCurSequencer, nullptr));
}

void ZoReelixMan::ReleaseSequencerLastAssets()
{
    HOOK_VOID(this);
    mIsLoading = false;
    if (std::exchange(mIsDelayReleaseLastRes, false))
        ReleaseLast();
    mLastSequencer = mCurSequencer;
    mLastModList = mModList;
}

void ZoReelixMan::ReleaseLast()
{
    Release(std::exchange(mLastModList, {}));
    Release(std::exchange(mLastSequencer, nullptr));
    mLastAsset.Release();
}

void ZoReelixMan::Release(Models models)
{
    for (const Ref<PreLoadMod>& model : models)
        if (model)
        {
            model->modelLoaded = nullptr;
            model->DestroyModel();
        }
}

void ZoReelixMan::Release(Ref<Sequence> sequence)
{
    if (!sequence)
        return;
    sequence->initialised = sequence->finished = nullptr;
    sequence->cameraChanged = nullptr;
    sequence->Stop();
    ZoCamera* const game = ZoEngineRoot::ZoCamera();
    if (game && game->CameraForSeq() == sequence->ActiveCamera())
        game->CameraForSeq(nullptr);
    sequence->SwitchTo(nullptr);
    ZoStelletUtil::Destroy(sequence->GetNode());
}

// Questions

Sequence* ZoReelixMan::GetCurSequencer() const
{
    HOOK(this);
    return mCurSequencer;
}

std::optional<std::string> ZoReelixMan::GetCurSequencerPath() const
{
    HOOK(this);
    return mCurSequencerPath.empty() ? std::nullopt : std::optional(mCurSequencerPath);
}

bool ZoReelixMan::IsShowUI() const
{
    HOOK(this);
    return mIsShowUI;
}

bool ZoReelixMan::IsPlaying() const
{
    HOOK(this);
    return mIsPlaying;
}

bool ZoReelixMan::IsCurSequencerCanSkip() const
{
    HOOK(this);
    return mCurSequencer && mCurSequencer->canSkip;
}

float ZoReelixMan::GetCurSequencerSkipDelayTime() const
{
    HOOK(this);
    return mCurSequencer ? mCurSequencer->skipDelay : 0;
}

engine::Camera* ZoReelixMan::GetCurSequencerActiveCamera() const
{
    HOOK(this);
    return mCurSequencer ? mCurSequencer->ActiveCamera() : nullptr;
}

std::int32_t ZoReelixMan::GetShowDataSet() const
{
    HOOK(this);
    return mCurSequencer ? mCurSequencer->showData : 0;
}

bool ZoReelixMan::IsLastSequencerCamera(engine::Camera* camera) const
{
    HOOK(this, camera);
    return camera && mIsDelayReleaseLastRes && mLastSequencer &&
           mLastSequencer->GetNode()->GetBelow<engine::Camera>() == camera;
}
