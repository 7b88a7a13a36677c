/*
 * These records name an attachment, the points it hangs on and, for two of them, an action to
 * play. Each Describe runs its base first and then adds its own fields, and one pass serves
 * reading and writing alike. The action name is kept beside its hash, so whatever changes the name
 * must renew the hash too.
 */
#include "action/data/attachrecords.h"

#include "engine/core/enumname.h"
#include "engine/core/fields.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

void ActionHangerData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("AttachName", AttachName);
    f("AttachedNode", AttachedNode);
    // In the LINES form a StartOpration record carries no AttachNode, so the member keeps the
    // value it already had.
    if (!f.Form(LINES) || ActionType != ZoActionDataType::StartOpration)
        f("AttachNode", AttachNode);
}

void ZoActionStartOprationData::LogicBar(std::string name)
{
    mLogicBar = std::move(name);
    mLogicBarHashCode = ZoEngineUtil::GetStringHashCode(mLogicBar);
}

void ZoActionStartOprationData::Describe(engine::Fields& f)
{
    ActionHangerData::Describe(f);
    if (f.Since(38))
        f("LogicBar", mLogicBar);
    // Runs outside the version check, so the hash fits the name even when a record older than 38
    // brings none.
    mLogicBarHashCode = ZoEngineUtil::GetStringHashCode(mLogicBar);
}

void ZoActionEntityAttachActionData::LogicBar(std::string name)
{
    mLogicBar = std::move(name);
    mLogicBarHashCode = ZoEngineUtil::GetStringHashCode(mLogicBar);
}

ZoACTIONLAYER ZoActionEntityAttachActionData::GetLayer() const
{
    HOOK(this);
    return mLayer;
}

std::string ZoActionEntityAttachActionData::Layer() const
{
    return engine::EnumName(mLayer);
}

void ZoActionEntityAttachActionData::Layer(std::string_view name)
{
    engine::SetByName(mLayer, name);
}

void ZoActionEntityAttachActionData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("mAttachName", AttachName);
    f.Byte("mPlayOrStop", PlayOrStop);
    // PlayOrStop must be known by now, because it decides whether a name with its hash or a layer
    // follows.
    if (PlayOrStop)
        DescribeHashedName(f, "mLogicBar", mLogicBar, "mLogicBarHashCode", mLogicBarHashCode);
    else
        f("mLayer", mLayer);
}

void ZoActionEntityAttachActionData::Copy(const ZoActionData& sameKind)
{
    const auto& source = static_cast<const ZoActionEntityAttachActionData&>(sameKind);
    const std::string layer = source.Layer();
    // Saved before the assignment below, which overwrites every member, the layer included.
    const ZoACTIONLAYER own = mLayer;
    *this = source;
    mLayer = own; // it stays if the layer of the source has no name
    Layer(layer);
}
