#pragma once

#include "engine/rendering/renderers/renderer.h"

#include <optional>

/// Takes the light-map places of the tree that this one is a duplicate of.
class DuplicateLightmap : public engine::Component
{
public:
    engine::Ref<engine::Transform> frome;

    /// As far down as the two trees have the same shape.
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

    /// On request only: the engine does not call it.
    void OnAwake();
    void Process();

    void Describe(engine::Fields& f) override;
};
