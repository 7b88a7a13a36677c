#include "scene/data/paths/zoscnbeziereffectplayer.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "scene/data/paths/zoscndatabeziereffect.h"
#include "scene/zoscene.h"
#include "script/hook.h"

#include <cmath>

using engine::Node;
using engine::Ref;
using engine::vec3;

void ZoScnBezierEffectPlayer::ResetEffectData(ZoScnDataBezierEffect* effectdata)
{
    HOOK_VOID(this, effectdata);
    if (effectdata != mEffectData.Get())
        Reset(); // the copies leave the other path
    mEffectData = effectdata;
}

void ZoScnBezierEffectPlayer::LoadEffect()
{
    HOOK_VOID(this);
    if (!mEffectData)
        return;
    if (!mEffect.Path().empty())
        UnLoad(); // its record may have changed since
    if (!mEffect.Request(mEffectData->EffectPath, {this, &ZoScnBezierEffectPlayer::OnLoadEffectPrefab}))
        ZoLogMan::LogError({"ZoScnBezierEffectPlayer LoadEffect error! effect path: ", mEffectData->EffectPath});
}

void ZoScnBezierEffectPlayer::OnLoadEffectPrefab(const std::string& name, const Ref<engine::Object>& prefab)
{
    HOOK_VOID(this, name, prefab);
    if (!prefab)
        return ZoLogMan::LogError({"ZoScnBezierEffectPlayer OnLoadEffectPrefab Error!! ", name});
    if (!mEffectData || !ZoEngineRoot::IsRunning())
        return mEffect.Release();

    const auto path = engine::Cast<ZoScnDataBezier>(
        ZoEngineRoot::Scene()->GetScnData(ScnDataType::SDT_BEZIER, mEffectData->BezierID));
    if (!path)
        return;
    const auto segments = path->GetSegments();
    mEffectDataList = CalculateEffectData(segments, mEffectData->EffectInterval);
    float length = 0;
    for (const auto& segment : segments)
        length += segment->Length;
    if (mEffectData->EffectInterval > 0 && length / mEffectData->EffectInterval > MOST_POINTS)
        ZoLogMan::LogError({"the path effect ", mEffectData->ID, " has too many points"});
    MakeCopies(prefab);
    Place();
}

void ZoScnBezierEffectPlayer::MakeCopies(const Ref<engine::Object>& prefab)
{
    Node* const parent = Node::FindInWorld("SceneObj");
    if (!parent)
        ZoLogMan::LogWarning({"the scene has no node SceneObj for the effect ", mEffect.Path()});
    for (std::size_t i = 0; i < OBJECT_LIMIT; ++i)
    {
        const Ref<Node> copy = engine::Cast<Node>(ZoStelletUtil::Instantiate(prefab.Get()));
        if (!copy)
            return;
        if (parent)
            copy->Parent(parent);
        if (!mIsShown)
            copy->Activate(false);
        mEffectObjectList.push_back(copy);
    }
}

void ZoScnBezierEffectPlayer::Place()
{
    for (std::size_t i = 0; i < std::min(mEffectObjectList.size(), mEffectDataList.size()); ++i)
    {
        if (!mEffectObjectList[i]) // went with the scene
            continue;
        const auto& [place, target] = mEffectDataList[i];
        engine::Transform& transform = mEffectObjectList[i]->GetTransform();
        transform.Position(place);
        if (target != place)
            transform.Rotation(engine::LookRotation(target - place));
    }
}

void ZoScnBezierEffectPlayer::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    mIsShown = isShow;
    for (const Ref<Node>& copy : mEffectObjectList)
        if (copy)
            copy->Activate(isShow);
}

void ZoScnBezierEffectPlayer::Tick(const vec3& hostPos)
{
    HOOK_VOID(this, hostPos);
    const auto shown = std::min(OBJECT_LIMIT, mEffectDataList.size());
    std::partial_sort(mEffectDataList.begin(), mEffectDataList.begin() + static_cast<std::ptrdiff_t>(shown),
                      mEffectDataList.end(),
                      [&](const ZoScnBezierEffectPoint& a, const ZoScnBezierEffectPoint& b)
                      { return glm::distance(a.pos, hostPos) < glm::distance(b.pos, hostPos); });
    Place();
}

void ZoScnBezierEffectPlayer::UnLoad()
{
    HOOK_VOID(this);
    for (const Ref<Node>& copy : mEffectObjectList)
        ZoStelletUtil::Destroy(copy.Get());
    mEffectObjectList.clear();
    mCachedEffectDataList.insert(mCachedEffectDataList.end(), mEffectDataList.begin(), mEffectDataList.end());
    mEffectDataList.clear();
    mEffect.Release();
}

void ZoScnBezierEffectPlayer::Reset()
{
    HOOK_VOID(this);
    UnLoad();
    mEffectData = nullptr;
    mIsShown = true;
}

ZoScnBezierEffectPoint ZoScnBezierEffectPlayer::GetPoint()
{
    HOOK();
    if (mCachedEffectDataList.empty())
        return {};
    const ZoScnBezierEffectPoint first = mCachedEffectDataList.front();
    mCachedEffectDataList.pop_front();
    return first;
}

std::vector<ZoScnBezierEffectPoint> ZoScnBezierEffectPlayer::CalculateEffectData(
    const std::vector<Ref<ZoBezierSeg>>& segs, float interval)
{
    HOOK(segs, interval);
    std::vector<ZoScnBezierEffectPoint> points;
    if (segs.empty() || segs.front()->LstSamples.size() < 2)
        return points;
    float total = 0;
    std::vector<vec3> way;
    for (const auto& segment : segs)
    {
        total += segment->Length;
        if (segment->LstSamples.size() >= 2)
            for (const auto& sample : segment->LstSamples)
                way.push_back(sample->Pos);
    }

    points.emplace_back(GetPoint()) = {way[0], way[1]};
    const float number = std::floor(total / (interval == 0 ? 1 : interval));
    if (number > MOST_POINTS)
        return points;
    std::size_t at = 0; // the last point lies between this place of the way and the next
    for (int left = std::isfinite(number) ? engine::ToInt<int>(number) : 0; left > 0; --left)
    {
        float covered = glm::distance(way[at], way[at + 1]) - glm::distance(way[at], points.back().pos);
        while (covered < interval && at + 2 < way.size())
        {
            ++at;
            covered += glm::distance(way[at], way[at + 1]);
        }
        if (covered < interval)
            break;
        const float length = glm::distance(way[at], way[at + 1]);
        const float part = length > 0 ? (length - (covered - interval)) / length : 1;
        points.emplace_back(GetPoint()) = {way[at] + (way[at + 1] - way[at]) * part, way[at + 1]};
    }
    return points;
}
