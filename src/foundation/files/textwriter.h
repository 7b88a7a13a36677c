#pragma once

#include "engine/services/encoding.h"
#include "foundation/files/bytesink.h"

/// Text on its way into a sink. A file that starts with it starts with the encoding's byte-order mark.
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
