/*
 * Turns the parts of a log text into one string, in their given order. Joined treats a single part
 * like a list of one.
 */
#include "diagnostics/logtext.h"

#include "engine/services/text.h"

void LogPart::AppendTo(std::string& text) const
{
    switch (mKind)
    {
    case Kind::Text:
        text += mText;
        break;
    case Kind::Integer:
        text += std::to_string(mInteger);
        break;
    case Kind::Float:
        text += engine::Text(mFloat);
        break;
    case Kind::Double:
        text += engine::Text(mDouble);
        break;
    }
}

std::string LogText::Joined() const
{
    // For an empty list mCount is 0, so mOne isn't read even if mFirst is null.
    const LogPart* const first = mFirst ? mFirst : &mOne;
    std::string text;
    for (std::size_t i = 0; i < mCount; ++i)
        first[i].AppendTo(text);
    return text;
}
