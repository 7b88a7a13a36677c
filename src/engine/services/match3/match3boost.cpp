/*
 * Counts the frames' time for an explosion that the current level hears of on creation. After the
 * delay that level strikes around the square, and after the duration the node goes.
 */
#include "engine/services/match3/match3boost.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/services/match3/match3level.h"

namespace engine
{

namespace
{

const auto registeredMatch3Boost = Register<Match3Boost>("Match3Boost");

} // namespace

void Match3Boost::Describe(Fields& f)
{
    f("delay", delay);
    f("duration", duration);
    f("reach", reach);
}

void Match3Boost::Created()
{
    if (Match3Level* const level = Match3Level::Current())
        level->Await(*this);
}

void Match3Boost::EachFrame()
{
    mTime += Time::Frame();
    // Emptying square makes this happen once; without a level it stays set for the next frame.
    if (mTime >= delay && square)
        if (Match3Level* const level = Match3Level::Current())
            level->StrikeAround(std::exchange(square, nullptr), reach);
    if (mTime >= duration)
        Destroy(GetNode());
}

} // namespace engine
