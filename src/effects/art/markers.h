#pragma once

#include "engine/core/component.h"

// Components that content carries and that do nothing while the game runs.

class ZoSyncSceneView : public engine::Component
{
};

class ZoCloth : public engine::Component
{
};

class Varne5_6EffectPlay : public engine::Component
{
};

class Collision2D : public engine::Component
{
};

class ParticleScaler : public engine::Component
{
public:
    float particleScale = 1;
    bool alsoScaleStellet = true;

    void Describe(engine::Fields& f) override;
};
