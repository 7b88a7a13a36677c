#pragma once

#include "engine/core/symboltable.h"
#include "script/class.h"

#include <string>
#include <string_view>
#include <vector>

/// "int, std::map<int, bool>" is two.
std::vector<std::string> SplitList(std::string_view text);
/// Of "std::map<int, bool>", its "int, bool".
std::vector<std::string> TemplateArguments(std::string_view type);

/// The types of one form of an operation, as C++ spells them. The client itself keeps few of them, but the compiler's
/// name of the function that calls the operation has them all.
struct Signature
{
    Signature(const script::Member& form, const engine::SymbolTable& symbols);

    /// The one that declares the operation; empty when the signature doesn't tell.
    std::string ClassName() const;

    std::string function; // "int (ZoFoo::*)(float) const" or the like
    std::string self;     // "void" for class-wide ones
    std::string result;
    std::vector<std::string> parameters;
    std::vector<std::string> outs; // places of those that only come back, from "1"
};
