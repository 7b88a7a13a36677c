#pragma once

#include "engine/rendering/renderers/ribbonrenderer.h"

#include <array>

/// What the jagged lightnings share: a line that draws itself anew, by chance, at a fixed rate.
class FlickeringArc : public engine::Component
{
public:
    static constexpr int MAX_POINT = 256;

    float StartWidth = 0.2f, EndWidth = 0.2f; // read once, before the first frame
    float SegmentTime = 0;                    // seconds between two drawings
    float MaxTime = 0;                        // above 0: seconds until the node goes off; the start sets it to 0

    void Enabled();
    void First();
    void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    virtual void SetLine() = 0;
    virtual bool IsAlwaysInWorld() const { return true; }
    void Restart() { time = totalTime = MaxTime = 0; }
    /// By chance: to either side, and only upward.
    static engine::vec3 Jitter(const engine::vec3& size);
    /// The points that were collected, and then the last one.
    void ShowPoints(const engine::vec3& last);

    std::array<engine::vec3, MAX_POINT> points{};
    int nPointNum = 0;

private:
    engine::Ref<engine::LineRenderer> mLineRender;
    float time = 0, totalTime = 0;
};
