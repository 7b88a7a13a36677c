#pragma once

#include "engine/core/component.h"
#include "engine/input/gui.h"
#include "update/versions/zoupdateversion.h"

#include <optional>
#include <unordered_map>

/// The size of one bundle.
struct ZoCkeckFileInfo : engine::Counted
{
    std::string BundleName;
    std::int64_t BundleSize = -1; // bytes; -1 when the version file does not list the bundle
    bool Selected = true;         // whether it counts towards the total
    std::vector<std::string> FileNames;
    bool Foldout = false;
};

/// The platform and branch that a front end has chosen.
struct ZoSelectInfos
{
    std::int32_t PlatformIndex = 0;
    std::vector<std::string> Platforms{"PC", "ANDROID", "IOS"};
    std::int32_t VersionIndex = 0;
    std::vector<std::string> Versions{"主干", "分支"}; // trunk and branch

    std::int32_t GetGameId() const;
};

/// Adds up the sizes of all loaded bundles once a second, as the version file of the update lists them. The total shows
/// in the corner of the screen, and the list stands in "bundle.txt". Scripts switch it with
/// ZoMainFrame::ActivityBundleTest.
class ZoCalocBundleSize : public engine::Component
{
public:
    ZoCalocBundleSize();

    /// An instance that stands on no node and only serves calls.
    static ZoCalocBundleSize* GetInstance();

    // These two switch its lists on and off, not the component.
    void Enable();
    void Disable();
    void ResetInfos();

    /// Measures once. Nothing happens without its lists, or before the list of bundles has been read.
    void StartCheckSize();
    void LoadVersion();
    bool CheckInitInfo();
    /// Reads the sizes from a version file. False when no size is known afterwards.
    bool InitBundleSizeFromVersion(const std::string& path);
    void CalocLoadedLst();
    /// The entry of a bundle that was measured, or else a new one.
    engine::Ref<ZoCkeckFileInfo> GetFileBundleInfo(const std::string& name) const;
    std::int64_t GetSizeCount() const;
    void SaveLoadedBundle() const;
    /// Does nothing.
    void SaveVersion();
    static std::string FormatSize(std::int64_t bytes);
    static std::string FormatFilePath(const std::string& text);

    // For a front end with check lists
    /// The assets that one line of a check list names; "folder/*" names the folder's files.
    static std::vector<std::string> CheckNameStandard(const std::string& name);
    bool InitCheckListFromFile(const std::string& path);
    /// Copies a file. False, and an error in the log, when it fails, also when the name leads out of the folders.
    static bool CopyFileToLocal(const std::string& remoteFolder, const std::string& localFolder,
                                const std::string& name);
    // These do nothing: the front end does such things itself.
    void SelectCheckListFile();
    void SelectRepCheckListFile();
    bool GetFileFromRemote();

    void EachFrame();
    void Gui();

private:
    struct Lists
    {
        std::unordered_map<std::string, std::int64_t> mBundleInfo; // the size in bytes, by path
        std::vector<std::string> mCheckLst;
        std::vector<engine::Ref<ZoCkeckFileInfo>> mCheckInfos;
    };

    static inline engine::Ref<ZoCalocBundleSize> instance;

    std::optional<Lists> mLists = Lists();
    engine::Ref<ZoUpdateVersion> mAssetversion = engine::Make<ZoUpdateVersion>();
    std::string mSizeStr;
    std::int64_t mSizeCount = 0;
    float mTickTime = 0; // when it measured last, in real time
    engine::GuiStyle mGuiStyle;
};
