#pragma once

#include "engine/core/math.h"
#include "frame/zosession.h"

/// The game itself: a script table that "NewGame" of the main table makes, together with its session.
class ZoGame : public engine::Watched
{
public:
    // Scripts read these two as ZoG_GAME_VERSION and ZoG_BRANCH_VERSION.
    static constexpr std::uint32_t GameVersion = 2;
    static constexpr std::uint32_t BranchVersion = 1;

    /// The reasons for which the game loads, for "SetLoadType".
    struct LOADING_TYPE
    {
        static constexpr int ERROR = -1;
        static constexpr int NORMAL = 0;
        static constexpr int FIRST_LOGIN = 1;
        static constexpr int BACK_SEL_ROLE = 2;
        static constexpr int BACK_TO_LOGIN = 3;
        static constexpr int HOST_GOTO = 4; // the player goes to another server
        static constexpr int START_GAME = 5;
        static constexpr int CHANGE_LINE = 6;
    };

    ZoGame();

    /// The game's session; null when the scripts have made no game.
    ZoSession* GetSession() const;
    void Tick(std::uint32_t realdeltime);
    void Release();

    // Each calls the game table's function of that name. Without a game or the function nothing happens; an error of
    // the script is thrown.
    void SetLoadType(int type);
    bool InitGame();
    void StartLogin(int logoutType);
    void LogoutGame(int logoutType);
    void DoStartLoginWithoutStateChanged();
    void DoStartGame(int instid, const engine::vec3& initpos);
    void DoStartLogin(bool stateChanged);
    void DoLogoutGame(int logoutType);

    /// Deletes the databases of the configuration tables.
    static void DestoryDBDir();

private:
    script::Table mTableGame;
    engine::Ref<ZoSession> mSession;
};
