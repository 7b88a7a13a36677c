#pragma once

#include "engine/rendering/renderers/ribbonrenderer.h"

#include <array>

/// The base of the jagged lightnings: a line that is drawn anew at a fixed rate, each time in another random shape.
class FlickeringArc : public engine::Component
{
public:
    static constexpr int MAX_POINT = 256;

    float StartWidth = 0.2f, EndWidth = 0.2f; // read before the first frame and by Restart
    float SegmentTime = 0;                    // seconds between two drawings
    float MaxTime = 0;                        // seconds until the node is switched off, 0 for never; First sets it to 0

    void Enabled();
    void First();
    void AfterLate(); // when it is known what shows, or it would flash at its old place
    void Describe(engine::Fields& f) override;

protected:
    virtual void SetLine() = 0;
    virtual bool IsAlwaysInWorld() const { return true; }
    void Restart();
    /// A random offset within `size`: to either side, and only upward.
    static engine::vec3 Jitter(const engine::vec3& size);
    /// Draws the line through `points` and on to this last one.
    void ShowPoints(const engine::vec3& last);

    std::array<engine::vec3, MAX_POINT> points{};
    int nPointNum = 0;

private:
    engine::Ref<engine::LineRenderer> mLineRender;
    float time = 0, totalTime = 0;
};
