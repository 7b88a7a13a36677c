#pragma once

#include "engine/services/encoding.h"
#include "foundation/files/bytesink.h"

/// Writes text into a sink. At the start of a file it first writes the encoding's byte-order mark.
class TextWriter : public engine::Counted
{
public:
    TextWriter(engine::Ref<ByteSink> sink, engine::Encoding encoding);

    void Write(std::string_view text);
    void WriteLine(std::string_view text);

private:
    engine::Ref<ByteSink> mSink;
    engine::Encoding mEncoding;
};
