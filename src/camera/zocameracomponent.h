#pragma once

#include "entity/zobasecomponent.h"

class ZoCamera;

/// The base of components of the game's camera, which updates them.
class ZoCameraComponent : public ZoBaseComponent
{
public:
    /// The camera that owns it; null without one.
    ::ZoCamera* ZoCamera() const;

    virtual void EnterScene();
    virtual void LeaveScene();
};
