#pragma once

#include "attack/aim/zoaim.h"

/// Owns all aim indicators, and hands the stopped ones out again. They outlive scenes.
class ZoAimMan : public engine::Watched
{
public:
    ZoAimMan();

    /// The node below which all indicators stand.
    engine::Ref<engine::Node> AimMan;

    /// Gives an indicator, which is shown and whose fill has begun.
    engine::Ref<ZoAim> GetAim(const ZoAimParam& param);
    /// The first indicator that was stopped; null when all are in use.
    ZoAim* GetAimInactive() const;
    ZoAim* GetAimByIndex(std::int32_t index) const;

    void Update(float milliseconds);
    /// Does nothing; scripts may hook it.
    void OnLeaveScene();
    void Destroy();

private:
    std::vector<engine::Ref<ZoAim>> mAimLst;
};
