#pragma once

#include "engine/core/node.h"
#include "resources/assethold.h"
#include "scene/data/paths/zobezierseg.h"
#include "scene/data/paths/zoscndatabeziereffect.h"

#include <deque>

/// Where a copy of the effect can stand (pos), and the point that it then faces (dir).
struct ZoScnBezierEffectPoint
{
    engine::vec3 pos{0}, dir{0};
};

/// Shows an effect along a path: a few copies of it, which always stand on the points nearest to the player.
class ZoScnBezierEffectPlayer : public engine::Counted
{
public:
    static constexpr std::size_t OBJECT_LIMIT = 5;
    /// A path that would get more points than this gets only its first one.
    static constexpr float MOST_POINTS = 100000;

    explicit ZoScnBezierEffectPlayer(ZoScnDataBezierEffect* effectData) : mEffectData(effectData) {}

    void ResetEffectData(ZoScnDataBezierEffect* effectdata); // for the next LoadEffect
    void LoadEffect();
    void Show(bool isShow);
    /// Moves the copies to the points nearest to the player.
    void Tick(const engine::vec3& hostPos);
    /// Destroys the copies and releases the effect.
    void UnLoad();
    void Reset();

    /// Puts a point at every `interval` metres along the segments, the first one at their start.
    static std::vector<ZoScnBezierEffectPoint> CalculateEffectData(const std::vector<engine::Ref<ZoBezierSeg>>& segs,
                                                                   float interval);

    /// A spare point, which still has its old values, or a new one.
    static ZoScnBezierEffectPoint GetPoint();

    const std::vector<engine::Ref<engine::Node>>& EffectObjects() const { return mEffectObjectList; }

private:
    void OnLoadEffectPrefab(const std::string& name, const engine::Ref<engine::Object>& prefab);
    void MakeCopies(const engine::Ref<engine::Object>& prefab);
    void Place();

    engine::Ref<ZoScnDataBezierEffect> mEffectData;
    AssetHold mEffect;
    std::vector<engine::Ref<engine::Node>> mEffectObjectList;
    std::vector<ZoScnBezierEffectPoint> mEffectDataList;
    bool mIsShown = true; // also for copies that are still to come
    static inline std::deque<ZoScnBezierEffectPoint> mCachedEffectDataList;
};
