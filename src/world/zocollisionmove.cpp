#include "world/zocollision.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "script/hook.h"
#include "world/collision/hostmovecd.h"
#include "world/geometry/convexdata.h"

#include <algorithm>
#include <cmath>
#include <limits>

using engine::vec3;

namespace
{

constexpr float GROUND_REACH = 0.08f; // how far below a move's end the ground is looked for
constexpr int MAX_STEEP_FACES = 3;    // which one step tries to go along

/// How far a move that goes on along a wall keeps off it. Its velocity leads away by less than floats round far from
/// the middle of the world, and so it would meet the wall again at once.
constexpr float CLEARANCE = 0.0005f;

void Append(std::string& line, std::string_view text)
{
    line += text;
}
void Append(std::string& line, const vec3& v)
{
    line += engine::ToText(v);
}
/// Writes a vector as source code, so that the move can be played again in a test.
struct Literal
{
    const vec3& v;
};
void Append(std::string& line, const Literal& literal)
{
    const vec3& v = literal.v;
    line += "(" + engine::Text(v.x) + "f, " + engine::Text(v.y) + "f, " + engine::Text(v.z) + "f)";
}
void Append(std::string& line, std::same_as<bool> auto value)
{
    line += engine::Text(value);
}
void Append(std::string& line, int value)
{
    line += engine::Text(value);
}
void Append(std::string& line, float value)
{
    line += engine::Text(value);
}

/// Writes a line of the move log. While the log is off, the parts are not even joined.
template <class... Parts>
void Note(const Parts&... parts)
{
    if (!ZoCollision::MoveLog()) [[likely]]
        return;
    std::string line;
    (Append(line, parts), ...);
    ZoCollision::AddMoveLogMsg(line);
}

bool IsWalkable(const MoveTraceInfo& mv)
{
    return mv.TPNormal.y > mv.Slope;
}

/// How far down a way leads on ground with this normal.
float Descent(const vec3& normal, const vec3& way)
{
    return (normal.x * way.x + normal.z * way.z) / normal.y;
}

/// Whether a way leads off a ledge, or over the edge of a steep slope, onto a face so many metres below where it began.
bool IsEdge(const MoveTraceInfo& mv, const vec3& way, const vec3& face, float below)
{
    const float here = Descent(mv.TPNormal, way), there = Descent(face, way);
    return below > GROUND_REACH + std::max({here, there, 0.0f}) ||
           (face.y < mv.Slope && there > std::max(here, 0.0f) && below > here - ZoCollision::DIST_EPSILON);
}

/// Whether a jump has ended on a slope that he runs up, and so still rises.
bool HasLandedUphill(const MoveTraceInfo& mv, const GroundTraceInfo& ground)
{
    const vec3& normal = ground.HitNormal;
    return ground.Support && normal.y > mv.Slope && mv.WishSpd * glm::dot(mv.WishDir, normal) < 0 &&
           glm::dot(mv.Velocity, normal) < 0.01f;
}

/// Puts him onto the ground that was found below, if any. A steep face lets him fall freely, or he would fall farther
/// the more frames there are.
void Settle(MoveTraceInfo& mv, const GroundTraceInfo& ground)
{
    if (ground.Support && ground.HitNormal.y > mv.Slope)
        mv.End(ground.End());
    mv.TPNormal = ground.Support ? ground.HitNormal : vec3(0);
    Note(ground.Support ? "RetrieveSupportPlane Can Support" : "RetrieveSupportPlane Cannot Support");
}

/// The level direction that leads off a bank, across its foot.
vec3 WayOff(const vec3& bank, const vec3& ground)
{
    const vec3 foot = glm::cross(ground, bank);
    return engine::Normalised(vec3(-foot.z, 0, foot.x));
}

} // namespace

void MoveTraceInfo::End(const vec3& value)
{
    HOOK_VOID(this, value);
    Note("MoveTraceInfo.mEnd = ", value);
    mEnd = value;
}

void GroundTraceInfo::End(const vec3& value)
{
    HOOK_VOID(this, value);
    Note("GroundTraceInfo.mEnd = ", value);
    mEnd = value;
}

