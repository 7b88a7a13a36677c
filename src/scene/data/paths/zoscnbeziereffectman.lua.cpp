#include "scene/data/paths/zoscnbeziereffectman.h"
#include "script/class.h"

namespace
{

void DescribeEffectRecord(script::Members<ZoScnDataBezierEffect>& c)
{
    c.Constructor<>();
    c.Field("BezierID", &ZoScnDataBezierEffect::BezierID);
    c.Field("EffectPath", &ZoScnDataBezierEffect::EffectPath);
    c.Field("EffectInterval", &ZoScnDataBezierEffect::EffectInterval);
}
const script::Class<ZoScnDataBezierEffect> effectRecord("ZoScnDataBezierEffect", DescribeEffectRecord);

void DescribeEffectPlayer(script::Members<ZoScnBezierEffectPlayer>& c)
{
    using T = ZoScnBezierEffectPlayer;
    c.Operation("ResetEffectData", &T::ResetEffectData);
    c.Operation("LoadEffect", &T::LoadEffect);
    c.Operation("Show", &T::Show);
    c.Operation("Tick", &T::Tick);
    c.Operation("UnLoad", &T::UnLoad);
    c.Operation("Reset", &T::Reset);
}
const script::Class<ZoScnBezierEffectPlayer> effectPlayer("ZoScnBezierEffectPlayer", DescribeEffectPlayer);

void DescribeEffects(script::Members<ZoScnBezierEffectMan>& c)
{
    using T = ZoScnBezierEffectMan;
    c.Operation("Init", &T::Init);
    c.Operation("UnLoad", &T::UnLoad);
    c.Operation("Tick", &T::Tick);
    c.Operation("ShowByID", &T::ShowByID);
    c.Operation("ShowAll", &T::ShowAll);
    c.Operation("GetEffectPlayer", &T::GetEffectPlayer);
}
const script::Class<ZoScnBezierEffectMan> effects("ZoScnBezierEffectMan", DescribeEffects);

} // namespace
