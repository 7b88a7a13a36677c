#pragma once

#include "engine/core/transform.h"
#include "foundation/config/stringsmap.h"

#include <optional>

namespace engine
{
class Camera;
class Sequence;
} // namespace engine
class PreLoadMod;

/// Plays cut-scenes, one at a time. A cut-scene is a node tree with a Sequence on its root; the PreLoadMod components
/// on the children of its node "PreLoad" name its characters. The manager outlives scenes and the engine root.
///
/// Scripts are called in this order: before each character is loaded; when everything has loaded; when the cut-scene
/// has started; and exactly once when it is over, whether it has finished, was stopped or failed. Each of these calls
/// may stop the cut-scene or play another.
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

    /// Sets the functions to call before each character is loaded and when a cut-scene has started. False when the
    /// table with the texts of cut-scenes cannot be loaded.
    bool Init(const BeforePreLoadMod& beforePreLoadModCallback, const Action& onModLoadedCallback);
    /// A text from the table of cut-scenes; nothing for an unknown key.
    std::optional<std::string> GetString(const std::string& key);

    /// Loads a cut-scene and plays it. With a `time` above 0 its camera first glides from the game's camera to its
    /// place, for so many seconds. `bui` is what IsShowUI answers, `sync` loads everything at once, `shadow` lets the
    /// characters cast shadows, and the cut-scene stands below `parent`. `loadCallBack` is called when everything has
    /// loaded, `finishedCallback` once when it is over. With `isDelayReleaseLastRes` the cut-scene that plays now stays
    /// on the screen until this one has started.
    void PlaySequencer(const std::string& path, float time, bool bui, bool sync, const Action& finishedCallback,
                       bool shadow, engine::Transform* parent, const Action& loadCallBack, bool isDelayReleaseLastRes);
    /// Places the observer node of the next cut-scene, and of that one only.
    void SetObserverPositionAndRotation(const engine::vec3& position, const engine::quat& rotation);
    void Tick(float seconds);
    /// Ends the cut-scene that plays or loads.
    void StopCurSequencer();
    /// Pauses the cut-scene. Those that are played later are paused too, until ResumeCurSequencer.
    void PauseCurSequencer();
    void ResumeCurSequencer();
    /// Drops the cut-scene and all that it has loaded, without calling anybody.
    void ReleaseReelixMan();

    /// Makes this node the current cut-scene, loads its characters and calls `all` when they are there.
    void PreloadProcess(engine::Node* node, const Action& all);
    /// Puts the characters back in their places.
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
    /// Whose data the cut-scene shows: 1 the player's, 2 another character's.
    std::int32_t GetShowDataSet() const;
    /// Whether the camera belongs to the earlier cut-scene, which is only kept on the screen until the next one starts.
    bool IsLastSequencerCamera(engine::Camera* camera) const;

private:
    /// One cut-scene, with all that it has loaded.
    struct CutScene;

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
    void PlayCurSequencer();
    void PlayFinished(engine::Sequence* sequence);
    void OnCameraChanged(engine::Camera* camera);

    // Letting go
    void Reset(bool isClearCallBack);
    void ReleaseSequencerAssetRes();
    void ReleaseSequencerLastAssets();

    engine::Sequence* Shown() const;

    StringsMap mTextMap;
    BeforePreLoadMod mBeforePreLoadModCallback;
    Action mOnModLoadedCallback;
    bool mIsPause = false;
    engine::vec3 mObserverOriPos = INVALID_POSITION;
    engine::quat mObserverOriRotation = INVALID_ROTATION;

    /// Never null. Each cut-scene has a new one, so that a step can tell whether a script has ended it meanwhile.
    engine::Ref<CutScene> mCurrent;
    /// The one before, while it stays on the screen. It goes when the current one has started.
    engine::Ref<CutScene> mLast;
    /// True while PlaySequencer stops one that is to stay so.
    bool mIsDelayReleaseLastRes = false;
};
