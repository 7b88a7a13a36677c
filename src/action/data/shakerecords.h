#pragma once

#include "action/data/zoactiondata.h"
#include "camera/zoshakeparam.h"

/// The base of the records that shake the camera or the character.
class ActionShakeData : public ZoActionData
{
public:
    std::int32_t MaxTime = 400, Period = 20; // milliseconds: the whole shake, and one step of it
    float Amplitude = 1, WeakValue = 0.1f;   // how strong the shake begins, and how much weaker each step makes it

    static const ActionLabels ActionCameraShakeType;

    CameraShakeType GetShakeMode() const;
    std::string Mode() const;
    /// Sets the mode by its exact name. Any other text changes nothing.
    void Mode(std::string_view name);

    void Describe(engine::Fields& f) override;

protected:
    using ZoActionData::ZoActionData;

private:
    std::int32_t mVersion = 0;
    CameraShakeType mMode = CameraShakeType::Random;
};

class ZoActionCameraShakeData
    : public ActionDataKind<ZoActionCameraShakeData, ZoActionDataType::CameraShake, ActionShakeData>
{
public:
    float Distance = 0; // a play request from farther away does not shake the camera

    void Describe(engine::Fields& f) override;
};

class ZoActionEntityShakeData
    : public ActionDataKind<ZoActionEntityShakeData, ZoActionDataType::EntityShake, ActionShakeData>
{
public:
    bool Loop = false;

    void Describe(engine::Fields& f) override;
};

/// Twists the character for a frame.
class ZoActionChestShakeData : public ActionDataKind<ZoActionChestShakeData, ZoActionDataType::ChestShake>
{
public:
    float ShakeAngle = 0; // degrees of yaw in the world
    bool RandomDirection = false;

    void Describe(engine::Fields& f) override;

private:
    void Clear() override {} // loading and copying set both fields
};
