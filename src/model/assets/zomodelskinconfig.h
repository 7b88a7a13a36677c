#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

class ZoAttachData;
class ZoSkinAttachRoleEffectData;

// These components stand on the asset of a skin and describe it. They are only read, since the asset is never
// instantiated.

/// The names of the bones of one renderer: name i belongs to bone i of its mesh.
struct ZoSkinBone
{
    std::string RenderName; // the name of the node with the renderer
    std::vector<std::string> BoneList;

    void Describe(engine::Fields& f);
};

class ZoModelSkinConfig : public engine::Component
{
public:
    std::vector<ZoSkinBone> BoneNameList;

    /// The bones of the first renderer with this name; null when there is none.
    const ZoSkinBone* GetBoneInfo(const std::string& renderName) const;
    void CreateSkinBones(const std::string& renderName, const std::vector<std::string>& boneNames);
    void Clear();
    void Describe(engine::Fields& f) override;
};

struct ZoSkinAttachInfo
{
    std::string Name, HangerName, ParentHangPoint, ChildHangPoint;
    bool IsRemovable = false;

    void Describe(engine::Fields& f);
};

/// Lists the attachments that come with the skin.
class ZoModelSkinAttachConfig : public engine::Component
{
public:
    std::vector<ZoSkinAttachInfo> ListAttachData;

    std::vector<engine::Ref<ZoAttachData>> GetLstSkinAttachInfo() const;
    void SetSkinAttachInfo(const std::vector<engine::Ref<ZoAttachData>>& records);
    void Clear();
    void Describe(engine::Fields& f) override;
};

struct ZoSkinAttachRoleEffectInfo
{
    std::string EffectName, BindPoint, BindAttachHangerName;
    bool FollowScale = false;
    std::string PosRotDesc;
    engine::vec3 LocalPosition{0};
    engine::vec3 LocalRotationEuler{0};     // only shown by editors; LocalRotation counts
    engine::quat LocalRotation{0, 0, 0, 0}; // four zeros stand for no turn
    std::string RelativeModelDesc, RelativeModelType, SubRelativeAttacher; // only stored

    void Describe(engine::Fields& f);
};

/// Lists the effects that play on a character while it wears the skin.
class ZoModelSkinAttachRoleEffectConfig : public engine::Component
{
public:
    std::vector<ZoSkinAttachRoleEffectInfo> ListAttachRoleEffectData;

    std::vector<engine::Ref<ZoSkinAttachRoleEffectData>> GetLstSkinAttachRoleEffectInfo() const;
    void SetSkinAttachRoleEffectInfo(const std::vector<engine::Ref<ZoSkinAttachRoleEffectData>>& records);
    void Clear();
    void Describe(engine::Fields& f) override;
};
