#pragma once

#include "engine/core/node.h"

namespace engine
{

class AudioClip;
class Camera;

/// Small helpers of the toolkit.
class WivelTools
{
public:
    /// Adds a copy of a template, or an empty node, below a parent: on its layer and with an identity pose.
    static Ref<Node> AddChild(Node* parent, const Node* source = nullptr);
    /// Sets the layer of a node and of all nodes below it.
    static void SetLayer(Node* node, int layer);
    /// Searches the node itself, then its ancestors, also inactive ones.
    template <class T>
    static T* FindInParents(const Node* node)
    {
        return node ? node->GetAbove<T>(true) : nullptr;
    }
    /// The names of the node and its ancestors from the top down, with backslashes in between.
    static std::string GetHierarchy(const Node* node);
    /// Destroys an object at the end of the frame; while the game isn't playing, at once.
    static void Destroy(Object* object);
    /// The camera with the largest depth that sees the layer. Cameras below a UI root come before all others.
    static Camera* FindCameraForLayer(int layer);
    /// Fits the node's box collider to its widget. Without a widget it fits the widgets below.
    static void UpdateWidgetCollider(Node* node);

    /// Plays a sound before the game has an audio manager.
    static void PlaySound(AudioClip* clip);
    static std::string clipboard();
    static void clipboard(const std::string& text);
    static vec2 screenSize();

    /// The colour with red, green and blue multiplied by alpha.
    static Color ApplyPMA(const Color& color);
    /// The colour as the device's colour space has it: a linear one changes all four channels.
    static Color GammaToLinearSpace(const Color& color);
};

} // namespace engine
