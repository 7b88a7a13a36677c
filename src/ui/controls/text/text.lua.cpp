/*
 * Offers five label and background classes to scripts. For each class, an overload of Describe
 * lists the constructors and the members that scripts may use, and a constant of type
 * script::Class ties that overload to the name by which scripts know the class. The constants are
 * static objects, so they are set up together with the program's other ones, without a call from
 * here.
 */
#include "ui/controls/text/zodlgbglabel.h"
#include "ui/controls/text/zodlgnamesplabel.h"
#include "ui/controls/text/zodlgrichlabel.h"

#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

// The overloads share a name and differ in the class of their parameter, so the type of the
// constant below each one picks the right overload. The quoted names are what scripts use: when a
// C++ method is renamed, its string can stay, while a changed string breaks the scripts that call
// it.
void Describe(script::Members<ZoDlgRichLabel>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetText", &ZoDlgRichLabel::SetText);
    c.Operation("GetHeight", &ZoDlgRichLabel::GetHeight);
    c.Operation("GetWidth", &ZoDlgRichLabel::GetWidth);
    c.Operation("SetTypewriterEffectSpeed", &ZoDlgRichLabel::SetTypewriterEffectSpeed);
    c.Operation("BeginTypewriterEffect", &ZoDlgRichLabel::BeginTypewriterEffect);
    c.Operation("FinishTypewriterEffect", &ZoDlgRichLabel::FinishTypewriterEffect);
    c.Operation("SetTypewriterFinishCallBack", &ZoDlgRichLabel::SetTypewriterFinishCallBack);
    c.Operation("IsPlayingTypewritingEffect", &ZoDlgRichLabel::IsPlayingTypewritingEffect);
}
// Has to stand after its Describe, since an overload that is declared further down is not found
// here.
const script::Class<ZoDlgRichLabel> offeredRichLabel("ZoDialog.ZoDlgRichLabel", Describe);

void Describe(script::Members<ZoDlgBgContent>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("UpdateBgContent", &ZoDlgBgContent::UpdateBgContent);
    c.Operation("SetPadLeft", &ZoDlgBgContent::SetPadLeft);
    c.Operation("SetPadRight", &ZoDlgBgContent::SetPadRight);
    c.Operation("SetPadBottom", &ZoDlgBgContent::SetPadBottom);
    c.Operation("SetPadTop", &ZoDlgBgContent::SetPadTop);
    c.Operation("GetBgContentSize", &ZoDlgBgContent::GetBgContentSize);
}
const script::Class<ZoDlgBgContent> offeredBgContent("ZoDialog.ZoDlgBgContent", Describe);

void Describe(script::Members<ZoDlgBgLabel>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetText", &ZoDlgBgLabel::SetText);
    c.Operation("GetHeight", &ZoDlgBgLabel::GetHeight);
    c.Operation("GetWidth", &ZoDlgBgLabel::GetWidth);
    c.Operation("SetBgColor", &ZoDlgBgLabel::SetBgColor);
}
const script::Class<ZoDlgBgLabel> offeredBgLabel("ZoDialog.ZoDlgBgLabel", Describe);

void Describe(script::Members<ZoDlgBgRichLabel>& c)
{
    OfferWrapperConstructors(c);
    // The same name appears twice because reading and writing are overloads, told apart by the
    // signatures that Property expects.
    c.Property("SpriteAnimDeltaTime", &ZoDlgBgRichLabel::SpriteAnimDeltaTime, &ZoDlgBgRichLabel::SpriteAnimDeltaTime);
    c.Operation("SetAtlas", &ZoDlgBgRichLabel::SetAtlas);
    c.Operation("BeginTypewriterEffect", &ZoDlgBgRichLabel::BeginTypewriterEffect);
    c.Operation("FinishTypewriterEffect", &ZoDlgBgRichLabel::FinishTypewriterEffect);
}
const script::Class<ZoDlgBgRichLabel> offeredBgRichLabel("ZoDialog.ZoDlgBgRichLabel", Describe);

void Describe(script::Members<ZoDlgNameSpLabel>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("ShowBg", &ZoDlgNameSpLabel::ShowBg);
    c.Operation("SetName", &ZoDlgNameSpLabel::SetName);
    c.Operation("SetEffect", &ZoDlgNameSpLabel::SetEffect);
    c.Operation("SetEffectColor", &ZoDlgNameSpLabel::SetEffectColor);
    c.Operation("SetNameLabelColor", &ZoDlgNameSpLabel::SetNameLabelColor);
    c.Operation("AddLeftSp", &ZoDlgNameSpLabel::AddLeftSp);
    c.Operation("AddRightSp", &ZoDlgNameSpLabel::AddRightSp);
    c.Operation("RemoveSp", &ZoDlgNameSpLabel::RemoveSp);
    c.Operation("Clear", &ZoDlgNameSpLabel::Clear);
}
// The unnamed namespace keeps these constants and the Describe overloads local, so another source
// file can use the same names without a clash.
const script::Class<ZoDlgNameSpLabel> offeredNameSpLabel("ZoDialog.ZoDlgNameSpLabel", Describe);

} // namespace
