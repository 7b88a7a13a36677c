#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

class ZoAttachData;
class ZoSkinAttachRoleEffectData;

// What a skin's asset tells about itself. The asset is never instantiated: these components are only read.

/// The bones of one renderer by name: name i is bone i of its mesh.
struct ZoSkinBone
{
    std::string RenderName; // of the renderer's node
    std::vector<std::string> BoneList;

    void Describe(engine::Fields& f);
};

class ZoModelSkinConfig : public engine::Component
{
public:
    std::vector<ZoSkinBone> BoneNameList;

    /// The first one of that name, or null.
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

/// The attachments that come with the skin.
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
    engine::vec3 LocalRotationEuler{0};                                    // for editors: only the rotation counts
    engine::quat LocalRotation{0, 0, 0, 0};                                // four zeros are no turn
    std::string RelativeModelDesc, RelativeModelType, SubRelativeAttacher; // only stored

    void Describe(engine::Fields& f);
};

/// The effects that play on whoever wears the skin.
class ZoModelSkinAttachRoleEffectConfig : public engine::Component
{
public:
    std::vector<ZoSkinAttachRoleEffectInfo> ListAttachRoleEffectData;

    std::vector<engine::Ref<ZoSkinAttachRoleEffectData>> GetLstSkinAttachRoleEffectInfo() const;
    void SetSkinAttachRoleEffectInfo(const std::vector<engine::Ref<ZoSkinAttachRoleEffectData>>& records);
    void Clear();
    void Describe(engine::Fields& f) override;
};
