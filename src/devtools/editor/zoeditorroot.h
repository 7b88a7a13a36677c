#pragma once

#include "engine/core/scene.h"

class ZoActorEntity;
class ZoEditActionDisplayInfo;
class ZoEditDisplayInfo;
class ZoEditorDisplayMemory;
struct ZoEntityMessageParam;

/// Runs the engine root without main frame, scripts or servers, with the built-in resources. It shows a test scene with
/// a hero and a target (`./play --test-scene`), or the effect profiler's scene. The right mouse button turns the hero.
class ZoEditorRoot : public engine::Component
{
public:
    /// The engine's time settings, which tools may change while the root is enabled.
    struct TimeParam
    {
        float fixedDeltaTime = 0, maximumDeltaTime = 0, timeScale = 0, maximumParticleDeltaTime = 0;

        void SaveTimeParam();
        void RecoverTimeParam() const;
    };

    /// To be set before it starts: whether it shows the scene of the effect profiler, without characters and displays.
    static inline bool IsEffectProfiler = false;

    std::string SceneName = "Assets&Tools&Editor&EditorScene&EditorScene";
    std::string HeroName = "Assets&Resources&Model&Player&base&female&body&Warrior.mod.bytes";
    std::string MonsterName = "Assets&Resources&Model&Player&base&male&body&Bandit.mod.bytes";

    ZoEditorRoot();
    ~ZoEditorRoot() override;

    // These belong to the running root. Without one they give null and do nothing.
    static ZoActorEntity* Hero();
    static ZoActorEntity* Target();
    static ZoEditDisplayInfo* DisplayInfo();
    static ZoEditActionDisplayInfo* ActionDisplayInfo();
    static ZoEditorDisplayMemory* DisplayMemory();
    static void SetTargetShow(bool isShow);
    static void SetHeroName(const std::string& name);

    void Init();
    void startGame();
    void SetSceneName(const std::string& name);
    /// Loads the scene with SceneName, unless it was the last one.
    void LoadScene();
    void OnLevelFinishedLoading(engine::Scene& scene, engine::Scenes::Mode mode);
    void OnEnterScene();
    void InitHero();
    /// Loads hero and target anew. The old ones stay where they are.
    void ReLoadHero();
    void OnLoadHero(const ZoEntityMessageParam& message);
    void OnLoadTarget(const ZoEntityMessageParam& message);

    void Enabled();
    void First();
    void EachFrame();
    void Late();
    void SceneLoaded(engine::Scene& scene);
    void Disabled();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    void TickEngine();
    void TurnHero();

    static inline engine::Ref<ZoEditorRoot> _editorRoot;

    engine::Ref<ZoActorEntity> mHero, mTarget;
    bool mTargetShow = false;
    float mHeroYaw = 0;
    std::int64_t mRunMilliSecond = 0; // when the last tick was, in real time
    std::string curScene;
    bool gameStarted = false;
    TimeParam mTimeParam;
};
