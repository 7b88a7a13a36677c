#pragma once

#include <string>

/// Helps with accounts: the form of an e-mail address, and a sample name.
class AccountExtensions
{
public:
    static bool IsValidEmailAddress(const std::string& text);
    static std::string GetRandomName();
};
