/*
 * Packs a content folder into the game's data folder and writes the new files only when nothing is
 * wrong. PackAll converts the content into mAssets, checks references, loads and thereby packs
 * each asset, sorts them into mBundles and gathers the output by name in mFiles, from which it is
 * written at last. Fail counts faults without stopping, so one run can tell of many, and PackAll
 * gives up between stages when there are any. Each stage reads what earlier ones left in these
 * members, so their order must stay. A stamp of program, options and content lets IsCurrent skip
 * all this.
 */
#include "tools/pack/packer.h"

#include "engine/assets/jsonpacker.h"
#include "engine/assets/packasset.h"
#include "engine/core/console.h"
#include "engine/core/consolefile.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/node.h"
#include "engine/rendering/assets/packedpicture.h"
#include "engine/services/digest.h"
#include "engine/services/regex.h"
#include "engine/services/text.h"
#include "foundation/config/commonutility.h"
#include "foundation/contentlayout.h"
#include "resources/zobundleinfomap.h"
#include "tools/pack/keptfiles.h"
#include "tools/pack/scenechecks.h"
#include "tools/pack/scriptpaths.h"
#include "tools/pack/treechecks.h"
#include "update/versions/zoversionbase.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>
#include <sstream>
#include <tuple>

using engine::File;
using engine::Folders;

namespace
{

// std::size of these arrays counts the closing null as well, hence the - 1 where a prefix is cut
// off.
constexpr char RESOURCES[] = "Assets/Resources/";
constexpr char TOOLS[] = "Assets/Tools/";
constexpr char STREAMING[] = "StreamingAssets/";
constexpr std::int32_t PACKED_GAME_VERSION = 2, PACKED_BRANCH_VERSION = 1; // as the client tells the platform
/// The file that tells what the last packing has made, and from what.
constexpr char STAMP[] = "packed.txt";
// What the last successful packing said on the console.
constexpr char WARNINGS[] = "warnings.txt";

/// Whether the game needs an asset before any bundle is open.
bool IsBuiltIn(const std::string& path)
{
    constexpr std::string_view FOLDERS[] = {"Update/", "ServerList/", "Package/", "RuntimeConsole/", "Profiler/"};
    // The comparison starts right behind the 17 characters of the prefix, so
    // "Assets/Resources/Update/a.prefab" is built in and "Assets/Resources/Effect/Update/a.prefab"
    // is not.
    return path.starts_with(RESOURCES) &&
           std::any_of(std::begin(FOLDERS), std::end(FOLDERS),
                       [&](std::string_view folder)
                       { return path.compare(std::size(RESOURCES) - 1, folder.size(), folder) == 0; });
}

std::string StemOf(const std::string& path)
{
    // Only the last ending goes: "x.mod.bytes" gives "x.mod". A path without a dot is kept whole.
    return path.substr(0, path.rfind('.'));
}

/// Takes the assets that a JSON file names as {"asset": path}.
void TakeReferences(const nlohmann::json& value, std::set<std::string>& paths)
{
    if (value.is_object() && value.contains("asset") && value["asset"].is_string())
        paths.insert(value["asset"]);
    // References may stand at any depth, in lists as well as in objects.
    if (value.is_structured())
        for (const nlohmann::json& field : value)
            TakeReferences(field, paths);
}

BundleRules ReadRules(const std::string& file)
{
    try
    {
        // Without the file there are simply no rules.
        return BundleRules(File::Exists(file) ? File::ReadAll(file) : "[]");
    }
    catch (const std::exception& exception)
    {
        throw std::runtime_error(file + ": " + exception.what());
    }
}

} // namespace

Packer::Packer(std::string content, std::string output, PackageOptions package)
    : mContent(std::move(content)), mOutput(std::move(output)), mPackage(package)
{
    // Paths are glued together with a '/', and DeleteOldOutput cuts the folder and one more
    // character off them, so a '/' at the end would spoil the names. A lone "/" stays.
    for (std::string* folder : {&mContent, &mOutput})
        while (folder->size() > 1 && folder->ends_with('/'))
            folder->pop_back();
    if (!Folders::Exists(mContent))
        throw std::runtime_error("there is no content folder " + mContent);
}

