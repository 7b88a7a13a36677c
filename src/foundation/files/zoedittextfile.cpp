/*
 * Writes and reads text lines of a key, a colon and a value. Saves build a line and hand it to
 * WriteLine. Loads take the current line from a cache of one line, check its key with Words and
 * pick the value apart word by word. A line leaves the cache when its value has been read, so that
 * after a missing key the next Load sees the same line again. What happens on a miss is decided in
 * one place, IsDefaultWanted.
 */
#include "foundation/files/zoedittextfile.h"

#include "diagnostics/zologman.h"

using engine::Text;

namespace
{

// The list version lacks the closing brace, since IsListOver has to stop at it.
constexpr std::string_view SPACES = "\t\n\r ", SEPARATORS = "\t\n\r ),:]}", SEPARATORS_IN_LIST = "\t\n\r ),:]";

} // namespace

std::string ZoEditTextFile::InBrackets(std::initializer_list<float> numbers)
{
    std::string text;
    // An empty text marks the first number, which gets the bracket; the later ones get a comma.
    for (const float number : numbers)
        text += (text.empty() ? "(" : ", ") + Text(number);
    return text + ")";
}

void ZoEditTextFile::Words::Skip(std::string_view characters)
{
    // When nothing else is left the search gives npos. The limit turns that into the whole rest,
    // as remove_prefix must not go past the end.
    mRest.remove_prefix(std::min(mRest.find_first_not_of(characters), mRest.size()));
}

bool ZoEditTextFile::Words::SkipCharacter(char character)
{
    if (!mRest.starts_with(character))
        return false;
    mRest.remove_prefix(1);
    return true;
}

// Passes leading separators, then takes all up to the next one, which stays in the rest. LoadKey
// relies on that to find the colon. In `Vertex: (1, 2.5, -3)` the rest after the first number is
// ", 2.5, -3)", and the next call gives "2.5". The word points into the line and lasts no longer
// than it.
std::string_view ZoEditTextFile::Words::GetWord()
{
    Skip(SEPARATORS);
    const std::string_view word = mRest.substr(0, mRest.find_first_of(SEPARATORS));
    mRest.remove_prefix(word.size());
    return word;
}

void ZoEditTextFile::Words::LoadKey(const std::string& key)
{
    Skip(SPACES);
    // A key that contains a separator never matches: of "My Key" only "My" would be compared.
    if (const std::string_view word = GetWord(); word != key)
        throw std::runtime_error("LoadKey " + key + " Except with: " + std::string(word));
    // The colon must follow at once; "Key : 1" throws.
    if (!SkipCharacter(':'))
        throw std::runtime_error("LoadKey " + key + " Except miss \":\"");
}

float ZoEditTextFile::Words::GetNumber()
{
    Skip(SPACES);
    SkipCharacter('(');
    const std::string_view word = GetWord();
    // ParseValueByStr would turn an empty word into 0, so a number that is missing has to be
    // caught before.
    if (word.empty())
        throw std::runtime_error("a number is missing");
    return ParseValueByStr<float>(word);
}

std::string ZoEditTextFile::Words::GetQuoted(const std::string& key)
{
    Skip(SPACES);
    if (!SkipCharacter('"'))
        throw std::runtime_error("LoadStrLine Exception, key : " + key);
    // Without a closing quote the value is the whole rest of the line.
    return std::string(mRest.substr(0, mRest.find('"')));
}

void ZoEditTextFile::Words::BeginList(const std::string& key)
{
    Skip(SPACES);
    if (!SkipCharacter('{'))
        throw std::runtime_error("LoadValueListLine " + key + " exception");
}

// For `{1, 2}` the loop in LoadValueListLine reads "1", passes the comma, reads "2" and stops at
// the brace; `{}` ends at once. A rest without a brace throws, which also keeps that loop from
// running on forever.
bool ZoEditTextFile::Words::IsListOver(const std::string& key)
{
    Skip(SEPARATORS_IN_LIST);
    if (mRest.empty())
        throw std::runtime_error("LoadValueListLine " + key + " exception");
    return mRest.front() == '}';
}

void ZoEditTextFile::Close()
{
    // A line kept from this file would otherwise be the first one read from the next.
    ClearLineCache();
    ZoTextFile::Close();
}

const std::string& ZoEditTextFile::GetCurLine()
{
    // A blank line leaves the cache empty, so it is used up by one call and the next call reads
    // on. The reference is to the cache itself: finish with it before ClearLineCache.
    if (mLineCache.empty())
    {
        std::optional<std::string> line = ReadLine();
        if (!line)
            throw std::runtime_error("there is no further line");
        mLineCache = std::move(*line);
    }
    return mLineCache;
}

bool ZoEditTextFile::IsDefaultWanted(const std::exception& miss, MISS_OPT opt, bool logged)
{
    if (logged)
        ZoLogMan::LogError(miss.what());
    // Throws the exception that is being handled once more, so this method may only be called from
    // a catch block.
    if (opt == MISS_OPT::THROW)
        throw;
    if (opt == MISS_OPT::CLEAR_LINE)
        ClearLineCache();
    return opt == MISS_OPT::SETDEFAULT;
}

