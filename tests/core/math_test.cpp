/*
 * Checks the direction in which rotations turn, and that degenerate input gives a usable result.
 */
#include "engine/core/math.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

void ExpectNear(const vec3& a, const vec3& b, float limit = 1e-4f)
{
    EXPECT_LT(glm::distance(a, b), limit) << ToText(a) << " against " << ToText(b);
}

TEST(Math, TurnsAsTheAxesSay)
{
    ExpectNear(FromEuler({0, 90, 0}) * vec3(0, 0, 1), {1, 0, 0});
    ExpectNear(FromEuler({30, 0, 0}) * vec3(0, 0, 1), {0, -0.5f, 0.8660254f}); // positive pitch looks down
    ExpectNear(ToEuler(FromEuler({30, 100, 20})), {30, 100, 20}, 0.01f);
    // At pitch 90 and 270 the angles are ambiguous, so rotations are compared instead; the
    // absolute value is needed because q and -q turn alike.
    for (const vec3 angles : {vec3(90, 40, 0), vec3(270, 200, 0), vec3(350, 359, 180)})
        EXPECT_GT(std::abs(glm::dot(FromEuler(ToEuler(FromEuler(angles))), FromEuler(angles))), 0.99999f);
}

TEST(Math, LooksAnywhereWithoutLosingItself)
{
    ExpectNear(LookRotation({0, 1, 0}) * vec3(0, 0, 1), {0, 1, 0}); // along the upward axis
    ExpectNear(LookRotation({1, 0, 1}) * vec3(0, 1, 0), {0, 1, 0});
    EXPECT_EQ(LookRotation(vec3(0)), IDENTITY);
    ExpectNear(FromTo({0, 0, 1}, {0, 0, -2}) * vec3(0, 0, 1), {0, 0, -1});
    // Length is blended along with direction: halfway between 2 and 4 it is 3.
    ExpectNear(Slerp(vec3(2, 0, 0), vec3(0, 0, 4), 0.5f), vec3(3, 0, 3) / std::sqrt(2.0f));
    EXPECT_EQ(Normalised({1e-6f, 0, 0}), vec3(0));
}

} // namespace
