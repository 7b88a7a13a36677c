#pragma once

#include "engine/core/component.h"

namespace engine
{

/// Scales all below it, so that a camera of size 1 shows the size that the layouts were designed for.
class UIRoot : public Component
{
public:
    enum class Scaling
    {
        ConstrainedOnMobiles = 2 // every platform counts as one
    };

    static inline std::vector<UIRoot*> list;

    Scaling scalingStyle = Scaling::ConstrainedOnMobiles;
    int manualWidth = 1920, manualHeight = 1080;
    int minimumHeight = 320, maximumHeight = 1536; // only kept
    /// With both the whole design is shown, with neither it covers the screen.
    bool fitWidth = false, fitHeight = true;

    /// The screen's height in UI units.
    int activeHeight() const;
    /// UI units for a pixel of a screen of that height.
    float GetPixelSizeAdjustment(int screenHeight) const;
    float pixelSizeAdjustment() const;

    /// Calls the operation of that name on all components below every root.
    static void Broadcast(const std::string& operation);

    void UpdateScale();
    static void UpdateUIRoots();
    void _Update();

    void Enabled();
    void First() { UpdateScale(); }
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;
};

} // namespace engine
