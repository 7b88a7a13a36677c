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

/// Before a version check: when a later application has been installed, the patches of the older one go, and the
/// application's own version file becomes the local one.
class ZoDLCFileMan : public engine::Counted
{
public:
    explicit ZoDLCFileMan(bool ingame);

    /// The file has the same name in the update folder and beside the application.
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
    engine::Ref<engine::Watched::Watch> mAsked; // the resource manager that has the request
    bool mHoldsFile = false;
};
