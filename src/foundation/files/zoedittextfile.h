#pragma once

#include "engine/services/datetime.h"
#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"

/// Lines of a key, a colon and a value, such as `Vertex: (1, 2.5, -3)`. A Load that does not find its key on the
/// current line leaves that line to the next Load: so a key may be missing.
class ZoEditTextFile : public ZoTextFile
{
public:
    /// What a Load does that misses its key or value.
    enum class MISS_OPT
    {
        THROW = 0,
        SKIP = 1,       ///< gives what was read, mostly nothing
        SETDEFAULT = 2, ///< gives the caller's default
        CLEAR_LINE = 3  ///< like SKIP, but the line is gone
    };

    using ZoTextFile::ZoTextFile;
    void Close() override;
    void ClearLineCache() { mLineCache.clear(); }

    // Each writes a whole line.
    template <class T>
    void SaveValueLine(const std::string& key, const T& value)
    {
        WriteLine(key + ": " + ValueText(value));
    }
    /// Writes a text in quotes, without its line feeds. A quote inside ends the text for the reader.
    void SaveStrLine(const std::string& key, const std::string& text);
    void SaveVector3Line(const std::string& key, const engine::vec3& value);
    void SaveQuaternionLine(const std::string& key, const engine::quat& value);
    void SaveColorLine(const std::string& key, const engine::Color& value);
    void SaveDateLine(const std::string& key, engine::DateTime value);
    template <class T>
    void SaveValueListLine(const std::string& key, const std::vector<T>& list)
    {
        WriteLine(key + ": {" + engine::Join(list, ", ") + "}");
    }
    void SaveNeatLine(const std::string& line) { WriteLine(line); }

    // These write without a line end.
    static void WriteStr(TextWriter& writer, std::string_view text) { writer.Write(text); }
    static void _SaveKey(TextWriter& writer, const std::string& key) { WriteStr(writer, key + ": "); }
    template <class T>
    static bool _SaveValue(TextWriter& writer, const std::string& key, const T& value)
    {
        _SaveKey(writer, key);
        WriteStr(writer, ValueText(value));
        return true;
    }
    /// The word behind the key of a line; throws when the line has another key.
    template <class T>
    static T _LoadValue(std::string_view text, const std::string& key)
    {
        Words line(text);
        line.LoadKey(key);
        return ParseValueByStr<T>(line.GetWord());
    }

    /// Reads a value of one word; an empty word gives the type's default. The other Loads read values with a form of
    /// their own.
    template <class T>
    T LoadValueLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP, const T& fallback = {})
    {
        return Load(key, opt, fallback, true,
                    [](Words& line, T& value) { value = ParseValueByStr<T>(line.GetWord()); });
    }
    std::string LoadStrLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP, const std::string& fallback = {});
    engine::vec3 LoadVector3Line(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP,
                                 const engine::vec3& fallback = engine::vec3(0));
    engine::quat LoadQuaternionLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP,
                                    const engine::quat& fallback = engine::IDENTITY);
    engine::Color LoadColoerLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP,
                                 const engine::Color& fallback = {});
    engine::DateTime LoadDateLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP,
                                  engine::DateTime fallback = {});
    template <class T>
    std::vector<T> LoadValueListLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP,
                                     const std::vector<T>& fallback = {})
    {
        return Load(key, opt, fallback, false,
                    [&](Words& line, std::vector<T>& list)
                    {
                        line.BeginList(key);
                        while (!line.IsListOver(key))
                            list.push_back(ParseValueByStr<T>(line.GetWord()));
                    });
    }
    /// The text behind the first colon, whatever the key is.
    std::optional<std::string> LoadStringValueLine(const std::string& key, MISS_OPT opt = MISS_OPT::SKIP);
    /// The whole line; none for a blank one, and the empty text after the last one.
    std::optional<std::string> LoadNeatLine();
    /// Passes a line that holds nothing but this key, if it is the current one. Always true.
    bool SkipLine(const std::string& key);

    /// Reads a value from text. The empty text gives the type's default; text that does not parse throws.
    template <class T>
    static T ParseValueByStr(std::string_view text)
    {
        if constexpr (std::constructible_from<T, std::string_view>)
            return T(text);
        else if (text.empty())
            return {};
        else if (const std::optional<T> value = engine::Read<T>(text))
            return *value;
        throw std::invalid_argument("this is no such value: " + std::string(text));
    }

    /// The numbers as a text such as "(1, 0.5, -3)".
    static std::string InBrackets(std::initializer_list<float> numbers);

private:
    /// What is left of a line. Words end at separators: white space and ) , : ] }
    class Words
    {
    public:
        explicit Words(std::string_view line) : mRest(line) {}

        /// Throws when the line has another key.
        void LoadKey(const std::string& key);
        std::string_view GetWord();
        float GetNumber();
        std::string GetQuoted(const std::string& key);
        void BeginList(const std::string& key);
        bool IsListOver(const std::string& key);

    private:
        void Skip(std::string_view characters);
        bool SkipCharacter(char character);

        std::string_view mRest;
    };

    template <class T>
    static std::string ValueText(const T& value)
    {
        if constexpr (std::convertible_to<T, std::string_view>)
            return std::string(value);
        else
            return engine::Text(value);
    }

    template <class T, class Read>
    T Load(const std::string& key, MISS_OPT opt, const T& fallback, bool logged, Read&& read)
    {
        T value{};
        try
        {
            Words line(GetCurLine());
            line.LoadKey(key);
            read(line, value);
            ClearLineCache();
            return value;
        }
        catch (const std::exception& miss)
        {
            if (IsDefaultWanted(miss, opt, logged))
                return fallback;
            return value;
        }
    }
    bool IsDefaultWanted(const std::exception& miss, MISS_OPT opt, bool logged);
    const std::string& GetCurLine();

    std::string mLineCache; // empty when there is none
};
