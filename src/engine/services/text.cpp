/*
 * Writes numbers as text, reads them back, and cuts, compares and fills texts. Writing rounds to 7
 * significant digits for a float and 15 for a double; Fixed then rounds those decimal digits again
 * instead of the binary value. The readers trim first and give nothing unless the whole rest is
 * understood. Format builds on both sides, reading its places with Read and writing decimals with
 * Fixed. Trim and Split give views into their input, which must outlive them.
 */
#include "engine/services/text.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>

namespace engine
{

namespace
{

// Deals with the special values, then lets `write` produce the digits; both Text functions share
// it.
std::string General(double value, int digits, char* (*write)(char*, char*, double, int))
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value < 0 ? "-Infinity" : "Infinity";
    // Also catches -0.0, which would otherwise come out as "-0".
    if (value == 0)
        return "0";
    std::array<char, 64> buffer;
    std::string text(buffer.data(), write(buffer.data(), buffer.data() + buffer.size(), value, digits));
    // NaN and the infinities have returned already, so the only 'e' left is that of an exponent:
    // 1e20 becomes "1E+20".
    std::replace(text.begin(), text.end(), 'e', 'E');
    return text;
}

/// The digits of a number and the place of its decimal point in them.
struct Digits
{
    // The value is 0.digits times ten to the power of `point`: 12.5 is "125" with point 2, and
    // 0.00125 is "125" with point -2.
    std::string digits;
    int point;
    bool negative;
};

// Takes apart what std::to_chars writes in scientific form, so an 'e' is sure to be there.
// "1.25e+01" gives the digits "125" and the power 1.
Digits SignificantDigits(std::string_view scientific)
{
    Digits result{"", 0, scientific.starts_with('-')};
    if (result.negative)
        scientific.remove_prefix(1);
    const std::size_t exponent = scientific.find('e');
    for (const char c : scientific.substr(0, exponent))
        if (c != '.')
            result.digits += c;
    int power = 0;
    std::string_view tail = scientific.substr(exponent + 1);
    // std::from_chars accepts a minus but no plus.
    if (tail.starts_with('+'))
        tail.remove_prefix(1);
    std::from_chars(tail.data(), tail.data() + tail.size(), power);
    // Scientific form has one digit before its point, hence the 1 more.
    result.point = power + 1;
    return result;
}

// Rounds and lays out the digits as text, without going back to binary numbers. The sign is kept
// apart, so rounding up always means away from zero.
std::string FixedText(Digits number, int decimals, bool grouped)
{
    std::string& digits = number.digits;
    // Writes out the zeros after the point: "125" with point -2 becomes "00125" with point 0. From
    // here on `point` can serve as an index.
    if (number.point < 0)
        digits.insert(0, static_cast<std::size_t>(-number.point), '0'), number.point = 0;
    const std::size_t wanted = static_cast<std::size_t>(number.point + decimals);
    // Must be read before the resize cuts this digit off. The first dropped digit is enough to
    // decide, as a half goes up.
    const bool up = wanted < digits.size() && digits[wanted] >= '5';
    // Cuts or fills up: 1.5 with 3 decimals has "15" and wants 4 digits, which gives "1500".
    digits.resize(wanted, '0');
    if (up)
    {
        std::size_t i = wanted;
        // Carries through the nines. For 9.96 with 1 decimal, "99" is kept and goes up: both turn
        // to 0, a 1 goes in front and the point moves to 2, which gives "10.0".
        while (i > 0 && digits[i - 1] == '9')
            digits[--i] = '0';
        if (i > 0)
            ++digits[i - 1];
        else
        {
            digits.insert(0, 1, '1');
            ++number.point;
        }
    }

    std::string whole = digits.substr(0, static_cast<std::size_t>(number.point));
    if (whole.empty())
        whole = "0";
    // Goes from right to left, so a comma doesn't shift the places still to come: 1280000 gets
    // commas at 4 and then 1, "1,280,000".
    if (grouped)
        for (int place = static_cast<int>(whole.size()) - 3; place > 0; place -= 3)
            whole.insert(static_cast<std::size_t>(place), 1, ',');
    if (decimals > 0)
        whole += '.' + digits.substr(static_cast<std::size_t>(number.point));
    // A negative number that rounds to nothing loses its sign: -0.04 with 1 decimal is "0.0".
    const bool zero = whole.find_first_not_of("0.,") == std::string::npos;
    return number.negative && !zero ? '-' + whole : whole;
}

// The first rounding removes the binary error: the double nearest to 2.675 lies slightly below it,
// but 15 digits give 2.67500000000000, and 2 decimals then give "2.68".
std::string FixedOf(double value, int significant, int decimals, bool grouped)
{
    if (!std::isfinite(value))
        return Text(value);
    std::array<char, 64> buffer;
    // The precision counts only the digits after the point, hence 1 less.
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value, std::chars_format::scientific,
                                   significant - 1);
    return FixedText(SignificantDigits({buffer.data(), end.ptr}), decimals, grouped);
}

