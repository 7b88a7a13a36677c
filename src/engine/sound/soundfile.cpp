#include "engine/sound/soundfile.h"

#include "engine/assets/bundlefile.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>
#include <numeric>
#include <vector>

namespace engine
{

namespace
{

/// The file of a sound, and how to read from it.
struct PackedSound
{
    static PackedSound InMemory(Ref<const SharedBytes> content)
    {
        return {content->Size(),
                [content](std::size_t at, char* to, std::size_t count) { content->Text().copy(to, count, at); }};
    }

    /// The sound's file inside its bundle. One that came from no bundle is read from memory.
    static PackedSound OnDisk(Ref<const SharedBytes> content)
    {
        const auto* const stored = dynamic_cast<const StoredBytes*>(content.Get());
        if (!stored)
            return InMemory(std::move(content));
        return {stored->Size(), [file = stored->file, start = stored->at](std::size_t at, char* to, std::size_t count)
                { file->ReadAt(start + at, to, count); }};
    }

    std::size_t size;
    std::function<void(std::size_t at, char* to, std::size_t count)> read; // may throw
};

/// Decodes a file. Of more than two channels it gives the first two.
class SoundFileReader final : public SampleReader
{
public:
    explicit SoundFileReader(PackedSound content) : mContent(std::move(content))
    {
        SF_VIRTUAL_IO access{Size, SeekBytes, ReadBytes, nullptr, Tell};
        mFile.reset(sf_open_virtual(&access, SFM_READ, &mInfo, this));
        if (!mFile || mInfo.samplerate <= 0 || mInfo.channels <= 0 || mInfo.frames < 0 || mInfo.frames == SF_COUNT_MAX)
            throw std::runtime_error("it is no sound");
    }

    int Rate() const { return mInfo.samplerate; }
    int Channels() const { return std::min(mInfo.channels, 2); }
    std::int64_t Frames() const { return mInfo.frames; }

    void Seek(std::int64_t frame)
    {
        // The reader jumps to a place before the wanted one and decodes the rest: an MP3 is silent for a while after a
        // jump, and a jump into the last page of an Ogg file misses its place.
        constexpr std::int64_t RUN_UP = 16384, LONGEST_PAGE = 262144;
        const std::int64_t goal = std::min(frame, Frames());
        const std::int64_t start = std::max(std::min(goal - RUN_UP, Frames() - LONGEST_PAGE), std::int64_t{0});
        if (start > 0 && sf_seek(mFile.get(), start, SEEK_SET) != start)
            throw std::runtime_error("the sound is damaged");
        std::vector<std::int16_t> dropped(static_cast<std::size_t>((goal - start) * Channels()));
        Read(dropped);
    }

    std::size_t Read(std::span<std::int16_t> samples) override
    {
        const auto given = static_cast<std::size_t>(Channels()), stored = static_cast<std::size_t>(mInfo.channels);
        const std::size_t wanted = samples.size() / given;
        // As floats: a lossy sound overshoots, and the library's own conversion would wrap that round.
        mDecoded.resize(wanted * stored);
        const auto frames =
            static_cast<std::size_t>(sf_readf_float(mFile.get(), mDecoded.data(), static_cast<sf_count_t>(wanted)));
        for (std::size_t frame = 0; frame < frames; ++frame)
            for (std::size_t channel = 0; channel < given; ++channel)
            {
                const float level = std::min(1.0f, std::max(-1.0f, mDecoded[frame * stored + channel]));
                samples[frame * given + channel] = static_cast<std::int16_t>(level * 32767);
            }
        return frames * given;
    }

private:
    static SoundFileReader& Of(void* self) { return *static_cast<SoundFileReader*>(self); }
    static sf_count_t Size(void* self) { return static_cast<sf_count_t>(Of(self).mContent.size); }
    static sf_count_t Tell(void* self) { return Of(self).mByte; }
    static sf_count_t SeekBytes(sf_count_t offset, int whence, void* self)
    {
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? Tell(self) : Size(self);
        return Of(self).mByte = std::clamp(offset, -from, Size(self) - from) + from;
    }
    static sf_count_t ReadBytes(void* to, sf_count_t count, void* self)
    {
        count = std::clamp(count, sf_count_t{0}, Size(self) - Tell(self));
        try
        {
            Of(self).mContent.read(static_cast<std::size_t>(Tell(self)), static_cast<char*>(to),
                                   static_cast<std::size_t>(count));
        }
        catch (const std::exception&)
        {
            return 0; // it cannot pass through the library, for which the sound then ends
        }
        Of(self).mByte += count;
        return count;
    }

