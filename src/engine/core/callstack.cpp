#include "engine/core/callstack.h"

#include "engine/core/symboltable.h"
#include "engine/services/text.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <string_view>
#include <unordered_map>

#include <cxxabi.h>
#include <execinfo.h>
#if __has_include(<backtrace.h>) // it comes with g++
#include <backtrace.h>
#endif

namespace engine
{

namespace
{

/// Takes a function such as "void ZoList<int>::Add(int)" apart, into its class and the rest from its name on.
StackCall Split(std::string text)
{
    text = Replace(text, "(anonymous namespace)::", "");
    text = Replace(text, "[abi:cxx11]", "");
    text = Replace(text, "std::basic_string<char, std::char_traits<char>, std::allocator<char>>", "std::string");
    text.resize(std::min(text.size(), text.find(" [clone")));

    std::size_t begin = 0, name = 0;
    int depth = 0;
    for (std::size_t i = 0; i < text.size() && (depth || text[i] != '('); ++i)
    {
        depth += (text[i] == '<') - (text[i] == '>');
        if (depth == 0 && text[i] == ' ')
            begin = name = i + 1; // what stood before was the result
        else if (depth == 0 && text[i] == ':')
            name = i + 1;
    }
    return {text.substr(begin, name > begin ? name - begin - 2 : 0), text.substr(name), "", 0};
}

/// The call at an address. Each one is looked up only once.
const StackCall* CallAt(std::uintptr_t address)
{
    struct Known
    {
        std::mutex lock;
        SymbolTable symbols;
        std::unordered_map<std::uintptr_t, StackCall> calls;
    };
    static Known& known = *new Known; // anything may ask at its end
    const std::lock_guard guard(known.lock);
    const auto [found, isNew] = known.calls.try_emplace(address);
    if (isNew)
        if (const char* const symbol = known.symbols.Find(address))
            found->second = Split(ReadableSymbol(symbol));
    return &found->second;
}

} // namespace

[[gnu::noinline]] std::vector<const StackCall*> NamedCallStack()
{
    std::array<void*, 256> addresses;
    const int count = backtrace(addresses.data(), static_cast<int>(addresses.size()));
    std::vector<const StackCall*> calls;
    for (int i = 1; i < count; ++i) // a call returns behind itself, which may be another function
        if (const StackCall* const call = CallAt(reinterpret_cast<std::uintptr_t>(addresses[i]) - 1);
            !call->method.empty())
            calls.push_back(call);
    return calls;
}

std::string ReadableSymbol(const char* symbol)
{
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                           &std::free);
    if (status != 0)
        return symbol;
    std::string name = text.get();
    for (const char* const library : {"std::__cxx11::", "std::__1::", "std::__ndk1::"})
        name = Replace(name, library, "std::");
    name = Replace(name, " >", ">"); // "> >", as only some libraries write it
    return name;
}

#if __has_include(<backtrace.h>)

namespace
{

void Ignore(void*, const char*, int) {}

backtrace_state* State()
{
    static backtrace_state* const state = backtrace_create_state(nullptr, true, Ignore, nullptr);
    return state;
}

std::string SymbolAt(std::uintptr_t address)
{
    std::string symbol;
    const auto take = [](void* data, std::uintptr_t, const char* name, std::uintptr_t, std::uintptr_t)
    { *static_cast<std::string*>(data) = name ? ReadableSymbol(name) : ""; };
    backtrace_syminfo(State(), address, take, Ignore, &symbol);
    return symbol;
}

int AddCall(void* data, std::uintptr_t address, const char* file, int line, const char* function)
{
    // The debug data know inlined calls and lines, but of some functions only the bare name.
    std::string name = function ? ReadableSymbol(function) : "";
    if (!name.ends_with(')'))
        if (std::string symbol = SymbolAt(address); symbol.find(name) != std::string::npos)
            name = std::move(symbol);
    if (name.empty())
        return 0;
    auto& calls = *static_cast<std::vector<StackCall>*>(data);
    calls.push_back(Split(std::move(name)));
    calls.back().file = file ? file : "";
    calls.back().line = line;
    return 0;
}

} // namespace

[[gnu::noinline]] std::vector<StackCall> CallStack()
{
    std::vector<StackCall> calls;
    backtrace_full(State(), 1, AddCall, Ignore, &calls);
    return calls;
}

#else // files and lines stay unknown

[[gnu::noinline]] std::vector<StackCall> CallStack()
{
    std::vector<StackCall> calls;
    for (const StackCall* const call : NamedCallStack())
        calls.push_back(*call);
    if (!calls.empty())
        calls.erase(calls.begin()); // this function
    return calls;
}

#endif

} // namespace engine
