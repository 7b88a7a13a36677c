/*
 * Looks through a node tree for names and parts that don't fit together, and writes a console
 * warning for each find. CheckTree runs the checks one after another on the same tree. Each
 * gathers the components of one type, tests them against their atlas, clips, bones or mesh, and
 * reports through WarnOf. The checks share no state and hand back no result, so their order
 * decides only the order of the warnings.
 */
#include "tools/pack/treechecks.h"

#include "engine/animation/armature.h"
#include "engine/animation/clipplayer.h"
#include "engine/animation/dynamicbone.h"
#include "engine/animation/look.h"
#include "engine/assets/nosuch.h"
#include "engine/core/console.h"
#include "engine/core/node.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/widgets/sprites/uisprite.h"
#include "foundation/nodes/transformextensions.h"

namespace
{

/// Names the file, and the component's node by its path below the root.
void WarnOf(const std::string& path, const engine::Component& component, const std::string& reason)
{
    const std::string place = TransformExtensions::GetFullHierarchyPath(component.GetTransform());
    // The search starts at 1 to pass over a leading '/'. "Root/Body/Head" gives "Body/Head: ",
    // while the root itself has no further '/' and gets no place at all.
    const std::size_t below = place.find('/', 1); // behind the root's name
    engine::Console::Warning(path + ": " + (below == place.npos ? "" : place.substr(below + 1) + ": ") + reason);
}

/// They may be placeholders, until a script names others.
void CheckSprites(const std::string& path, const engine::Node& layout)
{
    for (const engine::UISprite* const sprite : layout.GetAllBelow<engine::UISprite>(true))
    {
        // A sprite without a name or an atlas names nothing in vain, so only a name that its atlas
        // can't resolve goes on.
        if (sprite->spriteName().empty() || !sprite->atlas() || sprite->GetAtlasSprite())
            continue;
        // Gathered only for a sprite that failed, as NoSuch sets the missing name against those
        // that there are.
        std::vector<std::string> known;
        for (const engine::UISpriteData& one : sprite->atlas()->spriteList)
            known.push_back(one.name);
        WarnOf(path, *sprite, "spriteName: " + engine::NoSuch("sprite", sprite->spriteName(), known));
    }
}

void CheckClips(const std::string& path, const engine::Node& tree)
{
    // Every track is resolved from the player's own node, and each that moves nothing gets its own
    // warning. With the component "Light", the field "range" and the node "Lamp" it says: there is
    // no Light with range on "Lamp". Without a component it is the node that is missing. The loop
    // relies on Find knowing each name that Names lists.
    for (const engine::ClipPlayer* const player : tree.GetAllBelow<engine::ClipPlayer>(true))
        for (const std::string& name : player->Names())
            for (const engine::Track& track : player->Find(name)->Tracks())
                if (!engine::TrackTarget(*player->GetNode(), track).Moved())
                    WarnOf(path, *player,
                           "clips: " + name + ": there is no " +
                               (track.component.empty() ? "node" : track.component + " with " + track.field + " on") +
                               " \"" + track.node + '"');
}

void CheckFigures(const std::string& path, const engine::Node& tree)
{
    for (const engine::Armature* const figure : tree.GetAllBelow<engine::Armature>(true))
    {
        // The player has to be on the figure's own node. Without one there are no clips to look
        // in, so animationName is tested only in the second branch.
        const auto* const player = figure->Get<engine::ClipPlayer>();
        if (!player)
            WarnOf(path, *figure, "a figure needs a ClipPlayer on its node");
        else if (!player->Find(figure->animationName))
            WarnOf(path, *figure, "animationName: " + engine::NoSuch("clip", figure->animationName, player->Names()));
    }
}

void CheckLooks(const std::string& path, const engine::Node& tree)
{
    for (const engine::LookAnimator* const look : tree.GetAllBelow<engine::LookAnimator>(true))
    {
        if (look->FindHead())
            continue;
        std::vector<std::string> known;
        // The names below the animator are the candidates for its head; its own transform is left
        // out.
        for (const auto* const bone : look->GetNode()->GetAllBelow<engine::Transform>(true))
            if (bone != &look->GetTransform())
                known.push_back(bone->Name());
        WarnOf(path, *look, "LookAnimator: head: " + engine::NoSuch("bone", engine::LookAnimator::HEAD, known));
    }
}

void CheckChains(const std::string& path, const engine::Node& tree)
{
    for (const engine::DynamicBone* const chain : tree.GetAllBelow<engine::DynamicBone>(true))
    {
        if (chain->GetNode()->Children().empty())
            WarnOf(path, *chain, "DynamicBone: it has no bone below it");
        // Empty places in the list are passed over.
        for (const engine::Ref<engine::Collider>& collider : chain->colliders)
            if (collider && !collider->Round())
                WarnOf(path, *chain, "colliders: that of " + collider->Name() + " is neither a sphere nor a capsule");
    }
}

void CheckReliefs(const std::string& path, const engine::Node& tree)
{
    // Renderers without a mesh are passed over, as are empty material places. Each material with a
    // "_Normal" texture warns for itself, so one mesh can give several warnings.
    for (const engine::Renderer* const renderer : tree.GetAllBelow<engine::Renderer>(true))
        if (const engine::Mesh* const mesh = renderer->Shape(); mesh && mesh->Coordinates().empty())
            for (const engine::Ref<engine::Material>& material : renderer->SharedMaterials())
                if (material && material->Texture("_Normal"))
                    WarnOf(path, *renderer, "materials: a mesh without texture coordinates shows no normal map");
}

} // namespace

void CheckTree(const std::string& path, const engine::Node& tree)
{
    CheckSprites(path, tree);
    CheckClips(path, tree);
    CheckFigures(path, tree);
    CheckLooks(path, tree);
    CheckChains(path, tree);
    CheckReliefs(path, tree);
}
