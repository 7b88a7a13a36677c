/*
 * Passes text on to a byte sink, as it stands for UTF-8 and converted for the other encodings.
 */
#include "foundation/files/textwriter.h"

TextWriter::TextWriter(engine::Ref<ByteSink> sink, engine::Encoding encoding)
    : mSink(std::move(sink)), mEncoding(encoding)
{
    // Text that goes on behind earlier bytes must not get a mark in its middle.
    if (mSink->IsAtStart())
        mSink->Write(engine::AsBytes(engine::ByteOrderMark(encoding)));
}

void TextWriter::Write(std::string_view text)
{
    if (mEncoding == engine::Encoding::UTF8)
        mSink->Write(engine::AsBytes(text));
    else
        mSink->Write(Encode(text, mEncoding));
}

void TextWriter::WriteLine(std::string_view text)
{
    Write(text);
    Write("\n");
}
