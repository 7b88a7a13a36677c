#pragma once

#include <array>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Numbers as text and back, always the same whatever the language of the machine: such texts are hashed, signed and
/// compared.
namespace engine
{

/// The number with 7 significant digits, in the form "1E-05" outside 0.0001 to 9999999.
std::string Text(float value);
/// The number with 15 significant digits.
std::string Text(double value);
std::string Text(bool value); // "True", "False"
std::string Text(std::integral auto value)
{
    return std::to_string(value);
}
/// The number with that many decimals, halves rounded away from zero. `grouped` gives "1,280.0".
std::string Fixed(float value, int decimals, bool grouped = false);
std::string Fixed(double value, int decimals, bool grouped = false);

std::optional<double> ReadDouble(std::string_view text);
std::optional<std::int64_t> ReadInteger(std::string_view text, std::int64_t minimum, std::uint64_t maximum);
std::optional<bool> ReadBool(std::string_view text);

/// Reads a whole text as a number or a bool. White space around it, a sign and, for floats, an exponent and ',' groups
/// are allowed. Gives nothing when the text does not parse or the number does not fit.
template <class T>
std::optional<T> Read(std::string_view text)
{
    if constexpr (std::same_as<T, bool>)
        return ReadBool(text);
    else if constexpr (std::floating_point<T>)
    {
        const std::optional<double> number = ReadDouble(text);
        if (!number || (std::isfinite(*number) && !std::isfinite(static_cast<T>(*number))))
            return std::nullopt;
        return static_cast<T>(*number);
    }
    else
    {
        const auto number =
            ReadInteger(text, std::numeric_limits<T>::min(), static_cast<std::uint64_t>(std::numeric_limits<T>::max()));
        return number ? std::optional<T>(static_cast<T>(*number)) : std::nullopt;
    }
}

/// The number cut to an integer. One outside the type's range gives the nearest end, and NaN gives 0.
template <std::integral T>
T ToInt(double value)
{
    if (std::isnan(value))
        return 0;
    // The largest values of 64 bits have no exact double: compare with the first one outside.
    const double end = std::ldexp(1.0, std::numeric_limits<T>::digits);
    if (value >= end)
        return std::numeric_limits<T>::max();
    if (value <= static_cast<double>(std::numeric_limits<T>::min()))
        return std::numeric_limits<T>::min();
    return static_cast<T>(value);
}

/// A text or number for Format.
class FormatArgument
{
public:
    FormatArgument(const char* text) : mText(text ? text : "") {}
    FormatArgument(std::string text) : mText(std::move(text)) {}
    FormatArgument(std::string_view text) : mText(text) {}
    template <class T>
    requires std::is_arithmetic_v<T> FormatArgument(T number)
        : mText(engine::Text(number)), mNumber(static_cast<double>(number))
    {
    }
    std::string Written(std::string_view form) const;

private:
    std::string mText;
    std::optional<double> mNumber;
};
/// Fills the places {0}, {1:F2} ... of a pattern. "{{" and "}}" stand for a brace. A place that can't be filled stays
/// as it is.
std::string Format(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

/// The text without white space at its ends. U+00A0 and U+3000 count as white space.
std::string_view Trim(std::string_view text);
std::string ToLower(std::string_view text); // ASCII letters only
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
/// The pieces between the separators. Empty ones stay unless dropped.
std::vector<std::string_view> Split(std::string_view text, char separator, bool dropEmpty = false);
std::string Replace(std::string_view text, std::string_view from, std::string_view to);
/// Joins texts or numbers, with the separator in between.
template <class T>
std::string Join(const std::vector<T>& values, std::string_view separator)
{
    std::string text;
    for (const T& value : values)
    {
        if (&value != values.data())
            text += separator;
        if constexpr (std::convertible_to<const T&, std::string_view>)
            text += value;
        else
            text += Text(value);
    }
    return text;
}

} // namespace engine
