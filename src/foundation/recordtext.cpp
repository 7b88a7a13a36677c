/*
 * Writes the text lines for strings, boxes, list counts and groups of numbers; the groups share
 * Numbers, which puts them in brackets.
 */
#include "foundation/recordtext.h"

void RecordText::operator()(const char* name, std::string& value)
{
    if (name)
        mFile.SaveStrLine(name, value);
}

void RecordText::operator()(const char* name, engine::Box& box)
{
    const auto& [centre, extents] = box;
    // The centre comes before the extents, giving six numbers on one line.
    Numbers(name, {centre.x, centre.y, centre.z, extents.x, extents.y, extents.z});
}

bool RecordText::BeginList(const char* name, std::size_t& count)
{
    Line(name, count);
    return true;
}

void RecordText::Numbers(const char* name, std::initializer_list<float> numbers)
{
    if (name)
        mFile.SaveValueLine(name, ZoEditTextFile::InBrackets(numbers));
}