// Gives the length in bytes of the white space character at the start, or 0 if there is none, so
// the result also ends the loops in Trim.
std::size_t SpaceAt(std::string_view text)
{
    if (text.empty())
        return 0;
    if (text[0] == ' ' || (text[0] >= '\t' && text[0] <= '\r'))
        return 1;
    for (const std::string_view wide : {"\xC2\xA0", "\xC2\x85", "\xE3\x80\x80", "\xE2\x80\xA8", "\xE2\x80\xA9"})
        if (text.starts_with(wide))
            return wide.size();
    return 0;
}

// Tries the last one, two and three bytes, as no known space is longer in UTF-8. The space must
// fill the whole piece: " a" starts with one, but 1 isn't 2.
std::size_t SpaceBefore(std::string_view text)
{
    for (std::size_t length = 1; length <= std::min<std::size_t>(3, text.size()); ++length)
        if (SpaceAt(text.substr(text.size() - length)) == length)
            return length;
    return 0;
}

} // namespace

std::string Text(float value)
{
    // As a double, 0.1f is 0.100000001490116; 7 digits bring back "0.1".
    return General(static_cast<double>(value), 7,
                   [](char* first, char* last, double number, int digits)
                   { return std::to_chars(first, last, number, std::chars_format::general, digits).ptr; });
}

std::string Text(double value)
{
    return General(value, 15,
                   [](char* first, char* last, double number, int digits)
                   { return std::to_chars(first, last, number, std::chars_format::general, digits).ptr; });
}

std::string Text(bool value)
{
    return value ? "True" : "False";
}

std::string Fixed(float value, int decimals, bool grouped)
{
    return FixedOf(static_cast<double>(value), 7, decimals, grouped);
}

std::string Fixed(double value, int decimals, bool grouped)
{
    return FixedOf(value, 15, decimals, grouped);
}

namespace
{

/// A number without a sign. One that is too small counts as 0, and one that is too large is none.
std::optional<double> ReadFraction(std::string_view text)
{
    double number = 0;
#ifdef __cpp_lib_to_chars // the phones' library reads only whole numbers so
    // A number out of range is an error here and goes on to strtod, which tells too small from too
    // large.
    if (const auto read = std::from_chars(text.data(), text.data() + text.size(), number); read.ec == std::errc())
        return read.ptr == text.data() + text.size() ? std::optional(number) : std::nullopt;
#endif
    // Cutting at the x leaves "0" of "0x10", so 1 character is read instead of 4 and the text is
    // refused. The copy also gives strtod the closing zero that a view may lack.
    const std::string copy(text.substr(0, text.find_first_of("xX"))); // strtod takes hexadecimal numbers, too
    char* end = nullptr;
    number = std::strtod(copy.c_str(), &end);
    const bool isWhole = static_cast<std::size_t>(end - copy.c_str()) == text.size();
    return isWhole && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

} // namespace

std::optional<double> ReadDouble(std::string_view text)
{
    text = Trim(text);
    std::string plain;
    if (text.find(',') != std::string_view::npos)
    {
        // Commas go wherever they stand, so "1,2,3" reads as 123. `plain` is declared outside this
        // block because `text` points into it afterwards.
        std::copy_if(text.begin(), text.end(), std::back_inserter(plain), [](char c) { return c != ','; });
        text = plain;
    }
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);
    double number = 0;
    // Infinity and NaN are taken only as Text writes them. The check of the first character keeps
    // out a second sign, as in "+-5", and spellings such as "inf" that strtod would accept.
    if (text == "Infinity")
        number = std::numeric_limits<double>::infinity();
    else if (text == "NaN")
        number = std::numeric_limits<double>::quiet_NaN();
    else if (text.empty() || !(text[0] == '.' || (text[0] >= '0' && text[0] <= '9')))
        return std::nullopt;
    else
    {
        const std::optional<double> fraction = ReadFraction(text);
        if (!fraction)
            return std::nullopt;
        number = *fraction;
    }
    return negative ? -number : number;
}

