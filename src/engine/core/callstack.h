#pragma once

#include <string>
#include <vector>

namespace engine
{

/// One call on the stack: "ZoScene", "Load(int)", "src/scene/zoscene.cpp", 120. A build without debug data names no
/// file.
struct StackCall
{
    std::string type, method, file;
    int line = 0;
};

/// The calls that led here, innermost first, without this one; may be empty. Any thread. The first time it reads all
/// debug data, which takes a second and 150 MB.
std::vector<StackCall> CallStack();
/// The same quickly, by names alone: without files, and without calls that the compiler has put into their callers.
std::vector<const StackCall*> NamedCallStack();

/// "_ZN6ZoFoo3BarEv" and typeid names as they stand in the source.
std::string ReadableSymbol(const char* symbol);

} // namespace engine
