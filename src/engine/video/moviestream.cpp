/*
 * Decodes one track of an MP4 file held in memory, using FFmpeg. The constructor opens the file
 * through ReadBytes and SeekBytes, which move `mByte` over the content, then picks a track and
 * opens its decoder. Next takes frames from the decoder and calls FeedDecoder for as long as it
 * wants more packets. Seek moves the file and empties the decoder, after which Next goes on from
 * there. Library errors become exceptions in CheckedMovieCall.
 */
#include "engine/video/moviestream.h"

#include "engine/rendering/assets/picture.h"

extern "C"
{
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <algorithm>
#include <mutex>
#include <span>

namespace engine
{

namespace
{

int CheckedMovieCall(int result)
{
    if (result >= 0)
        return result;
    if (result == AVERROR(ENOMEM))
        throw std::bad_alloc();
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(result, reason, sizeof reason);
    throw std::runtime_error(std::string("the video is damaged: ") + reason);
}

// Turns a null from the library's allocators into an exception, so that the owners below never
// start out empty.
template <class T>
T* Allocated(T* object)
{
    return object ? object : throw std::bad_alloc();
}

} // namespace

MovieStream::MovieStream(Ref<const SharedBytes> content, Kind kind)
    : mContent(std::move(content)), mPacket(Allocated(av_packet_alloc())), mFrame(Allocated(av_frame_alloc()))
{
    static std::once_flag quiet;
    std::call_once(quiet, av_log_set_level, AV_LOG_QUIET); // a failure is one line, written by whoever meets it
    OpenFile();
    OpenDecoder(kind);
}

void MovieStream::OpenFile()
{
    constexpr int BUFFER = 32768;
    // The library keeps `this` for its callbacks, so the stream must stay at its address while the
    // file is open.
    mBytes.reset(Allocated(avio_alloc_context(static_cast<unsigned char*>(Allocated(av_malloc(BUFFER))), BUFFER, 0,
                                              this, ReadBytes, nullptr, SeekBytes)));
    AVFormatContext* file = Allocated(avformat_alloc_context());
    file->pb = mBytes.get();
    // The format is not guessed: some others name further files and addresses, which the library would open.
    CheckedMovieCall(avformat_open_input(&file, "", av_find_input_format("mp4"), nullptr));
    // Ownership passes only now, because a failed `avformat_open_input` frees the context itself.
    mFile.reset(file);
}

void MovieStream::OpenDecoder(Kind kind)
{
    const AVMediaType type = kind == Kind::Pictures ? AVMEDIA_TYPE_VIDEO : AVMEDIA_TYPE_AUDIO;
    // The first track of the kind wins. The others are discarded, so that the library need not
    // deliver their packets.
    for (AVStream* const stream : std::span(mFile->streams, mFile->nb_streams))
        if (!mStream && stream->codecpar->codec_type == type)
            mStream = stream;
        else
            stream->discard = AVDISCARD_ALL;
    const AVCodec* const codec = mStream ? avcodec_find_decoder(mStream->codecpar->codec_id) : nullptr;
    if (!codec)
        throw std::runtime_error("the video holds nothing that can be played");
    if (IsCutOff())
        throw std::runtime_error("the video is cut off");

    mDecoder.reset(Allocated(avcodec_alloc_context3(codec)));
    CheckedMovieCall(avcodec_parameters_to_context(mDecoder.get(), mStream->codecpar));
    mDecoder->pkt_timebase = mStream->time_base;
    // The decoder refuses larger pictures, which bounds the memory a file can demand.
    mDecoder->max_pixels = Picture::MOST_PIXELS;
    CheckedMovieCall(avcodec_open2(mDecoder.get(), codec, nullptr));
}

bool MovieStream::IsCutOff() const
{
    // The index tells where the track's last sample lies. In a file of 1000 bytes, one of 150
    // bytes at 900 is cut off, since 900 > 850. Without an index there is no entry, and the file
    // passes.
    const AVIndexEntry* const last = avformat_index_get_entry(mStream, avformat_index_get_entries_count(mStream) - 1);
    return last && last->pos > static_cast<std::int64_t>(mContent->Size()) - last->size;
}

double MovieStream::Seconds() const
{
    // The pictures of a film that was cut without encoding it anew may begin later than its sound.
    const std::int64_t start = std::max(mStream->start_time, std::int64_t{0});
    // An unknown start is a huge negative number, which the maximum above turns into 0. With a
    // time base of 1/1000, a start of 500 and a duration of 9500 give 10 seconds. An unknown
    // duration gives 0.
    return mStream->duration > 0 ? static_cast<double>(start + mStream->duration) * av_q2d(mStream->time_base) : 0;
}

bool MovieStream::HasSoundBeside() const
{
    return std::ranges::any_of(std::span(mFile->streams, mFile->nb_streams), [](const AVStream* stream)
                               { return stream->codecpar->codec_type == AVMEDIA_TYPE_AUDIO; });
}

// The frame belongs to the stream and is overwritten by the next call. Null means the end, and
// stays so until a Seek. One packet may yield no frame yet, hence the loop.
const AVFrame* MovieStream::Next()
{
    int result;
    while ((result = avcodec_receive_frame(mDecoder.get(), mFrame.get())) == AVERROR(EAGAIN))
        FeedDecoder();
    if (result == AVERROR_EOF)
        return nullptr;
    CheckedMovieCall(result);
    return mFrame.get();
}

void MovieStream::FeedDecoder()
{
    av_packet_unref(mPacket.get());
    const int result = av_read_frame(mFile.get(), mPacket.get());
    // The null packet tells the decoder that no more will come. It then gives out the frames it
    // still holds before it reports the end to Next.
    if (result == AVERROR_EOF)
        CheckedMovieCall(avcodec_send_packet(mDecoder.get(), nullptr));
    else if (CheckedMovieCall(result); mPacket->stream_index == mStream->index)
        CheckedMovieCall(avcodec_send_packet(mDecoder.get(), mPacket.get()));
}

double MovieStream::TimeOf(const AVFrame& frame) const
{
    const std::int64_t stamp = frame.best_effort_timestamp;
    return stamp == AV_NOPTS_VALUE ? 0 : static_cast<double>(stamp) * av_q2d(mStream->time_base);
}

void MovieStream::Seek(double seconds)
{
    // The library goes to a key frame at or before the stamp, so the caller has to drop the frames
    // that come too early. When the duration is unknown, Seconds() is 0 and the seek goes to the
    // beginning.
    const auto stamp = static_cast<std::int64_t>(std::min(seconds, Seconds()) / av_q2d(mStream->time_base));
    CheckedMovieCall(av_seek_frame(mFile.get(), mStream->index, stamp, AVSEEK_FLAG_BACKWARD));
    // Removes frames from the old place, and lets a decoder that had reached its end take packets
    // again.
    avcodec_flush_buffers(mDecoder.get());
}

int MovieStream::ReadBytes(void* self, std::uint8_t* to, int count)
{
    MovieStream& stream = *static_cast<MovieStream*>(self);
    // SeekBytes accepts places past the end. Without this check `copy` would throw for them, right
    // through the C library.
    if (stream.mByte >= stream.mContent->Size())
        return AVERROR_EOF;
    const std::size_t read =
        stream.mContent->Text().copy(reinterpret_cast<char*>(to), static_cast<std::size_t>(count), stream.mByte);
    stream.mByte += read;
    return static_cast<int>(read);
}

std::int64_t MovieStream::SeekBytes(void* self, std::int64_t offset, int whence)
{
    MovieStream& stream = *static_cast<MovieStream*>(self);
    // This request asks for the size only and must not move the place.
    if (whence & AVSEEK_SIZE)
        return static_cast<std::int64_t>(stream.mContent->Size());
    if ((whence & ~AVSEEK_FORCE) != SEEK_SET || offset < 0)
        return AVERROR(EINVAL);
    stream.mByte = static_cast<std::size_t>(offset);
    return offset;
}

void MovieStream::Free::operator()(AVIOContext* bytes) const
{
    // The library may have replaced the buffer it was given, so the current one is freed, and
    // separately, as freeing the context leaves it alone.
    av_freep(&bytes->buffer);
    avio_context_free(&bytes);
}

void MovieStream::Free::operator()(AVFormatContext* file) const
{
    // Closing leaves the byte context alone, since it was supplied from outside; `mBytes` frees
    // it.
    avformat_close_input(&file);
}

void MovieStream::Free::operator()(AVCodecContext* decoder) const
{
    avcodec_free_context(&decoder);
}

void MovieStream::Free::operator()(AVPacket* packet) const
{
    av_packet_free(&packet);
}

void MovieStream::Free::operator()(AVFrame* frame) const
{
    av_frame_free(&frame);
}

} // namespace engine
