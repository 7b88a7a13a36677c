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
    std::string text;
    for (std::size_t i = 0; i < mCount; ++i)
        mFirst[i].AppendTo(text);
    return text;
}
