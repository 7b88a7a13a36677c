#pragma once

#include "ui/dialog/object/zodlgviewbase.h"

class ZoDlgCustomObject : public ZoDlgViewBase
{
public:
    /// Destroys the object's node at the end of the frame.
    void DestroyCustomObject();
};
