#pragma once

#include "entity/animator/zoanimationparam.h"
#include "model/data/zomodelcompdata.h"

class ZoAnimationClipConfig;
class ZoAnimationData;
class ZoAnimationStateData;

namespace engine
{
class Clip;
}

/// How an animation plays on one layer.
class ZoAnimationClipData : public engine::Counted
{
public:
    std::string ClipName;
    float FadeTime = 0.3f; // seconds

    void InitClipData(ZoAnimationStateData* parent) { mParent = parent; }
    ZoAnimationStateData* GetParent() const { return mParent; }

    ZoAnimatorLayer GetLayer() const { return mLayer; }
    ZoAnimatorLayer ActionLayer() const { return mLayer; }
    /// The layer by its name in ZoAnimatorLayer. Setting an unknown name throws.
    std::string Layer() const;
    void Layer(const std::string& name);
    float Weight() const { return mWeight; }
    void Weight(float weight) { SetWeight(weight); }
    /// Sets the weight. Values outside 0 to 1 are ignored.
    void SetWeight(float weight);

    /// The path of the asset of the clip.
    const std::string& GetAnimName() const;
    /// The clip that comes with the skeleton; null outside the editor.
    engine::Clip* GetClipFromSkeleton() const;

    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    void Describe(engine::Fields& f);
    bool Clone(const ZoAnimationClipData& other);
    void OnResetClass();
    void Clear();

private:
    friend class ZoAnimationStateData;

    ZoAnimatorLayer mLayer = ZoAnimatorLayer::StandbyLayer;
    float mWeight = 1;
    std::int32_t mMixType = 0; // only stored
    ZoAnimationStateData* mParent = nullptr;
};

/// One animation of a model: its asset, the name by which it is played, and the layers that it plays on.
class ZoAnimationStateData : public engine::Counted
{
public:
    ZoAnimationStateData() = default;
    explicit ZoAnimationStateData(ZoAnimationData* parent) { InitStateData(parent); }
    ~ZoAnimationStateData() override;

    std::vector<engine::Ref<ZoAnimationClipData>> AnimList;
    float AnimLength = 0; // seconds; only known in the editor

    void InitStateData(ZoAnimationData* parent);
    ZoAnimationData* Parent() const { return mParent; }

    /// The path of the asset of the animation.
    const std::string& AnimName() const { return mAnimName; }
    void AnimName(const std::string& path) { SetPathName(path); }
    const std::string& GetAnimNamePath() const { return mAnimName; }
    /// The name by which the animation is played: "run" for "Model&Hero&run.anim".
    const std::string& AnimDataClipName() const { return mAnimDataClipName; }
    std::uint32_t ClipNameHashCode() const { return mClipNameHash; }
    void SetPathName(const std::string& path);
    void SetAnimClipName(const std::string& path);
    void SetClipLength();

    engine::Clip* GetAnimClip(const std::string& clipName) const;
    /// The highest layer that it plays on.
    ZoAnimatorLayer GetAnimLayer() const;
    void SetAnimLayer(ZoAnimatorLayer layer);
    bool IsClipNameValid(const std::string& clipName) const;

    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    void Describe(engine::Fields& f);
    bool Clone(const ZoAnimationStateData& other);
    void OnResetClass();
    void Clear();
    /// A spare record, or a new one.
    static engine::Ref<ZoAnimationClipData> GetClipData();

    // For the model editor.
    void CreateClipData();
    void SearchName(const std::string& text);
    bool isShow() const { return mSearchDisplay; }
    void PlayAnim();
    bool NeedRelativeName(const std::string& path) const;
    std::string GetDisplayNameInEditor() const;

private:
    void SetClipName(std::string name);
    engine::Ref<ZoAnimationClipData> NewClip();

    std::string mAnimName, mAnimDataClipName;
    std::uint32_t mClipNameHash = 0;
    bool mIsSplitAnim = false; // only stored
    bool mSearchDisplay = false;
    ZoAnimationData* mParent = nullptr;
};

/// All animations of a model.
class ZoAnimationData : public ZoModelCompData
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"模型动作"};

    ZoAnimationData() : ZoModelCompData(ZoMODEL_TYPE::ANIMATION) {}
    ~ZoAnimationData() override;

    std::vector<engine::Ref<ZoAnimationStateData>> ClipData;

    // The first animation with this name or hash; null when there is none.
    ZoAnimationStateData* GetAnimStateDataByClipName(const std::string& clipName) const;
    ZoAnimationStateData* GetAnimStateDataByClipNameHash(std::uint32_t hash) const;
    ZoAnimationClipConfig* GetClipConf() const;

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void OnResetClass() override;
    /// A spare record, or a new one.
    static engine::Ref<ZoAnimationStateData> GetStateData();
    /// Drops the spare states and clips.
    static void ReleaseSpares();

    // For the model editor.
    ZoAnimationStateData* CreateAnimationStateData();
    void SetClipData(const ZoAnimationStateData& state);
    void SetSearchText(const std::string& text) { mSearchText = text; }
    const std::string& GetSearchText() const { return mSearchText; }
    void SearchName();

private:
    engine::Ref<ZoAnimationStateData> NewState();

    std::string mSearchText;
};
