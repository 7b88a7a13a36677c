#pragma once

#include "engine/core/node.h"
#include "resources/assethold.h"
#include "scene/data/paths/zobezierseg.h"
#include "scene/data/paths/zoscndatabeziereffect.h"

#include <deque>

/// A place for a copy of the effect, and the place that the copy looks at.
struct ZoScnBezierEffectPoint
{
    engine::vec3 pos{0}, dir{0};
};

/// Shows an effect along a path: a few copies, on the points next to the player.
class ZoScnBezierEffectPlayer : public engine::Counted
{
public:
    static constexpr std::size_t OBJECT_LIMIT = 5;
    /// A path that would have more gets only its first point.
    static constexpr float MOST_POINTS = 100000;

    explicit ZoScnBezierEffectPlayer(ZoScnDataBezierEffect* effectData) : mEffectData(effectData) {}

    void ResetEffectData(ZoScnDataBezierEffect* effectdata);
    void LoadEffect();
    void Show(bool isShow);
    void Tick(const engine::vec3& hostPos);
    /// Takes the copies away and gives the effect back.
    void UnLoad();
    void Reset();

    /// One point at every interval along the segments, the first at their start.
    static std::vector<ZoScnBezierEffectPoint> CalculateEffectData(const std::vector<engine::Ref<ZoBezierSeg>>& segs,
                                                                   float interval);

    /// A spare one with its old values, else a new one.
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
    static inline std::deque<ZoScnBezierEffectPoint> mCachedEffectDataList;
};
