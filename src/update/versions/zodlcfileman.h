#pragma once

#include "engine/core/object.h"
#include "update/versions/zoversionbase.h"

enum class DLCFILE_STATE
{
    BEGIN = 0,
    LOADING = 1,
    COMPARE = 2,
    FINISHED = 3
};

/// Prepares a version check. After a later application was installed, it deletes the updates of the older one and takes
/// over the version file of the application.
class ZoDLCFileMan : public engine::Counted
{
public:
    explicit ZoDLCFileMan(bool ingame);

    /// Starts with a version file, which has the same name in the update folder and in the application.
    bool PrepareVersionFile(const std::string& filedir, const std::string& filename);
    void Update();
    bool IsFinished() const;
    void Release();

    void OnLoadVersionFile(const std::string& name, const engine::Ref<engine::Object>& data);
    void CopyFile();
    void CleanFile();

private:
    void AskForShippedFile();
    void DeleteListedFiles() const;

    engine::Ref<ZoVersionBase> mStreamVersion, mPersistVersion;
    DLCFILE_STATE mState = DLCFILE_STATE::BEGIN;
    std::string mFileDir, mFileName;
    engine::Ref<engine::Watched::Watch> mAsked; // set while the resource manager has the request
    bool mHoldsFile = false;
};
