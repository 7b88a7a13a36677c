#include "engine/animation/animated.h"

#include "engine/core/console.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/renderer.h"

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

/// The first renderer of a tree that a camera saw. `first` is the first of all, which mostly is a character's skin.
Renderer* SeenRenderer(const Node& node, Renderer*& first)
{
    const auto& components = node.Components();
    for (std::size_t i = 1; i < components.size(); ++i) // the first is the transform
        if (auto* renderer = dynamic_cast<Renderer*>(components[i].Get()))
        {
            if (renderer->IsSeen())
                return renderer;
            if (!first)
                first = renderer;
        }
    for (const Ref<Node>& child : node.Children())
        if (Renderer* seen = SeenRenderer(*child, first))
            return seen;
    return nullptr;
}

} // namespace

Animated::Animated() = default;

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

bool Animated::IsOnScreen()
{
    constexpr int PATIENCE = 8; // frames between two searches while nobody sees the renderer that is known
    if (mSeen && mSeen->IsSeen())
        return true;
    if (mSeen && mSeen->IsActiveAndEnabled() && Time::FrameNumber() < mNextLook)
        return false;
    Renderer* first = nullptr;
    Renderer* const seen = SeenRenderer(*GetNode(), first);
    mSeen = seen ? seen : first;
    mNextLook = Time::FrameNumber() + PATIENCE;
    return seen || !first;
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
    mSeen = nullptr;
    Component::Dead();
}

} // namespace engine
