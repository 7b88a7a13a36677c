#pragma once

#include "action/data/zoactiondata.h"

/// Moves the camera by a clip, as a preview in the editor. None of its fields is stored, copied or reset.
class ZoActionCameraAnimationData : public ActionDataKind<ZoActionCameraAnimationData, ZoActionDataType::CameraCurve>
{
public:
    float AnimLength = 0;
    bool RotWithM = false; // the clip's path turns with the hero

    /// The clip's asset path.
    const std::string& AniName() const { return mAnimName; }
    void AniName(std::string name);
    /// In the editor: looks up the clip's length.
    void SetAnimName();

private:
    void Copy(const ZoActionData&) override {}
    void Clear() override {}

    std::string mAnimName;
};

/// Tints the whole picture.
class ZoActionPostProcessColorGradingData
    : public ActionDataKind<ZoActionPostProcessColorGradingData, ZoActionDataType::PostProcessColorGrading>
{
public:
    std::int32_t Red = 0, Green = 0, Blue = 0; // the gains of the channel mixer

    void Describe(engine::Fields& f) override;
};