void ZoCollision::HostGroundMove(HostMoveCD& move)
{
    HOOK_VOID(move);
    MoveTraceInfo& mv = sMoveTraceInfo;
    mv.Start = move.Center;
    mv.Extent = move.Extents;
    mv.TPNormal = move.TPNormal;
    mv.Slope = move.SlopeThresh;
    mv.TimeSec = move.TimeSec;
    mv.WishDir = move.VelDirH;
    mv.Accel = 10;
    mv.WishSpd = move.Speed;
    mv.Velocity = move.ClipVel;
    mv.MaxFallSpd = -50;
    mv.Gravity = move.Gravity;
    mv.StepHeight = move.StepHeight;

    FullGroundMove(mv);

    move.ClipVel = mv.Velocity;
    move.MoveDist = glm::length(mv.End() - move.Center);
    move.Blocked = move.MoveDist < DIST_EPSILON;
    move.Center = mv.End();
    move.TPNormal = mv.TPNormal;
    move.ActualVel = mv.AbsVelocity;
    move.CanStay = mv.TPNormal.y >= move.SlopeThresh;
    move.OnSurface = glm::dot(mv.TPNormal, mv.TPNormal) > 0.0001f;
    // Where the time alone was too short to get anywhere, the velocity goes on gathering.
    if (move.Blocked && glm::length(move.ClipVel) * move.TimeSec > 2 * DIST_EPSILON)
        move.ClipVel = vec3(0);
}

void ZoCollision::FullGroundMove(MoveTraceInfo& mv)
{
    HOOK_VOID(mv);
    if (sMoveLog)
    {
        ClearMoveLogMsg();
        Note("mv.Start = ", Literal{mv.Start});
        Note("mv.WishDir = ", Literal{mv.WishDir});
        Note("mv.TimeSec = ", mv.TimeSec, "f");
        Note("mv.Velocity = ", Literal{mv.Velocity});
        Note("mv.TPNormal = ", Literal{mv.TPNormal});
    }
    const vec3 origin = mv.Start, entry = mv.Velocity;

    // Half of gravity before the move and half after it: a fall is the same whatever the frame rate.
    ApplyGravity(mv);
    mv.Velocity.y = std::max(mv.Velocity.y, mv.MaxFallSpd);
    Note("FullGroundMove:  start: ", mv.Start, " orivel: ", entry, " usevel: ", mv.Velocity);

    if (IsWalkable(mv))
    {
        Note("Do WalkMove --------------------------------------------");
        WalkMove(mv);
    }
    else
    {
        Note("Do JumpFallMove --------------------------------------------");
        const vec3 falling = mv.Velocity;
        JumpFallMove(mv);
        if (falling.y < 0 && mv.TPNormal.y > 0 && glm::distance(mv.End(), origin) < -0.1f * falling.y * mv.TimeSec)
            StepOutOfWedge(mv, origin, falling);
    }

    GroundTraceInfo& ground = sGndTraceInfo;
    ground.Start = mv.End();
    ground.Extent = mv.Extent;
    ground.DeltaY = GROUND_REACH;
    if (!RetrieveSupportPlane(ground))
    {
        mv.End(origin);
        mv.Velocity = entry;
        if (mv.TPNormal.y < mv.Slope)
            mv.TPNormal = vec3(0, 1, 0);
        Note("RetrieveSupportPlane Fail");
        return;
    }
    if (entry.y > 1 && !HasLandedUphill(mv, ground)) // a jump: the ground just left must not hold it back
        mv.TPNormal = vec3(0);
    else
        Settle(mv, ground);
    ApplyGravity(mv);
    Note("mv.End = ", Literal{mv.End()});
}

/// For who hangs between steep faces, such as a bank and a rock before it, and cannot fall: he steps along, but not up.
/// He goes on gathering speed, as he may only have begun to slide down a bank.
void ZoCollision::StepOutOfWedge(MoveTraceInfo& mv, const vec3& origin, const vec3& velocity)
{
    const MoveTraceInfo fallen = mv;
    Note("Cannot fall, steps along");
    MoveSweep(mv, origin, vec3(0, mv.StepHeight, 0));
    const vec3 up(0, mv.StepHeight * sEnvTraceInfo.Fraction, 0);
    mv.Start = origin + up;
    mv.Velocity = vec3(velocity.x, 0, velocity.z);
    Accelerate(vec3(mv.WishDir.x, 0, mv.WishDir.z), mv.WishSpd, mv.Accel, mv.TimeSec, mv.Velocity);
    const vec3 wall = engine::Normalised(vec3(mv.TPNormal.x, 0, mv.TPNormal.z));
    mv.Velocity -= wall * std::min(glm::dot(mv.Velocity, wall), 0.0f);
    TrySlideMove(mv);
    MoveSweep(mv, mv.End(), -up);
    mv.End(mv.End() - up * sEnvTraceInfo.Fraction);
    const bool isFarther = glm::distance(mv.End(), origin) > glm::distance(fallen.End(), origin);
    if (!sEnvTraceInfo.StartSolid && isFarther && mv.End().y < origin.y + CLEARANCE)
        mv.Velocity.y = std::max(velocity.y, -1.0f);
    else
        mv = fallen;
}