void Packer::Fail(const std::string& reason)
{
    // Nothing is thrown: the caller goes on to find further faults, and PackAll asks for the count
    // later.
    ++mFaults;
    engine::Console::Error(reason);
}

// Whether there is anything to do

std::string Packer::Stamp() const
{
    // The program itself is part of the stamp, so a newly built packer packs everything again.
    std::string signatures = Signature("/proc/self/exe");
    // The same content with other options gives another package.
    signatures += engine::Format("{0} {1} {2}\n", {mPackage.resourceVersion, mPackage.isSmall, mPackage.isForTools});
    const ContentFolder folder(mContent);
    for (const std::string& path : folder.Files("", true))
        signatures += Signature(folder.PlaceOf(path));
    return engine::Hex(engine::Md5(std::as_bytes(std::span(signatures))));
}

bool Packer::IsCurrent() const
{
    const std::string notes = mOutput + "/" + STAMP;
    if (!File::Exists(notes))
        return false;
    std::istringstream lines(File::ReadAll(notes));
    std::string line;
    // The first line is the stamp and the others are the names of the files made then. One that
    // has since been deleted makes the packing run again; whether one was altered is not looked
    // at.
    if (!std::getline(lines, line) || line != Stamp())
        return false;
    while (std::getline(lines, line))
        if (!File::Exists(mOutput + "/" + line))
            return false;
    return true;
}

bool Packer::Pack()
{
    Folders::Create(mOutput);
    const std::string said = mOutput + "/said.part";
    // From here to the second call the console's messages are also kept in this file.
    engine::KeepConsoleIn(said);
    const bool isPacked = PackAll();
    engine::KeepConsoleIn("");
    // After a failure the old warnings stay, as the old output does.
    if (isPacked)
        File::Replace(mOutput + "/" + WARNINGS, File::ReadAll(said));
    File::Delete(said);
    return isPacked;
}

void Packer::RepeatWarnings() const
{
    const std::string warnings = mOutput + "/" + WARNINGS;
    if (File::Exists(warnings))
        std::fputs(File::ReadAll(warnings).c_str(), stderr);
}

bool Packer::PackAll()
{
    // Taken before anything is read: a file that is saved during the packing then changes the next
    // stamp, and is packed the next time.
    const std::string stamp = Stamp();
    const auto named = ReadContent();
    if (mFaults > 0)
        return false; // all that names a damaged file would seem wrong too
    CheckReferences();
    if (mFaults > 0)
        return false;
    PackAssets();
    if (mFaults == 0) // or a text in place of a reference would pass for a script's path
        for (const auto& [file, paths] : named)
            Check(file, paths);
    SortIntoBundles();
    FollowReferences();
    // Needs the dependencies that FollowReferences has just worked out.
    CheckBundles();
    if (mFaults > 0)
        return false;
    // The versions come last, since they list the size and digest of the bundles and the bundle
    // map, and add to a file that WriteBuiltIn enters.
    WriteBundles();
    WriteBundleMap();
    WriteBuiltIn();
    WriteVersions();

    // The names are taken after WriteVersions, which removes the later bundles of a small package;
    // IsCurrent would otherwise miss them each time.
    std::string notes = stamp + "\n";
    for (const auto& [name, content] : mFiles)
        notes += name + "\n";
    // Both folders must exist even when nothing goes into them, as DeleteOldOutput lists them.
    for (const char* folder : {"/Resources", "/StreamingAssets"})
        Folders::Create(mOutput + folder);
    File::Delete(mOutput + "/" + STAMP); // a packing that is stopped half-way is done again
    for (const auto& [name, content] : mFiles)
        Write(name, content);
    // Old files go only when all new ones are written, and the stamp follows as the last step, so
    // it never vouches for half an output.
    DeleteOldOutput();
    File::Replace(mOutput + "/" + STAMP, notes);
    return true;
}

// Content

