#pragma once

#include "engine/core/node.h"

namespace engine
{

class AudioClip;
class Camera;

/// The toolkit's odd jobs.
class WivelTools
{
public:
    /// A copy of the template, or an empty node, under the parent: on its layer, at its origin, unturned and unscaled.
    static Ref<Node> AddChild(Node* parent, const Node* source = nullptr);
    /// Of the node and all below it.
    static void SetLayer(Node* node, int layer);
    /// The node itself first; inactive ones count.
    template <class T>
    static T* FindInParents(const Node* node)
    {
        return node ? node->GetAbove<T>(true) : nullptr;
    }
    /// The names from the top down, with backslashes in between.
    static std::string GetHierarchy(const Node* node);
    /// At the end of the frame while the game plays, else at once.
    static void Destroy(Object* object);
    /// The deepest camera that sees the layer, those under a UI root before all others.
    static Camera* FindCameraForLayer(int layer);
    /// Fits the node's box collider to its widget, or to those below it where it has none.
    static void UpdateWidgetCollider(Node* node);

    /// For the time before the game has an audio manager.
    static void PlaySound(AudioClip* clip);
    static std::string clipboard();
    static void clipboard(const std::string& text);
    static vec2 screenSize();
    /// Seconds of this frame, whatever the time scale.
    static float RealDeltaTime();

    /// Red, green and blue multiplied by alpha.
    static Color ApplyPMA(const Color& color);
    /// All four channels.
    static Color GammaToLinearSpace(const Color& color);
};

} // namespace engine
