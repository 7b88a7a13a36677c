#pragma once

#include "engine/core/transform.h"

/// Keeps its node at another one's place in the world.
class BindWithTransform : public engine::Component
{
public:
    engine::Ref<engine::Transform> target;

    static void UpdateBindWithTransform();

    /// Starts to follow another node, and takes its place at once.
    void Bind(engine::Transform* followed);

    void _Update();
    void Enabled();
    void Disabled();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    static inline std::vector<BindWithTransform*> msBindWithTransforms;
};
