#pragma once

#include <cstdint>
#include <vector>

namespace engine
{

/// The program's functions by address. It comes from the table of symbols, which is small and quick to read, unlike the
/// debug data.
class SymbolTable
{
public:
    /// Reads the table. It stays empty for a program without symbols.
    SymbolTable();

    /// The compiler's name of the function that holds the address; null when there is none.
    const char* Find(std::uintptr_t address) const;

private:
    struct Function
    {
        std::uintptr_t begin, end;
        const char* name; // in the program's file, which stays mapped
    };
    std::vector<Function> mFunctions;
};

} // namespace engine
