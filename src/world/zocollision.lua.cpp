/*
 * Describes the movement and the sweeps to scripts, under the names given here as strings. The
 * constants at namespace scope register the descriptions when they are constructed, so no function
 * here has to be called by hand. A script fills a HostMoveCD, passes it to HostGroundMove and
 * reads the outcome from the same object; MoveTraceInfo does the same for FullGroundMove, and
 * EnvTraceInfo for CollideWithEnv.
 */
#include "world/zocollision.h"
#include "script/class.h"
#include "world/collision/hostmovecd.h"

namespace
{

using engine::vec3;

void DescribeCollision(script::Members<ZoCollision>& c)
{
    c.Constant("TRACE_STEP_HEIGHT", ZoCollision::TRACE_STEP_HEIGHT);
    c.Constant("MOVE_STEP_HEIGHT", ZoCollision::MOVE_STEP_HEIGHT);
    c.Constant("STAY_SLOP_MIN_Y", ZoCollision::STAY_SLOP_MIN_Y);
    c.Constant("AIR_MAX_SPEED", ZoCollision::AIR_MAX_SPEED);
    c.Constant("CLIMB_SPEED_RATIO", ZoCollision::CLIMB_SPEED_RATIO);
    c.Constant("DIST_EPSILON", ZoCollision::DIST_EPSILON);
    // Has to stay the square of DIST_EPSILON, 0.0001 * 0.0001, because TrySlideMove compares it
    // with a squared length.
    c.Constant("SQR_DIST_EPSILON", ZoCollision::SQR_DIST_EPSILON);
    c.Constant("VELOCITY_EPSILON", ZoCollision::VELOCITY_EPSILON);
    c.Constant("NORMAL_EPSILON", ZoCollision::NORMAL_EPSILON);
    c.Constant("FRACTION_EPSILON", ZoCollision::FRACTION_EPSILON);
    c.Constant("MAX_TRY_MOVE", ZoCollision::MAX_TRY_MOVE);
    c.Constant("CAMERA_SIZE", ZoCollision::CAMERA_SIZE);
    c.Constant("DTP_LIMIT", ZoCollision::DTP_LIMIT);

    c.Operation("HostGroundMove", &ZoCollision::HostGroundMove);
    c.Operation("FullGroundMove", &ZoCollision::FullGroundMove);
    // The overload without a parameter reads, the one with a bool writes. Set it before the move
    // that is to be logged: FullGroundMove starts a new log only while it is on.
    c.Property("MoveLog", script::pick<>(&ZoCollision::MoveLog), script::pick<bool>(&ZoCollision::MoveLog));
    c.Operation("GetMoveLogMsg", &ZoCollision::GetMoveLogMsg);

    c.Operation("CollideWithEnv", &ZoCollision::CollideWithEnv);
    // The Out numbers count the parameters from one: here fraction, hitnormal and startsolid,
    // which the function writes through references. A new order of parameters needs new numbers.
    c.Operation("CollideWithHMap", &ZoCollision::CollideWithHMap, script::Out<3, 4, 5>());
    c.Operation("AABBCollideWithBrush", &ZoCollision::AABBCollideWithBrush);
    c.Operation("AABBTrace", &ZoCollision::AABBTrace, script::Out<4, 5>());
    // Unlike its neighbours it has no Out list: endX, endY and endZ are read as well as written.
    c.Operation("CameraTrace", &ZoCollision::CameraTrace);
    c.Operation("AnimCameraTrace", &ZoCollision::AnimCameraTrace, script::Out<3>());
    c.Operation("VertAABBTrace", &ZoCollision::VertAABBTrace, script::Out<3, 4>());
    c.Operation("SetRolePos", &ZoCollision::SetRolePos);
}
const script::Class<ZoCollision> collision("ZoCollision", DescribeCollision);

void DescribeHostMove(script::Members<HostMoveCD>& c)
{
    c.Constructor<>();
    // Center, ClipVel and TPNormal go both ways: HostGroundMove reads and rewrites them, so an
    // object kept from frame to frame carries the motion on. MoveDist, Blocked, ActualVel, CanStay
    // and OnSurface are results that it does not read beforehand.
    c.Field("Center", &HostMoveCD::Center);
    c.Field("Extents", &HostMoveCD::Extents);
    c.Field("VelDirH", &HostMoveCD::VelDirH);
    c.Field("ClipVel", &HostMoveCD::ClipVel);
    c.Field("ActualVel", &HostMoveCD::ActualVel);
    c.Field("TPNormal", &HostMoveCD::TPNormal);
    c.Field("MoveDist", &HostMoveCD::MoveDist);
    c.Field("Speed", &HostMoveCD::Speed);
    c.Field("TimeSec", &HostMoveCD::TimeSec);
    c.Field("Gravity", &HostMoveCD::Gravity);
    c.Field("SlopeThresh", &HostMoveCD::SlopeThresh);
    c.Field("StepHeight", &HostMoveCD::StepHeight);
    c.Field("Blocked", &HostMoveCD::Blocked);
    c.Field("OnSurface", &HostMoveCD::OnSurface);
    c.Field("CanStay", &HostMoveCD::CanStay);
    c.Operation("ResetCDInfo", &HostMoveCD::ResetCDInfo);
    c.Operation("ClearClipVel", &HostMoveCD::ClearClipVel);
    c.Operation("SetClipVelY", &HostMoveCD::SetClipVelY);
    c.Operation("ClearClipVelXZ", &HostMoveCD::ClearClipVelXZ);
    c.Operation("GetTPNormal", &HostMoveCD::GetTPNormal, script::Out<1, 2, 3>());
    c.Operation("GetCenter", &HostMoveCD::GetCenter, script::Out<1, 2, 3>());
    c.Operation("GetExtents", &HostMoveCD::GetExtents, script::Out<1, 2, 3>());
    c.Operation("GetClipVel", &HostMoveCD::GetClipVel, script::Out<1, 2, 3>());
}
const script::Class<HostMoveCD> hostMove("HostMoveCD", DescribeHostMove);

void DescribeMove(script::Members<MoveTraceInfo>& c)
{
    using Info = MoveTraceInfo;
    c.Constructor<>();
    c.Field("Start", &Info::Start);
    c.Field("Extent", &Info::Extent);
    c.Field("Velocity", &Info::Velocity);
    c.Field("TimeSec", &Info::TimeSec);
    c.Field("Slope", &Info::Slope);
    // A zero normal stands for being in the air: with a positive Slope its y of 0 is not enough to
    // walk, and FullGroundMove takes the fall instead.
    c.Field("TPNormal", &Info::TPNormal);
    c.Field("WishDir", &Info::WishDir);
    c.Field("WishSpd", &Info::WishSpd);
    c.Field("AbsVelocity", &Info::AbsVelocity);
    // This is a lower bound and therefore negative: with -50, a vertical velocity of -60 becomes
    // -50. HostGroundMove sets it and Accel by itself; a script that calls FullGroundMove directly
    // has to fill in both.
    c.Field("MaxFallSpd", &Info::MaxFallSpd);
    c.Field("Accel", &Info::Accel);
    c.Field("Gravity", &Info::Gravity);
    c.Field("StepHeight", &Info::StepHeight);
    // A property and not a field, because it is written through a method that also notes the value
    // in the move log.
    c.Property("End", script::pick<>(&Info::End), script::pick<const vec3&>(&Info::End));
}
const script::Class<MoveTraceInfo> move("MoveTraceInfo", DescribeMove);

void DescribeSweep(script::Members<EnvTraceInfo>& c)
{
    using Info = EnvTraceInfo;
    c.Constructor<>();
    c.Field("Start", &Info::Start);
    c.Field("Extent", &Info::Extent);
    c.Field("Delta", &Info::Delta);
    // Sweep derives this for its callers. A script that calls CollideWithEnv directly has to set
    // it to Start lowered by Extent.y, since the ground is looked for from here.
    c.Field("TerStart", &Info::TerStart);
    c.Field("CheckFlag", &Info::CheckFlag);
    c.Field("Fraction", &Info::Fraction);
    c.Field("HitNormal", &Info::HitNormal);
    c.Field("StartSolid", &Info::StartSolid);
    c.Field("ClsFlag", &Info::ClsFlag);
    c.Field("HitEnv", &Info::HitEnv);
}
const script::Class<EnvTraceInfo> sweep("EnvTraceInfo", DescribeSweep);

const script::Constants hits("HIT_ENVTYPE",
                             [](script::MemberList& c)
                             {
                                 // CollideWithEnv sets this first, and it remains when neither the
                                 // ground nor an object is hit.
                                 c.Constant("HIT_NULL", HIT_ENVTYPE::HIT_NULL);
                                 c.Constant("HIT_HMAP", HIT_ENVTYPE::HIT_HMAP);
                                 c.Constant("HIT_BRUSH", HIT_ENVTYPE::HIT_BRUSH);
                             });
const script::Constants purposes("TRACE_PURPOSE",
                                 [](script::MemberList& c)
                                 {
                                     c.Constant("PURPOSE_PICK", TRACE_PURPOSE::PURPOSE_PICK);
                                     c.Constant("PURPOSE_MOVE", TRACE_PURPOSE::PURPOSE_MOVE);
                                 });

} // namespace
