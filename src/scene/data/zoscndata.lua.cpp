/*
 * Describes scene records, their calendar times and a few helper types to the script system. Each
 * constant at namespace scope pairs a name for scripts with a function that lists what scripts may
 * construct, read and call. The members that records share are listed once, with ZoScnData, and
 * the entries for its kinds add their own. Scripts use the quoted names, so changing one breaks
 * the scripts that rely on it, while a renamed C++ member needs a new pointer beside the same
 * string.
 */
#include "foundation/files/zobinaryfile.h"
#include "foundation/files/zotextfile.h"
#include "scene/data/zodebugscndatamd5.h"
#include "scene/data/zoscnctrl.h"
#include "scene/data/zoscndatacreature.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "script/class.h"
#include "script/part.h"

namespace
{

// No constructor is listed here. A script gets a record from CreateScnDataByType or by
// constructing one of the kinds below. Virtual methods such as Update and Load are given as
// pointers to members, which still reach the override of the actual kind.
const script::Class<ZoScnData> data("ZoScnData",
                                    [](script::Members<ZoScnData>& c)
                                    {
                                        c.Field("DatType", &ZoScnData::DatType);
                                        c.Field("ID", &ZoScnData::ID);
                                        c.Field("Name", &ZoScnData::Name);
                                        c.Field("DatSet", &ZoScnData::DatSet);
                                        c.Operation("IsDataSet", &ZoScnData::IsDataSet);
                                        c.Operation("Update", &ZoScnData::Update);
                                        c.Operation("UnLoad", &ZoScnData::UnLoad);
                                        c.Operation("Reset", &ZoScnData::Reset);
                                        // ZoScnData has a single CloneData, so its address is
                                        // clear without pick, which ZoScnCtrl needs further down.
                                        c.Operation("CloneData", &ZoScnData::CloneData);
                                        // The script hands over the version of the data, since a
                                        // record does not keep one.
                                        c.Operation("Load", &ZoScnData::Load);
                                        c.Operation("Save", &ZoScnData::Save);
                                        c.Operation("LoadClient", &ZoScnData::LoadClient);
                                        c.Operation("SaveClient", &ZoScnData::SaveClient);
                                        c.Operation("ExportToTxt", &ZoScnData::ExportToTxt);
                                        // A static method, so it takes no record. The result is
                                        // typed as ZoScnData whatever kind was made, and it can be
                                        // null.
                                        c.Operation("CreateScnDataByType", &ZoScnData::CreateScnDataByType);
                                    });
// No members are listed here; zoscndata.cpp enters their names and numbers with
// engine::Enumeration.
const script::Enumeration<ScnDataType> types("ScnDataType");

// Scripts can construct this kind directly; CreateScnDataByType makes the same class for
// SDT_CREATURE. Its id, name and data sets are listed with ZoScnData.
const script::Class<ZoScnDataCreature> creature("ZoScnDataCreature",
                                                [](script::Members<ZoScnDataCreature>& c)
                                                {
                                                    c.Constructor<>();
                                                    c.Field("Position", &ZoScnDataCreature::Position);
                                                    c.Field("Direction", &ZoScnDataCreature::Direction);
                                                    c.Field("TriggerRadius", &ZoScnDataCreature::TriggerRadius);
                                                    c.Field("TriggerCool", &ZoScnDataCreature::TriggerCool);
                                                    c.Field("ShowRadius", &ZoScnDataCreature::ShowRadius);
                                                    c.Field("IdleCool", &ZoScnDataCreature::IdleCool);
                                                    c.Field("ModPath", &ZoScnDataCreature::ModPath);
                                                });

const script::Class<ZoScnDataDynamicObj> object("ZoScnDataDynamicObj",
                                                [](script::Members<ZoScnDataDynamicObj>& c)
                                                {
                                                    using T = ZoScnDataDynamicObj;
                                                    c.Constructor<>();
                                                    c.Field("DynPathName", &T::DynPathName);
                                                    c.Field("DynConvexPathName", &T::DynConvexPathName);
                                                    c.Field("ConvexKey", &T::ConvexKey);
                                                    c.Field("ControlKey", &T::ControlKey);
                                                    c.Field("Position", &T::Position);
                                                    c.Field("Dir", &T::Dir);
                                                    c.Field("PositionType", &T::PositionType);
                                                    c.Field("Scale", &T::Scale);
                                                    c.Field("GlobalDisplay", &T::GlobalDisplay);
                                                });

// A plain struct without a reference count, constructed by itself or reached as a part of
// ZoScnCtrl below. A new one holds -1 in each field but Minutes, which starts at 0.
const script::Class<ZoScnCtrlTime> controllerTime("ZoScnCtrlTime",
                                                  [](script::Members<ZoScnCtrlTime>& c)
                                                  {
                                                      c.Constructor<>();
                                                      c.Field("Year", &ZoScnCtrlTime::Year);
                                                      c.Field("Month", &ZoScnCtrlTime::Month);
                                                      c.Field("Week", &ZoScnCtrlTime::Week);
                                                      c.Field("Day", &ZoScnCtrlTime::Day);
                                                      c.Field("Hours", &ZoScnCtrlTime::Hours);
                                                      c.Field("Minutes", &ZoScnCtrlTime::Minutes);
                                                  });
const script::Class<ZoScnCtrl> controller("ZoScnCtrl",
                                          [](script::Members<ZoScnCtrl>& c)
                                          {
                                              c.Constructor<>();
                                              // CloneData leaves the key of its target alone,
                                              // while Clear sets it to 0.
                                              c.Field("Key", &ZoScnCtrl::Key);
                                              c.Field("ControllerID", &ZoScnCtrl::ControllerID);
                                              c.Field("Actived", &ZoScnCtrl::Actived);
                                              c.Field("WaitTime", &ZoScnCtrl::WaitTime);
                                              c.Field("StopTime", &ZoScnCtrl::StopTime);
                                              c.Field("ActiveTimeInvalid", &ZoScnCtrl::ActiveTimeInvalid);
                                              // Belongs to CStopTime, the calendar moment, and not
                                              // to StopTime, which is a plain number.
                                              c.Field("StopTimeInvalid", &ZoScnCtrl::StopTimeInvalid);
                                              // The time lies inside the switch and lives no
                                              // longer than it does, so the getter hands out a
                                              // Part that names the owner along with the time. The
                                              // setter copies the six fields and keeps no tie to
                                              // the time it was given.
                                              c.Property(
                                                  "ActiveTime",
                                                  [](ZoScnCtrl& ctrl)
                                                  { return script::Part<ZoScnCtrlTime>{ctrl, ctrl.ActiveTime}; },
                                                  [](ZoScnCtrl& ctrl, const ZoScnCtrlTime& time)
                                                  { ctrl.ActiveTime = time; });
                                              c.Property(
                                                  "CStopTime",
                                                  [](ZoScnCtrl& ctrl)
                                                  { return script::Part<ZoScnCtrlTime>{ctrl, ctrl.CStopTime}; },
                                                  [](ZoScnCtrl& ctrl, const ZoScnCtrlTime& time)
                                                  { ctrl.CStopTime = time; });
                                              c.Field("ActiveTimeRange", &ZoScnCtrl::ActiveTimeRange);
                                              c.Field("RepeatActived", &ZoScnCtrl::RepeatActived);
                                              // Brings back the default values but keeps the id
                                              // and the data sets.
                                              c.Operation("Clear", &ZoScnCtrl::Clear);
                                              using script::pick;
                                              // ZoScnCtrl has two overloads of this name, its own
                                              // and one let in by a using declaration, so pick
                                              // selects by parameter type. This one copies the
                                              // fields of the switch and keeps the key and data
                                              // sets of the target.
                                              c.Operation("CloneData", pick<const ZoScnCtrl*>(&ZoScnCtrl::CloneData));
                                              // The inherited overload copies just name and data
                                              // sets, even from another switch. It thus replaces
                                              // DatSet, which the overload above keeps.
                                              c.Operation("CloneData", pick<const ZoScnData*>(&ZoScnCtrl::CloneData));
                                          });

const script::Class<ZoScnSkillAffectedObjParam> hit("ZoScnSkillAffectedObjParam",
                                                    [](script::Members<ZoScnSkillAffectedObjParam>& c)
                                                    {
                                                        using T = ZoScnSkillAffectedObjParam;
                                                        c.Constructor<float, float, const engine::vec3&>();
                                                        c.Field("_effectRadius", &T::_effectRadius);
                                                        c.Field("_power", &T::_power);
                                                        c.Field("_centerPos", &T::_centerPos);
                                                    });
// No constructor is listed, so this entry gives a script no way to make a sender itself.
const script::Class<ZoScnSkillAffectedObjEventSender> sender(
    "ZoScnSkillAffectedObjEventSender",
    [](script::Members<ZoScnSkillAffectedObjEventSender>& c)
    {
        c.Field("eventSender", &ZoScnSkillAffectedObjEventSender::eventSender);
        c.Operation("OnEvent", &ZoScnSkillAffectedObjEventSender::OnEvent);
    });

const script::Class<ZoDebugScnDataMd5> digests("ZoDebugScnDataMd5",
                                               [](script::Members<ZoDebugScnDataMd5>& c)
                                               {
                                                   c.Constructor<>();
                                                   // Adds one entry per call, also for a path given
                                                   // before. The class has no method to remove entries,
                                                   // so a fresh list needs a new object.
                                                   c.Operation("SetScnDataMd5", &ZoDebugScnDataMd5::SetScnDataMd5);
                                                   c.Operation("GetMd5", &ZoDebugScnDataMd5::GetMd5);
                                                   // Joins the entries in the order of the
                                                   // SetScnDataMd5 calls; the text is empty before the
                                                   // first of them.
                                                   c.Operation("GetScnDataMd5", &ZoDebugScnDataMd5::GetScnDataMd5);
                                                   c.Operation("HasInfo", &ZoDebugScnDataMd5::HasInfo);
                                               });

} // namespace
