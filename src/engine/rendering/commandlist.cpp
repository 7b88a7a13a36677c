/*
 * Records drawing as a flat list of steps that a device later runs in order. The recording methods
 * append a step through Add and fill just the fields that its kind uses. Views and draw calls go
 * into arrays of their own, where steps refer to them by number, which stays right when an array
 * grows. Take hands out a list by name, and GiveBack empties it and keeps it for the next Take.
 */
#include "engine/rendering/commandlist.h"

#include "engine/rendering/renderers/renderer.h"

#include <algorithm>
#include <memory>

namespace engine
{

namespace
{

std::vector<std::unique_ptr<CommandList>> unusedLists;

} // namespace

bool DrawCall::LooksLike(const DrawCall& other) const
{
    // A call without a renderer matches nothing, not even itself. Property blocks are not
    // compared, so one with values on either side rules out a match.
    const Renderer *a = renderer, *b = other.renderer;
    return material == other.material && shader == other.shader && pass == other.pass &&
           isBehindAll == other.isBehindAll && a && b && a->receivesShadows == b->receivesShadows &&
           a->lightMap == b->lightMap && a->lightMapArea == b->lightMapArea && a->Block().IsEmpty() &&
           b->Block().IsEmpty();
}

CommandList& CommandList::Take(const std::string& name)
{
    const auto found =
        std::find_if(unusedLists.begin(), unusedLists.end(), [&](const auto& list) { return list->mName == name; });
    if (found == unusedLists.end())
        return *new CommandList(name);
    // The pointer lets go of the list before its entry is erased, or erasing would delete the
    // list. The caller owns it until GiveBack.
    CommandList& list = *found->release();
    unusedLists.erase(found);
    return list;
}

void CommandList::GiveBack(CommandList& list)
{
    list.Clear();
    unusedLists.emplace_back(&list);
}

CommandList::Step& CommandList::Add(Step::Kind kind)
{
    Step& step = mSteps.emplace_back();
    step.kind = kind;
    return step;
}

void CommandList::Allocate(PropertyId target, const TargetInfo& info)
{
    Step& step = Add(Step::ALLOCATE);
    step.destination = target;
    step.info = info;
}

void CommandList::Release(PropertyId target)
{
    Add(Step::RELEASE).destination = target;
}

void CommandList::Copy(TargetId source, TargetId destination)
{
    Step& step = Add(Step::COPY);
    step.source = std::move(source);
    step.destination = std::move(destination);
}

void CommandList::Draw(TargetId source, TargetId destination, engine::Material& material, int pass)
{
    Step& step = Add(Step::BLEND);
    step.source = std::move(source);
    step.destination = std::move(destination);
    step.material = &material;
    step.pass = pass;
}

void CommandList::Target(TargetId destination)
{
    Add(Step::TARGET).destination = std::move(destination);
}

void CommandList::ClearTarget(bool withColor, const engine::Color& color)
{
    Step& step = Add(Step::CLEAR);
    step.clearsColor = withColor;
    step.color = color;
}

void CommandList::SetView(const View& view)
{
    // The number is taken before the view is added, so the first view gets 0.
    Add(Step::VIEW).first = mViews.size();
    mViews.push_back(view);
}

void CommandList::Draw(std::span<const DrawCall> calls)
{
    if (calls.empty())
        return;
    Step& step = Add(Step::DRAW);
    // With 5 calls stored, 3 more give first 5 and count 3.
    step.first = mCalls.size();
    step.count = calls.size();
    mCalls.insert(mCalls.end(), calls.begin(), calls.end());
}

void CommandList::SaveDepth()
{
    Add(Step::SAVE_DEPTH);
}

void CommandList::DropDepth()
{
    Add(Step::DROP_DEPTH);
}

void CommandList::Clear()
{
    mSteps.clear();
    mViews.clear();
    mCalls.clear();
}

} // namespace engine
