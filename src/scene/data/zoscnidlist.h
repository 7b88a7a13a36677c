#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine
{
class Fields;
}
class ZoBinaryFile;

/// A list of ids as text. A text that somebody sets begins with the number of ids: "3,5,7,9". A text that was loaded
/// does not ("5,7,9"); the number is added when it is saved.
class ZoScnIDList
{
public:
    explicit ZoScnIDList(std::string text = "") : mText(std::move(text)) {}

    const std::string& Text() const { return mText; }
    void Text(const std::string& value)
    {
        mText = value;
        mIsLoaded = false;
    }

    /// The text with the number of ids in front, whether it was set or loaded.
    std::string CountedText() const;

    void Load(ZoBinaryFile* file, std::uint32_t version);
    /// False when the text doesn't begin with a number.
    bool Save(ZoBinaryFile* file) const;
    void Describe(engine::Fields& f, const char* name);

    /// What a file holds for a text: a number, and that many ids.
    struct Stored
    {
        std::int32_t count = 0;
        std::vector<std::int32_t> ids;
        bool isGood = true;

        void Describe(engine::Fields& f);
    };
    /// Makes the stored form of a text. One that cannot be stored gives no ids; one with something else than numbers
    /// also writes a line into the log.
    static Stored Parse(const std::string& text);
    static std::string Join(const std::vector<std::int32_t>& ids);

private:
    std::string mText;
    bool mIsLoaded = false;
};
