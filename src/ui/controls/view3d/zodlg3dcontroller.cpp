/*
 * Lets scripts steer a UI3DController, mostly by writing its fields. Apart from SetEnabled and
 * ForceUpdate, the calls just store a value, which shows at the controller's next update.
 */
#include "ui/controls/view3d/zodlg3dcontroller.h"

#include "engine/rendering/camera.h"
#include "ui/controls/forward.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto worldUIWrappers =
    WrapperClass<ZoDlg3DController, ZoWivelObject>("ZoDialog.ZoDlg3DController").OfComponent<UI3DController>();
} // namespace

// Turning off facing or size keeping leaves the last rotation or scale in place, as the controller
// then just skips that step.
FORWARD_AS(ZoDlg3DController, m3DController, SetScale, (float scale), _scale = scale, scale)
FORWARD_AS(ZoDlg3DController, m3DController, SetIsFaceToCamera, (bool faces), _faceToCamera = faces, faces)
FORWARD_AS(ZoDlg3DController, m3DController, SetIsKeepScale, (bool keeps), _keepScale = keeps, keeps)
FORWARD_AS(ZoDlg3DController, m3DController, SetEnabled, (bool isEnabled), Enable(isEnabled), isEnabled)
FORWARD(ZoDlg3DController, m3DController, ForceUpdate, ())
FORWARD_AS(ZoDlg3DController, m3DController, Set3DTextureTargetCamera, (),
           _targetCamera = DlgRoot::Instance().Camera3DTexture)
