#pragma once

#include "engine/core/math.h"
#include "engine/services/text.h"
#include "engine/services/xml.h"

/// Typed values of XML attributes (Get) and child elements (GetTag). What does not parse is 0. With `logError` a
/// missing or empty one is logged.
class ZoXmlTools
{
public:
    using Element = engine::XmlElement;
    using Key = const std::string&;

    static std::int32_t GetInt(const Element& element, Key key, bool logError);
    static std::uint32_t GetUInt(const Element& element, Key key, bool logError);
    static float GetFloat(const Element& element, Key key, bool logError);
    // These give none when the attribute is missing.
    static std::optional<std::string> GetStr(const Element& element, Key key, bool logError);
    static std::optional<std::vector<std::int32_t>> GetIntArray(const Element& element, Key key, bool logError);
    static std::optional<std::vector<float>> GetFloatArray(const Element& element, Key key, bool logError);
    /// Reads a text such as "(1, 2, 3)" or "1,2".
    static engine::vec3 GetVector3(const Element& element, Key key, bool logError);
    // These read "true" or "false"; anything else is logged in any case.
    static bool GetBool(const Element& element, Key key, bool logError);
    static bool GetBoolWithDefault(const Element& element, Key key, bool fallback);

    static std::int32_t GetTagInt(const Element& element, Key key, bool logError);
    static float GetTagFloat(const Element& element, Key key, bool logError);
    /// The text of a child element; none when it is missing.
    static std::optional<std::string> GetTagStr(const Element& element, Key key, bool logError);
    static std::vector<std::int32_t> GetTagIntArray(const Element& element, Key key, bool logError);
    static std::vector<float> GetTagFloatArray(const Element& element, Key key, bool logError);
    /// Reads pairs of whole numbers, such as "1,2;3,4".
    static std::vector<engine::vec2> GetTagPosArray(const Element& element, Key key, bool logError);

    static void AddElement(Element& writer, Key key, const std::string& value);
    static void AddTagElement(Element& writer, Key key, const std::string& value);
    // These write a list as "1,2,3".
    template <class T>
    static void AddArray(Element& writer, Key key, const std::vector<T>& list)
    {
        AddElement(writer, key, engine::Join(list, ","));
    }
    template <class T>
    static void AddTagArray(Element& writer, Key key, const std::vector<T>& list)
    {
        AddTagElement(writer, key, engine::Join(list, ","));
    }
};
