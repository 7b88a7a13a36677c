#pragma once

#include "diagnostics/logtext.h"
#include "engine/core/math.h"
#include "engine/core/type.h"
#include "engine/services/datetime.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "resources/loadtypes.h"

#include <stdexcept>

/// Reads values of configuration texts without failing, and does other small jobs for the whole client. With `log` a
/// text that does not parse is logged as an error.
class CommonUtility
{
public:
    /// True for "TRUE" in any letter case, without blanks.
    static bool GetBool(const std::string& text);
    // These give -1 for an empty text and for one that does not parse.
    static std::int32_t GetInt(const std::string& text, bool log = false);
    static float GetFloat(const std::string& text, bool log = false);
    /// Reads "(1, 2, 3)" or "1,2"; a part that does not parse is 0.
    static engine::vec3 GetVector(const std::string& text, bool log = false);
    /// Reads "1,0.5,0,1"; black for an empty text and for any other number of parts.
    static engine::Color GetColor(const std::string& text, bool log = false);
    /// Reads a member's name, several names separated by ',', or a number. Anything else gives the zero value.
    template <class E>
    static E GetEnum(const std::string& text, bool log = false)
    {
        return static_cast<E>(ReadEnum(text, typeid(E), log));
    }
    /// Reads a value. It throws for a text that does not parse.
    template <class T>
    static T ChangeType(const std::string& text)
    {
        if constexpr (std::is_enum_v<T>)
            return static_cast<T>(ReadEnum(text, typeid(T)));
        else if constexpr (std::is_same_v<T, std::string>)
            return text;
        else if (const std::optional<T> value = engine::Read<T>(text))
            return *value;
        throw std::invalid_argument("no such value : " + text);
    }

    /// Seconds since 1970.
    static std::int64_t GetCurUtcNowTimeStamp();
    /// Reads "2021/3/15-20:30:00". It gives the year 1 for any other shape, and throws for what is no date.
    static engine::DateTime ConverStringToDateTime(const std::string& text, bool log = false);
    /// The seconds of a time such as "1:02:03"; -1 for any other shape.
    static std::int64_t ConverStringToSeconds(const std::string& text, bool log = false);
    /// 1 when the first one is later, -1 when it is earlier.
    static std::int32_t CompareDateTime(engine::DateTime a, engine::DateTime b);

    static bool ContainsAnyChar(std::string_view text, std::string_view characters);
    static bool ContainsAnyString(std::string_view text, const std::vector<std::string>& parts);
    static bool IsLetterOrNum(char32_t character);
    static bool IsNum(std::string_view text);
    /// Removes `part` from the end of the text, or from its start.
    static std::string RemoveSubString(const std::string& text, const std::string& part, bool fromStart = false);
    static std::string TrimExtension(const std::string& name);
    /// The name of the file in an asset path: what follows the last '&'. A path without one stays as it is.
    static std::string GetFileName(const std::string& path, bool withExtension = false);
    /// The list as a text such as "2 : [a, b]".
    template <class T>
    static std::string ConvertListToString(const std::vector<T>& list)
    {
        return std::to_string(list.size()) + " : [" + engine::Join(list, ", ") + "]";
    }
    static std::string ConcatString(const LogText& parts) { return parts.Joined(); }

    /// Loads an asset at once by its path, "Assets&Resources&Config&x.txt"; null when it isn't there. Until the
    /// resource manager runs, it comes out of the application itself.
    static engine::Ref<engine::Object> GetAsset(const std::string& path);
    static engine::Ref<engine::Object> GetAsset(const std::string& path, bool fromResourceManager);
    /// Withdraws the callback, if there is one, and gives one reference back.
    static void ReleaseAsset(const std::string& path, const AssetCallback& callback = {}, bool releaseImm = false);
    /// Does the same as ReleaseAsset for a file beside the application.
    static void ReleaseAssetFromStreamingWWW(const std::string& path, const AssetCallback& callback = {},
                                             bool releaseImm = false);

    /// The class with this full name; null when there is none.
    static const engine::Type* GetType(const std::string& typeName);
    static bool IsTypeContainPublicDefalutConstructor(const engine::Type& type) { return type.CanMake(); }
    static engine::Bytes ConvertPtrAndSizeToBytes(const void* address, std::int32_t size);

private:
    static std::int32_t ReadEnum(const std::string& text, const std::type_info& type);
    static std::int32_t ReadEnum(const std::string& text, const std::type_info& type, bool log);
};
