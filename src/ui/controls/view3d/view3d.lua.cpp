/*
 * Offers the wrappers for 3D views and custom objects to scripts. Each Describe overload lists the
 * fields and operations of one class, and the script::Class constant after it passes that overload
 * along with the name that scripts use. The names are the same as those given to WrapperClass in
 * the wrappers' own files, so keep the two alike.
 */
#include "ui/controls/view3d/zodlg3dcontroller.h"
#include "ui/controls/view3d/zodlg3dtextureview.h"

#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

void Describe(script::Members<ZoDlgCustomObject>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("DestroyCustomObject", &ZoDlgCustomObject::DestroyCustomObject);
}
// The template argument settles which Describe overload is meant, since the overloads differ just
// in their Members type.
const script::Class<ZoDlgCustomObject> offeredCustomObject("ZoDialog.ZoDlgCustomObject", Describe);

void Describe(script::Members<ZoDlg3DTextureView>& c)
{
    OfferWrapperConstructors(c);
    c.Field("texture", &ZoDlg3DTextureView::texture);
    c.Field("bottomLeft", &ZoDlg3DTextureView::bottomLeft);
    c.Field("topRight", &ZoDlg3DTextureView::topRight);
    c.Operation("OnCreate", &ZoDlg3DTextureView::OnCreate);
    c.Operation("OnInit", &ZoDlg3DTextureView::OnInit);
    c.Operation("OnShow", &ZoDlg3DTextureView::OnShow);
    c.Operation("OnHide", &ZoDlg3DTextureView::OnHide);
    // This setter and the next two are static and act on all views, while SetIsHDRFormat belongs
    // to a single view.
    c.Operation("SetAntiAliasingLevel", &ZoDlg3DTextureView::SetAntiAliasingLevel);
    c.Operation("SetDepthBuffer", &ZoDlg3DTextureView::SetDepthBuffer);
    c.Operation("SetTextureSizeScale", &ZoDlg3DTextureView::SetTextureSizeScale);
    c.Operation("SetIsHDRFormat", &ZoDlg3DTextureView::SetIsHDRFormat);
}
const script::Class<ZoDlg3DTextureView> offered3DTextureView("ZoDialog.ZoDlg3DTextureView", Describe);

void Describe(script::Members<ZoDlg3DController>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetScale", &ZoDlg3DController::SetScale);
    c.Operation("SetIsFaceToCamera", &ZoDlg3DController::SetIsFaceToCamera);
    c.Operation("SetIsKeepScale", &ZoDlg3DController::SetIsKeepScale);
    c.Operation("SetEnabled", &ZoDlg3DController::SetEnabled);
    c.Operation("ForceUpdate", &ZoDlg3DController::ForceUpdate);
    c.Operation("Set3DTextureTargetCamera", &ZoDlg3DController::Set3DTextureTargetCamera);
}
const script::Class<ZoDlg3DController> offered3DController("ZoDialog.ZoDlg3DController", Describe);

} // namespace
