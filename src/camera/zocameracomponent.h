#pragma once

#include "entity/zobasecomponent.h"

class ZoCamera;

/// What the game's camera owns and ticks.
class ZoCameraComponent : public ZoBaseComponent
{
public:
    /// The owner, when that is one.
    ::ZoCamera* ZoCamera() const;

    virtual void EnterScene();
    virtual void LeaveScene();
};