std::optional<std::int64_t> ReadInteger(std::string_view text, std::int64_t minimum, std::uint64_t maximum)
{
    text = Trim(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);
    std::uint64_t number = 0;
    const auto end = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || end.ec != std::errc() || end.ptr != text.data() + text.size())
        return std::nullopt;
    // Compares sizes without the sign. A minimum of -128 allows 128 after a minus, so "-128" fits
    // and "-129" doesn't; unsigned types have the minimum 0 and still accept "-0".
    if (number > (negative ? 0 - static_cast<std::uint64_t>(minimum) : maximum))
        return std::nullopt;
    // Values above the signed range come back as negative numbers with the same bits; the cast in
    // Read restores them for unsigned 64-bit types.
    return static_cast<std::int64_t>(negative ? 0 - number : number);
}

std::optional<bool> ReadBool(std::string_view text)
{
    text = Trim(text);
    if (EqualsIgnoringCase(text, "true"))
        return true;
    if (EqualsIgnoringCase(text, "false"))
        return false;
    return std::nullopt;
}

std::string FormatArgument::Written(std::string_view form) const
{
    // Understands F0 to F9 for numbers: 3 with "F1" gives "3.0". Another form is ignored, and the
    // plain text is used.
    if (mNumber && form.size() == 2 && (form[0] == 'F' || form[0] == 'f') && form[1] >= '0' && form[1] <= '9')
        return Fixed(*mNumber, form[1] - '0');
    return mText;
}

std::string Format(std::string_view pattern, std::initializer_list<FormatArgument> arguments)
{
    std::string text;
    while (!pattern.empty())
    {
        const char c = pattern[0];
        // Checked before the places, so that "{{0}}" gives "{0}" and isn't filled.
        if ((c == '{' || c == '}') && pattern.size() > 1 && pattern[1] == c)
        {
            text += c;
            pattern.remove_prefix(2);
            continue;
        }
        const std::size_t close = c == '{' ? pattern.find('}') : std::string_view::npos;
        if (close != std::string_view::npos)
        {
            // "{1:F2}" has the index "1" and the form "F2". Read trims the index, so "{ 0 }" works
            // too.
            const std::string_view inside = pattern.substr(1, close - 1), index = inside.substr(0, inside.find(':'));
            const std::optional<std::uint32_t> place = Read<std::uint32_t>(index);
            if (place && *place < arguments.size())
            {
                // Without a colon, index.size() + 1 would lie past the end and substr would throw;
                // the limit gives an empty form. The filled text isn't searched again, so braces
                // in an argument stay.
                text += (arguments.begin() + *place)->Written(inside.substr(std::min(index.size() + 1, inside.size())));
                pattern.remove_prefix(close + 1);
                continue;
            }
        }
        // Only the brace is copied when a place can't be filled; the rest follows character by
        // character, which leaves "{9}" as it was.
        text += c;
        pattern.remove_prefix(1);
    }
    return text;
}

std::string_view Trim(std::string_view text)
{
    while (const std::size_t space = SpaceAt(text))
        text.remove_prefix(space);
    while (const std::size_t space = SpaceBefore(text))
        text.remove_suffix(space);
    return text;
}

std::string ToLower(std::string_view text)
{
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z')
            c = static_cast<char>(c + ('a' - 'A'));
    return lower;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    // ToLower keeps the length, so texts of different sizes can't be equal and needn't be copied.
    return a.size() == b.size() && ToLower(a) == ToLower(b);
}

std::vector<std::string_view> Split(std::string_view text, char separator, bool dropEmpty)
{
    std::vector<std::string_view> pieces;
    // The end itself is a valid start, so "a," gives "a" and an empty piece, and an empty text
    // gives one empty piece unless those are dropped.
    for (std::size_t start = 0; start <= text.size();)
    {
        const std::size_t end = std::min(text.find(separator, start), text.size());
        if (end > start || !dropEmpty)
            pieces.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to)
{
    std::string result;
    // An empty `from` would be found at once every time without moving on; the text is returned
    // unchanged instead.
    while (!from.empty())
    {
        const std::size_t place = text.find(from);
        if (place == std::string_view::npos)
            break;
        result.append(text.substr(0, place)).append(to);
        // The search goes on behind the match and never looks into `to`: "aaa" with "aa" replaced
        // by "b" gives "ba".
        text.remove_prefix(place + from.size());
    }
    return result.append(text);
}

} // namespace engine
