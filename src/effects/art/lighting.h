#pragma once

#include "engine/core/transform.h"
#include "engine/rendering/light.h"

/// Two lights whose directions are, in every frame, those of the sun on characters and on the scenery.
class RealtimeEnvironmentSetting : public engine::Component
{
public:
    engine::Ref<engine::Transform> lightDir, lightDirScn;

    /// Euler angles. A setting that exists is given back as it is.
    static RealtimeEnvironmentSetting* CreateRealtimeLights(const engine::vec3& sun, const engine::vec3& sceneSun);
    static engine::Light* CreateLight(const std::string& name, const engine::vec3& angles);
    void Init(engine::Light* light, engine::Light* sceneLight);

    void EachFrame();
    void Describe(engine::Fields& f) override;
};

/// Tells the two-coloured light where its node faces.
class DichroismRoleDir : public engine::Component
{
public:
    float LIGHT_PITCH_DEG = 0;

    void EachFrame();
    void Describe(engine::Fields& f) override;
};

/// Makes its node's camera draw everything as a shadow.
class ProjectorShadow : public engine::Component
{
public:
    void First();
};
