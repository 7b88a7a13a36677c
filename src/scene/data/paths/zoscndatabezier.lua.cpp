#include "scene/data/paths/zoscndatabezier.h"
#include "script/class.h"

namespace
{

using engine::Ref;

void DescribePoint(script::Members<ZoBezierPoint>& c)
{
    c.Constructor<>();
    c.Field("Pos", &ZoBezierPoint::Pos);
    c.Field("Dir", &ZoBezierPoint::Dir);
    c.Field("Speed", &ZoBezierPoint::Speed);
    c.Field("MoveActFlag", &ZoBezierPoint::MoveActFlag);
    c.Operation("CloneData", &ZoBezierPoint::CloneData);
    c.Operation("Reset", &ZoBezierPoint::Reset);
}
const script::Class<ZoBezierPoint> point("ZoBezierPoint", DescribePoint);

void DescribeSample(script::Members<ZoBezierSample>& c)
{
    c.Constructor<>();
    c.Field("Pos", &ZoBezierSample::Pos);
    c.Field("Speed", &ZoBezierSample::Speed);
    c.Field("Time", &ZoBezierSample::Time);
    c.Operation("Reset", &ZoBezierSample::Reset);
}
const script::Class<ZoBezierSample> sample("ZoBezierSample", DescribeSample);

void DescribeSegment(script::Members<ZoBezierSeg>& c)
{
    c.Constructor<>();
    c.Field("HeadIdx", &ZoBezierSeg::HeadIdx);
    c.Field("TailIdx", &ZoBezierSeg::TailIdx);
    c.Field("HeadCtrl", &ZoBezierSeg::HeadCtrl);
    c.Field("TailCtrl", &ZoBezierSeg::TailCtrl);
    c.Field("Length", &ZoBezierSeg::Length);
    c.Field("SegTime", &ZoBezierSeg::SegTime);
    c.Field("Acceleration", &ZoBezierSeg::Acceleration);
    c.Field("LstSamples", &ZoBezierSeg::LstSamples);
    c.Field("NeedUpdate", &ZoBezierSeg::NeedUpdate);
    c.Operation("Init",
                [](ZoBezierSeg& segment, const std::vector<Ref<ZoBezierPoint>>& points, std::int32_t head,
                   std::int32_t tail, const engine::vec3& headCtrl, const engine::vec3& tailCtrl)
                {
                    const auto list = engine::Make<ZoBezierPoints>();
                    list->list = points;
                    segment.Init(list, head, tail, headCtrl, tailCtrl);
                });
    c.Operation("UpdateSegment", &ZoBezierSeg::UpdateSegment);
    c.Operation("Reset", &ZoBezierSeg::Reset);
    c.Operation("Bezier", &ZoBezierSeg::Bezier, script::Default(true));
    c.Operation("Vector", &ZoBezierSeg::Vector, script::Default(true));
    c.Operation("GetRuntimePos", &ZoBezierSeg::GetRuntimePos);
    c.Operation("GetRuntimeDir", &ZoBezierSeg::GetRuntimeDir);
    c.Operation("GetHeadPoint", &ZoBezierSeg::GetHeadPoint);
    c.Operation("GetTailPoint", &ZoBezierSeg::GetTailPoint);
    c.Operation("GetHeadPos", &ZoBezierSeg::GetHeadPos);
    c.Operation("GetTailPos", &ZoBezierSeg::GetTailPos);
    c.Operation("GetHeadSpeed", &ZoBezierSeg::GetHeadSpeed);
    c.Operation("GetTailSpeed", &ZoBezierSeg::GetTailSpeed);
}
const script::Class<ZoBezierSeg> segment("ZoBezierSeg", DescribeSegment);

void DescribePath(script::Members<ZoScnDataBezier>& c)
{
    using T = ZoScnDataBezier;
    c.Constructor<>();
    c.Field("TestBezier", &T::TestBezier);
    c.Field("NextPathID", &T::NextPathID);
    c.Field("LoopType", &T::LoopType);
    c.Field("PassMapVail", &T::PassMapVail);
    c.Field("HighAccuracy", &T::HighAccuracy);
    c.Field("PathMoveCurve", &T::PathMoveCurve);
    c.Field("PathMoveCheckRadius", &T::PathMoveCheckRadius);
    c.Field("ParadeCurve", &T::ParadeCurve);
    c.Field("LstPathMoveSamples", &T::LstPathMoveSamples);
    c.Field("LstPathMoveAABBs", &T::LstPathMoveAABBs);
    c.Field("DoNotSkip", &T::DoNotSkip);
    c.Field("HighAccuracySample", &T::HighAccuracySample);
    c.Operation("IsSkipInClient", &T::IsSkipInClient);
    c.Operation("IsClosedCurve", &T::IsClosedCurve);
    c.Operation("IsSelfIntersect", &T::IsSelfIntersect);
    c.Operation("GetPointNum", &T::GetPointNum);
    c.Operation("GetSegNum", &T::GetSegNum);
    c.Operation("GetPoint", &T::GetPoint);
    c.Operation("GetSegment", &T::GetSegment);
    c.Operation("GetSegments", &T::GetSegments);
    c.Operation("GetPreSeg", &T::GetPreSeg);
    c.Operation("GetNextSeg", &T::GetNextSeg);
    c.Operation("GetCurPointSeg", &T::GetCurPointSeg);
    c.Operation("AddPoint", &T::AddPoint, script::Default(0));
    c.Operation("InsertPoint", &T::InsertPoint, script::Default(0));
    c.Operation("RemovePoint", &T::RemovePoint);
    c.Operation("CheckBezier", &T::CheckBezier);
    c.Operation("UpdateBezierCurve", &T::UpdateBezierCurve);
    c.Operation("GeneratePathMoveSamples", &T::GeneratePathMoveSamples);
}
const script::Class<ZoScnDataBezier> path("ZoScnDataBezier", DescribePath);
const script::Enumeration<BEZIER_LOOP> loops("BEZIER_LOOP");
const script::Constants moves("SPECIAL_MOVE", [](script::MemberList& c)
                              { c.Constant("SPECIAL_PM_NONE", SPECIAL_MOVE::SPECIAL_PM_NONE); });

} // namespace
