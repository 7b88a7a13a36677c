/*
 * Registers DlgRichLabel as an engine component and describes its atlas field under a fixed name.
 */
#include "ui/controls/dlgrichlabel.h"

#include "engine/core/fields.h"

namespace
{

const auto richLabelType = engine::Register<DlgRichLabel>("DlgRichLabel").Base<engine::Component>();

} // namespace

void DlgRichLabel::Describe(engine::Fields& f)
{
    f("atlas", atlas);
}
