/*
 * Compares a freshly packed version file with the list already in the tree and copies only the
 * files that the tree lacks, into a folder named after the new resource version. Files whose
 * content is unchanged keep pointing to the folder that holds them. The key, both lists and the
 * version number are checked before the first write; then come the files, the list and, with a
 * key, its signature, each of which depends on the one before.
 */
#include "tools/pack/publish.h"

#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/cipher.h"
#include "engine/services/text.h"
#include "foundation/contentlayout.h"
#include "platform/zoplatformman.h"
#include "update/downloads/downloadfile.h"
#include "update/versions/zoversionbase.h"

#include <stdexcept>

namespace
{

void LoadVersionFile(ZoVersionBase& version, const std::string& file)
{
    if (!version.LoadFromFile(file))
        throw std::runtime_error(file + " cannot be read");
}

/// The folder in which an earlier version has the same file; empty when there is none.
std::string EarlierFolderOf(const ZoAssetItem& item, const ZoVersionBase& published)
{
    // The same path with another MD5 counts as changed, so it has no earlier folder, just like a
    // path that the list doesn't know.
    const ZoAssetItem* const old = published.FindItem(item.AssetPath);
    if (!old || old->MD5 != item.MD5)
        return {};
    // An item without a version code of its own lies in the folder of the list's version. In a
    // list of version 7, an item with the code "5" gives "5", and one with ERROR_VERSION_CODE
    // gives "7".
    return old->VersionCode == ContentLayout::ERROR_VERSION_CODE ? engine::Text(published.ResourceVersion)
                                                                 : old->VersionCode;
}

} // namespace

void Publish(const std::string& packed, const std::string& tree, const std::optional<std::string>& key)
{
    const std::string files = packed + "/StreamingAssets/", listed = tree + ZoPlatformMan::SLB_DIR_DEFAULT + "/";
    const std::string list = listed + ContentLayout::VersionName, signature = list + DownloadFile::SIGNATURE;
    // Reads the list from disk at each call, so it signs the old list before Save and the new one
    // after it. It needs a key.
    const auto sign = [&]
    { return std::string(engine::AsText(engine::SignEd25519(*key, engine::AsBytes(engine::File::ReadAll(list))))); };
    if (key)
        engine::SignEd25519(*key, {}); // a bad one is told before anything has changed
    else if (engine::File::Exists(signature))
        throw std::runtime_error(tree + " is signed: clients with the key would take no version without --key");
    const auto version = engine::Make<ZoVersionBase>(), published = engine::Make<ZoVersionBase>();
    LoadVersionFile(*version, files + ContentLayout::VersionName);
    if (engine::File::Exists(list))
        LoadVersionFile(*published, list);
    if (published->ResourceVersion > version->ResourceVersion)
        throw std::runtime_error(engine::Format("{0} has version {1} already, and no client goes back to {2}",
                                                {tree, published->ResourceVersion, version->ResourceVersion}));

    // Ed25519 gives the same signature for the same key and bytes, so signing the old list again
    // shows whether this key was used. This has to happen before Save replaces that list.
    if (key && engine::File::Exists(list) && engine::File::Exists(signature) &&
        engine::File::ReadAll(signature) != sign())
        engine::Console::Warning(
            "the last version in " + tree +
            " was not signed with this key: clients that know another one will refuse this version");

    const std::string own = engine::Text(version->ResourceVersion);
    bool hasNews = false;
    for (const engine::Ref<ZoAssetItem>& item : version->LstAssetItem())
    {
        const std::string earlier = EarlierFolderOf(*item, *published);
        // The list alone is not enough: a file that has gone from its folder is copied again into
        // this version's folder.
        if (!earlier.empty() && engine::File::Exists(tree + "/" + earlier + "/" + item->AssetPath))
        {
            // When version 8 follows 7, an unchanged file from folder 5 gets the code "5". If
            // version 8 is published twice, its own files are found in folder 8 and need no other
            // code.
            if (earlier != own)
                item->VersionCode = earlier;
            continue;
        }
        // Restoring a lost file is no news, because its content is the one that the list named
        // already.
        hasNews = hasNews || earlier.empty();
        const std::string target = tree + "/" + own + "/" + item->AssetPath;
        engine::Folders::Create(target.substr(0, target.rfind('/')));
        engine::File::Replace(target, engine::File::ReadAll(files + item->AssetPath));
    }
    if (hasNews && published->ResourceVersion == version->ResourceVersion)
        engine::Console::Warning(tree + " had version " + own +
                                 " already: players who have it keep its old files, so give changed ones a higher one");
    engine::Folders::Create(listed);
    // Saved after the loop, so that the list names no file before it has been copied.
    if (!version->Save(list, true))
        throw std::runtime_error("the version file cannot be written to " + listed);
    if (key)
        engine::File::Replace(signature, sign());
}