void ZoCollision::ApplyGravity(MoveTraceInfo& mv)
{
    if (IsWalkable(mv))
        mv.Velocity.y = 0;
    else
        mv.Velocity.y -= mv.Gravity * mv.TimeSec * 0.5f;
}

void ZoCollision::WalkMove(MoveTraceInfo& mv)
{
    HOOK_VOID(mv);
    mv.Velocity.y = 0;
    Accelerate(vec3(mv.WishDir.x, 0, mv.WishDir.z), mv.WishSpd, mv.Accel, mv.TimeSec, mv.Velocity);
    mv.Velocity.y = 0;
    mv.AbsVelocity = mv.Velocity;
    if (glm::dot(mv.Velocity, mv.Velocity) < VELOCITY_EPSILON)
    {
        mv.End(mv.Start);
        Note("WalkMove too small vel");
        return;
    }
    StepUpMove(mv);
}

void ZoCollision::JumpFallMove(MoveTraceInfo& mv)
{
    HOOK_VOID(mv);
    AirAccelerate(mv.WishDir, mv.WishSpd, mv.Accel, mv.TimeSec, mv.Velocity);
    mv.AbsVelocity = mv.Velocity;
    TrySlideMove(mv);
}

void ZoCollision::StepUpMove(MoveTraceInfo& mv)
{
    HOOK_VOID(mv);
    const vec3 origin = mv.Start;
    const vec3 forward = mv.Velocity;
    vec3 velocity = forward;
    MoveSweep(mv, mv.Start, vec3(0, mv.StepHeight, 0));
    if (sEnvTraceInfo.StartSolid)
    {
        mv.End(origin);
        Note("StepUpMove up start solid");
        return;
    }
    const vec3 up(0, mv.StepHeight * sEnvTraceInfo.Fraction, 0);
    vec3 start = origin + up;
    for (int tries = 0; tries < MAX_STEEP_FACES; ++tries)
    {
        mv.Start = start;
        mv.Velocity = velocity;
        TrySlideMove(mv);
        Note("StepUpMove after forward move: End:", mv.End(), " Dist:", glm::length(mv.End() - (origin + up)),
             " Vel:", mv.Velocity);

        // Down a slope, a long frame's step ends higher above it.
        const vec3 way = mv.End() - start, down = -up - vec3(0, GROUND_REACH + glm::length(way), 0);
        const bool landed = MoveSweep(mv, mv.End(), down);
        if (sEnvTraceInfo.StartSolid)
        {
            mv.End(origin);
            Note("trace down move: StartSolid  origin:", origin, " Start:", sEnvTraceInfo.Start);
            Note("StepUpMove down start solid");
            return;
        }
        const vec3 normal = sEnvTraceInfo.HitNormal, drop = down * sEnvTraceInfo.Fraction;
        const bool falls = !landed || IsEdge(mv, way, normal, -drop.y - up.y);
        if (falls || normal.y >= mv.Slope)
        {
            mv.End(mv.End() + (falls && drop.y < -up.y ? -up : drop));
            if (tries > 0 && glm::dot(mv.End() - origin, forward) < 0) // in a corner: he would tremble
                mv.End(origin);
            return;
        }
        // The foot of a bank, or the edge above one: along it, as along a wall.
        vec3 wall = WayOff(normal, mv.TPNormal);
        // Beside the bank the ground may slope otherwise than where he comes from.
        if (tries > 0 && MoveSweep(mv, mv.End() + wall * glm::length(way), down) && !sEnvTraceInfo.StartSolid &&
            sEnvTraceInfo.HitNormal.y > mv.Slope)
            wall = WayOff(normal, sEnvTraceInfo.HitNormal);
        velocity -= wall * glm::dot(velocity, wall);
        if (tries > 0)
            start += wall * CLEARANCE;
        Note("StepUpMove meets a steep face, goes along it:", velocity);
    }
    mv.End(origin);
    Note("StepUpMove dest pos cannot stay, back to origin");
    if (static vec3 told(std::numeric_limits<float>::max()); !(glm::distance(origin, told) < 1)) // once for each spot
    {
        told = origin;
        ZoLogMan::LogError("StepUpMove dest pos cannot stay, back to origin! 找美术修改");
    }
}

