#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"
#include "frame/zogame.h"

#include <atomic>
#include <memory>

class DlgLogo;
class DlgProfiler;
class DlgUserAgreementPop;

/// Drives the client: its state, from the logo to the game, and one tick a frame for everything below. A new state is
/// only asked for; the next frame enters it.
class ZoMainFrame : public engine::Watched
{
public:
    struct CLIENT_STATE
    {
        static constexpr int WAIT_FOR_SDK_LOGO = -1;
        static constexpr int LOGO = 0;
        static constexpr int UPDATE = 1;
        static constexpr int GAMEINIT = 2; // resources, then scripts
        static constexpr int GAMELOGIN = 3;
        static constexpr int GAMEGAME = 4;
        static constexpr int RECONNECT = 5;
        static constexpr int BEFORE_UPDATE = 6;
        static constexpr int COUNT = 7;
    };
    struct LOGOUT_TYPE
    {
        static constexpr int NONE = 0;
        static constexpr int EXIT = 1; // back to the update
        static constexpr int BACKLOGIN = 2;
        static constexpr int RESELROLE = 3;
        static constexpr int RECONNECT = 4;
    };

    /// The font of the developers' overlays, among the built-in resources.
    static constexpr char GUI_FONT[] = "Interface/Dependency/Font/Main";

    static void CreateInstance();
    static ZoMainFrame* Get();
    ~ZoMainFrame() override;

    // The root component passes these events on.
    void Awake();
    void Start();
    void Update();
    void LateUpdate();
    void OnApplicationPause(bool paused);
    void OnApplicationFocus(bool focus);
    void OnLowMemory();
    void OnLevelWasLoaded();
    void OnDestroy();
    void OnDrawGizmos();
    void OnGUI();

    int ClientState() const { return mClientState; }
    void SetClientState(int state); // a number of CLIENT_STATE, which the next frame enters
    int LogoutType() const { return mLogoutType; }
    void LogoutType(int type) { mLogoutType = type; }
    ZoSession* GetSession() const;

    // These lead from one state to the next.
    void StartLogoState();
    void SetLogoFinished();
    void PreparePlatformInfoCallback();
    void StartUpdateBeforeGame();
    void StartUpdate();
    void StartInit();
    void StartLogin();
    /// Enters the game. The scripts' DoStartGame gets both values.
    void StartGame(int instid, const engine::vec3& initpos);
    /// Leaves the game: with 1 for the update, 2 for the login, 3 for the choice of a character, and 4 to connect
    /// again.
    void LogoutGame(int type);

    void OnInitDLCError();

    /// Stops the game: nothing is ticked any more, and scripts get no frame events.
    void Pause();
    void Resume();
    void AndroidExit();

    /// Real milliseconds since the start, at the beginning of this frame. Any thread may ask.
    static std::int64_t RunMilliSecond() { return mRunMilliSecond; }
    /// When the game has started, in seconds since 1970 (UTC).
    std::int64_t GemeStartTime() const { return mGameStartTime; }

    /// Sets the resolution as a share of the screen's own.
    void SetUpResolution(float scale);
    float ResolutionScale() const { return mResolutionScale; }
    /// The screen's height as a share of 768 pixels.
    float ScreenScale() const { return mScreenScale; }
    void CalcScreenScale();

    /// When the screen was last touched, in real seconds since the start.
    float LastTouchTime() const { return mLastTouchTime; }
    void UpdateLastTouchTime();
    /// Ends the running gestures. Fingers that are down make no new ones.
    void ResetQuillet();

    // These are for developers: the scripts' own profiler, the profiler dialog, and the size of the loaded bundles (1
    // switches it on).
    void ActivityProfiler(bool isActiveProfiler);
    bool IsActivityProfiler(bool ignored = false) const;
    void ActivityProfilerTool(bool activeprofilerTool);
    DlgProfiler* ProfilerUI() const;
    void ActivityBundleTest(int active);
    static void LoadRemoteDebugServer();
    static void LoadProfilingLauncher();

private:
    ZoMainFrame();

    void StartSDK();
    void StartEngine();
    void SetResourceLoadingLevel();
    void SetUpScreen();
    void ReleaseGame();
    void CloseLogo();
    void SetTargetFrameRate(bool pause);
    std::uint32_t NextFrameTime();

    void UpdateClientState();
    void StayInState();
    void EnterState();
    void EnterBeforeUpdate();
    void EnterUpdate();
    void EnterGameInit();
    void EnterGameLogin();
    void EnterGame();
    bool InitGame();
    bool EnterLoginScripts();
    void DoStateWork(std::uint32_t deltime);
    void WaitForSDK();
    bool WaitsForAgreement();
    void PreparePlatformInfo();

    static void AndroidQuit();

    static inline std::unique_ptr<ZoMainFrame> mFramework;
    static inline std::atomic<std::int64_t> mRunMilliSecond = 0; // the network's worker reads it too

    std::unique_ptr<ZoGame> mGame;
    int mClientState = CLIENT_STATE::LOGO, mNewClientState = CLIENT_STATE::LOGO;
    int mLogoutType = LOGOUT_TYPE::NONE;
    engine::Ref<DlgLogo> logoUI;
    engine::Ref<DlgUserAgreementPop> mAgreementUI;
    bool mIsLogoFinished = false;
    int mStartGameInst = 0;
    engine::vec3 mStartGamePos{0, 0, 0};

    bool mPaused = false;
    bool mIsActiveProfiler = false;
    engine::Ref<DlgProfiler> mDlgProfiler;
    float mScreenScale = 1, mResolutionScale = 1;
    float mLastTouchTime = 0;
    std::int64_t mGameStartTime = 0;
};
