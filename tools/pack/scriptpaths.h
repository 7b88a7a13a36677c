#pragma once

#include <string>
#include <vector>

struct ContentFile;

/// An asset that content names as scripts do, "Assets&Resources&Effect&Slash.prefab", for the game to find by itself.
struct ScriptPath
{
    std::string field; // "Skins/0/SkinPath"; in a table the line's key, in a script "line 2"
    std::string asset; // as it is written, maybe wrongly with '/'
};

/// Finds such paths in a JSON file and its settings, in a table or a script. In the file of a model or an attack every
/// text that ends like an asset is one.
std::vector<ScriptPath> FindScriptPaths(const ContentFile& file);
