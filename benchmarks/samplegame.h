#pragma once

#include "assets/content.h"
#include "ratio.h"

#include <functional>

/// The sample game without its servers, packed and started. It waits at its login, and runs until the benchmark
/// is over.
class SampleGame
{
public:
    /// The files, by their paths in `content/`, come to the sample's own or replace them.
    explicit SampleGame(const Content::Files& files = {});

    std::string PackedFolder() const { return mFolder.Path("game"); }

    /// Busy, so that the time spent is the time passed. Throws when it takes a minute.
    static void RunUntil(const std::function<bool()>& isSo);
    static bool IsAtLogin();

    /// From now on frames end where their command lists would be drawn.
    static void DrawNothing();
    /// What a frame asks of the graphics library, in all and to draw something.
    struct Calls
    {
        int all = 0, draws = 0;
    };
    static Calls CountCalls();
    /// The loop of a benchmark whose time is that of the main thread, which is given in milliseconds a frame.
    static double MeasureFrames(benchmark::State& state);

private:
    Content mFolder;
};
