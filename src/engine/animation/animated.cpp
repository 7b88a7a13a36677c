#include "engine/animation/animated.h"

#include "engine/core/console.h"
#include "engine/core/time.h"

namespace engine
{

namespace
{

/// The members in the order in which they joined. Those that have left are null until the next pass.
std::vector<Animated*>& Pass()
{
    static auto* const members = new std::vector<Animated*>; // outlasts every component
    return *members;
}

} // namespace

Animated::~Animated()
{
    LeavePass();
}

void Animated::AdvanceAll()
{
    std::vector<Animated*>& members = Pass();
    if (std::erase(members, nullptr) > 0)
        for (std::size_t i = 0; i < members.size(); ++i)
            members[i]->mPlace = static_cast<std::int32_t>(i);
    for (std::size_t i = 0; i < members.size(); ++i)
    {
        try
        {
            if (members[i])
                members[i]->Advance(Time::Frame());
        }
        catch (...)
        {
            ReportException();
        }
    }
}

void Animated::JoinPass()
{
    if (mPlace >= 0)
        return;
    mPlace = static_cast<std::int32_t>(Pass().size());
    Pass().push_back(this);
}

void Animated::LeavePass()
{
    if (mPlace >= 0)
        Pass()[std::exchange(mPlace, -1)] = nullptr;
}

void Animated::Dead()
{
    LeavePass();
    Component::Dead();
}

} // namespace engine
