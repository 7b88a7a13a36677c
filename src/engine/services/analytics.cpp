#include "engine/services/analytics.h"

#include "engine/services/standinanalytics.h"

#include <algorithm>
#include <cstdio>

namespace engine
{

namespace
{

std::unique_ptr<Analytics> analyticsPackage;

} // namespace

Analytics& Analytics::Current()
{
    if (!analyticsPackage)
        analyticsPackage = std::make_unique<StandInAnalytics>();
    return *analyticsPackage;
}

void Analytics::Current(std::unique_ptr<Analytics> package)
{
    analyticsPackage = std::move(package);
}

Analytics::Value& Analytics::Properties::operator[](const std::string& name)
{
    const auto found = std::ranges::find(*this, name, &value_type::first);
    // Adding a name may move the storage, so references got earlier don't outlast it.
    return found != end() ? found->second : emplace_back(name, Value()).second;
}

void Analytics::Properties::Set(const Properties& more)
{
    for (const auto& [name, value] : more)
        (*this)[name] = value;
}

std::string Analytics::TimeText(DateTime time)
{
    const DateTime::Fields at = time.Parts();
    // Cuts off instead of rounding, at 10000 ticks to the millisecond: 19999 ticks past the second
    // give 001.
    const int milliseconds = static_cast<int>(time.Ticks() % DateTime::TICKS_PER_SECOND / 10000);
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d.%03d", at.year, at.month, at.day, at.hour,
                  at.minute, at.second, milliseconds);
    return text;
}

} // namespace engine