/// Gives the paths that each file names for scripts.
std::map<std::string, std::vector<ScriptPath>> Packer::ReadContent()
{
    ContentFolder folder(mContent);
    // The results wait here until all files are read, because converting one file can take another
    // that came before it.
    std::map<std::string, std::vector<ContentFile>> converted; // by the file that they come from
    std::map<std::string, std::vector<ScriptPath>> named;
    for (const std::string& path : folder.Files("", true))
    {
        const std::string file = folder.PlaceOf(path);
        // "a.png.json" belongs to "a.png" if that exists. "x.mod.json" is content of its own
        // unless there is a file "x.mod".
        if (path == "bundles.json" || (path.ends_with(".json") && File::Exists(file.substr(0, file.size() - 5))))
            continue; // rules, and settings that go with the file beside them
        if (path.starts_with(TOOLS) && !mPackage.isForTools)
            continue;
        if (path.starts_with(STREAMING))
        {
            // These are published as they are, in no bundle, and so their names are checked at
            // once.
            mFiles[path] = File::ReadAll(file);
            CheckName(path);
            continue;
        }
        const std::string settings = file + ".json";
        // The file that an error will blame: first the settings, and from the reading of the text
        // on the file itself.
        std::string read = settings;
        try
        {
            ContentFile source{path, {}, File::Exists(settings) ? File::ReadAll(settings) : "", &folder};
            // The result is thrown away; only the exception for broken JSON matters.
            if (!source.settings.empty()) // a fault in their JSON is told with their own name
                std::ignore = nlohmann::json::parse(source.settings, nullptr, true, true);
            read = file;
            source.text = folder.Read(path);
            // The script paths must be found before the next line moves the source away. They are
            // noted under the settings file if there is one.
            named[source.settings.empty() ? file : settings] = FindScriptPaths(source);
            converted[path] = Convert(std::move(source));
        }
        catch (const std::exception& exception)
        {
            Fail(read + ": " + exception.what());
        }
    }
    // Files that a converter has taken for another one do not become assets of their own.
    for (auto& [path, files] : converted)
        if (!folder.IsTaken(path))
            for (ContentFile& made : files)
                Enter(std::move(made), folder.Has(path + ".json") ? path + ".json" : path);
    return named;
}

/// How errors name an asset: by the author's own file, and its name if that becomes several.
std::string Packer::PlaceOf(const std::string& path) const
{
    // For "a.png" with the source "a.png.json" this is "a.png"; for "x.mod.bytes" made of
    // "x.mod.json" it is "x.mod.json: x.mod.bytes".
    const std::string& source = mAssets.at(path).source;
    return source.starts_with(path) ? path : source + ": " + path.substr(path.rfind('/') + 1);
}

/// An error's words for a missing asset, with the one that was probably meant: it has other capitals, or is made of
/// that file, as "x.mod.bytes" is of "x.mod.json". `separator` is the one that belongs into the path.
std::string Packer::NoAsset(const std::string& path, const std::string& separator) const
{
    const std::string sought = engine::ToLower(engine::Replace(path, "&", "/"));
    std::string like;
    // Sought as "Assets/x.mod.json", "Assets/x.mod.bytes" fits because its source and its stem
    // both match, while "Assets/x.cov.bytes" comes from the same source but has another stem. If
    // several fit, the last one is named.
    for (const auto& [known, asset] : mAssets)
        if (const std::string one = engine::ToLower(known);
            one == sought || (engine::ToLower(asset.source).starts_with(sought) && StemOf(one) == StemOf(sought)))
            like = known;
    // Without a likely asset, a path that does not begin with "Assets" gets an example of how to
    // write one.
    if (!like.empty())
        like = ", but " + engine::Replace(like, "/", separator);
    else if (!path.starts_with("Assets" + separator))
        like = "; write it like " + engine::Replace("Assets/Resources/Effect/Slash.prefab", "/", separator);
    return "there is no asset " + path + like;
}

/// Checks the assets that a file names for scripts. The game itself would only miss one when it needs it.
void Packer::Check(const std::string& file, const std::vector<ScriptPath>& paths)
{
    for (const ScriptPath& path : paths)
        if (!mAssets.contains(engine::Replace(path.asset, "&", "/")))
        {
            const std::string fault = file + ": " + path.field + ": " + NoAsset(path.asset, "&");
            if (file.ends_with(".lua")) // which may only ask whether it is there
                engine::Console::Warning(fault);
            else
                Fail(fault);
        }
        else if (path.asset.find('/') != path.asset.npos)
            Fail(file + ": " + path.field + ": write " + engine::Replace(path.asset, "/", "&") + ", with & for /");
}

