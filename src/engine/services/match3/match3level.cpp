#include "engine/services/match3/match3level.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto registeredMatch3Level = Register<Match3Level>("Match3Level");
const auto registeredMatch3Item = Register<Match3Item>("Match3Item");
const auto registeredMatch3Boost = Register<Match3Boost>("Match3Boost");

} // namespace

void Match3Level::Destroyed()
{
    if (sCurrent == this)
        sCurrent = nullptr;
}

void Match3Level::Dead()
{
    Match3Level::Destroyed(); // whatever a script made of that step
    lastTouchedItem = nullptr;
    movesCounter = stripesEffect = winTrail = nullptr;
    Component::Dead();
}

void Match3Level::Describe(Fields& f)
{
    f("iconSet", iconSet);
    f("limit", limit);
    f("isLimitMoves", isLimitMoves);
    f("movesCounter", movesCounter);
}

void Match3Level::Close(bool isFinished, std::int32_t finalScore)
{
    const Ref<Node> layout = GetNode() ? GetNode()->Parent() : nullptr;
    score = finalScore;
    ZoCloseGameCallback(isFinished);
    Destroy(layout);
}

void Match3Level::FlyTrail(Node& trail, Match3Item&, const Callback<void()>& arrived)
{
    Destroy(&trail);
    arrived();
}

} // namespace engine
