#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

/// One part of a log text. Numbers turn into text only when the line is really written.
class LogPart
{
public:
    LogPart(const char* text) : mText(text ? text : "") {}
    LogPart(std::string_view text) : mText(text) {}
    LogPart(const std::string& text) : mText(text) {}
    LogPart(bool value) : mText(value ? "True" : "False") {}
    template <std::integral T>
    LogPart(T number) : mKind(Kind::Integer), mInteger(static_cast<std::int64_t>(number))
    {
    }
    LogPart(float number) : mKind(Kind::Float), mFloat(number) {}
    LogPart(double number) : mKind(Kind::Double), mDouble(number) {}

    void AppendTo(std::string& text) const;

private:
    enum class Kind
    {
        Text,
        Integer,
        Float,
        Double
    };

    Kind mKind = Kind::Text;
    union
    {
        std::string_view mText;
        std::int64_t mInteger;
        float mFloat;
        double mDouble;
    };
};

/// `LogError("text")` or `LogError({"load error : ", path})`: the parts are joined only when the line passes its
/// filter.
class LogText
{
public:
    LogText(std::initializer_list<LogPart> parts) : mCount(parts.size())
    {
        mFirst = parts.begin(); // the parts live as long as the call
    }
    template <class T>
    requires std::constructible_from<LogPart, const T&> LogText(const T& text) : mOne(text) {}
    LogText(const LogText&) = delete; // it only points to its parts
    LogText& operator=(const LogText&) = delete;

    std::string Joined() const;

private:
    const LogPart* mFirst = nullptr; // null when there is only one
    std::size_t mCount = 1;
    union
    {
        LogPart mOne;
    };
};