/// Checks the assets that JSON names in references. It must be done before any is loaded: a material without its shader
/// would seem to have no fields.
void Packer::CheckReferences()
{
    for (const auto& [path, asset] : mAssets)
    {
        // Only kinds with a pack function are read as JSON here.
        if (!asset.slot->Kind() || !asset.slot->Kind()->pack)
            continue;
        std::set<std::string> named;
        // Broken JSON gives a discarded value instead of an exception, and in that no references
        // are found.
        TakeReferences(nlohmann::json::parse(asset.text, nullptr, false, true), named);
        // Unlike script paths, references are written with '/'. One with '&' is still looked up,
        // so that the error can tell a wrong separator from a missing asset.
        for (const std::string& one : named)
            if (const std::string right = engine::Replace(one, "&", "/"); !mAssets.contains(right))
                Fail(asset.source + ": " + NoAsset(one, "/"));
            else if (right != one)
                Fail(asset.source + ": write " + right + ", with / for &");
    }
}

/// Checks the name of a published file: ':' separates the version file's fields, and clients put the name into an
/// address.
void Packer::CheckName(const std::string& name)
{
    // A '%' alone is allowed: "50%off.txt" passes, since no two hexadecimal digits follow.
    static const engine::Regex UNFIT("[:?]|%[0-9A-Fa-f]{2}");
    if (UNFIT.Matches(name))
        Fail(name + ": a published name has no ':', no '?' and no escape such as %20");
}

void Packer::Enter(ContentFile file, const std::string& source)
{
    // The slot below keeps a reference to this key, so entries must neither move nor be erased as
    // long as slots can load.
    const auto [entered, isNew] = mAssets.try_emplace(std::move(file.path));
    Asset& asset = entered->second;
    // The first file keeps the place, and the error names both.
    if (!isNew)
        return Fail(asset.source + " and " + source + " both become " + entered->first);
    asset.source = source;
    const engine::AssetKind* const kind = engine::AssetKind::OfFile(entered->first);
    // The entry is completed all the same; the fault stops the packing once all content has been
    // read.
    if (!kind)
        Fail(source + ": the game has no files with this ending; docs/content.md lists those that it has");
    asset.text = std::move(file.text);
    // From here on `text` holds the packed picture, which CheckLoaded later unpacks as a test.
    if (kind == engine::AssetKind::Find("texture"))
        asset.text = engine::PackPicture(std::move(asset.text));
    asset.settings = std::move(file.settings);
    // With --tools nothing is left for bundles.
    asset.isBuiltIn = mPackage.isForTools || IsBuiltIn(entered->first);
    // The content is asked for only when the slot is loaded. An asset that needs another can thus
    // have it packed first, whatever the order in mAssets.
    asset.slot = engine::Make<engine::AssetSlot>(
        entered->first, kind, std::vector<std::string>(),
        [this, &path = entered->first]
        {
            const engine::BundleWriter::Asset& packed = Packed(path);
            return engine::AssetContent{engine::Make<engine::SharedBytes>(packed.content), packed.settings};
        });
}

const engine::BundleWriter::Asset& Packer::Packed(const std::string& path)
{
    Asset& asset = mAssets.at(path);
    // Packs at the first call and keeps the result, so loading, checking and writing all use the
    // same bytes. After a failure nothing is kept, and the next call tries again.
    if (!asset.packed)
        try
        {
            asset.packed = engine::PackAsset(path, asset.text, asset.settings);
        }
        catch (const std::exception& exception)
        {
            // An asset that was made of another file is led back to that file.
            throw std::runtime_error((asset.source == path ? "" : asset.source + ": ") + exception.what());
        }
    return *asset.packed;
}

/// Loads each asset as the game will, which also packs it.
void Packer::PackAssets()
{
    // Shaders first, since materials may ask for them by name.
    for (const auto& [path, asset] : mAssets)
        if (path.ends_with(".shader"))
            asset.slot->Load();
    for (const auto& [path, asset] : mAssets)
        try
        {
            // Scenes are checked by their packed bytes and are not loaded.
            if (asset.slot->Kind() == engine::AssetKind::Find("scene"))
                CheckScene(path, Packed(path).content);
            else if (const engine::Ref<engine::Object> loaded = asset.slot->Load())
                CheckLoaded(asset, *loaded);
            else
                ++mFaults; // the slot has said why
        }
        catch (const std::exception& exception)
        {
            Fail(asset.source + ": " + exception.what());
        }
}

