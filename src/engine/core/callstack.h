#pragma once

#include <string>
#include <vector>

namespace engine
{

/// One call on the stack, such as "ZoScene", "Load(int)", "src/scene/zoscene.cpp", 120. In a build without debug data
/// the file is empty.
struct StackCall
{
    std::string type, method, file;
    int line = 0;
};

/// The calls that led to the caller, the innermost first. The list may be empty. Any thread may ask. The first time it
/// reads all debug data, which takes a second and 150 MB.
std::vector<StackCall> CallStack();
/// The same calls, found quickly by name alone: without files, and without functions that the compiler has inlined.
std::vector<const StackCall*> NamedCallStack();

/// Turns a symbol such as "_ZN6ZoFoo3BarEv", or the name in a typeid, into the name in the source.
std::string ReadableSymbol(const char* symbol);

} // namespace engine
