/*
 * Turns a video's pictures into RGBA on a worker thread and hands them over through a short queue.
 * The worker reads a frame, converts it, stamps it with its lap and time and queues it, then
 * sleeps until there is room; Take removes what is due and wakes it. mLock guards the queue, the
 * caller's latest moment and the progress. An exception ends the worker and reaches the caller as
 * text through Ask.
 */
#include "engine/video/picturedecoder.h"

#include "engine/video/moviestream.h"

extern "C"
{
#include <libavutil/frame.h>
#include <libswscale/swscale.h>
}

namespace engine
{

namespace
{

class PictureConverter
{
public:
    PictureConverter() = default;
    PictureConverter(const PictureConverter&) = delete;
    PictureConverter& operator=(const PictureConverter&) = delete;
    ~PictureConverter() { sws_freeContext(mScaler); }

    Picture Convert(const AVFrame& frame)
    {
        constexpr int OVERRUN = 64; // the library writes whole blocks, also past the end of a row
        // Keeps the scaler while size and format stay the same, and replaces it when a frame
        // differs from the one before.
        mScaler =
            sws_getCachedContext(mScaler, frame.width, frame.height, static_cast<AVPixelFormat>(frame.format),
                                 frame.width, frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!mScaler)
            throw std::runtime_error("the video's pictures can't be converted");
        TellColors(frame);
        // A width of 100 gives rows of 400 bytes and a stride of (6 + 2) * 64 = 512, so more than
        // OVERRUN spare bytes follow each row.
        const int height = frame.height, row = 4 * frame.width, stride = (row / OVERRUN + 2) * OVERRUN;
        mRows.resize(static_cast<std::size_t>(stride * height));
        std::uint8_t* const planes[4] = {mRows.data()};
        const int strides[4] = {stride};
        sws_scale(mScaler, frame.data, frame.linesize, 0, height, planes, strides);

        Picture picture{frame.width, height, Pixels(static_cast<std::size_t>(row * height)), false};
        for (int y = 0; y < height; ++y)
            std::copy_n(planes[0] + y * stride, row, picture.pixels.data() + (height - 1 - y) * row);
        return picture;
    }

private:
    void TellColors(const AVFrame& frame)
    {
        constexpr int HIGH_DEFINITION = 720; // lines from which on films that say nothing have its matrix
        const AVColorSpace unsaid = frame.height >= HIGH_DEFINITION ? AVCOL_SPC_BT709 : AVCOL_SPC_SMPTE170M;
        const AVColorSpace matrix = frame.colorspace == AVCOL_SPC_UNSPECIFIED ? unsaid : frame.colorspace;
        constexpr int AS_IT_IS = 1 << 16;
        sws_setColorspaceDetails(mScaler, sws_getCoefficients(matrix), frame.color_range == AVCOL_RANGE_JPEG,
                                 sws_getCoefficients(SWS_CS_DEFAULT), 0, 0, AS_IT_IS, AS_IT_IS);
    }

    SwsContext* mScaler = nullptr;
    std::vector<std::uint8_t> mRows; // the top one first
};

} // namespace

// The thread starts here, and since mThread is declared last, Work finds the other members built.
PictureDecoder::PictureDecoder(Ref<VideoFile> file)
    : mFile(std::move(file)), mThread([this](const std::stop_token& stop) { Work(stop); })
{
}

std::optional<PictureDecoder::Frame> PictureDecoder::Take(Moment now)
{
    const std::lock_guard guard(mLock);
    mNow = now;
    std::optional<Frame> newest;
    // With pictures due at 0.00, 0.04 and 0.08 and now at 0.05, this returns the second and leaves
    // the third.
    for (; !mReady.empty() && mReady.front().due <= now; mReady.pop_front())
        newest = std::move(mReady.front());
    mTaken.notify_one();
    return newest;
}

PictureDecoder::Progress PictureDecoder::Ask()
{
    const std::lock_guard guard(mLock);
    return mProgress;
}

void PictureDecoder::Work(const std::stop_token& stop)
{
    try
    {
        MovieStream stream(mFile->content, MovieStream::Kind::Pictures);
        PictureConverter converter;
        int lap = 0;
        std::int64_t index = 0;
        while (!stop.stop_requested())
        {
            if (const AVFrame* const frame = stream.Next())
            {
                // Whatever the file says, the first picture is due at once and the last within the video's length.
                const double due = index == 0 ? 0 : std::min(stream.TimeOf(*frame), mFile->seconds);
                Add({{lap, due}, index++, converter.Convert(*frame)}, stop);
                continue;
            }
            // An index of 0 here means that a whole lap gave nothing; without the throw the loop
            // would seek and spin for ever.
            if (std::exchange(index, 0) == 0)
                throw std::runtime_error("the video has no pictures");
            stream.Seek(0);
            const std::lock_guard guard(mLock);
            mProgress.wholeLaps = ++lap;
        }
    }
    catch (const std::exception& error)
    {
        const std::lock_guard guard(mLock);
        mProgress.error = error.what();
    }
}

void PictureDecoder::Add(Frame frame, const std::stop_token& stop)
{
    constexpr std::size_t AHEAD = 3;
    std::unique_lock guard(mLock);
    // mNow starts at -1 seconds, so a first picture due at 0 isn't late before the first Take.
    if (frame.due <= mNow) // behind the player: what waits would never be shown
        mReady.clear();
    mReady.push_back(std::move(frame));
    mProgress.hasPicture = true;
    // The picture is already in, so at most three wait. A stop request ends the wait too;
    // otherwise the thread could not be joined.
    mTaken.wait(guard, stop, [this] { return mReady.size() < AHEAD; });
}

} // namespace engine