/// Tells of what the game would pass over. A file that is no picture is refused, and so are settings that nothing
/// reads.
void Packer::CheckLoaded(const Asset& asset, engine::Object& loaded)
{
    const std::string& path = asset.slot->Path();
    // Only assets that are node trees, such as prefabs, have bones and components to check.
    if (const auto* const tree = dynamic_cast<const engine::Node*>(&loaded))
        CheckTree(PlaceOf(path), *tree);
    if (asset.slot->Kind() == engine::AssetKind::Find("texture") && !engine::UnpackPicture(asset.text))
        ++mFaults; // the loader has said so
    if (asset.settings.empty())
        return;
    // The loaded object asks for each field that it knows, and Finish then refuses the fields that
    // were not asked for.
    const nlohmann::json settings = nlohmann::json::parse(asset.settings, nullptr, true, true);
    engine::JsonPacker fields(settings);
    loaded.Describe(fields);
    fields.Finish();
}

// Bundles

void Packer::SortIntoBundles()
{
    const BundleRules rules = ReadRules(mContent + "/bundles.json");
    for (auto& [path, asset] : mAssets)
        try
        {
            // Assets that failed to pack have been counted as faults already.
            if (asset.isBuiltIn || !asset.packed)
                continue;
            const PackedBundle wanted = rules.Find(path);
            // The first asset of a bundle creates it with what its rule says. Each later one must
            // bring the same values, or it would depend on the order which of them held.
            PackedBundle& bundle = mBundles.try_emplace(wanted.name, wanted).first->second;
            if (bundle.stay != wanted.stay || bundle.state != wanted.state || bundle.language != wanted.language ||
                bundle.isLater != wanted.isLater)
                throw std::runtime_error("the rules disagree about " + wanted.name);
            // Such an asset goes into its bundle and also into the Resources folder, so it can be
            // had before the bundle is open.
            asset.isBuiltIn = rules.IsBuiltInAsWell(path);
            bundle.assets.push_back(path);
            mBundleOf[path] = wanted.name;
        }
        catch (const std::exception& exception)
        {
            Fail(PlaceOf(path) + ": " + exception.what());
        }
}

void Packer::FollowReferences()
{
    // For each bundle, those that its assets name directly. It may contain the bundle itself, when
    // one asset names another beside it.
    std::map<std::string, std::set<std::string>> direct;
    for (const auto& [path, asset] : mAssets)
    {
        if (!asset.packed)
            continue;
        for (const std::string& named : asset.packed->refs)
        {
            const auto bundle = mBundleOf.find(named);
            // A built-in asset may be needed while no bundle is open, so all that it names must be
            // built in too. This needs the final isBuiltIn of each asset, and so SortIntoBundles
            // must be through with all of them.
            if (asset.isBuiltIn && mAssets.at(named).packed && !mAssets.at(named).isBuiltIn)
                Fail(PlaceOf(path) + ": it is built in, unlike " + named + ", which it names");
            else if (bundle != mBundleOf.end() && mBundleOf.contains(path))
                direct[mBundleOf[path]].insert(bundle->second);
        }
    }

    // The game loads the listed ones and follows no further.
    for (auto& [name, bundle] : mBundles)
    {
        // The start is not put in, so it turns up here only when a way through other bundles leads
        // back: with a needing b and b needing a, the list for a is a and b, and Check refuses it.
        // Assets that name each other within one bundle do not count.
        std::set<std::string> reached;
        std::vector<std::string> open{name};
        while (!open.empty())
        {
            const std::string next = std::move(open.back());
            open.pop_back();
            for (const std::string& needed : direct[next])
                if (needed != next && reached.insert(needed).second)
                    open.push_back(needed);
        }
        // A set gives the names in order, which the binary search in Check relies on.
        bundle.dependencies.assign(reached.begin(), reached.end());
    }
}

void Packer::CheckBundles()
{
    for (const auto& [name, bundle] : mBundles)
    {
        CheckName(name);
        Check(bundle);
    }
}

