#pragma once

#include <string>

/// The address as the log may show it: without a user, a password or a query.
std::string ShownAddress(const std::string& url);
