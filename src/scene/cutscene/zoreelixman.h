#pragma once

#include "engine/core/transform.h"
#include "foundation/config/stringsmap.h"
#include "resources/assethold.h"

#include <optional>

namespace engine
{
class Camera;
class Sequence;
} // namespace engine
class PreLoadMod;

/// Plays cut-scenes, one at a time. A cut-scene is a node tree with a Sequence on its root; the PreLoadMod components
/// on the children of its node "PreLoad" name its characters. It outlives scenes and the engine root.
///
/// Scripts hear of it in this order: before each character is asked for; when all is there; when it has started; and
/// once when it is over, be it finished, stopped or failed. Each of those calls may stop it or play another.
class ZoReelixMan : public engine::Watched
{
public:
    using Action = engine::Callback<void()>;
    using BeforePreLoadMod = engine::Callback<void(PreLoadMod*)>;

    static const engine::vec3 INVALID_POSITION;
    static const engine::quat INVALID_ROTATION;

    static ZoReelixMan& Instance();
    ~ZoReelixMan() override;

    bool bEditor = false;

    /// False without the table of texts.
    bool Init(const BeforePreLoadMod& beforePreLoadModCallback, const Action& onModLoadedCallback);
    std::optional<std::string> GetString(const std::string& key);

    /// For `time` seconds its camera first glides there from the game's. With `isDelayReleaseLastRes` the cut-scene
    /// that plays now stays on the screen until this one has started.
    void PlaySequencer(const std::string& path, float time, bool bui, bool sync, const Action& finishedCallback,
                       bool shadow, engine::Transform* parent, const Action& loadCallBack, bool isDelayReleaseLastRes);
    /// For the next cut-scene only.
    void SetObserverPositionAndRotation(const engine::vec3& position, const engine::quat& rotation);
    void Tick(float seconds);
    void StopCurSequencer();
    /// It lasts into the next cut-scenes.
    void PauseCurSequencer();
    void ResumeCurSequencer();
    /// Lets go of all, and calls nobody.
    void ReleaseReelixMan();

    /// Makes that node the current cut-scene and loads its characters.
    void PreloadProcess(engine::Node* node, const Action& all);
    /// Puts the characters in their places.
    void ResetModTransform();
    void ReleaseModRes();
    void ReleaseSequencerInstanceRes();

    engine::Sequence* GetCurSequencer() const;
    std::optional<std::string> GetCurSequencerPath() const;
    std::optional<std::string> SequencePath() const { return GetCurSequencerPath(); }
    bool IsShowUI() const;
    bool IsPlaying() const;
    bool IsCurSequencerCanSkip() const;
    float GetCurSequencerSkipDelayTime() const;
    engine::Camera* GetCurSequencerActiveCamera() const;
    engine::Camera* ActiveCamera() const { return GetCurSequencerActiveCamera(); }
    std::int32_t GetShowDataSet() const;
    bool IsLastSequencerCamera(engine::Camera* camera) const;

private:
    using Models = std::vector<engine::Ref<PreLoadMod>>;

    ZoReelixMan();

    // Loading
    void LoadSequencer(const std::string& path, bool sync, engine::Transform* parent, const Action& loaded);
    void OnSequencerAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void ObserverProcess(engine::Node* node);
    bool IsAllModLoaded() const;
    void SequenceInited(engine::Sequence* sequence);
    void SubModelLoaded();

    // Playing
    void OnModLoaded();
    bool BeginBlend();
    void Blend(float seconds);
    void PlayCurSequencer();
    void PlayFinished(engine::Sequence* sequence);
    void OnCameraChanged(engine::Camera* camera);

    // Letting go
    void Reset(bool isClearCallBack);
    void ReleaseSequencerAssetRes();
    void ReleaseSequencerLastAssets();
    void ReleaseLast();
    static void Release(Models models);
    static void Release(engine::Ref<engine::Sequence> sequence);

    StringsMap mTextMap;
    BeforePreLoadMod mBeforePreLoadModCallback;
    Action mOnModLoadedCallback;
    bool mIsPause = false;
    engine::vec3 mObserverOriPos = INVALID_POSITION;
    engine::quat mObserverOriRotation = INVALID_ROTATION;

    // The current cut-scene
    std::uint32_t mResets = 0; // tells a step that a script has ended it meanwhile
    std::string mCurSequencerPath;
    AssetHold mAsset;
    engine::Ref<engine::Sequence> mCurSequencer;
    Models mModList;
    engine::Ref<engine::Transform> mParentTransform;
    Action mOnSequencerLoaded, mOnAllModelLoaded, mFinishedCallback;
    bool mIsSync = false, mIsShadow = false, mIsShowUI = false;
    bool mIsLoading = false, mIsPlaying = false;

    // Its camera's way from the game's
    float mTime = 0, mCurTime = 0;
    engine::Ref<engine::Transform> mPreCamera, mCurCamera;
    engine::vec3 mDestPosition{0};
    engine::quat mDestRotation = engine::IDENTITY;

    // The one that started last
    bool mIsDelayReleaseLastRes = false;
    AssetHold mLastAsset;
    engine::Ref<engine::Sequence> mLastSequencer;
    Models mLastModList;
};