void Packer::Check(const PackedBundle& bundle)
{
    const auto holds = [&](std::string_view end)
    {
        return std::any_of(bundle.assets.begin(), bundle.assets.end(),
                           [&](const auto& path) { return path.ends_with(end); });
    };

    if (holds(".varne") && bundle.assets.size() > 1)
        Fail(bundle.name + ": a scene needs a bundle to itself");
    // Works only on a sorted list, as FollowReferences leaves it.
    if (std::binary_search(bundle.dependencies.begin(), bundle.dependencies.end(), bundle.name))
        Fail(bundle.name + ": it needs itself through other bundles, so that none of them could ever be closed");

    // All that these hold is loaded at the start, with nothing beside it.
    if (bundle.state != "CAN_UNLOAD_DB_PACKAGE" && bundle.state != "CAN_UNLOAD_SHADER_PACKAGE")
    {
        if (holds(".shader") || holds(".shadervariants"))
            Fail(bundle.name + ": shaders need the state CAN_UNLOAD_SHADER_PACKAGE");
        if (holds(".db.bytes"))
            Fail(bundle.name + ": databases need the state CAN_UNLOAD_DB_PACKAGE");
        // The rules from here on are for bundles that are loaded at the start.
        return;
    }
    if (bundle.isLater)
        Fail(bundle.name + ": it is loaded at the start and cannot come later");
    if (!bundle.dependencies.empty())
        Fail(bundle.name + ": it is loaded at the start and may need no other bundle, unlike " +
             bundle.dependencies.front());
    if (holds(".mod.bytes") || holds(".att.bytes"))
        Fail(bundle.name + ": it is loaded at the start, which would wait for ever for .mod.bytes and .att.bytes");
}

// Output

void Packer::WriteBundles()
{
    for (const auto& [name, bundle] : mBundles)
    {
        engine::BundleWriter writer(name);
        // The assets were packed when they were loaded, so this only fetches the kept bytes.
        for (const std::string& path : bundle.assets)
            writer.Add(Packed(path));
        mFiles[STREAMING + name] = writer.Finish();
    }
}

void Packer::WriteBundleMap()
{
    ZoBundleInfoMap map;
    for (const auto& [name, bundle] : mBundles)
    {
        const auto record = engine::Make<ZoBundle>(name);
        record->StayType = CommonUtility::ChangeType<ASSET_STAY_TYPE>(bundle.stay);
        record->BundleState = CommonUtility::ChangeType<BUNDLE_STATE>(bundle.state);
        record->CurrentLanguage = bundle.language;
        // The game looks files up with '&' in place of '/', here as in scripts.
        for (const std::string& path : bundle.assets)
            record->AddFile(engine::Replace(path, "/", "&"));
        map.AddBundle(record);
    }
    // A second round, because a bundle may depend on one that comes after it, and all records must
    // be in the map before they can be found by name.
    for (const engine::Ref<ZoBundle>& record : map.LstBundle())
    {
        std::vector<engine::Ref<ZoBundle>> needed;
        for (const std::string& name : mBundles.at(record->BundleName).dependencies)
            needed.push_back(map.GetBundleByBundleName(name));
        record->SetDependencyBundles(std::move(needed));
    }
    Folders::Create(mOutput);
    // SaveToPath writes only to a file, so the bytes go through this one into mFiles.
    const std::string file = mOutput + "/map.part";
    for (const char* name : {ZoBundleInfoMap::BUNDLE_INFO_NAME, ZoBundleInfoMap::BUNDLE_INFO_TXT_NAME})
    {
        // This compares addresses, which is enough because `name` is one of these two pointers
        // itself.
        const bool isForTheGame = name == ZoBundleInfoMap::BUNDLE_INFO_NAME; // the text is for people
        if (!map.SaveToPath(file, static_cast<std::uint32_t>(mPackage.resourceVersion), isForTheGame))
            throw std::runtime_error("the bundle map cannot be written to " + file);
        // The game's map lies among the streaming files and is listed in the version. The text
        // lies directly in the output folder, where it is not listed.
        mFiles[std::string(isForTheGame ? STREAMING : "") + name] = File::ReadAll(file);
    }
    File::Delete(file);
}

