#pragma once

#include "engine/core/node.h"
#include "resources/assethold.h"

/// Loads an effect and shows it below its node.
class ZoWeaponEffectConfig : public engine::Component
{
public:
    std::string EffectPath;

    void First();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    void OnEffectLoaded(const std::string& path, engine::Object* asset);

    AssetHold mEffect;
    engine::Ref<engine::Node> mCCObj;
};
