#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"
#include "entity/entitytypes.h"

enum class MODEL_LOAD_STATE
{
    INIT = 0,
    LOADING_MODEL_DATA = 1,
    LOADING_MODEL_DATA_ERROR = 2,
    LOADING_SKELETON = 3,
    LOADING_SKELETON_ERROR = 4,
    LOADING_SKIN_ATTACH_ANIM = 5,
    LOADING_SKIN_ATTACH_ANIM_ERROR = 6,
    LOADING_SUCCED = 7
};

/// How an attachment follows its model.
enum class ATTACH_FOLLOW_TYPE
{
    NONE = 0, // it hangs there rigidly
    SURROUND = 1,
    FLOAT = 2
};

/// Which fashion a set of skins is for.
enum class ZoModelSkinSetType
{
    Default = 0,
    fashion1,
    fashion2,
    fashion3,
    fashion4,
    fashion5,
    fashion6,
    fashion7,
    fashion8,
    fashion9
};

/// The colours of a dye for the skin on one part of the body.
struct FashionDyeingInfo : engine::Counted
{
    FashionDyeingInfo() = default;
    FashionDyeingInfo(SkinModelType slot, std::int32_t count, const engine::Color& first, const engine::Color& second)
        : Count(count), Color1(first), Color2(second), SkinType(slot)
    {
    }

    std::int32_t Count = 0; // how many colours: the second one is used from 2 on
    engine::Color Color1, Color2;
    SkinModelType SkinType = SkinModelType::Body;
};
