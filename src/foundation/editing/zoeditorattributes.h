/*
 * Plain values that tell editors how to present a class or a property: its name, how it shows and
 * what people choose from. The show and field attributes convert from a bare enumerator, so a
 * table of properties can list enumerators directly. ZoProperty in zopropertyutil.h holds one of
 * each of these two by value, and GetFieldFlag reads the kind back out of it.
 */
#pragma once

#include <string>
#include <utility>

/// The name that editors show for a class of records: a class-wide member of it.
class ZoDisplayNameAttribute
{
public:
    ZoDisplayNameAttribute() = default;
    explicit ZoDisplayNameAttribute(std::string displayName) : mDisplayName(std::move(displayName)) {}

    // Only declared here, since a static member of the class's own type can't be defined while the
    // class is incomplete.
    static const ZoDisplayNameAttribute Default;

    const std::string& GDisplayName() const { return mDisplayName; }
    const std::string& GDisplayNameValue() const { return mDisplayName; }
    std::size_t GetHashCode() const { return std::hash<std::string>()(mDisplayName); }
    void GDisplayNameValue(std::string name) { mDisplayName = std::move(name); }
    // Compares the names, so an attribute built with a name equals Default again once its name is
    // set to empty.
    bool IsDefaultAttribute() const { return *this == Default; }
    bool operator==(const ZoDisplayNameAttribute&) const = default;

private:
    std::string mDisplayName;
};
inline const ZoDisplayNameAttribute ZoDisplayNameAttribute::Default;

/// How editors show a property.
enum class ZoPropertyShowType
{
    ReadOnly,
    ReadWrite,
    AnimClipSlider,
    AnimClipWeightSlider,
    ModelSkinBoneName,
    ActionTimeSlider,
    ShowHelpBoxDesc
};

class ZoPropertyShowAttribute
{
public:
    // Not explicit, so an enumerator converts by itself. The default is ReadWrite, which a
    // ZoProperty without a `show` therefore has.
    ZoPropertyShowAttribute(ZoPropertyShowType type = ZoPropertyShowType::ReadWrite) : mType(type) {}
    ZoPropertyShowType Display() const { return mType; }

private:
    ZoPropertyShowType mType;
};

/// Marks a property that editors leave out.
struct ZoPropertyNotSupportAttribute
{
};

/// What editors let people choose from.
enum class ZoEditorFieldTypes
{
    // Stands for no choice: the default of ZoEditorFieldAttribute, and what
    // ZoPropertyUtil::GetFieldFlag answers for a name it doesn't find.
    Null,
    UnEditable,
    NameOfObject,
    BindPoint,
    AttachHanger,
    AttachHHBind,
    AttachCCBind,
    ActionAnimation,
    ActionLayer,
    ActionBranch,
    ActionPriority,
    AnimationMixLayer,
    ActEvent,
    ActionCameraShake,
    HasChildren,
    HasOneChild,
    PackBuildOption,
    PackType,
    PackBuildTarget,
    PreProcess,
    PostProcess,
    ValidFuncs,
    PackPriority,
    ModelSkinType,
    ModelSkinAnim,
    ModelSkinAnimClipLayer,
    ModelSkinAnimMixType,
    AttackEmitterBindPoint,
    AttackTargetBindPoint,
    AttackFlyType,
    AttackFlyTargetType,
    AttackFlyUseType,
    AttackLightTargetType,
    NpcAreaType,
    NpcCreateType,
    NpcGroupType,
    NpcNumGenType,
    NpcRefreshType,
    RegionShapeType,
    RegionPkType,
    RegionBezier,
    BezierLoopType,
    TaskStatus,
    RelLogicType,
    RegionEventType,
    CollideShapeType,
    RegionDynEventType,
    RegionDynDissolveType,
    RegionEventTriggerType,
    PathMoveActFlag,
    PACK_STAY_TYPE,
    PACK_BUNDLE_STATE,
    ControlIdsType,
    HitElementType,
    RegionTeleportEventType,
    RoleEffectRelativeModelType,
    Expand,
    AttachLogicBars,
    RegionCameraShakeEventType,
    RegionMaterialPropertyType,
    RegionEventCameraDarkType,
    ModelSkinSetType,
    DynamicBoneNames,
    EntityEffectType,
    ModeSkinAttachEffectBindPoint,
    EntityMaterialEffectType,
    FlockProcessType
};

// A declaration is enough for the reference below. The full type can only follow
// ZoEditorFieldAttribute, since it holds one by value.
struct ZoProperty;

class ZoEditorFieldAttribute
{
public:
    ZoEditorFieldAttribute(ZoEditorFieldTypes type = ZoEditorFieldTypes::Null) : mType(type) {}
    ZoEditorFieldTypes FieldTypeName() const { return mType; }
    /// What editors let people choose from for a property. ZoPropertyUtil::GetFieldFlag finds it by object and name.
    static ZoEditorFieldTypes GetFieldFlag(const ZoProperty& property);

private:
    ZoEditorFieldTypes mType;
};