void ZoCollision::TrySlideMove(MoveTraceInfo& mv)
{
    HOOK_VOID(mv);
    const vec3 entry = mv.Velocity, origin = mv.Start;
    float time = mv.TimeSec, total = 0;
    int planes = 0;
    Note("TrySlideMove  OriVel:", entry, " OriVelDir:", engine::Normalised(entry));
    for (int tries = 0; tries < MAX_TRY_MOVE; ++tries)
    {
        mv.End(mv.Start);
        const vec3 delta = mv.Velocity * time;
        Note("Try ", tries, " start:", mv.Start, " delta:", delta);
        if (glm::dot(delta, delta) < SQR_DIST_EPSILON)
        {
            Note("Try ", tries, " small delta break");
            return; // what is left of the velocity moves it when the time is longer or gravity has added to it
        }
        const vec3 off = planes > 0 ? sPlaneNormals[planes - 1] * CLEARANCE : vec3(0);
        MoveSweep(mv, mv.Start + off, delta);
        if (sEnvTraceInfo.StartSolid)
        {
            mv.End(origin);
            mv.Velocity = vec3(0);
            Note("Try ", tries, " start solid return");
            return;
        }
        const float fraction = sEnvTraceInfo.Fraction;
        const vec3 moved = fraction > FRACTION_EPSILON ? off + delta * fraction : vec3(0);
        mv.Start += moved;
        mv.End(mv.Start);
        Note("Try ", tries, " result end:", mv.End(), " fraction:", fraction, " deldis:", glm::length(moved),
             " delpos:", moved, " deldir:", engine::Normalised(moved));
        if (fraction > FRACTION_EPSILON)
            planes = 0; // left behind
        total += fraction;
        if (fraction > 0.999f)
            break;
        sPlaneNormals[planes++] = sEnvTraceInfo.HitNormal;
        if (!Deflect(mv, entry, planes, tries))
            break;
        time -= time * fraction;
    }
    if (total <= FRACTION_EPSILON)
    {
        mv.Velocity = vec3(0);
        Note("clear vel when all fraction==0");
    }
}

/// Turns the velocity along the planes that were met. False when there is no way on.
bool ZoCollision::Deflect(MoveTraceInfo& mv, const vec3& entry, int planes, int tries)
{
    if (planes == 1 && mv.TPNormal.y < mv.Slope)
    {
        Note("Try ", tries, " into 1plane branch");
        vec3 velocity = mv.Velocity;
        if (sPlaneNormals[0].y <= mv.Slope) // it brakes who jumps at it, and who slides down it
            velocity.x *= CLIMB_SPEED_RATIO, velocity.z *= CLIMB_SPEED_RATIO;
        ClipVelocity(velocity, sPlaneNormals[0], 1, mv.WishSpd, mv.Velocity);
        return true;
    }

    const vec3 current = mv.Velocity;
    bool taken = false;
    for (int i = 0; i < planes && !taken; ++i)
    {
        ClipVelocity(current, sPlaneNormals[i], 1, mv.WishSpd, mv.Velocity);
        taken = true;
        for (int k = 0; k < planes; ++k)
            taken &= k == i || glm::dot(mv.Velocity, sPlaneNormals[k]) >= 0;
    }
    Note("Try ", tries, " into other branch curvel:", current, " newvel:", mv.Velocity);
    if (!taken && planes != 2)
    {
        mv.Velocity = vec3(0);
        Note("Try ", tries, " break try at numplanes!=2");
        return false;
    }
    if (!taken) // along the line where the two meet
    {
        const vec3 crease = glm::cross(sPlaneNormals[0], sPlaneNormals[1]);
        mv.Velocity = crease * glm::dot(crease, mv.Velocity);
        Note("Try ", tries, " when numplanes==2 newvel:", mv.Velocity);
    }
    if (glm::dot(engine::Normalised(mv.Velocity), engine::Normalised(entry)) <= DTP_LIMIT)
    {
        mv.Velocity = vec3(0);
        Note("Try ", tries, " break at dtp<limit");
        return false;
    }
    return true;
}

