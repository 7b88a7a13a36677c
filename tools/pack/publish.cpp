#include "tools/pack/publish.h"

#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/contentlayout.h"
#include "platform/zoplatformman.h"
#include "update/versions/zoversionbase.h"

#include <stdexcept>

namespace
{

void LoadVersionFile(ZoVersionBase& version, const std::string& file)
{
    if (!version.LoadFromFile(file))
        throw std::runtime_error(file + " cannot be read");
}

/// The folder in which an earlier version has this very file; empty when there is none.
std::string EarlierFolderOf(const ZoAssetItem& item, const ZoVersionBase& published)
{
    const ZoAssetItem* const old = published.FindItem(item.AssetPath);
    if (!old || old->MD5 != item.MD5)
        return {};
    return old->VersionCode == ContentLayout::ERROR_VERSION_CODE ? engine::Text(published.ResourceVersion)
                                                                 : old->VersionCode;
}

} // namespace

void Publish(const std::string& packed, const std::string& tree)
{
    const std::string files = packed + "/StreamingAssets/", listed = tree + ZoPlatformMan::SLB_DIR_DEFAULT + "/";
    const auto version = engine::Make<ZoVersionBase>(), published = engine::Make<ZoVersionBase>();
    LoadVersionFile(*version, files + ContentLayout::VersionName);
    if (engine::File::Exists(listed + ContentLayout::VersionName))
        LoadVersionFile(*published, listed + ContentLayout::VersionName);
    if (published->ResourceVersion > version->ResourceVersion)
        throw std::runtime_error(engine::Format("{0} has version {1} already, and no client goes back to {2}",
                                                {tree, published->ResourceVersion, version->ResourceVersion}));

    const std::string own = engine::Text(version->ResourceVersion);
    for (const engine::Ref<ZoAssetItem>& item : version->LstAssetItem())
    {
        const std::string earlier = EarlierFolderOf(*item, *published);
        if (!earlier.empty() && engine::File::Exists(tree + "/" + earlier + "/" + item->AssetPath))
        {
            if (earlier != own)
                item->VersionCode = earlier;
            continue;
        }
        const std::string target = tree + "/" + own + "/" + item->AssetPath;
        engine::Folders::Create(target.substr(0, target.rfind('/')));
        engine::File::Replace(target, engine::File::ReadAll(files + item->AssetPath));
    }
    engine::Folders::Create(listed);
    if (!version->Save(listed + ContentLayout::VersionName, true))
        throw std::runtime_error("the version file cannot be written to " + listed);
}
