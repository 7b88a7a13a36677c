/*
 * Rebuilds the nodes of a packed scene and checks each root, first with CheckTree and then by the
 * light map of every mesh renderer below it. The first misfit ends the check with an exception
 * that names the node's full path.
 */
#include "tools/pack/scenechecks.h"

#include "engine/assets/nodetree.h"
#include "engine/assets/packedfields.h"
#include "engine/assets/scenefile.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/transformextensions.h"
#include "tools/pack/treechecks.h"

#include <stdexcept>

void CheckScene(const std::string& path, std::string_view scene)
{
    engine::PackedReader content(scene);
    const std::vector<engine::Ref<engine::Node>> roots = engine::NodeTree::ReadScene(content);
    // The settings follow the nodes in the packed data, so they can only be read after ReadScene.
    engine::SceneFile::settings(content);
    for (const engine::Ref<engine::Node>& root : roots)
    {
        CheckTree(path, *root);
        for (const engine::MeshRenderer* const renderer : root->GetAllBelow<engine::MeshRenderer>(true))
        {
            const auto refuse = [&](const std::string& reason)
            {
                throw std::runtime_error(TransformExtensions::GetFullHierarchyPath(renderer->GetTransform()) +
                                         ": lightMap: " + reason);
            };
            const engine::Mesh* const mesh = renderer->Shape();
            // With two light maps, 0 and 1 pass and 2 is refused. A negative number passes both
            // checks, for which the signed size is needed.
            if (renderer->lightMap >= std::ssize(engine::RenderState::lightMaps))
                refuse("the scene's \"lightMaps\" have no number " + std::to_string(renderer->lightMap));
            if (renderer->lightMap >= 0 && mesh && mesh->Coordinates(1).empty())
                refuse("the mesh lacks the second coordinates, by which it would lie on it");
        }
    }
}
