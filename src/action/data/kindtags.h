#pragma once

#include "action/data/zoactiondata.h"

/// Tells the kind of a record or of its class, and what the editor calls the kinds.
class ZoActionDataTypeNameAttribute
{
public:
    explicit ZoActionDataTypeNameAttribute(ZoActionDataType type) : ActTypeName(type) {}

    const ZoActionDataType ActTypeName;

    /// The kind of a record; None for any other object.
    static ZoActionDataType GetTypeFlag(const engine::Counted* object);
    template <class T>
    static constexpr ZoActionDataType GetActionDataFlagByType()
    {
        if constexpr (std::derived_from<T, ZoActionData> && requires { T::TYPE; })
            return T::TYPE;
        else
            return ZoActionDataType::None;
    }
    static ActionLabels GetActionTypeName();
};

/// The kinds as older tools numbered them.
enum class ZoActionType
{
    None = 0,
    SceneEffect = 1,
    ActorEffect = 2,
    ActionSound = 4,
    AnimationQueue = 8,
    StartOpration = 16,
    CameraShake = 32,
    CameraCurve = 64,
    Material = 128,
    AttachVisible = 256,
    AttachSurround = 512,
    AttachHoming = 1024,
    AttackAction = 1048576,
    Max = 1048577
};

/// The same for the older kinds. No class has such a kind any more, so the kind is always None.
class ZoActionTypeNameAttribute
{
public:
    explicit ZoActionTypeNameAttribute(ZoActionType type) : ActTypeName(type) {}

    const ZoActionType ActTypeName;

    static ZoActionType GetTypeFlag(const engine::Counted* object);
    template <class T>
    static constexpr ZoActionType getTypeFlagByType()
    {
        return ZoActionType::None;
    }
    static ActionLabels GetActionTypeName();
};