    PackedSound mContent;
    sf_count_t mByte = 0;
    SF_INFO mInfo{};
    std::unique_ptr<SNDFILE, decltype(&sf_close)> mFile{nullptr, sf_close};
    std::vector<float> mDecoded;
};

class StreamedSamples final : public Samples
{
public:
    StreamedSamples(const SoundFileReader& file, PackedSound content)
        : Samples(file.Rate(), file.Channels()), mContent(std::move(content))
    {
    }

    std::unique_ptr<SampleReader> Open(double seconds) const override
    {
        auto reader = std::make_unique<SoundFileReader>(mContent);
        reader->Seek(std::llround(seconds * rate));
        return reader;
    }

private:
    PackedSound mContent;
};

class DecodedSamples final : public Samples
{
public:
    explicit DecodedSamples(SoundFileReader& file)
        : Samples(file.Rate(), file.Channels()), mAll(static_cast<std::size_t>(file.Frames() * channels))
    {
        mAll.resize(file.Read(mAll)); // the length of an .mp3 file that states none is a guess
    }

    std::unique_ptr<SampleReader> Open(double seconds) const override
    {
        const auto first = static_cast<std::size_t>(std::llround(seconds * rate) * channels);
        return std::make_unique<Rest>(std::span(mAll).subspan(std::min(first, mAll.size())));
    }

private:
    struct Rest : SampleReader
    {
        explicit Rest(std::span<const std::int16_t> left) : left(left) {}

        std::size_t Read(std::span<std::int16_t> samples) override
        {
            const std::size_t count = std::min(samples.size(), left.size());
            std::copy_n(left.begin(), count, samples.begin());
            left = left.subspan(count);
            return count;
        }

        std::span<const std::int16_t> left;
    };

    std::vector<std::int16_t> mAll;
};

/// An Ogg file states no length, so a cut one would pass as a shorter sound. A whole one ends with a page that says so.
bool IsCutOgg(std::string_view file)
{
    constexpr std::size_t FLAGS = 5, PART_COUNT = 26, HEAD = 27;
    constexpr char LAST_PAGE = 4;
    bool isOpen = false;
    while (file.starts_with("OggS"))
    {
        if (file.size() < HEAD)
            return true;
        const std::size_t parts = static_cast<unsigned char>(file[PART_COUNT]);
        const std::string_view sizes = file.substr(HEAD, parts);
        const std::size_t size = std::accumulate(sizes.begin(), sizes.end(), HEAD + parts,
                                                 [](std::size_t sum, unsigned char part) { return sum + part; });
        if (size > file.size())
            return true;
        isOpen = !(file[FLAGS] & LAST_PAGE);
        file.remove_prefix(size);
    }
    return isOpen;
}

} // namespace

SoundFile::SoundFile(Ref<const SharedBytes> content)
{
    constexpr int HIGHEST_RATE = 192000; // the rate sets how much memory ten seconds take
    if (IsCutOgg(content->Text()))
        throw std::runtime_error("the sound is cut off or damaged");
    SoundFileReader file(PackedSound::InMemory(content));
    if (file.Rate() > HIGHEST_RATE)
        throw std::runtime_error("it is no sound");
    seconds = static_cast<double>(file.Frames()) / file.Rate();
    if (seconds > LONGEST_DECODED)
        samples = Make<StreamedSamples>(file, PackedSound::OnDisk(std::move(content)));
    else
        samples = Make<DecodedSamples>(file);
}

} // namespace engine
