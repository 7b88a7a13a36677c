#pragma once

#include "engine/core/counted.h"

#include <optional>
#include <string>

/// The lines of a text. They end at LF, CR LF or CR; the last one may do without.
class TextReader : public engine::Counted
{
public:
    explicit TextReader(std::string text) : mText(std::move(text)) {}

    /// None after the last line.
    std::optional<std::string> ReadLine();
    /// All that is left, as it stands.
    std::string ReadToEnd();
    /// No more than so many lines follow.
    std::size_t LinesLeft() const;
    bool IsAtEnd() const { return mNext == mText.size(); }
    bool EndsWithLineEnd() const { return mText.ends_with('\n') || mText.ends_with('\r'); }
    /// Every later line is missing with an error.
    void Close() { mClosed = true; }

private:
    std::string mText;
    std::size_t mNext = 0;
    bool mClosed = false;
};
