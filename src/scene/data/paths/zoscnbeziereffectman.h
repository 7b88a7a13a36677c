#pragma once

#include "scene/data/paths/zoscnbeziereffectplayer.h"

#include <map>
#include <optional>

class ZoScene;

/// Shows the effects that a map has along its paths.
class ZoScnBezierEffectMan : public engine::Watched
{
public:
    explicit ZoScnBezierEffectMan(const ZoScene& scene) : mScene(scene) {}

    /// Begins with those of the scene's data set.
    void Init();
    void UnLoad();

    /// Gathers the effects around the player. From then on that happens about once a second, around the same place
    /// until there is a new one.
    void Tick(const engine::vec3& hostPos);
    void Update(float seconds);

    void ShowByID(std::uint32_t id, bool isShow);
    void ShowAll(bool isShow);
    /// A spare player, else a new one.
    engine::Ref<ZoScnBezierEffectPlayer> GetEffectPlayer(ZoScnDataBezierEffect* effect);

    const std::map<std::uint32_t, engine::Ref<ZoScnBezierEffectPlayer>>& EffectPlayers() const
    {
        return mEffectPlayerMap;
    }

private:
    const ZoScene& mScene;
    std::map<std::uint32_t, engine::Ref<ZoScnBezierEffectPlayer>> mEffectPlayerMap; // by the record's id
    std::vector<engine::Ref<ZoScnBezierEffectPlayer>> mCachedLstEffectPlayer;
    std::optional<engine::vec3> mHostPos;
    float mSinceTick = 0;
};
