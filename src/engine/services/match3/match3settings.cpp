/*
 * Registers two records by name and lists their fields for whatever Fields object visits them. The
 * debug fields live in the nested values but are listed without that level, so their names stand
 * side by side.
 */
#include "engine/services/match3/match3settings.h"

#include "engine/core/fields.h"
#include "engine/core/type.h"

namespace engine
{

namespace
{

const auto registeredDebugSettings = Register<Match3DebugSettings>("Match3DebugSettings");
const auto registeredWinReward = Register<Match3WinReward>("Match3WinReward");

} // namespace

void Match3DebugSettings::Describe(Fields& f)
{
    f("enableHotkeys", values.enableHotkeys);
    f("Win", values.Win);
    f("Lose", values.Lose);
    f("Restart", values.Restart);
    f("SubSwitch", values.SubSwitch);
    f("Back", values.Back);
    f("Regen", values.Regen);
    f("TimeScaleUI", values.TimeScaleUI);
    f("TimeScaleItems", values.TimeScaleItems);
}

void Match3WinReward::Describe(Fields& f)
{
    f("amount", amount);
}

} // namespace engine
