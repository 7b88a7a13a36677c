#pragma once

#include <stdexcept>
#include <string>

namespace script
{

/// What went wrong in a script: its error text, with the script's stack below it where there is one.
struct Error : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// A value of another kind than the one that was asked for.
struct WrongKind : Error
{
    WrongKind(int atIndex, const std::string& text) : Error(text), index(atIndex) {}
    int index; // its place on the stack
};

} // namespace script
