#pragma once

#include "engine/core/counted.h"
#include "platform/gameid.h"
#include "update/dialogs/msgboxtypes.h"

#include <cstdint>
#include <string>
#include <vector>

class ZoVersionBase;

/// A version as the player reads it.
class VersionInfo
{
public:
    bool ExistVersionInfo() const;
    void InitWithAssetVersion(const ZoVersionBase& version);
    void InitWithAssetVersionAndDefaultGameID(const ZoVersionBase& version, GAME_ID defaultGameID);
    /// "Version {0}" gives "Version 7.2.1.37": game id, game, branch and resource version.
    std::string GetVersionString(const std::string& format) const;

private:
    std::int32_t mVersion = 0, mBranchVersion = 0, mSepVersion = 0, mGameID = 0;
};

enum class UpdateSession
{
    Connecting = 0,
    DownLoading = 1,
    ToUpdate = 2, // the before-game update is over
    ToLogin = 3,  // the start-up update is over
    ToInit = 4
};

enum class UPDATE_MESSAGE_TYPE
{
    UPDATE_NONE = 0,
    UPDATE_HINT = 1,
    UPDATE_ERROR = 2
};

/// The stages of the game's start, each with its share of the total bar.
enum class CUSTOM_LOAD_UI_STATE
{
    CUSTOM_LOAD_DEP_BUNDLE = 0,
    CUSTOM_LOAD_ASSET = 1,
    CUSTOM_LOAD_LUA = 2,
    CUSTOM_LOAD_COUNT = 3
};

/// All that an updater wants shown. It writes the record whenever it likes, and hands it to its dialog once a frame.
class InfoParam : public engine::Counted
{
public:
    UpdateSession Session = UpdateSession::Connecting;
    std::string CenterNotice, BottomNotice, ShowText;
    VersionInfo LocalVersionInfo, ServerVersionInfo;

    // A request to the message box waits while its type is not UPDATE_NONE; the dialog takes it.
    UPDATE_MESSAGE_TYPE MessageType = UPDATE_MESSAGE_TYPE::UPDATE_NONE;
    bool ShowMessage = false; // else the box is hidden
    std::string MessageTitle, MessageTest;
    std::int32_t MStyle = 0; // an MB_STYLE
    MsgBoxTypes::DelegateMsgBox Delegate;
    std::any Info1; // a std::vector<std::string> names the frames of the box's picture
    std::string ButtonNO, ButtonYes, ButtonOK, ButtonCancel, ButtonOKCenter;

    // Percent.
    std::vector<float> lstProgress{0, 5, 90, 100}; // where the stages begin and end
    CUSTOM_LOAD_UI_STATE uiProgressState = CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_DEP_BUNDLE;
    float totalProgress = 0;

    /// For the analytics; the dialog empties both once it has submitted them.
    std::string BreakPointKey, BreakPointData;

    /// Those of the start-up updater; 0 while there is none.
    virtual std::int64_t CurrentSize() const;
    virtual std::int64_t TotalSize() const;
    /// The one of the other; 1 when there is nothing to do.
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
