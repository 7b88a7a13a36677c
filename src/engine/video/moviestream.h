#pragma once

#include "engine/assets/sharedbytes.h"

#include <cstdint>
#include <memory>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVIOContext;
struct AVPacket;
struct AVStream;

namespace engine
{

/// Decodes the pictures or the sound of a video in memory, on one thread. Damaged data throw.
class MovieStream
{
public:
    enum class Kind
    {
        Pictures,
        Sound
    };

    MovieStream(Ref<const SharedBytes> content, Kind kind);
    MovieStream(const MovieStream&) = delete;
    MovieStream& operator=(const MovieStream&) = delete;

    double Seconds() const;
    bool HasSoundBeside() const;

    /// The next picture or piece of sound, which is valid until the next call; null at the end.
    const AVFrame* Next();
    /// The time of a picture or piece of sound, in seconds from the start.
    double TimeOf(const AVFrame& frame) const;
    /// Goes to that time, or to a little before it.
    void Seek(double seconds);

private:
    struct Free
    {
        void operator()(AVIOContext* bytes) const;
        void operator()(AVFormatContext* file) const;
        void operator()(AVCodecContext* decoder) const;
        void operator()(AVPacket* packet) const;
        void operator()(AVFrame* frame) const;
    };

    void OpenFile();
    void OpenDecoder(Kind kind);
    void FeedDecoder();
    bool IsCutOff() const;
    static int ReadBytes(void* self, std::uint8_t* to, int count);
    static std::int64_t SeekBytes(void* self, std::int64_t offset, int whence);

    Ref<const SharedBytes> mContent;
    std::size_t mByte = 0;
    std::unique_ptr<AVIOContext, Free> mBytes;
    std::unique_ptr<AVFormatContext, Free> mFile;
    std::unique_ptr<AVCodecContext, Free> mDecoder;
    std::unique_ptr<AVPacket, Free> mPacket;
    std::unique_ptr<AVFrame, Free> mFrame;
    AVStream* mStream = nullptr;
};

} // namespace engine
