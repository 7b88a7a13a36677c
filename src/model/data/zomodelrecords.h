#pragma once

#include "model/data/zomodelcompdata.h"

/// The bones and hang points of a character. Its name is the path of their asset.
class ZoSkeletonData : public ZoModelCompData
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"模型骨骼"};

    ZoSkeletonData() : ZoModelCompData(ZoMODEL_TYPE::SKELETON) {}

    std::string RagdollPath; // the path of the same skeleton with bodies and joints for physics; may be empty

    using ZoModelCompData::Name;
    void Name(const std::string& name) override { CheckName(name); }
    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;
};

/// Something that hangs on the character. Its name is the path of its asset.
class ZoAttachData : public ZoModelCompData
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"模型挂件"};

    ZoAttachData() : ZoModelCompData(ZoMODEL_TYPE::ATTACH, true) {}

    std::string HangerName;
    std::string ParentHangPoint; // the hang point on the skeleton
    std::string ChildHangPoint;  // the point in the attachment that is put there

    using ZoModelCompData::Name;
    void Name(const std::string& name) override { CheckName(name); }
    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;
};

/// A node that follows the character without turning with it.
class ZoNodeData : public ZoModelCompData
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"模型特殊挂点"};

    ZoNodeData() : ZoModelCompData(ZoMODEL_TYPE::NODE) {}

    std::string NodeName;

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;
};

/// A collision shape that moves with the model.
class ZoDynCovData : public ZoModelCompData
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"动态凸包"};

    ZoDynCovData() : ZoModelCompData(ZoMODEL_TYPE::DYNCOV) {}

    std::string DynCovName; // the path of the shape's file

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;
};
