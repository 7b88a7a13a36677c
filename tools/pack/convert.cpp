/*
 * Turns files of readable content into the assets that the game loads. Convert checks the syntax,
 * then gives the file to the first entry of CONVERSIONS that fits its path; a file that fits none
 * keeps its path and content. Before that, names that nearly fit an entry are refused or warned
 * about, so that a misplaced file doesn't go unnoticed. ContentFolder works with paths relative to
 * the content and remembers which files were taken as material for others.
 */
#include "tools/pack/convert.h"

#include "engine/assets/assetkind.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/assets/shader.h"
#include "engine/services/database.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "engine/services/xml.h"
#include "foundation/config/stringsmapreader.h"
#include "tools/pack/attackfile.h"
#include "tools/pack/flocks.h"
#include "tools/pack/gltf/gltf.h"
#include "tools/pack/ground.h"
#include "tools/pack/interface.h"
#include "tools/pack/keptfiles.h"
#include "tools/pack/modelfile.h"
#include "tools/pack/scenedata.h"

#include <lua.hpp>

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>

namespace
{

/// "Lua/a/b.lua" becomes "Assets/Resources/LuaGen64/Lua/a/b.lua.bytes".
std::vector<ContentFile> ConvertScript(ContentFile file)
{
    if (!file.path.ends_with(".lua"))
        file.Warn("only scripts belong here, which end with .lua");
    return {{"Assets/Resources/LuaGen64/" + file.path + ".bytes", std::move(file.text)}};
}

// Writes the table to a temporary database file and returns that file's bytes. The rows go in by
// the order of their keys, as the map sorts them.
std::string MakeDatabase(const std::map<std::string, std::string>& table)
{
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("table-" + std::to_string(::getpid()));
    // A file left behind under the same process number could already hold a table "Sheet1".
    std::filesystem::remove(path);
    {
        // The inner block ends the statement, the transaction and the database, in this order,
        // before the file is read.
        engine::Database database(path.string(), engine::Database::Mode::Create);
        database.Run("CREATE TABLE \"Sheet1\" (id TEXT PRIMARY KEY, content TEXT)");
        engine::Transaction transaction(database);
        engine::Statement insert(database, "INSERT INTO \"Sheet1\" VALUES (?, ?)");
        for (const auto& [key, value] : table)
        {
            insert.Bind(1, key);
            insert.Bind(2, value);
            insert.Next();
            // The statement is used again for the next row, so it has to be reset before the next
            // Bind.
            insert.Reset();
        }
        transaction.Commit();
    }
    std::string content = engine::File::ReadAll(path.string());
    std::filesystem::remove(path);
    return content;
}

/// Refuses lines of a table without "=", which the game would pass over.
void RefuseLinesWithoutValue(const std::string& table)
{
    // Empty lines and those that begin with "//" after trimming are allowed. Elsewhere one "=" at
    // any place is enough.
    StringsMapReader reader(std::as_bytes(std::span(table)));
    while (const auto line = reader.ReadLine())
        if (const std::string_view text = engine::Trim(*line);
            !text.empty() && !text.starts_with("//") && text.find('=') == text.npos)
            throw std::runtime_error("the line \"" + std::string(text) + "\" has no \"=\"");
}

/// A table of key=value lines stays as it is, and stands in "Config_DB" as a database too.
std::vector<ContentFile> ConvertTable(ContentFile file)
{
    RefuseLinesWithoutValue(file.text);
    const auto values = StringsMapReader(std::as_bytes(std::span(file.text))).ReadStr2StrDict(file.path);
    // Relies on the path having been chosen by its entry in CONVERSIONS, which ensures the 4
    // characters ".txt" and a folder "/Config/". "Assets/Resources/Config/x.txt" gives
    // "Assets/Resources/Config_DB/x.db.bytes".
    std::string path = file.path.substr(0, file.path.size() - 4) + ".db.bytes";
    path.replace(path.find("/Config/"), 8, "/Config_DB/");
    ContentFile database{std::move(path), MakeDatabase({values.begin(), values.end()})};
    return {std::move(file), std::move(database)};
}

/// Puts the included files into a shader. They stand beside it or come with the engine.
std::vector<ContentFile> ConvertShader(ContentFile file)
{
    file.text = engine::Shader::Expand(file.text,
                                       [&](const std::string& name)
                                       {
                                           // A file in the content goes before one of the engine
                                           // with the same name. The shader needs its folder set
                                           // here, as an include is looked up in it.
                                           const std::string path = file.Beside(name);
                                           return file.folder->Has(path) ? file.folder->Read(path)
                                                                         : std::string(engine::BuiltInShaderFile(name));
                                       });
    return WithClipVariants(std::move(file));
}

// For files that matter only as part of others: shaders include them, and no asset is made.
std::vector<ContentFile> ConvertToNothing(ContentFile)
{
    return {};
}

/// Checks texts that the game would only read when it needs them. An error throws.
void CheckSyntax(const ContentFile& file)
{
    // The document is built only for the error that it throws, and dropped at once.
    if (file.path.ends_with(".xml"))
        engine::XmlDocument{file.text};
    if (!file.path.ends_with(".lua"))
        return;
    // Loading compiles the script without running it. The pointer closes the machine on the throw
    // too, by which time the exception has its own copy of the message. The "=" makes Lua write
    // the chunk's name as it stands, as in "line:12: ...".
    const std::unique_ptr<lua_State, void (*)(lua_State*)> machine(luaL_newstate(), &lua_close);
    if (luaL_loadbuffer(machine.get(), file.text.data(), file.text.size(), "=line") != 0)
        throw std::runtime_error(lua_tostring(machine.get(), -1));
}

struct Conversion
{
    bool (*fits)(const std::string& path);
    std::vector<ContentFile> (*convert)(ContentFile file);
};

// The first entry that fits wins, so the order counts: "Lua/Config/a.txt" fits the first two and
// is treated as a script, not as a table.
constexpr Conversion CONVERSIONS[] = {
    {[](const std::string& path) { return path.starts_with("Lua/") || path.starts_with("Brasc/Lua/"); }, ConvertScript},
    {[](const std::string& path) { return path.ends_with(".txt") && path.find("/Config/") != std::string::npos; },
     ConvertTable},
    {[](const std::string& path) { return path.ends_with("data/ground.json"); },
     [](ContentFile file) { return ConvertOnce(std::move(file), ConvertGround); }},
    {[](const std::string& path) { return path.ends_with("data/records.json"); }, ConvertSceneData},
    {[](const std::string& path) { return path.ends_with("Config/Flocks.json"); }, ConvertFlocks},
    {[](const std::string& path) { return path.ends_with(".glb") || path.ends_with(".gltf"); }, ConvertGltf},
    {[](const std::string& path) { return path.ends_with(".atlas"); }, ConvertAtlas},
    {[](const std::string& path) { return path.ends_with(".font"); }, ConvertFont},
    {[](const std::string& path) { return path.ends_with(".mod.json"); }, ConvertModelFile},
    {[](const std::string& path) { return path.ends_with(".att.json"); }, ConvertAttackFile},
    {[](const std::string& path) { return path.ends_with(".shader"); }, ConvertShader},
    {[](const std::string& path) { return path.ends_with(".glsl"); }, ConvertToNothing},
};

const Conversion* ConversionOf(const std::string& path)
{
    const auto found = std::ranges::find_if(CONVERSIONS, [&](const Conversion& one) { return one.fits(path); });
    return found == std::end(CONVERSIONS) ? nullptr : found;
}

/// Refuses settings without their file: "x.png.json" comes here only when "x.png" is missing.
void RefuseLostSettings(const std::string& path)
{
    // A path without .json gets an empty owner, which fits no conversion.
    const std::string owner = path.ends_with(".json") ? path.substr(0, path.size() - 5) : "";
    if (ConversionOf(owner) || engine::AssetKind::OfFile(owner))
        throw std::runtime_error("these are settings, but there is no file " + owner);
}

} // namespace

