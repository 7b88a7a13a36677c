#include "update/dialogs/infoparam.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<InfoParam>& c)
{
    c.Field("Session", &InfoParam::Session);
    c.Field("CenterNotice", &InfoParam::CenterNotice);
    c.Field("BottomNotice", &InfoParam::BottomNotice);
    c.Field("ShowText", &InfoParam::ShowText);
    c.Property("CurrentSize", &InfoParam::CurrentSize);
    c.Property("TotalSize", &InfoParam::TotalSize);
    c.Operation("SetProgressState", &InfoParam::SetProgressState);
    c.Operation("GetTotalProgress", &InfoParam::GetTotalProgress);
}
const script::Class<InfoParam> offeredInfoParam("Zo.Update.InfoParam", Describe);

const script::Enumeration<UpdateSession> offeredUpdateSession("Zo.Update.UpdateSession");
const script::Enumeration<CUSTOM_LOAD_UI_STATE> offeredLoadUIState("Zo.Update.CUSTOM_LOAD_UI_STATE");
const script::Enumeration<MsgBoxTypes::MB_BUTTON> offeredMsgBoxButton("DlgUpdateMsgBox.MB_BUTTON");

} // namespace
