/*
 * Turns the fields that a record describes into lines of text. Numbers and words end up in Line,
 * which writes one line per field, while BeginRecord writes a heading before a nested record.
 * Lists, curves, boxes and references leave no output.
 */
#include "scene/data/recordlines.h"

#include "engine/core/type.h"

#include <charconv>

std::string RecordLines::Text(float value)
{
    // The shortest form of a float fits well within 64 characters, so the error code of to_chars
    // needs no check.
    char digits[64];
    return {digits, std::to_chars(digits, std::end(digits), value).ptr};
}

void RecordLines::Line(const char* name, const std::string& value)
{
    // A field described without a name leaves no line, such as the bit mask in
    // ZoScnData::DescribeHeader.
    if (name)
        mFile.WriteLine("  " + std::string(name) + ":" + value);
}

void RecordLines::Numbers(const char* name, std::initializer_list<float> numbers)
{
    std::string text;
    // Empty text marks the first number: {1, 2.5} becomes "(1,2.5" and gets its closing bracket
    // below.
    for (const float number : numbers)
        text += (text.empty() ? "(" : ",") + Text(number);
    Line(name, text + ")");
}

void RecordLines::operator()(const char* name, bool& value)
{
    if (mBools == Bools::WORDS)
        Line(name, value ? "True" : "False");
    else
        Line(name, value ? "1" : "0");
}

void RecordLines::Choice(const char* name, std::int32_t& value, const std::type_info& enumeration)
{
    const engine::Enumeration* members = engine::Enumeration::Of(enumeration);
    Line(name, members ? members->Text(value) : std::to_string(value));
}

bool RecordLines::BeginRecord(const char*)
{
    if (mPartHeading)
        mFile.WriteLine(mPartHeading);
    return true;
}