void Packer::WriteBuiltIn()
{
    for (const auto& [path, asset] : mAssets)
    {
        if (!asset.isBuiltIn)
            continue;
        // "Assets/Resources/Update/a.prefab" becomes "Resources/Update/a.prefab", and
        // "Assets/Effect/b.prefab" becomes "Resources/Effect/b.prefab".
        const std::string name =
            (path.starts_with(RESOURCES) ? "" : "Resources/") + path.substr(std::string_view("Assets/").size());
        // PackAll has stopped before this if any asset could not be packed, so there is content
        // here.
        mFiles[name] = asset.packed->content;
        if (!asset.settings.empty())
            mFiles[name + ".json"] = asset.settings;
    }
}

/// Writes the version files. The start-up update compares the list of all files, and a small package also has the list
/// of the files that come with it.
void Packer::WriteVersions()
{
    // Both lists are made before any version file enters mFiles, so that they do not list
    // themselves, and before the later bundles are removed, whose size and digest the full list
    // needs.
    const std::string all = VersionText(true), shipped = mPackage.isSmall ? VersionText(false) : "";
    const auto builtIn = [](const char* path) { return std::string("Resources/") + path + ContentLayout::TxtExt; };
    mFiles[std::string(STREAMING) + ContentLayout::VersionName] = all;
    mFiles[builtIn(ContentLayout::VERSION_FILE_PATH_IN_RES)] = all;
    // After the content's own lines, such as the application's version code.
    mFiles[builtIn("Package/PackageInfo")] +=
        mPackage.isSmall ? "\nPackageType:SMALL_PACKAGE\n" : "\nPackageType:NORMAL_PACKAGE\n";
    if (!mPackage.isSmall)
        return;
    mFiles[std::string(STREAMING) + ContentLayout::SmallPackageVersionName] = shipped;
    mFiles[builtIn(ContentLayout::SMALL_VERSION_FILE_PATH)] = shipped;
    // The full list still names these bundles, and they are only left out of the output.
    for (const auto& [name, bundle] : mBundles)
        if (bundle.isLater)
            mFiles.erase(STREAMING + name);
}

std::string Packer::VersionText(bool withLaterBundles) const
{
    const auto version = engine::Make<ZoVersionBase>();
    version->GameVersion = PACKED_GAME_VERSION;
    version->BranchVersion = PACKED_BRANCH_VERSION;
    version->ResourceVersion = mPackage.resourceVersion;
    for (const auto& [path, content] : mFiles)
    {
        if (!path.starts_with(STREAMING))
            continue;
        const auto item = engine::Make<ZoAssetItem>();
        // Without the folder in front, the path of a bundle is just its name, and so it can be
        // looked up in mBundles. Other files are not found there and keep the item's own language.
        item->AssetPath = path.substr(std::size(STREAMING) - 1);
        if (const auto bundle = mBundles.find(item->AssetPath); bundle != mBundles.end())
        {
            if (bundle->second.isLater && !withLaterBundles)
                continue;
            item->CurrentLanguage = bundle->second.language;
        }
        item->Size = static_cast<std::int32_t>(content.size());
        item->MD5 = engine::Hex(engine::Md5(std::as_bytes(std::span(content))));
        version->AddAssetItem(item);
    }
    // Must follow the last item, since it sums up their sizes.
    version->RefreshTotalSize();

    const std::string file = mOutput + "/version.part";
    if (!version->Save(file, true))
        throw std::runtime_error("the version file cannot be written to " + file);
    const std::string text = File::ReadAll(file);
    File::Delete(file);
    return text;
}

void Packer::Write(const std::string& name, const std::string& content)
{
    const std::string file = mOutput + "/" + name;
    // A file with the same content is not touched, so it keeps its time.
    if (File::Exists(file) && File::ReadAll(file) == content)
        return;
    Folders::Create(file.substr(0, file.rfind('/')));
    File::Replace(file, content);
}

void Packer::DeleteOldOutput()
{
    // Only these two folders are cleared; the stamp, the warnings and the bundle map's text lie
    // beside them and stay.
    for (const char* folder : {"/Resources", "/StreamingAssets"})
        for (const std::string& file : Folders::Files(mOutput + folder, "*", true))
            if (!mFiles.contains(file.substr(mOutput.size() + 1)))
                File::Delete(file);
}
