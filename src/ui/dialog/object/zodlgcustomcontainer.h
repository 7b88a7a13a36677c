#pragma once

#include "ui/dialog/object/zodlgviewbase.h"
#include "ui/dialog/object/zowivelobject.h"
#include "ui/dialog/settings/dlgcustomcontainer.h"

/// Owns the wrappers of a layout that a script has made itself, as a panel owns those of a dialog.
class ZoDlgCustomContainer : public ZoDlgViewBase, public ZoDlgIObjectContainer
{
public:
    static engine::Ref<ZoDlgCustomContainer> Of(Node* node, bool isFromLua);

    DlgCustomContainer* mContainer() const { return Wrapped<DlgCustomContainer>(); }
    bool IsFromLua() const override { return ZoDlgObject::IsFromLua(); }
    void SetFromLua(bool fromLua) override;
    void AddWivelObject(ZoWivelObject* obj);
    void RemoveWivelObject(const ZoWivelObject* obj) { childWivelObjects.Remove(obj); }

    void OnRelease() override;

private:
    OwnedObjects<ZoWivelObject> childWivelObjects;
};
