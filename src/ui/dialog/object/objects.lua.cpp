#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/object/offerwrapper.h"
#include "ui/dialog/object/zodlgcustomcontainer.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/dialog/panel/zodlgpanel.h"
#include "ui/toolkit/bindwithtransform.h"

namespace
{

std::optional<std::string> TextOrNil(std::string text)
{
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

void Describe(script::Members<ZoDlgObjectBase>& c)
{
    using Base = ZoDlgObjectBase;
    const auto logged = script::Default(true); // the engine's own objects are not for scripts

    c.Constructor<>();
    c.Operation("Create", &Base::Create);
    c.Operation("OnCreate", &Base::OnCreate);
    c.Operation("GetParentDialog", &Base::GetParentDialog);
    c.Operation("GetParentDlgLuaTable", &Base::GetParentDlgLuaTable);
    c.Operation("GetRelativePath", &Base::GetRelativePath);
    c.Operation("_CheckEqualsToComponent", &Base::_CheckEqualsToComponent);
    c.Operation("GetStelletInstanceID", &Base::GetStelletInstanceID);
    c.Operation("GetLayer", &Base::GetLayer);
    c.Operation("SetLayer", &Base::SetLayer);
    c.Property(
        "name", [](Base& object) { return TextOrNil(object.name()); },
        [](Base& object, const std::string& name) { object.name(name); });
    c.Operation(
        "GetFullName", [](Base& object, bool useCache) { return TextOrNil(object.GetFullName(useCache)); },
        script::Default(true));
    c.Operation("GetLuaFileName", [](Base& object) { return TextOrNil(object.GetLuaFileName()); });
    c.Property("ParentPanel", [](Base& object) { return object.ParentPanel(); });
    c.Property("ObjectContainer", [](Base& object) { return dynamic_cast<Base*>(object.ObjectContainer()); });
    c.Property("IsNull", &Base::IsNull);

    c.Operation("Show", script::pick<>(&Base::Show));
    c.Operation("Show", script::pick<bool>(&Base::Show));
    c.Operation("Hide", &Base::Hide);
    c.Operation("ToggleShow", &Base::ToggleShow);
    c.Operation("IsShow", &Base::IsShow);
    c.Operation("IsShowInHierarchy", &Base::IsShowInHierarchy, logged);

    c.Operation("GetStellet", &Base::GetStellet, logged);
    c.Operation("GetTransform", &Base::GetTransform, logged);
    c.Operation("SetParentTransform", &Base::SetParentTransform, logged);
    c.Operation("DestroyAllChildren", &Base::DestroyAllChildren, logged);
    c.Operation(
        "GetComponent",
        [](Base& object, const engine::Type& type, bool log) { return object.GetComponent(&type, log); }, logged);
    c.Operation(
        "GetComponent", [](Base& object, const std::string& name, bool log) { return object.GetComponent(name, log); },
        logged);
    c.Operation("SetParent", &Base::SetParent);
    c.Operation("ChangeWidgetsDepthInChildren", &Base::ChangeWidgetsDepthInChildren,
                script::Default(false, true, true));

    c.Operation("PlayTween", &Base::PlayTween, script::Default(true, nullptr, false, true));
    c.Operation("SetPlayTweenCallback", &Base::SetPlayTweenCallback);
    c.Operation("StopTween", &Base::StopTween);
    c.Operation("SetTweenStyle", &Base::SetTweenStyle);
    c.Operation("IsPlayingTween", &Base::IsPlayingTween);
    c.Operation("StopAllTween", &Base::StopAllTween, script::Default(false));
    c.Operation("ResetTween", &Base::ResetTween, script::Default(false));
    c.Operation("SetTweenNewID", &Base::SetTweenNewID, script::Default(true));

    c.Operation("Clone", &Base::Clone);
    c.Operation("CreateChild", script::pick<Base*>(&Base::CreateChild));
    c.Operation("CreateChild", script::pick<engine::Object*, bool, bool>(&Base::CreateChild),
                script::Default(true, true));
    c.Operation("SetChildIdentity", &Base::SetChildIdentity, script::Default(true, true));
    c.Operation("SetChildIdentityByStellet", &Base::SetChildIdentityByStellet, script::Default(true));
    c.Operation("InitResPool", &Base::InitResPool);
    c.Operation("ReleasePool", &Base::ReleasePool);
    c.Operation("IsAnyResInUse", &Base::IsAnyResInUse);
    c.Operation("GetResFromPool", &Base::GetResFromPool, script::Default(true));
    c.Operation("ReleaseRes", &Base::ReleaseRes, script::Default(true));
    c.Operation("ReleaseAllRes", &Base::ReleaseAllRes, script::Default(true));

    c.Operation("AddEffect", &Base::AddEffect, script::Default(nullptr, std::monostate(), true, true));
    c.Operation("AddSkelvor", &Base::AddSkelvor, script::Default(nullptr, std::monostate(), true, true));
    c.Operation("StartChangeAlpha", &Base::StartChangeAlpha, script::Default(nullptr));
    c.Operation("StartChangePosition", &Base::StartChangePosition, script::Default(nullptr));
    c.Operation("StartChangeScale", &Base::StartChangeScale, script::Default(nullptr));
    c.Operation("MoveOnRandomBezier", &Base::MoveOnRandomBezier, script::Default(0.0f, engine::EaseType::linear));
    c.Operation("StopRandomBezier", &Base::StopRandomBezier);

    c.Operation("GetLocalPositionByScreenPosition", &Base::GetLocalPositionByScreenPosition);
    c.Operation("GetLocalPositionByWorldPosition", &Base::GetLocalPositionByWorldPosition);
    c.Operation("GetWorldPositionByLocalPostion", &Base::GetWorldPositionByLocalPostion);
    c.Operation("CalculateRelativeWidgetBounds", &Base::CalculateRelativeWidgetBounds);
    c.Operation("MarkAsIgnoreJoystick", &Base::MarkAsIgnoreJoystick);
    c.Operation("MarkAsContentIgnore", &Base::MarkAsContentIgnore);
    c.Operation("IsMarkedAsContentIgnore", &Base::IsMarkedAsContentIgnore);
    c.Operation("BindWithTransform", &Base::BindWithTransform);

    c.Property("position", &Base::position, &Base::position);
    c.Property("localPosition", &Base::localPosition, &Base::localPosition);
    c.Property("rotation", &Base::rotation, &Base::rotation);
    c.Property("localRotation", &Base::localRotation, &Base::localRotation);
    c.Property("localScale", &Base::localScale, &Base::localScale);
    c.Property("forward", &Base::forward, &Base::forward);
    c.Property("eulerAngles", &Base::eulerAngles, &Base::eulerAngles);
    c.Property("localEulerAngles", &Base::localEulerAngles, &Base::localEulerAngles);
    c.Property("lossyScale", &Base::lossyScale);
    c.Operation("GetLocalPositionFloat3", &Base::GetLocalPositionFloat3, script::Out<1, 2, 3>());
    c.Operation("GetPositionFloat3", &Base::GetPositionFloat3, script::Out<1, 2, 3>());
    c.Operation("GetLocalScaleFloat3", &Base::GetLocalScaleFloat3, script::Out<1, 2, 3>());
    c.Operation("GetLossyScaleFloat3", &Base::GetLossyScaleFloat3, script::Out<1, 2, 3>());
    c.Operation("GetLocalRotationFloat4", &Base::GetLocalRotationFloat4, script::Out<1, 2, 3, 4>());
    c.Operation("SetLocalRotationFloat4", &Base::SetLocalRotationFloat4);
    c.Operation("GetRotationFloat4", &Base::GetRotationFloat4, script::Out<1, 2, 3, 4>());
    c.Operation("SetRotationFloat4", &Base::SetRotationFloat4);
}
const script::Class<ZoDlgObjectBase> offeredObjectBase("ZoDialog.ZoDlgObjectBase", Describe);

void Describe(script::Members<ZoDlgObject>& c)
{
    c.Constructor<>();
    c.Operation("SetLuaTable", &ZoDlgObject::SetLuaTable);
    c.Operation("GetLuaTable", &ZoDlgObject::GetLuaTable);
    c.Operation("Update", &ZoDlgObject::Update);
    c.Operation("OnShow", &ZoDlgObject::OnShow);
    c.Operation("OnHide", &ZoDlgObject::OnHide);
    c.Operation("IsFromLua", &ZoDlgObject::IsFromLua);
}
const script::Class<ZoDlgObject> offeredObject("ZoDialog.ZoDlgObject", Describe);

void Describe(script::Members<ZoDlgInitBase>& c)
{
    c.Constructor<>();
    c.Operation("OnInit", &ZoDlgInitBase::OnInit);
    c.Operation("OnPostInit", &ZoDlgInitBase::OnPostInit);
}
const script::Class<ZoDlgInitBase> offeredInitBase("ZoDialog.ZoDlgInitBase", Describe);

void Describe(script::Members<ZoDlgViewBase>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("IsInited", &ZoDlgViewBase::IsInited);
    c.Operation("_TryUpdateView", &ZoDlgViewBase::_TryUpdateView);
}
const script::Class<ZoDlgViewBase> offeredViewBase("ZoDialog.ZoDlgViewBase", Describe);

void Describe(script::Members<ZoWivelObject>& c)
{
    OfferWrapperConstructors(c);
}
const script::Class<ZoWivelObject> offeredWivelObject("ZoDialog.ZoWivelObject", Describe);

void Describe(script::Members<ZoDlgCustomContainer>& c)
{
    c.Maker(&ZoDlgCustomContainer::Of);
    c.Operation("SetFromLua", &ZoDlgCustomContainer::SetFromLua);
}
const script::Class<ZoDlgCustomContainer> offeredCustomContainer("ZoDialog.ZoDlgCustomContainer", Describe);

void Describe(script::Members<ZoDlgStellet>& c)
{
    c.Maker(&ZoDlgStellet::Of);
    c.Maker(&ZoDlgStellet::OfTransform);
    OfferWrapperConstructors(c);
    c.Operation("SetHighlight", &ZoDlgStellet::SetHighlight);
    c.Operation("IsHighlight", &ZoDlgStellet::IsHighlight);
    c.Operation("SetGray", &ZoDlgStellet::SetGray);
    c.Operation("IsGray", &ZoDlgStellet::IsGray);
}
const script::Class<ZoDlgStellet> offeredStellet("ZoDialog.ZoDlgStellet", Describe);

const script::CallbackName offeredAddEffectCallback("ZoDialog.DelegateAddEffect");

} // namespace
