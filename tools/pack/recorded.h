#pragma once

#include <functional>
#include <string>

class ZoBinaryFile;

/// Gives the bytes that a function writes into a record file. It throws when the function gives false.
std::string Recorded(const std::function<bool(ZoBinaryFile&)>& write);
