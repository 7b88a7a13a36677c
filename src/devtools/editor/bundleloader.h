#pragma once

#include "engine/assets/bundle.h"
#include "engine/core/node.h"

/// For watching memory: shows the cut-scene of a test bundle. The key R removes it, and T unloads the assets that
/// nothing uses.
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
