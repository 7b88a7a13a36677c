/*
 * Times a frame of the sample game with 60 other players against the same game without them. Both
 * benchmarks share one game, which is made on first use and kept until the program ends, and
 * TheCrowd sets the number of players before each measurement. The draw calls are counted once for
 * either state and reported beside the milliseconds.
 */
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "flatloops.h"
#include "samplegame.h"
#include "script/state.h"

#include <cstdio>

namespace
{

constexpr int PLAYERS = 60;

/// The sample game with or without that many other players, whom crowd.lua makes up.
class Crowd
{
public:
    Crowd()
    {
        SampleGame::DrawNothing();
        script::State::Main()->Run("dofile 'benchmarks/crowd.lua'");
        SampleGame::RunUntil([] { return script::State::Main()->Globals().Get<bool>("isReady"); });
        engine::Time::ByHand(true);
        // Counted while there are no other players yet, so it has to come before Fill.
        drawsWithout = SampleGame::CountCalls().draws;
        Fill(PLAYERS);
        drawsWith = SampleGame::CountCalls().draws;
    }
    void Fill(int players)
    {
        // A change costs 600 frames, so asking for the number already there does nothing.
        if (players == mPlayers)
            return;
        mPlayers = players;
        script::State::Main()->Globals().GetFunction("Fill").Call(players);
        for (int frame = 0; frame < 600; ++frame) // all have come and loaded what they need
            engine::Frame::Run(FRAME_SECONDS);
    }

    int drawsWith = 0, drawsWithout = 0; // calls in a frame

private:
    // Members are initialized before the constructor's body runs, so the game exists by the time
    // the script is loaded.
    SampleGame mGame;
    int mPlayers = 0;
};

Crowd& TheCrowd(int players)
{
    static Crowd crowd;
    crowd.Fill(players);
    return crowd;
}

void CrowdFrame(benchmark::State& state)
{
    const Crowd& crowd = TheCrowd(PLAYERS);
    const double milliseconds = SampleGame::MeasureFrames(state);
    char remark[100];
    std::snprintf(remark, sizeof remark, "%.2f ms; %d draw calls, and %d without it", milliseconds, crowd.drawsWith,
                  crowd.drawsWithout);
    state.SetLabel(remark);
}

void LonelyFrame(benchmark::State& state)
{
    TheCrowd(0);
    SampleGame::MeasureFrames(state);
}

const Ratio crowdFrame("a crowd of players", "a frame without it", CrowdFrame, LonelyFrame);

} // namespace
