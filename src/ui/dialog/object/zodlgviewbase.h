#pragma once

#include "ui/dialog/object/zodlginitbase.h"

class DlgViewBaseSetting;

/// The wrapper of a view setting: a button, a list, a rich label. Its script hears of every update of the view.
class ZoDlgViewBase : public ZoDlgInitBase
{
public:
    void Create(ZoDlgObjectBase* parent, Component* component) override;

    DlgViewBaseSetting* mViewBase() const;
    bool IsInited() const;
    /// Updates the view at once when it is visible, else when it is next enabled.
    void _TryUpdateView();
    virtual void _UpdateView();
};
