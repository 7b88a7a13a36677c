/*
 * Turns configuration texts into numbers, vectors, colours, enumeration values and times, and does
 * small string and asset jobs. The readers share helpers that trim, split and parse, and that put
 * a fallback in place of a part that does not parse. The asset functions work through the resource
 * manager; the one-argument GetAsset turns to the application's own resources while there is no
 * manager, and the release functions then do nothing. Nothing is kept here between calls.
 */
#include "foundation/config/commonutility.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/core/time.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

#include <algorithm>
#include <array>
#include <cmath>

using engine::Color;
using engine::DateTime;
using engine::Read;
using engine::Split;
using engine::Trim;
using engine::vec3;

namespace
{

void Log(bool log, const LogText& text)
{
    if (log)
        ZoLogMan::LogError(text);
}

// An empty text counts as "not given" and yields the fallback without a log entry, even with log
// set; a text such as "abc" yields it too but is reported.
template <class T>
T ReadOr(T otherwise, const char* name, const std::string& text, bool log)
{
    if (text.empty())
        return otherwise;
    const std::optional<T> value = Read<T>(text);
    if (!value)
        Log(log, {name, " x Parse error ", text});
    return value.value_or(otherwise);
}

std::string_view WithoutParentheses(std::string_view text)
{
    text = Trim(text);
    // Takes off one pair, so "(1,2)" becomes "1,2"; with one bracket missing the text stays whole.
    // The size test keeps front() and back() away from an empty view.
    return text.size() > 1 && text.front() == '(' && text.back() == ')' ? text.substr(1, text.size() - 2) : text;
}

float ReadPart(char name, std::string_view part, bool log)
{
    const std::optional<float> value = Read<float>(part);
    if (!value)
        Log(log, {"Xml error : ", std::string_view(&name, 1), " Parse error ", part});
    return value.value_or(0.0f);
}

/// Three whole numbers; none for any other count.
std::optional<std::array<std::int32_t, 3>> ReadThree(std::string_view text, char separator)
{
    const std::vector<std::string_view> parts = Split(text, separator);
    // The count alone decides whether there is a result. A part that does not parse becomes 0, so
    // "1:x:3" still gives 1, 0, 3.
    if (parts.size() != 3)
        return std::nullopt;
    std::array<std::int32_t, 3> numbers;
    std::transform(parts.begin(), parts.end(), numbers.begin(),
                   [](std::string_view part) { return Read<std::int32_t>(part).value_or(0); });
    return numbers;
}

} // namespace

bool CommonUtility::GetBool(const std::string& text)
{
    return engine::EqualsIgnoringCase(text, "TRUE");
}

std::int32_t CommonUtility::GetInt(const std::string& text, bool log)
{
    // A valid "-1" gives the same result as a failure, so callers can't tell them apart without
    // the log.
    return ReadOr(-1, "GetInt", text, log);
}

float CommonUtility::GetFloat(const std::string& text, bool log)
{
    return ReadOr(-1.0f, "GetFloat", text, log);
}

vec3 CommonUtility::GetVector(const std::string& text, bool log)
{
    if (text.empty())
        return vec3(0);
    const std::string_view inner = WithoutParentheses(text);
    const std::vector<std::string_view> parts = Split(inner, ',');
    // Two parts are enough: "(1,2)" gives 1, 2, 0, because z keeps its starting value.
    if (parts.size() != 2 && parts.size() != 3)
    {
        Log(log, {"Xml error : format error ", inner});
        return vec3(0);
    }
    vec3 v{0};
    for (std::size_t i = 0; i < parts.size(); ++i)
        v[static_cast<int>(i)] = ReadPart("xyz"[i], parts[i], log);
    return v;
}

