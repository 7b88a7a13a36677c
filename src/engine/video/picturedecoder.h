#pragma once

#include "engine/rendering/assets/picture.h"
#include "engine/video/videoclip.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine
{

/// Decodes a video's pictures on a thread of its own, a few ahead of what is shown. After the last it begins again, so
/// that a loop has no gap; each time through is a lap.
class PictureDecoder
{
public:
    struct Moment
    {
        int lap = 0;
        double seconds = 0;

        auto operator<=>(const Moment&) const = default;
    };
    struct Frame
    {
        Moment due;
        std::int64_t index = 0;
        Picture picture;
    };
    struct Progress
    {
        bool hasPicture = false; // the first picture is ready
        int wholeLaps = 0;
        std::string error; // empty unless decoding has failed; then no more pictures come
    };

    explicit PictureDecoder(Ref<VideoFile> file);

    /// The newest picture that is due and was not taken yet. Older ones are dropped.
    std::optional<Frame> Take(Moment now);
    Progress Ask();

private:
    void Work(const std::stop_token& stop);
    void Add(Frame frame, const std::stop_token& stop);

    const Ref<VideoFile> mFile;
    std::mutex mLock;
    std::condition_variable_any mTaken;
    std::deque<Frame> mReady;
    Moment mNow{0, -1};
    Progress mProgress;
    std::jthread mThread; // the last member, so that it ends before the others go
};

} // namespace engine
