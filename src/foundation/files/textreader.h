#pragma once

#include "engine/core/counted.h"

#include <optional>
#include <string>

/// Reads the lines of a text. They end at LF, CR LF or CR; the last one may do without.
class TextReader : public engine::Counted
{
public:
    explicit TextReader(std::string text) : mText(std::move(text)) {}

    /// The next line; none after the last one.
    std::optional<std::string> ReadLine();
    /// An upper limit for the number of lines that follow.
    std::size_t LinesLeft() const;
    bool IsAtEnd() const { return mNext == mText.size(); }
    bool EndsWithLineEnd() const { return mText.ends_with('\n') || mText.ends_with('\r'); }
    /// Ends the reading. Whoever reads on gets an exception.
    void Close() { mClosed = true; }

private:
    std::string mText;
    std::size_t mNext = 0;
    bool mClosed = false;
};