Color CommonUtility::GetColor(const std::string& text, bool log)
{
    if (text.empty())
        return engine::BLACK;
    const std::vector<std::string_view> parts = Split(WithoutParentheses(text), ',');
    if (parts.size() != 4)
    {
        Log(log, "Xml error : a Parse error ");
        return engine::BLACK;
    }
    std::array<float, 4> values;
    for (std::size_t i = 0; i < 4; ++i)
        values[i] = ReadPart("rgba"[i], parts[i], log);
    return {values[0], values[1], values[2], values[3]};
}

std::int32_t CommonUtility::ReadEnum(const std::string& text, const std::type_info& type)
{
    std::int32_t value = 0;
    // A type with an Enumeration is read by that; for one without, there are no names to look up
    // and just a whole number is accepted.
    if (const engine::Enumeration* enumeration = engine::Enumeration::Of(type))
    {
        if (!enumeration->Parse(text, value))
            throw std::invalid_argument("no member of the enumeration");
    }
    else if (const std::optional<std::int32_t> number = Read<std::int32_t>(text))
        value = *number;
    else
        throw std::invalid_argument("an enumeration without names");
    return value;
}

std::int32_t CommonUtility::ReadEnum(const std::string& text, const std::type_info& type, bool log)
try
{
    // Turns the throwing overload into one that gives 0. The handler takes std::invalid_argument
    // alone; other exceptions pass on to the caller.
    return ReadEnum(text, type);
}
catch (const std::invalid_argument& error)
{
    Log(log, {"Xml error : format error ", text, ", e == ", error.what()});
    return 0;
}

std::int64_t CommonUtility::GetCurUtcNowTimeStamp()
{
    const auto ticks = static_cast<double>(DateTime::UtcNow().Ticks() - engine::Time::TICKS_TO_1970);
    // Rounds to the nearest second instead of cutting off, so the result can be up to half a
    // second ahead of the clock: 10.7 seconds give 11.
    return static_cast<std::int64_t>(std::nearbyint(ticks / static_cast<double>(DateTime::TICKS_PER_SECOND)));
}

DateTime CommonUtility::ConverStringToDateTime(const std::string& text, bool log)
{
    const std::vector<std::string_view> halves = Split(text, '-');
    // Both pieces are read before their count is checked. Without a '-' the first and last piece
    // are the same one, and the size test below then refuses the text.
    const auto date = ReadThree(halves[0], '/'), time = ReadThree(halves.back(), ':');
    if (halves.size() != 2 || !date || !time)
    {
        Log(log, {"ConverStringToDateTime error, timeStr == ", text});
        return DateTime();
    }
    return DateTime({(*date)[0], (*date)[1], (*date)[2], (*time)[0], (*time)[1], (*time)[2]});
}

std::int64_t CommonUtility::ConverStringToSeconds(const std::string& text, bool log)
{
    if (text.empty())
        return -1;
    const auto time = ReadThree(text, ':');
    if (!time)
    {
        Log(log, {"ConverStringToDateTime error, timeStr == ", text});
        return -1;
    }
    // "1:02:03" gives 3600 + 120 + 3 = 3723. The parts are not checked for range, so "0:90:0"
    // gives 5400; the 64-bit factors keep large hours from overflowing.
    return std::int64_t{(*time)[0]} * 3600 + std::int64_t{(*time)[1]} * 60 + (*time)[2];
}

std::int32_t CommonUtility::CompareDateTime(DateTime a, DateTime b)
{
    // Subtracts two truth values: 1 - 0 for later, 0 - 1 for earlier, 0 - 0 for equal times.
    return (a > b) - (a < b);
}

bool CommonUtility::ContainsAnyChar(std::string_view text, std::string_view characters)
{
    for (std::size_t place = 0; place < characters.size();)
    {
        const std::size_t begin = place;
        // Moves place past one whole character, so that UTF-8 sequences are compared complete.
        // Byte by byte, "é" would match "è", since both begin with the same byte.
        engine::NextCharacter(characters, place);
        if (text.find(characters.substr(begin, place - begin)) != std::string_view::npos)
            return true;
    }
    return false;
}

