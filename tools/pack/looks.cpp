/*
 * Goes through the LookAnimators of a tree and warns of each whose FindHead gives nothing, listing
 * the other transforms below its node so that a wrongly named bone is easy to spot; the packing
 * itself goes on.
 */
#include "tools/pack/looks.h"

#include "engine/animation/look.h"
#include "engine/assets/nosuch.h"
#include "engine/core/console.h"

void CheckLooks(const std::string& path, const engine::Node& tree)
{
    for (const auto* const look : tree.GetAllBelow<engine::LookAnimator>(true))
    {
        if (look->FindHead())
            continue;
        std::vector<std::string> known;
        for (const auto* const bone : look->GetNode()->GetAllBelow<engine::Transform>(true))
            if (bone != &look->GetTransform())
                known.push_back(bone->Name());
        engine::Console::Warning(path +
                                 ": LookAnimator: head: " + engine::NoSuch("bone", engine::LookAnimator::HEAD, known));
    }
}
