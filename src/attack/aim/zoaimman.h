#pragma once

#include "attack/aim/zoaim.h"

/// Owns all aim indicators, and hands the stopped ones out again. They outlive scenes.
class ZoAimMan : public engine::Watched
{
public:
    ZoAimMan();

    /// The indicators' nodes stand below it.
    engine::Ref<engine::Node> AimMan;

    /// Shown, and with its fill begun.
    engine::Ref<ZoAim> GetAim(const ZoAimParam& param);
    /// The first that was stopped.
    ZoAim* GetAimInactive() const;
    ZoAim* GetAimByIndex(std::int32_t index) const;

    void Update(float milliseconds);
    /// Empty: scripts may hook it.
    void OnLeaveScene();
    void Destroy();

private:
    std::vector<engine::Ref<ZoAim>> mAimLst;
};