void ZoEditTextFile::SaveStrLine(const std::string& key, const std::string& text)
{
    // The line feeds go before WriteLine adds the end of the line, and go from the key as well.
    WriteLine(engine::Replace(key + ": \"" + text + "\"", "\n", ""));
}

void ZoEditTextFile::SaveVector3Line(const std::string& key, const engine::vec3& value)
{
    SaveValueLine(key, InBrackets({value.x, value.y, value.z}));
}

void ZoEditTextFile::SaveQuaternionLine(const std::string& key, const engine::quat& value)
{
    // Puts w last, the order in which LoadQuaternionLine reads; engine::quat's members must not be
    // written in another one.
    SaveValueLine(key, InBrackets({value.x, value.y, value.z, value.w}));
}

void ZoEditTextFile::SaveColorLine(const std::string& key, const engine::Color& value)
{
    SaveValueLine(key, InBrackets({value.r, value.g, value.b, value.a}));
}

void ZoEditTextFile::SaveDateLine(const std::string& key, engine::DateTime value)
{
    const auto [year, month, day, hour, minute, second] = value.Parts();
    // Numbers get no leading zeros, as in "2024,3,5 7:8:9". Comma, blank and colon are all
    // separators for Words, so LoadDateLine reads six plain words.
    SaveValueLine(key, Text(year) + "," + Text(month) + "," + Text(day) + " " + Text(hour) + ":" + Text(minute) + ":" +
                           Text(second));
}

std::string ZoEditTextFile::LoadStrLine(const std::string& key, MISS_OPT opt, const std::string& fallback)
{
    return Load(key, opt, fallback, true, [&](Words& line, std::string& value) { value = line.GetQuoted(key); });
}

engine::vec3 ZoEditTextFile::LoadVector3Line(const std::string& key, MISS_OPT opt, const engine::vec3& fallback)
{
    return Load(key, opt, fallback, false,
                [](Words& line, engine::vec3& value)
                {
                    // The numbers go straight into the result. For `(1, 2)` the third throws, and
                    // with SKIP the caller gets 1 and 2 with z as it was at the start.
                    for (float* number : {&value.x, &value.y, &value.z})
                        *number = line.GetNumber();
                });
}

engine::quat ZoEditTextFile::LoadQuaternionLine(const std::string& key, MISS_OPT opt, const engine::quat& fallback)
{
    return Load(key, opt, fallback, false,
                [](Words& line, engine::quat& value)
                {
                    // Components that are missing from a line cut short are then 0, whatever the
                    // type starts with.
                    value = engine::quat(0, 0, 0, 0);
                    for (float* number : {&value.x, &value.y, &value.z, &value.w})
                        *number = line.GetNumber();
                });
}

engine::Color ZoEditTextFile::LoadColoerLine(const std::string& key, MISS_OPT opt, const engine::Color& fallback)
{
    return Load(key, opt, fallback, false,
                [](Words& line, engine::Color& value)
                {
                    for (float* number : {&value.r, &value.g, &value.b, &value.a})
                        *number = line.GetNumber();
                });
}

engine::DateTime ZoEditTextFile::LoadDateLine(const std::string& key, MISS_OPT opt, engine::DateTime fallback)
{
    return Load(
        key, opt, fallback, false,
        [](Words& line, engine::DateTime& value)
        {
            engine::DateTime::Fields parts;
            // An empty word gives 0 here, so a date without a time means midnight. The value is
            // set only after all six are read, so a part that does not parse leaves it untouched.
            for (int* number : {&parts.year, &parts.month, &parts.day, &parts.hour, &parts.minute, &parts.second})
                *number = ParseValueByStr<int>(line.GetWord());
            value = engine::DateTime(parts);
        });
}

std::optional<std::string> ZoEditTextFile::LoadStringValueLine(const std::string&, MISS_OPT opt)
{
    std::optional<std::string> value;
    try
    {
        const std::string& line = GetCurLine();
        // Needs a character behind the colon: in "Key:" the colon is at 3 and 3 < 3 fails, so
        // there is no value. Without a colon find gives the largest number, which is never less.
        // "Key: a:b" gives "a:b".
        if (const std::size_t colon = line.find(':'); colon < line.size() - 1)
            value = engine::Trim(std::string_view(line).substr(colon + 1));
        ClearLineCache();
    }
    catch (const std::exception& miss)
    {
        // There is no default to give, so the answer is dropped; the call still logs, throws again
        // or clears the line.
        IsDefaultWanted(miss, opt, true);
    }
    return value;
}

std::optional<std::string> ZoEditTextFile::LoadNeatLine()
{
    // A line that an earlier Load left behind comes first, or it would be lost.
    std::string line = std::exchange(mLineCache, {});
    if (!line.empty())
        return line;
    std::optional<std::string> next = ReadLine();
    if (!next)
        return "";
    return next->empty() ? std::nullopt : next;
}

bool ZoEditTextFile::SkipLine(const std::string& key)
{
    if (key.empty())
        return true;
    try
    {
        // Checks only the key and its colon; a value behind them is dropped with the line.
        Words(GetCurLine()).LoadKey(key);
        ClearLineCache();
    }
    catch (const std::exception&)
    {
        // another line, which stays for the next Load
    }
    return true;
}
