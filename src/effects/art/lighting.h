#pragma once

#include "engine/core/transform.h"
#include "engine/rendering/light.h"

/// Two lights that set the direction of the sun: one for characters, one for the scenery.
class RealtimeEnvironmentSetting : public engine::Component
{
public:
    engine::Ref<engine::Transform> lightDir, lightDirScn;

    /// Makes the two lights, whose angles are Euler angles in degrees. If the world has such a setting already, that
    /// one is returned as it is.
    static RealtimeEnvironmentSetting* CreateRealtimeLights(const engine::vec3& sun, const engine::vec3& sceneSun);
    static engine::Light* CreateLight(const std::string& name, const engine::vec3& angles);
    void Init(engine::Light* light, engine::Light* sceneLight);

    void EachFrame();
    void Describe(engine::Fields& f) override;
};

/// Aims the two-coloured light on characters the way its node faces.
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
