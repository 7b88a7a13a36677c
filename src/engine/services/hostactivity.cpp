#include "engine/services/hostactivity.h"

#include "engine/core/console.h"
#include "engine/core/node.h"
#include "engine/services/posttomain.h"
#include "engine/services/standinhost.h"

namespace engine
{

namespace
{

std::unique_ptr<HostActivity>& Activity()
{
    static std::unique_ptr<HostActivity> activity = std::make_unique<StandInHost>();
    return activity;
}

void Deliver(const std::string& node, const std::string& handler, const std::string& text)
{
    if (Node* receiver = Node::FindInWorld(node))
        receiver->Send(handler, text, true);
    else
        Console::Error("no node " + node + " receives " + handler);
}

} // namespace

HostActivity* HostActivity::Current()
{
    return Activity().get();
}

void HostActivity::Current(std::unique_ptr<HostActivity> activity)
{
    ForgetPosted();
    Activity() = std::move(activity);
}

void HostActivity::Send(std::string node, std::string handler, std::string text)
{
    PostToMain([=] { Deliver(node, handler, text); });
}

} // namespace engine
