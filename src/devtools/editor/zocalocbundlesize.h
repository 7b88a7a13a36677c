#pragma once

#include "engine/core/component.h"
#include "engine/input/gui.h"
#include "update/versions/zoupdateversion.h"

#include <optional>
#include <unordered_map>

/// One measured bundle.
struct ZoCkeckFileInfo : engine::Counted
{
    std::string BundleName;
    std::int64_t BundleSize = -1; // while the version file doesn't list it
    bool Selected = true;         // it counts towards the total
    std::vector<std::string> FileNames;
    bool Foldout = false;
};

/// A front end's choice of platform and branch.
struct ZoSelectInfos
{
    std::int32_t PlatformIndex = 0;
    std::vector<std::string> Platforms{"PC", "ANDROID", "IOS"};
    std::int32_t VersionIndex = 0;
    std::vector<std::string> Versions{"主干", "分支"}; // trunk and branch

    std::int32_t GetGameId() const;
};

/// Once a second adds up the loaded bundles, by their sizes in the update's version file. The total shows in the corner
/// of the screen, and the list stands in "bundle.txt". Scripts switch it with ZoMainFrame::ActivityBundleTest.
class ZoCalocBundleSize : public engine::Component
{
public:
    ZoCalocBundleSize();

    /// One that stands on no node, and only serves calls.
    static ZoCalocBundleSize* GetInstance();

    // Of its lists: they have nothing to do with the component's own switch.
    void Enable();
    void Disable();
    void ResetInfos();

    /// One pass; none without its lists or before the bundle map is read.
    void StartCheckSize();
    void LoadVersion();
    bool CheckInitInfo();
    /// False when it knows no size afterwards.
    bool InitBundleSizeFromVersion(const std::string& path);
    void CalocLoadedLst();
    /// The measured one of that name, or else a new one.
    engine::Ref<ZoCkeckFileInfo> GetFileBundleInfo(const std::string& name) const;
    std::int64_t GetSizeCount() const;
    void SaveLoadedBundle() const;
    /// Writes nothing.
    void SaveVersion();
    static std::string FormatSize(std::int64_t bytes);
    static std::string FormatFilePath(const std::string& text);

    // For a front end with check lists
    /// The assets that one line of a check list names; "folder/*" names the folder's files.
    static std::vector<std::string> CheckNameStandard(const std::string& name);
    bool InitCheckListFromFile(const std::string& path);
    /// False, and an error line, also for a name that leaves the folders.
    static bool CopyFileToLocal(const std::string& remoteFolder, const std::string& localFolder,
                                const std::string& name);
    // The front end does these itself.
    void SelectCheckListFile();
    void SelectRepCheckListFile();
    bool GetFileFromRemote();

    void EachFrame();
    void Gui();

private:
    struct Lists
    {
        std::unordered_map<std::string, std::int64_t> mBundleInfo; // bytes by path
        std::vector<std::string> mCheckLst;
        std::vector<engine::Ref<ZoCkeckFileInfo>> mCheckInfos;
    };

    static inline engine::Ref<ZoCalocBundleSize> instance;

    std::optional<Lists> mLists = Lists();
    engine::Ref<ZoUpdateVersion> mAssetversion = engine::Make<ZoUpdateVersion>();
    std::string mSizeStr;
    std::int64_t mSizeCount = 0;
    float mTickTime = 0; // real time of the last pass
    engine::GuiStyle mGuiStyle;
};
