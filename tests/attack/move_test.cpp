/*
 * Flies projectile paths without a scene, from the origin to a target, by calling TickMove until
 * it returns true. PathOf creates a path by its mode number and Launched gives it common settings
 * and starts it. The tests compare exact points, the scatter of a volley, arrival at a moving
 * target and the direction of the first step.
 */
#include "attack/moves/straightmoves.h"

#include <gtest/gtest.h>

namespace
{

using engine::vec3;
using Move = engine::Ref<ZoAttackActionMoveBase>;

// StartMove comes last, so whatever else a test wants to set, such as the offset distance, it must
// set before calling this.
Move Launched(Move move, const vec3& target, float acceleration = 0)
{
    move->SetFlySpeed(10);
    move->SetMaxFlyTime(10);
    move->SetFlyAccSpeed(acceleration);
    move->SetFlyAngelVel(25.132742f);
    move->SetGravity(9.8f);
    move->SetAngleZAxisStart(90);
    move->SetAngleZAxisEnd(90);
    move->SetAngleXAxisStart(90);
    move->SetAngleXAxisEnd(90);
    move->StartMove(vec3(0), target);
    return move;
}

Move PathOf(int mode)
{
    return ZoAttackActionMoveBase::CreateMoveMethod(static_cast<ZoMoveMode>(mode));
}

} // namespace

TEST(AttackMoves, GoThroughTheirPoints)
{
    // Each point is the place after one more tick, and `ends` is the result of the tick after the
    // last point. Mode 6 starts from rest: 4 / 2 * 0.5² = 0.5. Mode 1 flies 10 m in 1 s, so at
    // 0.25 s its height is 9.8 / 2 * 0.25 * 0.75 = 0.91875. With distance 0 the first tick already
    // ends.
    const struct
    {
        int mode;
        float distance, acceleration, tick;
        std::vector<vec3> points;
        bool ends;
    } cases[] = {{0, 25, 0, 1, {{10, 0, 0}, {20, 0, 0}, {25, 0, 0}}, true},
                 {6, 25, 4, 0.5f, {{0.5f, 0, 0}, {2, 0, 0}, {4.5f, 0, 0}}, false},
                 {1, 10, 0, 0.25f, {{2.5f, 0.91875f, 0}, {5, 1.225f, 0}, {7.5f, 0.91875f, 0}, {10, 0, 0}}, true},
                 {10, 10, 0, 0.3f, {{3, 1.029f, 0}, {6, 1.176f, 0}, {9, 0.441f, 0}, {12, 0, 0}}, true},
                 {4, 10, 0, 1 / 32.0f, {{0.3125f, -1.0285f, -1.0285f}}, false},
                 {1, 0, 0, 0.1f, {}, true},
                 {10, 0, 0, 0.1f, {}, true}};
    for (const auto& [mode, distance, acceleration, tick, points, ends] : cases)
    {
        const vec3 target(distance, 0, 0);
        const Move move = Launched(PathOf(mode), target, acceleration);
        for (const vec3& point : points)
        {
            EXPECT_FALSE(move->TickMove(tick, vec3(0), target)) << mode;
            EXPECT_LT(glm::distance(move->GetPos(), point), 1e-3f) << mode << engine::ToText(move->GetPos());
        }
        EXPECT_EQ(move->TickMove(tick, vec3(0), target), ends) << mode;
    }
}

TEST(AttackMoves, AVolleyScattersAroundItsTarget)
{
    const vec3 target(12, 0, 5);
    float farthest = 0;
    for (int shot = 0; shot < 20; ++shot)
    {
        const Move move = PathOf(10);
        move->SetOffSetDistance(5);
        Launched(move, target);
        // 450 ticks of 0.02 s are 9 s, which stays below the 10 s of SetMaxFlyTime.
        for (int tick = 0; tick < 450 && !move->TickMove(0.02f, vec3(0), target); ++tick)
            ;
        farthest = std::max(farthest, glm::distance(move->GetPos(), target));
    }
    EXPECT_GT(farthest, 1);
    // Just above 5 * sqrt(2) = 7.07, the corner of a square that reaches 5 to each side.
    EXPECT_LT(farthest, 7.2f);
}

TEST(AttackMoves, AllArriveAtATargetThatMoves)
{
    std::vector<Move> moves{engine::Make<ZoAttackActionMissibleMove>(ZoMoveMode::enumMissileMove)};
    // Modes without a path give null and are skipped; seven are left besides the missile made
    // above.
    for (int mode = -1; mode <= 14; ++mode)
        if (const Move move = PathOf(mode))
            moves.push_back(move);
    ASSERT_EQ(moves.size(), 8u);
    for (const Move& move : moves)
    {
        vec3 target(12, 0, 5);
        Launched(move, target, 30);
        int ticks = 0;
        while (!move->TickMove(0.02f, vec3(0), target += vec3(0, 0, 0.01f)) && ticks < 450)
            ++ticks;
        EXPECT_LT(ticks, 450) << static_cast<int>(move->Mode());
        EXPECT_LT(glm::distance(move->GetPos(), target), 0.5f) << static_cast<int>(move->Mode());
    }
}

TEST(AttackMoves, ACurveLeavesAwayFromItsTarget)
{
    for (const vec3& target : {vec3(0, 5, 10), vec3(0, 5, -10), vec3(3, -5, -10), vec3(10, 0, -10)})
        for (int shot = 0; shot < 20; ++shot)
        {
            const Move move = Launched(PathOf(5), target);
            move->TickMove(0.02f, vec3(0), target);
            // The path starts at the origin, so a dot product that is not positive means that the
            // first step does not approach the target.
            EXPECT_LT(glm::dot(move->GetPos(), target), 1e-4f) << engine::ToText(target);
        }
}
