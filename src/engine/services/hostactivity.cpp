/*
 * Keeps the application object that the engine talks to and brings its messages to nodes. Send
 * posts to the main thread, where Deliver finds the node by name and sets the flag that
 * MessageHasText reads meanwhile.
 */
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

bool messageHasText = true;

void Deliver(const std::string& node, const std::string& handler, const std::optional<std::string>& text)
{
    messageHasText = text.has_value();
    // An absent text and an empty one look alike to the receiver; only the flag tells them apart.
    if (Node* receiver = Node::FindInWorld(node))
        receiver->Send(handler, text.value_or(""), true);
    else
        Console::Error("no node " + node + " receives " + handler);
    messageHasText = true;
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

void HostActivity::Send(std::string node, std::string handler, std::optional<std::string> text)
{
    // Copies all three values, as the call outlives the arguments.
    PostToMain([=] { Deliver(node, handler, text); });
}

bool HostActivity::MessageHasText()
{
    return messageHasText;
}

} // namespace engine
