/*
 * Takes a census of what is alive, so that two moments of a run can be compared. Now tidies up and
 * counts once, Count keeps what is there in six such counts, and DifferencesFrom puts two results
 * into words.
 */
#include "game/living.h"

#include "engine/core/census.h"
#include "engine/core/frame.h"
#include "engine/rendering/assets/material.h"
#include "engine/widgets/drawing/uidrawcallmatpool.h"
#include "script/state.h"

#include <filesystem>

namespace
{

/// Its class and name. Digits are left out, since some names hold an instance id.
std::string CensusKindOf(const engine::Object& object)
{
    const auto* material = dynamic_cast<const engine::Material*>(&object);
    // Materials go by their shader's name. The qualified call takes the base class's Name even
    // where a class overrides it.
    std::string name = material && material->Shader() ? material->Shader()->Name() : object.Object::Name();
    std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });
    return (object.IsDestroyed() ? "destroyed " : "") + script::ShortName(typeid(object)) + " \"" + name + '"';
}

} // namespace

Living Living::Count()
{
    Living least = Now();
    for (int frame = 1; frame < 6; ++frame)
    {
        Living now = Now();
        // A kind missing from this count is read as 0, which lowers the minimum to 0 and has it
        // erased below. Counts of 3, 2 and 3 give 2.
        for (auto& [kind, number] : least.mNumbers)
            number = std::min(number, now.mNumbers[kind]);
    }
    std::erase_if(least.mNumbers, [](const auto& one) { return one.second == 0; });
    return least;
}

Living Living::Now()
{
    // Garbage goes first, so that what scripts release has the frame below to disappear in.
    script::State::Main()->CollectGarbage();
    engine::UIDrawcallMatPool::Instance().Clear(); // it keeps as many as there ever were at once
    engine::Frame::Run(0.02);

    Living now;
    for (const engine::Object* object : engine::ObjectsInMemory())
        ++now.mNumbers[CensusKindOf(*object)];
    for (const script::HeldObject& held : script::HeldObjects())
        ++now.mNumbers[held.className + " in scripts' hands"];
    now.mNumbers["references into scripts"] = static_cast<int>(script::References::All().size());
    // Linux lists one entry here for each thread of the process.
    const auto threads = std::filesystem::directory_iterator("/proc/self/task");
    now.mNumbers["threads"] = static_cast<int>(std::distance(begin(threads), end(threads)));
    return now;
}

std::string Living::DifferencesFrom(const Living& before) const
{
    // A kind known to one side only keeps 0 for the other, as in "threads: 5, not 0".
    std::map<std::string, std::pair<int, int>> both;
    for (const auto& [kind, number] : before.mNumbers)
        both[kind].first = number;
    for (const auto& [kind, number] : mNumbers)
        both[kind].second = number;

    std::string lines;
    for (const auto& [kind, numbers] : both)
        if (numbers.first != numbers.second)
            lines += kind + ": " + std::to_string(numbers.second) + ", not " + std::to_string(numbers.first) + "\n";
    return lines;
}
