#pragma once

#include "engine/rendering/renderers/ribbonrenderer.h"

/// A line from its node to another that trails behind and waves.
class LineRibbonAnimation : public engine::Component
{
public:
    using vec3 = engine::vec3;

    static constexpr float MAX_DELTA_TIME = 0.035f;
    static constexpr float MAX_SQR_DISTANCE_ALLOWED_PER_FRAME = 4; // a longer jump straightens it
    static constexpr int MAX_POSITION_COUNT = 10000;               // more is a damaged file

    engine::Ref<engine::Node> endObject; // none: the origin
    int positionCount = 20;
    float followSpeed = 5;
    vec3 movePingPong{0.5f, 0, 0};
    float movePingPongSpeed = 1;
    vec3 staticPingPong{0.1f, 0, 0};
    float staticPingPongSpeed = 1;
    float moveMinDist = 0.1f; // less in a frame is rest

    void InitLineRenderer();
    void InitPositions(const vec3& start, const vec3& gap);
    vec3 GetStartPostion() const;
    vec3 GetEndPostion() const;
    vec3 GetPointGapVector(const vec3& start) const;
    void ForceInitPos();
    bool CheckMaxAllowedDistance(const vec3& start);
    bool IsSamePos(const vec3& start);
    float GetDeltaTime() const;
    vec3 GetPingPongOffset(int index, bool isResting) const;

    void First();
    void Enabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::LineRenderer> mLineRenderer;
    std::vector<vec3> mPositions;
    vec3 mLastStartPos{0};      // for telling rest
    vec3 mLastStartPosition{0}; // for telling a jump
    bool mForceInitPos = false;
};
