#pragma once

#include "resources/zoassetman.h"

/// Loads scenes out of their bundles. The bundle of the scene that was asked for last is held; asking for the next one
/// lets it go.
class ZoCompressedSceneAssetMan : public ZoAssetMan
{
public:
    enum class SCENE_LOADING_STATE
    {
        NONE = 0,
        SCENE_BUNDLE_LOADING = 1,
        SCENE_BUNDLE_CHANGED_LOADING = 2, // while the engine is still loading the scene before
        SCENE_BUNDLE_CHANGE_LOADED = 3,
        SCENE_BUNDLE_LOADED = 4,
        SCENE_LOADING = 5, // by the engine
        SCENE_LOADED = 6
    };

    explicit ZoCompressedSceneAssetMan(ZoDLCMan& parent);
    ~ZoCompressedSceneAssetMan() override;

    /// Loads a scene. False for an empty path, for the scene that is open or loading, and for an unknown one. The
    /// callback is called only for an unknown one, so that nobody waits for it.
    bool GetScene(const std::string& path, const engine::Callback<void()>& callback);
    /// Called when the engine has loaded a scene. False when it is not the one that was asked for last.
    bool OnSceneLevelLoaded();
    /// Forgets the open scene, so that it can be asked for again.
    void LeaveScene();
    SCENE_LOADING_STATE State() const { return mState; }

    /// Always false: a scene is no asset.
    bool HasAssetLoaded(const std::string& path) const override;

    void Tick();
    void Release();

private:
    void ReleaseSceneBundle();
    void OnLoadBundle();
    void LoadScene();
    void OnSceneFailed(const std::string& name);
    void GiveUp();
    /// The engine's name for the new scene.
    std::string SceneName() const;
    // For the log.
    const char* StateName() const;
    std::string Situation() const;

    std::string mNewScene, mCurScene;   // the current one is forgotten when it is left
    std::string mSceneBefore;           // the current one, before the engine was given the new one
    engine::Ref<ZoBundle> mSceneBundle; // of the new scene
    SCENE_LOADING_STATE mState = SCENE_LOADING_STATE::NONE;
};
