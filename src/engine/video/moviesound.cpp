/*
 * Turns a video's sound track into interleaved 16-bit stereo at the rate asked for. Each reader
 * owns a MovieStream set to its start. Read hands out what `mLeft` still covers and, once that is
 * used up, has Refill decode and convert the next frame.
 */
#include "engine/video/moviesound.h"

#include "engine/video/moviestream.h"

extern "C"
{
#include <libavutil/frame.h>
#include <libswresample/swresample.h>
}

#include <algorithm>

namespace engine
{

namespace
{

class MovieSoundReader final : public SampleReader
{
public:
    MovieSoundReader(Ref<const SharedBytes> content, int rate, double start)
        : mStream(std::move(content), MovieStream::Kind::Sound), mRate(rate), mStart(start)
    {
        if (start > 0)
            mStream.Seek(start);
    }
    ~MovieSoundReader() override
    {
        swr_free(&mResampler);
        av_frame_free(&mStereo);
    }

    std::size_t Read(std::span<std::int16_t> samples) override
    {
        std::size_t count = 0;
        // Refill runs only when `mLeft` is empty, because it overwrites the frame that `mLeft`
        // points into.
        while (count < samples.size() && (!mLeft.empty() || Refill()))
        {
            const std::size_t taken = std::min(samples.size() - count, mLeft.size());
            std::copy_n(mLeft.begin(), taken, &samples[count]);
            mLeft = mLeft.subspan(taken);
            count += taken;
        }
        return count;
    }

private:
    /// Decodes the next piece. False at the end.
    bool Refill()
    {
        constexpr double LATEST = 60;
        const AVFrame* frame = mStream.Next();
        // A frame that begins before the start is dropped whole; the gap up to the next one
        // becomes silence below.
        while (frame && mStream.TimeOf(*frame) < mStart) // a seek ends early
            frame = mStream.Next();
        if (!frame)
            return false;
        if (!mResampler || !mStereo)
            throw std::bad_alloc();
        // Clearing the frame also clears its format, so layout, rate and format are set anew each
        // time. The converter then allocates the samples itself.
        av_frame_unref(mStereo);
        av_channel_layout_default(&mStereo->ch_layout, 2);
        mStereo->sample_rate = mRate;
        mStereo->format = AV_SAMPLE_FMT_S16;
        if (!swr_is_initialized(mResampler)) // the sound may begin later than the pictures
        {
            // Only the first frame gets here. With a start of 2 s and a first frame at 2.5 s of
            // 48000 Hz, 24000 silent samples go in front. The limit keeps an absurd time stamp
            // from asking for endless silence.
            const double late = std::clamp(mStream.TimeOf(*frame) - mStart, 0.0, LATEST);
            swr_config_frame(mResampler, mStereo, frame);
            swr_init(mResampler);
            swr_inject_silence(mResampler, static_cast<int>(late * frame->sample_rate));
        }
        if (swr_convert_frame(mResampler, mStereo, frame) < 0)
            throw std::runtime_error("the video's sound can't be converted");
        // `nb_samples` counts per channel: 1024 of them make 2048 values.
        mLeft = {reinterpret_cast<const std::int16_t*>(mStereo->data[0]),
                 2 * static_cast<std::size_t>(mStereo->nb_samples)};
        return true;
    }

    MovieStream mStream;
    const int mRate;
    const double mStart;
    SwrContext* mResampler = swr_alloc();
    AVFrame* mStereo = av_frame_alloc();
    std::span<const std::int16_t> mLeft; // of mStereo
};

} // namespace

// Each reader has its own place in the file, so several can play the same sound independently.
std::unique_ptr<SampleReader> MovieSound::Open(double seconds) const
{
    return std::make_unique<MovieSoundReader>(mContent, rate, seconds);
}

} // namespace engine