bool ContentFolder::Has(const std::string& path) const
{
    return engine::File::Exists(PlaceOf(path));
}

std::vector<std::string> ContentFolder::Files(const std::string& folder, bool withSubfolders) const
{
    std::vector<std::string> paths;
    // The search for "/." starts behind the content folder's own path. Otherwise a content folder
    // that itself lies below a hidden one would seem to have no files.
    for (const std::string& file : engine::Folders::Files(PlaceOf(folder), "*", withSubfolders))
        if (file.find("/.", mFolder.size()) == file.npos && !file.ends_with('~'))
            paths.push_back(file.substr(mFolder.size() + 1));
    return paths;
}

std::string ContentFolder::Read(const std::string& path) const
{
    std::string text = engine::File::ReadAll(PlaceOf(path));
    if (text.starts_with(engine::ByteOrderMark(engine::Encoding::UTF8))) // as some editors write it
        text.erase(0, 3);
    return text;
}

std::string ContentFolder::Take(const std::string& path)
{
    mTaken.insert(path);
    return Read(path);
}

std::string ContentFile::Beside(const std::string& name) const
{
    // This works on the text of the path alone, without looking at the disk. From "a/b/c.txt",
    // "../d.bin" gives "a/d.bin", while "../../../d.bin" still begins with ".." and is refused. An
    // absolute name replaces the folder in front of it, hence the first check.
    const std::filesystem::path whole = (std::filesystem::path(path).parent_path() / name).lexically_normal();
    if (whole.is_absolute() || whole.empty() || *whole.begin() == "..")
        throw std::runtime_error(name + " lies outside the content");
    return whole.string();
}

void ContentFile::Warn(const std::string& reason) const
{
    engine::Console::Warning((folder ? folder->PlaceOf(path) : path) + ": " + reason);
}

std::vector<ContentFile> Convert(ContentFile file)
{
    CheckSyntax(file);
    if (const Conversion* const conversion = ConversionOf(file.path))
        return conversion->convert(std::move(file));
    const std::string name = file.path.substr(file.path.rfind('/') + 1);
    // Only reached when the name as written fits nothing: "Hero.GLB" would fit as "hero.glb".
    if (ConversionOf(engine::ToLower(name)))
        throw std::runtime_error("write the end of its name in small letters");
    RefuseLostSettings(file.path);
    // Tries the name in the folders where it would have been converted. A "ground.json" outside
    // "data" gets a warning, but is still packed unchanged.
    if (ConversionOf("data/" + name) || ConversionOf("Config/" + name)) // any other .json may be for scripts
        file.Warn("the game reads no .json of this name in this folder; docs/content.md lists those that it reads");
    return {std::move(file)};
}
