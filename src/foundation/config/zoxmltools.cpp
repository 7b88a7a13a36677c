/*
 * Converts XML attributes and child elements into numbers, flags, lists and vectors, and writes
 * texts back. The Get methods fetch their text through Attribute and the GetTag methods through
 * Tag, which also do the logging; GetBoolWithDefault reads the attribute directly. Parsing comes
 * afterwards and replaces what it cannot read by a default, so bad input doesn't stop a load. The
 * class keeps no state.
 */
#include "foundation/config/zoxmltools.h"

#include "diagnostics/zologman.h"
#include "foundation/config/commonutility.h"

#include <algorithm>

using engine::Read;

namespace
{

using Element = ZoXmlTools::Element;

constexpr char MISSING[] = "Xml error : cannot find key ", EMPTY[] = "Xml error : value is null or empty ";

/// The attribute's text; empty when it is missing or empty, logged in the way of the caller.
std::string Attribute(const Element& element, const std::string& key, bool logError,
                      void (*logEmpty)(const LogText&, bool, ZoControlLogType))
{
    const std::optional<std::string> text = element.Attribute(key.c_str());
    // A missing attribute is an error here, whatever the caller chose for empty ones. With
    // logError set, the second branch is reached only when text holds a value.
    if (logError && !text)
        ZoLogMan::LogError({MISSING, key});
    else if (logError && text->empty())
        logEmpty({EMPTY, key}, false, ZoControlLogType::ALL);
    return text.value_or("");
}

std::string Tag(const Element& element, const std::string& key, bool logError)
{
    const std::string text = ZoXmlTools::GetTagStr(element, key, logError).value_or("");
    // GetTagStr has already logged a missing child, so the extra look-up limits this warning to a
    // child that exists but is empty.
    if (logError && text.empty() && element.Child(key.c_str()))
        ZoLogMan::LogWarning({EMPTY, key});
    return text;
}

template <class T>
std::vector<T> Numbers(const std::string& text)
{
    std::vector<T> numbers;
    // An empty text gives an empty list rather than a list with a single 0. Otherwise "1,x,3"
    // gives 1, 0, 3: a bad part becomes 0 and the others keep their places.
    if (!text.empty())
        for (const std::string_view part : engine::Split(text, ','))
            numbers.push_back(Read<T>(part).value_or(0));
    return numbers;
}

// Turns an empty list into none, so callers cannot tell a missing attribute from an empty one.
template <class T>
std::optional<std::vector<T>> Some(std::vector<T> numbers)
{
    return numbers.empty() ? std::nullopt : std::optional(std::move(numbers));
}

bool ParseBool(const std::string& key, const std::string& text, bool fallback)
{
    // The match is exact: "True" or "1" is logged and gives the fallback.
    if (text == "true" || text == "false")
        return text == "true";
    ZoLogMan::LogError({"Xml error : load bool value(", key, ") error : ", text, " is not true/false"});
    return fallback;
}

} // namespace

std::int32_t ZoXmlTools::GetInt(const Element& element, Key key, bool logError)
{
    return Read<std::int32_t>(Attribute(element, key, logError, ZoLogMan::LogWarning)).value_or(0);
}

std::uint32_t ZoXmlTools::GetUInt(const Element& element, Key key, bool logError)
{
    return Read<std::uint32_t>(Attribute(element, key, logError, ZoLogMan::LogWarning)).value_or(0);
}

float ZoXmlTools::GetFloat(const Element& element, Key key, bool logError)
{
    // For floats, lists and vectors an empty attribute is logged as an error; for whole numbers
    // and texts it is a warning.
    return Read<float>(Attribute(element, key, logError, ZoLogMan::LogError)).value_or(0.0f);
}

std::optional<std::string> ZoXmlTools::GetStr(const Element& element, Key key, bool logError)
{
    // Called for its logging alone. The result is read again because Attribute turns a missing
    // text into an empty one, and the caller should get none for it.
    Attribute(element, key, logError, ZoLogMan::LogWarning);
    return element.Attribute(key.c_str());
}

std::optional<std::vector<std::int32_t>> ZoXmlTools::GetIntArray(const Element& element, Key key, bool logError)
{
    return Some(Numbers<std::int32_t>(Attribute(element, key, logError, ZoLogMan::LogError)));
}

std::optional<std::vector<float>> ZoXmlTools::GetFloatArray(const Element& element, Key key, bool logError)
{
    return Some(Numbers<float>(Attribute(element, key, logError, ZoLogMan::LogError)));
}

engine::vec3 ZoXmlTools::GetVector3(const Element& element, Key key, bool logError)
{
    return CommonUtility::GetVector(Attribute(element, key, logError, ZoLogMan::LogError), logError);
}

bool ZoXmlTools::GetBool(const Element& element, Key key, bool logError)
{
    const std::string text = GetStr(element, key, logError).value_or("");
    // Only a text that is there goes to ParseBool, so a missing or empty attribute gives false
    // without being reported as a wrong value.
    if (!text.empty())
        return ParseBool(key, text, false);
    if (logError)
        ZoLogMan::LogWarning({EMPTY, key});
    return false;
}

bool ZoXmlTools::GetBoolWithDefault(const Element& element, Key key, bool fallback)
{
    const std::string text = element.Attribute(key.c_str()).value_or("");
    // A missing or empty attribute gives the fallback silently; a wrong one gives it too, but with
    // a log entry.
    return text.empty() ? fallback : ParseBool(key, text, fallback);
}

std::int32_t ZoXmlTools::GetTagInt(const Element& element, Key key, bool logError)
{
    return Read<std::int32_t>(Tag(element, key, logError)).value_or(0);
}

float ZoXmlTools::GetTagFloat(const Element& element, Key key, bool logError)
{
    return Read<float>(Tag(element, key, logError)).value_or(0.0f);
}

std::optional<std::string> ZoXmlTools::GetTagStr(const Element& element, Key key, bool logError)
{
    if (const Element child = element.Child(key.c_str()))
        return child.InnerText();
    if (logError)
        ZoLogMan::LogError({MISSING, key});
    return std::nullopt;
}

std::vector<std::int32_t> ZoXmlTools::GetTagIntArray(const Element& element, Key key, bool logError)
{
    // Unlike GetIntArray, this gives an empty list rather than none when the child is missing or
    // empty.
    return Numbers<std::int32_t>(Tag(element, key, logError));
}

std::vector<float> ZoXmlTools::GetTagFloatArray(const Element& element, Key key, bool logError)
{
    return Numbers<float>(Tag(element, key, logError));
}

std::vector<engine::vec2> ZoXmlTools::GetTagPosArray(const Element& element, Key key, bool logError)
{
    std::vector<engine::vec2> positions;
    const std::string text = Tag(element, key, logError);
    if (!text.empty())
        for (const std::string_view item : engine::Split(text, ';'))
        {
            const std::vector<std::int32_t> numbers = Numbers<std::int32_t>(std::string(item));
            // An item with fewer than two numbers becomes (0, 0) instead of being dropped, so
            // later positions keep their index: "1,2;3;4,5" gives (1,2), (0,0), (4,5). Numbers
            // after the second are ignored.
            positions.push_back(numbers.size() < 2 ? engine::vec2(0) : engine::vec2(numbers[0], numbers[1]));
        }
    return positions;
}

void ZoXmlTools::AddElement(Element& writer, Key key, const std::string& value)
{
    // Writes an attribute, despite the name; AddTagElement is the one that adds a child element.
    writer.Attribute(key.c_str(), value);
}

void ZoXmlTools::AddTagElement(Element& writer, Key key, const std::string& value)
{
    writer.Add(key.c_str(), value);
}
