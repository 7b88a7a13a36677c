#pragma once

#include "engine/core/counted.h"

class ZoDlgObjectBase;

/// Points to a dialog object without holding it, and reads as null once that one is gone: for links upward.
class DlgLink
{
public:
    DlgLink(ZoDlgObjectBase* object = nullptr);

    ZoDlgObjectBase* Get() const;

private:
    engine::Ref<engine::Watched::Watch> mWatch;
};
