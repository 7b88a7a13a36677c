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

/// The calls that led here, innermost first, without this one; may be empty. Any thread.
std::vector<StackCall> CallStack();

/// "_ZN6ZoFoo3BarEv" and typeid names as they stand in the source.
std::string ReadableSymbol(const char* symbol);

} // namespace engine
