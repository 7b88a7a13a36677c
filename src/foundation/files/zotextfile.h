#pragma once

#include "engine/core/math.h"
#include "foundation/files/textreader.h"
#include "foundation/files/textwriter.h"
#include "foundation/files/zofile.h"

/// A text file of lines.
class ZoTextFile : public ZoFile
{
public:
    ZoTextFile() : ZoFile(FILE_TYPE::TEXT) {}
    explicit ZoTextFile(engine::Encoding encoding) : ZoFile(FILE_TYPE::TEXT, encoding) {}

    bool Open(const std::string& path, OPEN_MODE mode) override;
    bool OpenMem(std::span<std::byte> bytes, OPEN_MODE mode) override;
    /// A text inside the application: "Update/Language". False when there is none.
    bool OpenReadFromResources(const std::string& path);
    void Close() override;

    /// The reader; null unless the file was opened for reading.
    TextReader* Reader() const { return mReader; }
    void Reader(const engine::Ref<TextReader>& value) { mReader = value; }
    /// The writer; null unless the file was opened for writing.
    TextWriter* Writer() const { return mWriter; }
    void Writer(const engine::Ref<TextWriter>& value) { mWriter = value; }

    // These throw when the file is not open for writing.
    void WriteLine(const std::string& text);
    /// Writes a colour as "1-0.5-0-1". A reader takes a minus sign for the mark between two numbers.
    bool SaveColor(const engine::Color& color);

    /// The next line, without every occurrence of `removed`; none after the last line. A file that cannot be read is
    /// logged once and gives one empty line.
    std::optional<std::string> ReadLine(const std::string& removed = {});
    /// Reads a colour. It throws for a text that is no number, and after the last line.
    engine::Color ReadColor();

private:
    void MakeReaderOrWriter(OPEN_MODE mode);

    engine::Ref<TextReader> mReader;
    engine::Ref<TextWriter> mWriter;
    bool mReadFailed = false;
};
