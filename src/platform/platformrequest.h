#pragma once

#include "net/http/shownaddress.h"

#include <initializer_list>
#include <string>
#include <string_view>

/// An answer of the platform: its status and its text. The status is -1 when there was none.
struct PlatformAnswer
{
    int code = -1;
    std::string text;
};

/// Sends a JSON body by POST and waits for the answer, at most `timeout` seconds. It never throws.
PlatformAnswer PostToPlatform(const std::string& url, const std::string& body, int timeout = 5);
/// A text in which each address is shortened as in ShownAddress.
std::string WithShownAddresses(std::string_view text);
/// The beginning of a server's answer, as the log may show it.
std::string ShownAnswer(const std::string& text);
/// A JSON body as the log may show it: the members named in `secrets` are empty.
std::string ShownBody(const std::string& json, std::initializer_list<const char*> secrets);
