#pragma once

#include "engine/core/counted.h"
#include "platform/gameid.h"
#include "update/dialogs/msgboxtypes.h"

#include <cstdint>
#include <string>
#include <vector>

class ZoVersionBase;

/// A version as it is shown to the player.
class VersionInfo
{
public:
    bool ExistVersionInfo() const;
    void InitWithAssetVersion(const ZoVersionBase& version);
    void InitWithAssetVersionAndDefaultGameID(const ZoVersionBase& version, GAME_ID defaultGameID);
    /// Puts the game id and the game, branch and resource version into a text: "Version {0}" gives "Version 7.2.1.37".
    std::string GetVersionString(const std::string& format) const;

private:
    std::int32_t mVersion = 0, mBranchVersion = 0, mSepVersion = 0, mGameID = 0;
};

enum class UpdateSession
{
    Connecting = 0,
    DownLoading = 1,
    ToUpdate = 2, // the update before the game is over
    ToLogin = 3,  // the update at the start is over
    ToInit = 4
};

enum class UPDATE_MESSAGE_TYPE
{
    UPDATE_NONE = 0,
    UPDATE_HINT = 1,
    UPDATE_ERROR = 2
};

/// The stages of the game's start. Each has its share of the total bar.
enum class CUSTOM_LOAD_UI_STATE
{
    CUSTOM_LOAD_DEP_BUNDLE = 0,
    CUSTOM_LOAD_ASSET = 1,
    CUSTOM_LOAD_LUA = 2,
    CUSTOM_LOAD_COUNT = 3
};

/// Everything that an updater wants to show. The updater may change it at any time, and gives it to its dialog once a
/// frame.
class InfoParam : public engine::Counted
{
public:
    UpdateSession Session = UpdateSession::Connecting;
    std::string CenterNotice, BottomNotice, ShowText;
    VersionInfo LocalVersionInfo, ServerVersionInfo;

    // A request for the message box waits as long as its type is not UPDATE_NONE. The dialog takes it.
    UPDATE_MESSAGE_TYPE MessageType = UPDATE_MESSAGE_TYPE::UPDATE_NONE;
    bool ShowMessage = false; // otherwise the box is hidden
    std::string MessageTitle, MessageTest;
    std::int32_t MStyle = 0; // an MB_STYLE
    MsgBoxTypes::DelegateMsgBox Delegate;
    std::any Info1; // a std::vector<std::string> with the pictures of the box's animation
    std::string ButtonNO, ButtonYes, ButtonOK, ButtonCancel, ButtonOKCenter;

    // These are in percent.
    std::vector<float> lstProgress{0, 5, 90, 100}; // the places at which the stages begin and end
    CUSTOM_LOAD_UI_STATE uiProgressState = CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_DEP_BUNDLE;
    float totalProgress = 0;

    /// For the statistics. The dialog empties both once it has sent them.
    std::string BreakPointKey, BreakPointData;

    /// The bytes that the start-up updater has fetched; 0 without one.
    virtual std::int64_t CurrentSize() const;
    /// The bytes that the start-up updater has to fetch; 0 without one.
    virtual std::int64_t TotalSize() const;
    /// The share that is done; 1 when there is nothing to do.
    float DoneShare() const;

    void SetProgressState(CUSTOM_LOAD_UI_STATE state);
    float GetTotalProgress() const;
};

class BeforeGameInfoParam : public InfoParam
{
public:
    std::int64_t CurrentSize() const override;
    std::int64_t TotalSize() const override;
};
