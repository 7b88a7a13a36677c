/*
 * Offers the cell wrappers to scripts under their ZoDialog names. Each static Class object ties
 * such a name to a C++ class and to the function that lists its constructors and members, so the
 * offer is made during static initialisation and nothing has to call it.
 */
#include "ui/lists/wrappers/zodlgcellviewbase.h"

#include "script/class.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/lists/wrappers/offercell.h"

namespace
{

void Describe(script::Members<ZoDlgCell>& c)
{
    OfferCellConstructors(c);
    c.Operation("Create", &ZoDlgCell::Create);
    c.Operation("GetLuaFileName", &ZoDlgCell::GetLuaFileName);
    c.Operation("OnClickCell", &ZoDlgCell::OnClickCell);
    c.Operation("OnSelected", &ZoDlgCell::OnSelected);
    c.Operation("ApplySelectChange", &ZoDlgCell::ApplySelectChange);
    c.Operation("IsVisibleInView", &ZoDlgCell::IsVisibleInView);
    c.Property("ParentView", &ZoDlgCell::ParentView, &ZoDlgCell::ParentView);
    // Has a getter alone, so scripts can read the index but not move a cell to another one.
    c.Property("Index", &ZoDlgCell::Index);
    c.Property("Selected", &ZoDlgCell::Selected, &ZoDlgCell::Selected);
}
const script::Class<ZoDlgCell> offeredCell("ZoDialog.ZoDlgCell", Describe);

// Adds no members of its own, so the function that offers the constructors serves as the whole
// description.
const script::Class<ZoDlgScrollCell> offeredScrollCell("ZoDialog.ZoDlgScrollCell", OfferCellConstructors);

void Describe(script::Members<ZoDlgTabCell>& c)
{
    OfferCellConstructors(c);
    c.Operation("OnCreate", &ZoDlgTabCell::OnCreate);
    c.Operation("InitTabCell", &ZoDlgTabCell::InitTabCell);
    c.Field("_name", &ZoDlgTabCell::_name);
}
const script::Class<ZoDlgTabCell> offeredTabCell("ZoDialog.ZoDlgTabCell", Describe);

} // namespace