void ZoCollision::Accelerate(const vec3& wishdir, float wishspeed, float accel, float t, vec3& vel)
{
    HOOK_VOID(wishdir, wishspeed, accel, t, vel);
    const float current = glm::dot(wishdir, vel), missing = wishspeed - current;
    vel = wishdir * (missing <= 0 ? wishspeed : current + std::min(missing, accel * t * wishspeed));
}

void ZoCollision::AirAccelerate(const vec3& wishdir, float wishspeed, float accel, float t, vec3& vel)
{
    HOOK_VOID(wishdir, wishspeed, accel, t, vel);
    const float current = glm::dot(wishdir, vel), missing = std::min(wishspeed, AIR_MAX_SPEED) - current;
    if (missing <= 0)
        return;
    const float speed = current + std::min(missing, wishspeed * accel * t);
    vel.x = wishdir.x * speed;
    vel.z = wishdir.z * speed;
}

void ZoCollision::ClipVelocity(const vec3& velin, const vec3& normal, float bounce, float wishspeedh, vec3& velout)
{
    HOOK_VOID(velin, normal, bounce, wishspeedh, velout);
    const float speed = glm::length(velin), slope = speed > 0 ? glm::dot(normal, velin / speed) : 0;
    if (slope > -0.00001f && slope < 0.001f) // along the plane
    {
        velout = velin;
        return;
    }
    const float push = std::max(speed * std::abs(slope) * (std::clamp(bounce, 1.0f, 1.5f) - 1), 0.001f);
    velout = velin - normal * (speed * slope) + normal * push;
}

bool ZoCollision::RetrieveSupportPlane(GroundTraceInfo& gtrc)
{
    HOOK(gtrc);
    const bool hit = Sweep(gtrc.Start, gtrc.Extent, vec3(0, -gtrc.DeltaY, 0), ConvexData::CHFLAG_SKIP_MOVETRACE);
    const EnvTraceInfo& env = sEnvTraceInfo;
    Note("RetrieveSupportPlane  collide: ", hit, " start:", env.Start, " Delta:", env.Delta,
         " Fraction:", env.Fraction);
    if (env.StartSolid)
        return false;
    gtrc.Support = hit;
    if (hit)
    {
        gtrc.End(env.Start + env.Delta * env.Fraction);
        gtrc.HitNormal = env.HitNormal;
    }
    return true;
}

bool ZoCollision::CheckLowSteepSlope(MoveTraceInfo& mv, const vec3& start, const vec3& slopnormal)
{
    HOOK(mv, start, slopnormal);
    const EnvTraceInfo& env = sEnvTraceInfo;
    const vec3 up(0, mv.StepHeight, 0);
    const float reach = mv.StepHeight + 0.1f;
    mv.Start = start;
    MoveSweep(mv, mv.Start, up);
    mv.Start += up * env.Fraction;

    const vec3 into = engine::Normalised(vec3(-slopnormal.x, 0, -slopnormal.z));
    if (MoveSweep(mv, mv.Start, into * reach) && env.HitNormal.y < mv.Slope)
        return false;
    mv.AbsVelocity.y = 0;
    mv.AbsVelocity = engine::Normalised(mv.AbsVelocity) * reach;
    if (MoveSweep(mv, mv.Start, mv.AbsVelocity))
        return env.HitNormal.y >= mv.Slope;
    mv.Start += mv.AbsVelocity;
    if (MoveSweep(mv, mv.Start, -up) && env.HitNormal.y < mv.Slope)
        return mv.AbsVelocity.x * env.HitNormal.x + mv.AbsVelocity.z * env.HitNormal.z >= 0;
    return true;
}

bool ZoCollision::MoveSweep(const MoveTraceInfo& mv, const vec3& start, const vec3& delta)
{
    return Sweep(start, mv.Extent, delta, ConvexData::CHFLAG_SKIP_MOVETRACE);
}

void ZoCollision::AddMoveLogMsg(const std::string& logMsg)
{
    HOOK_VOID(logMsg);
    sMoveLogMsg += logMsg + "\n";
}

void ZoCollision::ClearMoveLogMsg()
{
    HOOK_VOID();
    sMoveLogMsg.clear();
}

std::string ZoCollision::GetMoveLogMsg()
{
    HOOK();
    return sMoveLogMsg;
}
