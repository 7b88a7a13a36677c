#pragma once

#include "engine/rendering/renderers/renderer.h"

#include <optional>

/// Stands on a copy of a node tree, and takes over the light maps of the original tree `frome`.
class DuplicateLightmap : public engine::Component
{
public:
    engine::Ref<engine::Transform> frome;

    /// Copies the light maps from one tree to the other, as far down as both have the same shape.
    void copy(engine::Transform* source, engine::Transform* target);

    void Created();
    void Describe(engine::Fields& f) override;
};

/// Puts its renderers' own materials into a render queue.
class RenderQueueSet : public engine::Component
{
public:
    bool ResetOnStart = true;
    int queue = 2000;
    bool setChild = false;

    void ResetQueue();
    void SetRenderQueue(const std::vector<engine::Ref<engine::Material>>& materials, int renderQueue);

    void First();
    void Describe(engine::Fields& f) override;

private:
    std::optional<std::vector<engine::Ref<engine::Renderer>>> mChildRenderers; // gathered once
};

/// Sets the mipmap bias of textures.
class TextureMipmapbiasChange : public engine::Component
{
public:
    struct Data
    {
        engine::Ref<engine::Material> _mat;
        float _bias = 0;

        void Describe(engine::Fields& f);
    };
    std::vector<Data> data;

    /// Does the same as Process. The engine does not call it by itself.
    void OnAwake();
    void Process();

    void Describe(engine::Fields& f) override;
};
