#pragma once

#include "ui/dialog/object/zodlgobjectbase.h"

/// The wrapper of a toolkit or engine component. It has no script table; its panel, or else its custom container,
/// releases it.
class ZoWivelObject : public ZoDlgObjectBase
{
public:
    void OnSetParentDlg() override;
    engine::Ref<ZoDlgObjectBase> Internal_CreateControlObject(Node* node) override;
    void Release() override;
};
