#pragma once

#include "ui/controls/view3d/ui3dcontroller.h"
#include "ui/dialog/object/zowivelobject.h"

/// The wrapper of a piece of UI that stands in the world.
class ZoDlg3DController : public ZoWivelObject
{
public:
    void SetScale(float scale);
    void SetIsFaceToCamera(bool isFaceToCamera);
    void SetIsKeepScale(bool isKeepScale);
    void SetEnabled(bool isEnabled);
    void ForceUpdate();
    /// Makes the piece follow the camera of the 3D views, and not the game's.
    void Set3DTextureTargetCamera();

private:
    UI3DController* m3DController() const { return Wrapped<UI3DController>(); }
};
