#pragma once

#include <functional>
#include <string>

class ZoBinaryFile;

/// The bytes that a function writes into a record file. Throws when it answers false.
std::string Recorded(const std::function<bool(ZoBinaryFile&)>& write);
