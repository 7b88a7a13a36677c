/*
 * Builds a container on a node, without a parent object, and releases the objects added to it when
 * it is released itself.
 */
#include "ui/dialog/object/zodlgcustomcontainer.h"

#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

const auto customContainerClass =
    WrapperClass<ZoDlgCustomContainer, ZoDlgViewBase>("ZoDialog.ZoDlgCustomContainer").OfSetting<DlgCustomContainer>();
const auto customContainerType = engine::Register<DlgCustomContainer>("DlgCustomContainer").Base<DlgViewBaseSetting>();

} // namespace

engine::Ref<ZoDlgCustomContainer> ZoDlgCustomContainer::Of(Node* node, bool isFromLua)
{
    auto container = engine::Make<ZoDlgCustomContainer>();
    // Set before Create, so that the flag already holds while Create runs.
    container->SetFromLua(isFromLua);
    container->Create(nullptr, node ? node->Get<DlgCustomContainer>() : nullptr);
    return container;
}

void ZoDlgCustomContainer::SetFromLua(bool fromLua)
{
    HOOK_VOID(this, fromLua);
    mIsFromLua = fromLua;
}

void ZoDlgCustomContainer::AddWivelObject(ZoWivelObject* obj)
{
    HOOK_VOID(this, obj);
    childWivelObjects.Add(obj);
}

void ZoDlgCustomContainer::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgViewBase::OnRelease(), this);
    ZoDlgViewBase::OnRelease();
    // ReleaseAll moves the list out before walking it, so an object that calls RemoveWivelObject
    // during its release does not disturb the loop.
    childWivelObjects.ReleaseAll();
}
