#pragma once

#include "ui/controls/view3d/ui3dcontroller.h"
#include "ui/dialog/object/zowivelobject.h"

/// The wrapper of a piece of UI that stands in the world.
class ZoDlg3DController : public ZoWivelObject
{
public:
    /// Sets the size in the camera's picture, while that is kept; 1 is the usual one.
    void SetScale(float scale);
    void SetIsFaceToCamera(bool isFaceToCamera);
    /// Whether the piece keeps its size in the camera's picture, however far away it is.
    void SetIsKeepScale(bool isKeepScale);
    void SetEnabled(bool isEnabled);
    void ForceUpdate();
    /// Makes the piece follow the camera of the 3D views, and not the game's.
    void Set3DTextureTargetCamera();

private:
    UI3DController* m3DController() const { return Wrapped<UI3DController>(); }
};
