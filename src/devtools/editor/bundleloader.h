#pragma once

#include "engine/assets/bundle.h"
#include "engine/core/node.h"

/// Shows the cut-scene of a test bundle, so that one can watch the memory. The key R removes the cut-scene, T unloads
/// all assets that nothing uses.
class BundleLoader : public engine::Component
{
public:
    engine::Ref<engine::Node> sobj;

    void First();
    void EachFrame();

protected:
    void Dead() override;

private:
    engine::Ref<engine::Bundle> mBundle;
};
