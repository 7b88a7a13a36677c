#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine
{
class Fields;
}
class ZoBinaryFile;

/// Ids as text. What is set has their number in front, "3,5,7,9"; what was loaded has not, "5,7,9", and is saved with
/// its own number.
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

    /// With the number in front, however it came.
    std::string CountedText() const;

    void Load(ZoBinaryFile* file, std::uint32_t version);
    /// False when the text doesn't begin with a number.
    bool Save(ZoBinaryFile* file) const;
    void Describe(engine::Fields& f, const char* name);

    /// What a text becomes in a file: a number, and that many ids.
    struct Stored
    {
        std::int32_t count = 0;
        std::vector<std::int32_t> ids;
        bool isGood = true;

        void Describe(engine::Fields& f);
    };
    /// A text that can't be stored gives no ids, and an error line where it holds something else than numbers.
    static Stored Parse(const std::string& text);
    static std::string Join(const std::vector<std::int32_t>& ids);

private:
    std::string mText;
    bool mIsLoaded = false;
};
