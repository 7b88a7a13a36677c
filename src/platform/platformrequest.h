#pragma once

#include "net/http/shownaddress.h"

#include <initializer_list>
#include <string>
#include <string_view>

/// The status and text of an answer; -1 when none came.
struct PlatformAnswer
{
    int code = -1;
    std::string text;
};

/// Posts a JSON body and waits for the answer, at most `timeout` seconds. Never throws.
PlatformAnswer PostToPlatform(const std::string& url, const std::string& body, int timeout = 5);
/// Any text, with each address in it as ShownAddress gives it.
std::string WithShownAddresses(std::string_view text);
/// The beginning of what a server has answered, shown like that.
std::string ShownAnswer(const std::string& text);
/// The body as the log may show it: these members are emptied.
std::string ShownBody(const std::string& json, std::initializer_list<const char*> secrets);
