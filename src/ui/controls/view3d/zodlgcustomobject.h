#pragma once

#include "ui/dialog/object/zodlgviewbase.h"

class ZoDlgCustomObject : public ZoDlgViewBase
{
public:
    /// Its node, at the end of the frame.
    void DestroyCustomObject();
};
