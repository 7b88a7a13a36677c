/*
 * Draws a ring of jittered points around CenterPos in the plane of x and z, and works them out
 * anew in each SetLine.
 */
#include "effects/chain/zolightningchaincircle.h"

#include "engine/core/fields.h"
#include "script/hook.h"

#include <cmath>

namespace
{

const auto circleRegistered =
    engine::Register<ZoLightningChainCircle>("ZoLightningChainCircle").Base<engine::Component>();

} // namespace

void ZoLightningChainCircle::Describe(engine::Fields& f)
{
    FlickeringArc::Describe(f);
    f("Displacement", Displacement);
    f("CenterPos", CenterPos);
    f("Radius", Radius);
    f("Segment", Segment);
}

void ZoLightningChainCircle::SetLine()
{
    HOOK_VOID(this);
    CollectLineOriPos(CenterPos, Radius, Displacement);
    ShowPoints(points[0]);
}

void ZoLightningChainCircle::CollectLineOriPos(const engine::vec3& center, float radius, float displacement)
{
    HOOK_VOID(this, center, radius, displacement);
    // The upper limit keeps the loop inside the points array. Zero or a negative Segment gives no
    // points, and the division by nPointNum is then never reached.
    nPointNum = std::clamp(Segment, 0, MAX_POINT);
    float angle = 0;
    for (int i = 0; i < nPointNum; ++i)
    {
        // The angle moves before it is used: 20 segments give points at 18, 36 and so on up to 360
        // degrees.
        angle += glm::radians(360.0f / static_cast<float>(nPointNum));
        points[i] =
            center + engine::vec3(std::cos(angle), 0, std::sin(angle)) * radius + Jitter(engine::vec3(displacement));
    }
}
