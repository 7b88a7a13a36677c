/*
 * Defines eight constants that pair enumerations of widgets, panels, sprites and labels with the
 * names scripts know them by, such as "UIWidget.Pivot". Nothing here calls them: they are static
 * objects, constructed with the program's other statics, so their constructors can't count on
 * statics of other source files being ready.
 */
#include "engine/widgets/sprites/uibasicsprite.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/uipanel.h"
#include "script/class.h"

// Scripts reach widgets through the dialogs' wrappers, which take these.
namespace engine
{

namespace
{

const script::Enumeration<UIWidget::Pivot> offeredPivots("UIWidget.Pivot");
const script::Enumeration<UIPanel::RenderQueue> offeredQueueModes("UIPanel.RenderQueue");
const script::Enumeration<UIBasicSprite::Type> offeredSpriteTypes("UIBasicSprite.Type");
const script::Enumeration<UIBasicSprite::FillDirection> offeredFillDirections("UIBasicSprite.FillDirection");
const script::Enumeration<UIBasicSprite::EffectType> offeredEffectTypes("UIBasicSprite.EffectType");
const script::Enumeration<UILabel::Effect> offeredLabelEffects("UILabel.Effect");
const script::Enumeration<UILabel::SecondEffect> offeredSecondEffects("UILabel.SecondEffect");
const script::Enumeration<UILabel::Overflow> offeredOverflows("UILabel.Overflow");

} // namespace

} // namespace engine
