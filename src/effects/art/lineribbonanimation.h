#pragma once

#include "engine/rendering/renderers/ribbonrenderer.h"

/// Draws a line from its node to `endObject`, which trails behind and waves.
class LineRibbonAnimation : public engine::Component
{
public:
    using vec3 = engine::vec3;

    static constexpr float MAX_DELTA_TIME = 0.035f;
    static constexpr float MAX_SQR_DISTANCE_ALLOWED_PER_FRAME = 4; // after a longer jump the line is drawn straight
    static constexpr int MAX_POSITION_COUNT = 10000;               // a file with more is damaged, and no line is drawn

    engine::Ref<engine::Node> endObject; // where the line ends; null stands for the world's origin
    int positionCount = 20;
    float followSpeed = 5;
    vec3 movePingPong{0.5f, 0, 0};
    float movePingPongSpeed = 1;
    vec3 staticPingPong{0.1f, 0, 0};
    float staticPingPongSpeed = 1;
    float moveMinDist = 0.1f; // a node that moves less than this in a frame is at rest

    void InitLineRenderer();
    void InitPositions(const vec3& start, const vec3& gap);
    vec3 GetStartPostion() const;
    vec3 GetEndPostion() const;
    vec3 GetPointGapVector(const vec3& start) const;
    void ForceInitPos();
    // Each compares the start with that of its last call, and remembers it for the next.
    bool CheckMaxAllowedDistance(const vec3& start);
    bool IsSamePos(const vec3& start);
    float GetDeltaTime() const;
    vec3 GetPingPongOffset(int index, bool isResting) const;

    void First();
    void Enabled();
    void AfterLate(); // when it is known what shows, or it would flash at its old place
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::LineRenderer> mLineRenderer;
    std::vector<vec3> mPositions;
    vec3 mLastStartPos{0};      // where the line began in the last frame, to see whether the node is at rest
    vec3 mLastStartPosition{0}; // the same, to see whether the node has jumped
    bool mForceInitPos = false;
};
