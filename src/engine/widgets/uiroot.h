#pragma once

#include "engine/core/component.h"

namespace engine
{

/// Scales everything below it, so that a camera of size 1 shows the size for which the layouts were designed.
class UIRoot : public Component
{
public:
    enum class Scaling
    {
        ConstrainedOnMobiles = 2 // on every platform
    };

    static inline std::vector<UIRoot*> list;

    Scaling scalingStyle = Scaling::ConstrainedOnMobiles;
    int manualWidth = 1920, manualHeight = 1080;
    int minimumHeight = 320, maximumHeight = 1536; // only kept
    /// Which side of the design must fit the screen. With both the whole design is visible; with neither it covers the
    /// screen.
    bool fitWidth = false, fitHeight = true;

    /// The screen's height in UI units.
    int activeHeight() const;
    /// How many UI units one pixel is on a screen of that height.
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
