/*
 * Makes the entity classes, and the request and message that go with loading one, known to
 * scripts. Each Describe overload lists the members of one class, and the script::Class object
 * after it pairs that list with the name scripts use. These objects stand at namespace scope, so
 * they are built along with the program's other static objects, without a call from elsewhere. The
 * type in script::Members tells the overloads apart.
 */
#include "entity/zoentity.h"
#include "camera/zoshakeparam.h"
#include "effects/zoeffect.h"
#include "entity/zoactorentity.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoBaseComponent>& c)
{
    c.Maker(&MakeComponent<ZoBaseComponent>);
    c.Property("GUID", &ZoBaseComponent::GUID);
    c.Operation("InitClass", &ZoBaseComponent::InitClass);
}
const script::Class<ZoBaseComponent> offeredComponent("ZoBaseComponent", Describe);

void Describe(script::Members<ZoComponentOperation>& c)
{
    c.Maker(&MakeComponent<ZoComponentOperation>);
}
const script::Class<ZoComponentOperation> offeredContainer("ZoComponentOperation", Describe);

void Describe(script::Members<ZoEntity>& c)
{
    c.Maker(&MakeComponent<ZoEntity>);

    c.Property("PathName", &ZoEntity::PathName, &ZoEntity::PathName);
    // A field is bound to the data member itself, so a write from a script runs no setter. A value
    // whose change must reach the node has to be a property or an operation.
    c.Field("ResStatus", &ZoEntity::ResStatus);
    c.Field("EntityType", &ZoEntity::EntityType);
    c.Field("LoadType", &ZoEntity::LoadType);
    c.Field("UpdateHeadName", &ZoEntity::UpdateHeadName);
    c.Field("SkipRemovableComponents", &ZoEntity::SkipRemovableComponents);
    c.Field("SkipAttach", &ZoEntity::SkipAttach);
    c.Field("TryLoadRagdoll", &ZoEntity::TryLoadRagdoll);
    c.Field("OnLoadResource", &ZoEntity::OnLoadResource);
    c.Field("OnNameCallBack", &ZoEntity::OnNameCallBack);
    c.Operation("IsLoaded", &ZoEntity::IsLoaded);
    c.Operation("IsRagdoll", &ZoEntity::IsRagdoll);
    c.Operation("HaveRagdollData", &ZoEntity::HaveRagdollData);

    c.Property("Stellet", &ZoEntity::Stellet);
    c.Property("Transform", &ZoEntity::Transform);
    // A pose has two homes, the node and the entity's own copy. The setters write both, and the
    // getters read the node once there is one.
    c.Property("Position", &ZoEntity::GetPos, &ZoEntity::SetPos);
    c.Property("LocalPosition", &ZoEntity::GetLocalPos, &ZoEntity::SetLocalPos);
    c.Property("Direction", &ZoEntity::GetDirection, &ZoEntity::SetDirection);
    c.Property("Rotation", &ZoEntity::GetRotation, &ZoEntity::SetRotation);
    c.Property("LocalRotation", &ZoEntity::GetLocalRotation, &ZoEntity::SetLocalRotation);
    c.Property("Scale", &ZoEntity::Scale, &ZoEntity::SetScale);
    c.Property("Parent", &ZoEntity::GetParent, &ZoEntity::SetParent);
    // Both arguments name one overloaded function; their places in the call pick the reader and
    // the writer.
    c.Property("Visible", &ZoEntity::Visible, &ZoEntity::Visible);
    c.Property("Layer", &ZoEntity::Layer, &ZoEntity::SetLayer);
    c.Operation("SetPosFloat3", &ZoEntity::SetPosFloat3);
    c.Operation("SetPosFloat3", &ZoEntity::SetPos);
    c.Operation("SetRotationFloat3", &ZoEntity::SetRotationFloat3);
    c.Operation("SetRotationFloat3", &ZoEntity::SetRotation);
    // The three float references are results, not arguments; Out names them by position, counted
    // from 1.
    c.Operation("GetScaleFloat3", &ZoEntity::GetScaleFloat3, script::Out<1, 2, 3>());
    c.Operation("SetVisibleImmediately", &ZoEntity::SetVisibleImmediately);
    c.Operation("GetTransforms", &ZoEntity::GetTransforms);

    // The function is overloaded, so its bare address would be ambiguous; pick chooses by
    // parameter type.
    c.Operation("RemoveEffect", script::pick<ZoEffect*>(&ZoEntity::RemoveEffect));
    c.Operation("RemoveEffect", script::pick<std::uint32_t>(&ZoEntity::RemoveEffect));
    c.Operation("SetEffectVisibleByID", &ZoEntity::SetEffectVisibleByID);
    c.Operation("ShakeEntity", &ZoEntity::ShakeEntity);
    c.Operation("CreateSelfShadow", &ZoEntity::CreateSelfShadow);
    c.Operation("DeleteSelfShadow", &ZoEntity::DeleteSelfShadow);
}
const script::Class<ZoEntity> offeredEntity("ZoEntity", Describe);

void Describe(script::Members<ZoEntityMessageParam>& c)
{
    using Message = ZoEntityMessageParam;
    // A default argument is not part of a function's type, so it is repeated here and must match
    // the one in the struct.
    c.Constructor<ZoMODEL_TYPE>(script::Default(ZoMODEL_TYPE::SKELETON));
    c.Field("LoadType", &Message::LoadType);
    c.Field("Path", &Message::Path);
    c.Field("LoadSuccess", &Message::LoadSuccess);
    c.Field("SkinType", &Message::SkinType);
    c.Field("HangerName", &Message::HangerName);
    c.Field("Async", &Message::Async);
    // OutEntity is not listed: a script reaches the entity through these two, which give null when
    // it is of another class.
    c.Property("OutActorEntity", &Message::OutActorEntity);
    c.Property("OutEffect", &Message::OutEffect);
    c.Operation("IsEntityLoadSuccess", &Message::IsEntityLoadSuccess);
    c.Operation("IsLoadType", &Message::IsLoadType);
}
const script::Class<ZoEntityMessageParam> offeredMessage("ZoEntityMessageParam", Describe);

void Describe(script::Members<ZoEntityParam>& c)
{
    c.Constructor<std::string>();
    // PathName is a pooled string, so two small functions stand between it and the std::string
    // that scripts pass.
    c.Property(
        "PathName", [](const ZoEntityParam& param) -> const std::string& { return param.PathName; },
        [](ZoEntityParam& param, const std::string& path) { param.PathName = path; });
    c.Field("Priority", &ZoEntityParam::Priority);
    c.Field("StayType", &ZoEntityParam::StayType);
    c.Field("LoadType", &ZoEntityParam::LoadType);
    c.Field("AsyncType", &ZoEntityParam::AsyncType);
    c.Field("OnLoadResource", &ZoEntityParam::OnLoadResource);
    c.Field("Layer", &ZoEntityParam::Layer);
    // PlaceLater is not listed, so a request made by a script keeps its default, false, unless
    // native code sets it.
    c.Field("HangInPool", &ZoEntityParam::HangInPool);
    c.Field("SkipRemovableComponents", &ZoEntityParam::SkipRemovableComponents);
    c.Field("SkipAttach", &ZoEntityParam::SkipAttach);
    c.Field("TryLoadRagdoll", &ZoEntityParam::TryLoadRagdoll);
    c.Field("Lv", &ZoEntityParam::Lv);
    c.Field("PlayState", &ZoEntityParam::PlayState);
    c.Field("Position", &ZoEntityParam::Position);
}
const script::Class<ZoEntityParam> offeredRequest("ZoEntityParam", Describe);

} // namespace
