#pragma once

#include <string>
#include <vector>

/// A file as the game asks for it: "Assets/Resources/Config/x.txt".
struct ContentFile
{
    std::string path;
    std::string text;
};

/// What a content file becomes, where that is more than the same path: scripts, and tables that are stored as databases
/// too. New kinds of data files are entered in the list at the end of convert.cpp.
std::vector<ContentFile> Convert(ContentFile file);
