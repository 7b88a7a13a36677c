#pragma once

#include "scene/data/paths/zoscnbeziereffectplayer.h"

#include <map>
#include <optional>

class ZoScene;

/// Shows the effects that stand along the paths of a map.
class ZoScnBezierEffectMan : public engine::Watched
{
public:
    explicit ZoScnBezierEffectMan(const ZoScene& scene) : mScene(scene) {}

    /// Starts the effects of the active data set.
    void Init();
    void UnLoad();

    /// Moves the effects next to the player. After the first call this is repeated every second, with the latest
    /// position.
    void Tick(const engine::vec3& hostPos);
    void Update(float seconds);

    /// Shows or hides the effect with the id of this record.
    void ShowByID(std::uint32_t id, bool isShow);
    void ShowAll(bool isShow);
    /// A spare player for this effect, or a new one.
    engine::Ref<ZoScnBezierEffectPlayer> GetEffectPlayer(ZoScnDataBezierEffect* effect);

    const std::map<std::uint32_t, engine::Ref<ZoScnBezierEffectPlayer>>& EffectPlayers() const
    {
        return mEffectPlayerMap;
    }

private:
    const ZoScene& mScene;
    std::map<std::uint32_t, engine::Ref<ZoScnBezierEffectPlayer>> mEffectPlayerMap; // by the id of the record
    std::vector<engine::Ref<ZoScnBezierEffectPlayer>> mCachedLstEffectPlayer;
    std::optional<engine::vec3> mHostPos;
    float mSinceTick = 0;
};