bool CommonUtility::ContainsAnyString(std::string_view text, const std::vector<std::string>& parts)
{
    // An empty list gives false, but an empty part is found in every text and gives true.
    return std::any_of(parts.begin(), parts.end(),
                       [text](const std::string& part) { return text.find(part) != std::string_view::npos; });
}

bool CommonUtility::IsLetterOrNum(char32_t character)
{
    // Covers ASCII alone; accented letters and other scripts' digits give false.
    return (character >= 'A' && character <= 'Z') || (character >= 'a' && character <= 'z') ||
           (character >= '0' && character <= '9');
}

bool CommonUtility::IsNum(std::string_view text)
{
    // Looks for a character that is no digit, so an empty text gives true, while a sign or a
    // decimal point gives false.
    return text.find_first_not_of("0123456789") == std::string_view::npos;
}

std::string CommonUtility::RemoveSubString(const std::string& text, const std::string& part, bool fromStart)
{
    // Takes off one occurrence at most: "aXX" without "X" is "aX". A text that lacks the part
    // comes back unchanged.
    if (fromStart)
        return text.starts_with(part) ? text.substr(part.size()) : text;
    return text.ends_with(part) ? text.substr(0, text.size() - part.size()) : text;
}

std::string CommonUtility::TrimExtension(const std::string& name)
{
    // Cuts at the last dot, so "a.b.txt" gives "a.b". Without a dot rfind gives npos and the whole
    // name stays.
    return name.substr(0, name.rfind('.'));
}

std::string CommonUtility::GetFileName(const std::string& path, bool withExtension)
{
    const std::size_t end = path.rfind('&');
    // Returns before the extension is looked at, so a path without '&' keeps its extension
    // whatever withExtension says.
    if (end == std::string::npos)
        return path;
    const std::string name = path.substr(end + 1);
    return withExtension ? name : TrimExtension(name);
}

engine::Ref<engine::Object> CommonUtility::GetAsset(const std::string& path)
{
    return GetAsset(path, ZoEngineRoot::ResMgr() != nullptr);
}

engine::Ref<engine::Object> CommonUtility::GetAsset(const std::string& path, bool fromResourceManager)
{
    if (path.empty())
        return nullptr;
    if (!fromResourceManager)
        return engine::Resources::Load(ZoEngineFileUtil::GetResourcesLoadPathByName(path));
    ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    // Asking HasAsset first makes an unknown path give null without a load request to the manager.
    return resources && resources->HasAsset(path) ? resources->GetAsset(path) : nullptr;
}

void CommonUtility::ReleaseAsset(const std::string& path, const AssetCallback& callback, bool releaseImm)
{
    ZoResourceMan* resources = ZoEngineRoot::ResMgr();
    // Without a manager, GetAsset has loaded from the application itself, so there is no reference
    // to give back.
    if (!resources)
        return;
    resources->ReleaseAssetCallback(path, callback);
    resources->ReleaseAsset(path, releaseImm);
}

void CommonUtility::ReleaseAssetFromStreamingWWW(const std::string& path, const AssetCallback& callback,
                                                 bool releaseImm)
{
    ZoResourceMan* resources = ZoEngineRoot::ResMgr();
    if (!resources)
        return;
    resources->ReleaseAssetCallbackForWWW(path, callback);
    resources->ReleaseAssetForWWW(path, releaseImm);
}

const engine::Type* CommonUtility::GetType(const std::string& typeName)
{
    return engine::Type::Find(typeName);
}

engine::Bytes CommonUtility::ConvertPtrAndSizeToBytes(const void* address, std::int32_t size)
{
    const auto* begin = static_cast<const std::byte*>(address);
    // Copies the bytes. A null address or a negative size gives an empty result; otherwise the
    // caller must make sure that size bytes can be read there.
    return {begin, begin + (begin ? std::max(size, 0) : 0)};
}
