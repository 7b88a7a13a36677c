#pragma once

#include "model/parts/zomodelimplement.h"

class ZoAnimationStateData;

/// Knows the animations of a model. It loads nothing itself: the actor's animator loads a clip when it is played.
class ZoModelAnimationImplement : public ZoModelImplement
{
public:
    ZoModelAnimationImplement() : ZoModelImplement(ZoMODEL_TYPE::ANIMATION) {}

    bool Load() override;
    ZoAnimationStateData* GetAnimDataByClipName(const std::string& clipName) const;
    ZoAnimationStateData* GetAnimDataByClipNameHash(std::uint32_t hash) const;
};
