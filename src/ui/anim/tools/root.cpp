/*
 * Static helpers for interface nodes: they find the interface camera, mark panels for the main
 * camera, wake a sleeping node once and set a sprite from the common atlas. They keep no state of
 * their own between calls, and the three that take a node or sprite do nothing when it is null.
 */
#include "ui/anim/zouitools.h"

#include "diagnostics/transformextensions.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"

engine::Camera* ZoUITools::GetUICamera()
{
    HOOK();
    // The first orthographic camera in the list's order wins; without one the result is null.
    for (const engine::UICamera* events : engine::UICamera::list)
        if (engine::Camera* camera = events->cachedCamera(); camera && camera->isOrthographic)
            return camera;
    return nullptr;
}

void ZoUITools::MarkUIRenderByMainCamera(Node* ui, bool isRenderByMainCamera)
{
    HOOK_VOID(ui, isRenderByMainCamera);
    if (ui)
        for (engine::UIPanel* panel : ui->GetAllBelow<engine::UIPanel>(true))
            panel->MarkRenderByMainCamera(isRenderByMainCamera);
}

void ZoUITools::MakeSureStelletAwake(Node* node)
{
    HOOK_VOID(node);
    if (!node || node->IsActive() || !node->GetScene())
        return;
    // The node can end while it is awake, and the Ref tells so afterwards where the plain pointer
    // could not.
    const engine::Ref<Node> sleeper = node, parent = node->Parent();
    engine::Transform& transform = node->GetTransform();
    const vec3 position = transform.LocalPosition(), scale = transform.LocalScale();
    const engine::quat rotation = transform.LocalRotation();

    // Under an inactive parent the node could not become active, so it is taken out for the
    // moment. If its own switch is on, this alone wakes it; otherwise it is switched on and off
    // again.
    node->Parent(nullptr);
    if (sleeper && !node->IsActiveItself())
    {
        node->Activate(true);
        node->Activate(false);
    }
    if (!sleeper) // one of its components has ended it
        return;
    node->Parent(parent);
    // The local values noted above are written back, so that the move out and in leaves the node
    // where it was in its parent.
    TransformExtensions::SetLocalPosition(transform, position);
    transform.LocalRotation(rotation);
    TransformExtensions::SetLocalScale(transform, scale);
}

void ZoUITools::SetSpriteName(engine::UISprite* sprite, const std::string& spriteName, SpriteSetType resizeType)
{
    HOOK_VOID(sprite, spriteName, resizeType);
    if (!sprite || spriteName.empty())
        return;
    const engine::Ref<Node> atlasNode = GetPrefab("Assets&Resources&Interface&Atlas&Atlas_Common&Atlas_Common.prefab");
    engine::UIAtlas* const atlas = atlasNode ? atlasNode->Get<engine::UIAtlas>() : nullptr;
    // Compared before the new atlas is set, as afterwards the two would be the same.
    const bool isOtherAtlas = sprite->atlas() != atlas;
    sprite->atlas(atlas);
    sprite->spriteName(atlas ? spriteName : "");
    if (resizeType == SpriteSetType::Always || (resizeType == SpriteSetType::ResizeIfAtlasChanged && isOtherAtlas))
        SnapSprite(sprite, false);
}
