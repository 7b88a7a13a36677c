#include "diagnostics/logtext.h"

#include <cstdio>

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
    {
        char number[32];
        text.append(number, static_cast<std::size_t>(std::snprintf(number, sizeof number, "%.7G", mFloat)));
        break;
    }
    }
}

std::string LogText::Joined() const
{
    std::string text;
    for (std::size_t i = 0; i < mCount; ++i)
        mFirst[i].AppendTo(text);
    return text;
}
