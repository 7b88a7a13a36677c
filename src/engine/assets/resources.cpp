/*
 * Maps paths under "Assets/Resources/" to files in the data folder and keeps the slot of each path
 * that was opened. Open takes the whole path and is where slots for files are made; Below and
 * Choose list folders and go through it. Objects from Register share the same map under a path
 * without an extension, where Choose looks before it lists any files.
 */
#include "engine/assets/resources.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/assetslot.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"

#include <algorithm>
#include <map>

namespace engine
{

namespace
{

constexpr std::string_view PREFIX = "Assets/Resources/";

std::string Folder()
{
    return Application::DataFolder() + "/Resources/";
}

/// The slots that were asked for, by their whole path.
std::map<std::string, Ref<AssetSlot>, std::less<>>& BuiltInSlots()
{
    // The map is never destroyed, so its slots are not released while other statics end.
    static auto* slots = new std::map<std::string, Ref<AssetSlot>, std::less<>>;
    static std::string folder;
    if (folder != Folder()) // only tests change it
    {
        slots->clear();
        folder = Folder();
    }
    return *slots;
}

AssetContent Read(const std::string& file)
{
    AssetContent content{Make<SharedBytes>(File::ReadAll(file)), ""};
    if (const std::string settings = file + ".json"; File::Exists(settings))
        content.settings = File::ReadAll(settings);
    return content;
}

/// A file's name without its last extension.
std::string_view Stem(std::string_view file)
{
    // A dot counts only in the last name: "Update/DlgLogo.prefab" gives "Update/DlgLogo", but
    // "v1.2/readme" stays whole because a slash follows the dot.
    const std::size_t dot = file.rfind('.');
    return dot == std::string_view::npos || file.find('/', dot) != std::string_view::npos ? file : file.substr(0, dot);
}

} // namespace

AssetSlot* Resources::Open(std::string_view path)
{
    if (const auto known = BuiltInSlots().find(path); known != BuiltInSlots().end())
        return known->second;
    // A ".." could lead out of the folder, so a path that contains it anywhere gives null, even
    // "a..b.txt".
    if (!path.starts_with(PREFIX) || path.find("..") != std::string_view::npos)
        return nullptr;
    const std::string file = Folder().append(path.substr(PREFIX.size()));
    const AssetKind* kind = AssetKind::OfFile(path);
    if (!kind || !File::Exists(file))
        return nullptr;
    const auto slot =
        Make<AssetSlot>(std::string(path), kind, std::vector<std::string>(), [file] { return Read(file); });
    return BuiltInSlots()[std::string(path)] = slot;
}

std::vector<AssetSlot*> Resources::Below(std::string_view folder)
{
    std::vector<AssetSlot*> slots;
    const std::string below = Folder().append(folder);
    if (!Folders::Exists(below))
        return slots;
    for (const std::string& file : Folders::Files(below, "*", true))
        if (AssetSlot* slot = Open(std::string(PREFIX).append(file.substr(Folder().size()))))
            slots.push_back(slot);
    return slots;
}

AssetSlot* Resources::Choose(std::string_view path, bool (*fits)(const Object*))
{
    const std::string whole = std::string(PREFIX).append(path);
    if (const auto coded = BuiltInSlots().find(whole); coded != BuiltInSlots().end())
        return coded->second;

    // Without a slash rfind gives npos, and npos + 1 is 0: "DlgLogo" is sought in the top folder,
    // "Update/DlgLogo" in "Update/".
    const std::string folder = Folder().append(path.substr(0, path.rfind('/') + 1));
    std::vector<AssetSlot*> found;
    if (!path.empty() && Folders::Exists(folder))
        for (const std::string& file : Folders::Files(folder))
            if (Stem(file).substr(Folder().size()) == path)
                if (AssetSlot* slot = Open(std::string(PREFIX).append(file.substr(Folder().size()))))
                    found.push_back(slot);
    if (found.empty())
        return nullptr;
    // Candidates are loaded only when there are several. A single one is returned unchecked, and
    // the cast in Load then gives null for a wrong class.
    if (found.size() > 1)
        for (AssetSlot* slot : found)
            if (fits(slot->Load()))
                return slot;
    return found.front();
}

AssetSlot* Resources::FindScene(std::string_view name)
{
    // The slash makes the whole file name count: "Main" finds "Levels/Main.varne" but not
    // "Levels/OldMain.varne".
    const std::string end = "/" + std::string(name) + ".varne";
    const std::vector<AssetSlot*> all = Below("");
    const auto found =
        std::find_if(all.begin(), all.end(), [&](const auto* slot) { return slot->Path().ends_with(end); });
    return found == all.end() ? nullptr : *found;
}

void Resources::Register(std::string_view path, Ref<Object> object)
{
    const std::string whole = std::string(PREFIX).append(path);
    BuiltInSlots().erase(whole);
    if (object)
        BuiltInSlots()[whole] = Make<AssetSlot>(whole, std::move(object));
}

Ref<Object> Resources::LoadSlot(AssetSlot& slot)
{
    return slot.Load();
}

} // namespace engine
