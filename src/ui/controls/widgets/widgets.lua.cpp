/*
 * Offers the widget wrappers to scripts. Each wrapper has a Describe overload that fills its
 * member table, and the script::Class constant below it hands that overload on under the name
 * scripts use. Apart from the animator's Maker, an entry only ties a script name to a member
 * pointer, so the rules on values and call order stay in the wrappers. The animator's enum and the
 * names of the texture callbacks follow at the end.
 */
#include "ui/controls/widgets/smallwrappers.h"
#include "ui/controls/widgets/zodlganimator.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgshadertexture.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/controls/widgets/zowivelpanel.h"

#include "engine/rendering/assets/material.h"
#include "engine/rendering/assets/shader.h"
#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"
#include "ui/toolkit/uishadertexture.h"

namespace
{

void Describe(script::Members<ZoDlgWidget>& c)
{
    // Every Describe here starts with this call, so the one for a new wrapper should do so too,
    // before its own members.
    OfferWrapperConstructors(c);
    // The member is given twice because getter and setter are overloads of one name: the first
    // argument takes the one that returns a value, the second the one with a parameter. Scripts
    // see only the string, so it has to stay when the C++ member is renamed.
    c.Property("alpha", &ZoDlgWidget::alpha, &ZoDlgWidget::alpha);
    c.Property("color", &ZoDlgWidget::color, &ZoDlgWidget::color);
    c.Property("intensity", &ZoDlgWidget::intensity, &ZoDlgWidget::intensity);
    c.Property("shader", &ZoDlgWidget::shader, &ZoDlgWidget::shader);
    c.Property("depth", &ZoDlgWidget::depth, &ZoDlgWidget::depth);
    c.Property("width", &ZoDlgWidget::width, &ZoDlgWidget::width);
    c.Property("height", &ZoDlgWidget::height, &ZoDlgWidget::height);
    // A bare member pointer works only while the method has a single overload. A second
    // SetDimensions would make the name ambiguous and call for script::pick, as with the drag
    // targets below.
    c.Operation("SetDimensions", &ZoDlgWidget::SetDimensions);
    c.Property("pivot", &ZoDlgWidget::pivot, &ZoDlgWidget::pivot);
    // Without a second argument there is only a getter, so scripts can read the corners, the
    // centre and the local size but not assign them.
    c.Property("worldCorners", &ZoDlgWidget::worldCorners);
    c.Property("worldCenter", &ZoDlgWidget::worldCenter);
    c.Property("localSize", &ZoDlgWidget::localSize);
    c.Operation("SetHighlight", &ZoDlgWidget::SetHighlight);
    c.Operation("IsHighlight", &ZoDlgWidget::IsHighlight);
    c.Operation("SetGray", &ZoDlgWidget::SetGray);
    c.Operation("IsGray", &ZoDlgWidget::IsGray);
    c.Operation("SetLowlight", &ZoDlgWidget::SetLowlight);
    c.Operation("IsLowlight", &ZoDlgWidget::IsLowlight);
    c.Operation("GetOriColor", &ZoDlgWidget::GetOriColor);
    c.Operation("CheckBoxCollider", &ZoDlgWidget::CheckBoxCollider);
    c.Operation("EnableDragRotate", &ZoDlgWidget::EnableDragRotate);
    c.Operation("SetRotateMaxAngle", &ZoDlgWidget::SetRotateMaxAngle);
    c.Operation("SetDefaultRotate", &ZoDlgWidget::SetDefaultRotate);
    // The target is either a Transform or a dialog object, so the method's name alone doesn't say
    // which overload is meant. pick names the parameter type, and the same script name is entered
    // once for each. The pinch and move targets below do likewise.
    c.Operation("SetDragRotateTarget", script::pick<engine::Transform*>(&ZoDlgWidget::SetDragRotateTarget));
    c.Operation("SetDragRotateTarget", script::pick<ZoDlgObjectBase*>(&ZoDlgWidget::SetDragRotateTarget));
    c.Operation("SetDragRotateSpeed", &ZoDlgWidget::SetDragRotateSpeed);
    c.Operation("SetOnDragCallback", &ZoDlgWidget::SetOnDragCallback);
    c.Operation("ReleaseOnDragCallback", &ZoDlgWidget::ReleaseOnDragCallback);
    c.Operation("EnablePinchZoom", &ZoDlgWidget::EnablePinchZoom);
    c.Operation("SetPinchZoomTarget", script::pick<engine::Transform*>(&ZoDlgWidget::SetPinchZoomTarget));
    c.Operation("SetPinchZoomTarget", script::pick<ZoDlgObjectBase*>(&ZoDlgWidget::SetPinchZoomTarget));
    c.Operation("SetPinchZoomSpeed", &ZoDlgWidget::SetPinchZoomSpeed);
    c.Operation("SetPinchZoomScale", &ZoDlgWidget::SetPinchZoomScale);
    c.Operation("EnableDragMove", &ZoDlgWidget::EnableDragMove);
    c.Operation("SetDragMoveTarget", script::pick<engine::Transform*>(&ZoDlgWidget::SetDragMoveTarget));
    c.Operation("SetDragMoveTarget", script::pick<ZoDlgObjectBase*>(&ZoDlgWidget::SetDragMoveTarget));
    c.Operation("SetDragMoveSpeed", &ZoDlgWidget::SetDragMoveSpeed);
    c.Operation("SetDragMoveCenter", &ZoDlgWidget::SetDragMoveCenter);
    c.Operation("SetDragMoveSize", &ZoDlgWidget::SetDragMoveSize);
}
// The template argument decides which Describe is taken, the one whose parameter is Members of
// that class, so it must be declared above the constant.
const script::Class<ZoDlgWidget> offeredWidget("ZoDialog.ZoDlgWidget", Describe);

void Describe(script::Members<ZoDlgBasicSprite>& c)
{
    OfferWrapperConstructors(c);
    c.Property("type", &ZoDlgBasicSprite::type, &ZoDlgBasicSprite::type);
    c.Property("fillDirection", &ZoDlgBasicSprite::fillDirection, &ZoDlgBasicSprite::fillDirection);
    c.Property("fillAmount", &ZoDlgBasicSprite::fillAmount, &ZoDlgBasicSprite::fillAmount);
    c.Property("fillAmountXMin", &ZoDlgBasicSprite::fillAmountXMin, &ZoDlgBasicSprite::fillAmountXMin);
    c.Property("fillAmountXMax", &ZoDlgBasicSprite::fillAmountXMax, &ZoDlgBasicSprite::fillAmountXMax);
    c.Property("fillAmountYMin", &ZoDlgBasicSprite::fillAmountYMin, &ZoDlgBasicSprite::fillAmountYMin);
    c.Property("fillAmountYMax", &ZoDlgBasicSprite::fillAmountYMax, &ZoDlgBasicSprite::fillAmountYMax);
    c.Property("curWidth", &ZoDlgBasicSprite::curWidth);
    c.Property("curHeight", &ZoDlgBasicSprite::curHeight);
    // Assigning this also switches the node's TweenLightMoveProcess on or off, if it has one.
    c.Property("effectType", &ZoDlgBasicSprite::effectType, &ZoDlgBasicSprite::effectType);
}
const script::Class<ZoDlgBasicSprite> offeredBasicSprite("ZoDialog.ZoDlgBasicSprite", Describe);

void Describe(script::Members<ZoDlgLabel>& c)
{
    OfferWrapperConstructors(c);
    // The getter returns an optional string, which is empty without a label, while the setter
    // needs a string. A script can therefore read an absent value here.
    c.Property("text", &ZoDlgLabel::text, &ZoDlgLabel::text);
    // These three have setters only, so a script that needs the number again must keep it itself
    // or read the text.
    c.WriteOnly("textFloat", &ZoDlgLabel::textFloat);
    c.WriteOnly("textInt", &ZoDlgLabel::textInt);
    c.WriteOnly("fontSize", &ZoDlgLabel::fontSize);
    c.Property("overflowMethod", &ZoDlgLabel::overflowMethod, &ZoDlgLabel::overflowMethod);
    c.Property("printedSize", &ZoDlgLabel::printedSize);
    c.Property("gradientTop", &ZoDlgLabel::gradientTop, &ZoDlgLabel::gradientTop);
    c.Property("gradientBottom", &ZoDlgLabel::gradientBottom, &ZoDlgLabel::gradientBottom);
    c.Property("effectStyle", &ZoDlgLabel::effectStyle, &ZoDlgLabel::effectStyle);
    c.Property("effectColor", &ZoDlgLabel::effectColor, &ZoDlgLabel::effectColor);
    c.Property("secondEffectStyle", &ZoDlgLabel::secondEffectStyle, &ZoDlgLabel::secondEffectStyle);
    c.Property("secondEffectColor", &ZoDlgLabel::secondEffectColor, &ZoDlgLabel::secondEffectColor);
    c.Property("thirdEffectStyle", &ZoDlgLabel::thirdEffectStyle, &ZoDlgLabel::thirdEffectStyle);
    c.Property("thirdEffectColor", &ZoDlgLabel::thirdEffectColor, &ZoDlgLabel::thirdEffectColor);
    c.Operation("SetTypewriterEffectSpeed", &ZoDlgLabel::SetTypewriterEffectSpeed);
    c.Operation("BeginTypewriterEffect", &ZoDlgLabel::BeginTypewriterEffect);
    c.Operation("FinishTypewriterEffect", &ZoDlgLabel::FinishTypewriterEffect);
    // The wrapper's OnRelease clears this callback, so a script that wraps the label anew has to
    // set it again.
    c.Operation("SetTypewriterFinishCallBack", &ZoDlgLabel::SetTypewriterFinishCallBack);
}
const script::Class<ZoDlgLabel> offeredLabel("ZoDialog.ZoDlgLabel", Describe);

void Describe(script::Members<ZoDlgSprite>& c)
{
    OfferWrapperConstructors(c);
    c.Property("spriteName", &ZoDlgSprite::spriteName, &ZoDlgSprite::spriteName);
    c.Property("atlas", &ZoDlgSprite::atlas, &ZoDlgSprite::atlas);
    c.Property("gradientTop", &ZoDlgSprite::gradientTop, &ZoDlgSprite::gradientTop);
    c.Property("gradientBottom", &ZoDlgSprite::gradientBottom, &ZoDlgSprite::gradientBottom);
    c.Operation("Snap", &ZoDlgSprite::Snap);
    c.Operation("MakeDynamic", &ZoDlgSprite::MakeDynamic);
}
const script::Class<ZoDlgSprite> offeredSprite("ZoDialog.ZoDlgSprite", Describe);

void Describe(script::Members<ZoDlgTexture>& c)
{
    OfferWrapperConstructors(c);
    c.Property("mainTexture", &ZoDlgTexture::mainTexture, &ZoDlgTexture::mainTexture);
    c.Property("material", &ZoDlgTexture::material, &ZoDlgTexture::material);
    c.Property("gradientTop", &ZoDlgTexture::gradientTop, &ZoDlgTexture::gradientTop);
    c.Property("gradientBottom", &ZoDlgTexture::gradientBottom, &ZoDlgTexture::gradientBottom);
    c.Operation("GetUITexture", &ZoDlgTexture::GetUITexture);
    c.Operation("Snap", &ZoDlgTexture::Snap);
    c.Operation("LoadTexture", &ZoDlgTexture::LoadTexture);
    c.Operation("LoadTextureFromStreamingAssets", &ZoDlgTexture::LoadTextureFromStreamingAssets);
    c.Operation("LoadTextureSync", &ZoDlgTexture::LoadTextureSync);
    c.Operation("MakeDynamic", &ZoDlgTexture::MakeDynamic);
    // UITextureAutoRelease calls this too when a node that it was set up for is destroyed, so the
    // method has to bear a call after a script has already made one.
    c.Operation("ReleaseTexture", &ZoDlgTexture::ReleaseTexture);
}
const script::Class<ZoDlgTexture> offeredTexture("ZoDialog.ZoDlgTexture", Describe);

void Describe(script::Members<ZoDlgShaderTexture>& c)
{
    OfferWrapperConstructors(c);
    // These are bound to ZoDlgShaderTexture's members and take nothing from the ZoDlgTexture table
    // above, so a change to one table has to be made in the other as well if both should match.
    c.Property("mainTexture", &ZoDlgShaderTexture::mainTexture, &ZoDlgShaderTexture::mainTexture);
    c.Property("material", &ZoDlgShaderTexture::material, &ZoDlgShaderTexture::material);
    c.Operation("GetUIShaderTexture", &ZoDlgShaderTexture::GetUIShaderTexture);
    c.Operation("SetParamValue", &ZoDlgShaderTexture::SetParamValue);
    c.Operation("SetColorValue", &ZoDlgShaderTexture::SetColorValue);
    c.Operation("LoadTexture", &ZoDlgShaderTexture::LoadTexture);
    c.Operation("LoadTextureSync", &ZoDlgShaderTexture::LoadTextureSync);
    c.Operation("SetTextureValues", &ZoDlgShaderTexture::SetTextureValues);
    c.Operation("ReleaseTexture", &ZoDlgShaderTexture::ReleaseTexture);
    c.Operation("OnCreate", &ZoDlgShaderTexture::OnCreate);
}
const script::Class<ZoDlgShaderTexture> offeredShaderTexture("ZoDialog.ZoDlgShaderTexture", Describe);

void Describe(script::Members<ZoWivelPanel>& c)
{
    OfferWrapperConstructors(c);
    c.Property("depth", &ZoWivelPanel::depth, &ZoWivelPanel::depth);
    c.Property("renderQueue", &ZoWivelPanel::renderQueue, &ZoWivelPanel::renderQueue);
    c.Property("startingRenderQueue", &ZoWivelPanel::startingRenderQueue, &ZoWivelPanel::startingRenderQueue);
}
const script::Class<ZoWivelPanel> offeredWivelPanel("ZoDialog.ZoWivelPanel", Describe);

void Describe(script::Members<ZoDlgEffectNode>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("ResetRenderQueue", &ZoDlgEffectNode::ResetRenderQueue);
}
const script::Class<ZoDlgEffectNode> offeredEffectNode("ZoDialog.ZoDlgEffectNode", Describe);

void Describe(script::Members<ZoDlgPlayTween>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("Play", &ZoDlgPlayTween::Play);
    c.Operation("Reset", &ZoDlgPlayTween::Reset);
    c.Operation("Stop", &ZoDlgPlayTween::Stop);
    c.Property("resetOnPlay", &ZoDlgPlayTween::resetOnPlay, &ZoDlgPlayTween::resetOnPlay);
    c.Operation("SetOnFinishedCallback", &ZoDlgPlayTween::SetOnFinishedCallback);
}
const script::Class<ZoDlgPlayTween> offeredPlayTween("ZoDialog.ZoDlgPlayTween", Describe);

void Describe(script::Members<ZoDlgTextList>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("Clear", &ZoDlgTextList::Clear);
    c.Operation("Add", &ZoDlgTextList::Add);
}
const script::Class<ZoDlgTextList> offeredTextList("ZoDialog.ZoDlgTextList", Describe);

void Describe(script::Members<ZoDlgGlyphane>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("OnCreate", &ZoDlgGlyphane::OnCreate);
    c.Property("text", &ZoDlgGlyphane::text, &ZoDlgGlyphane::text);
}
const script::Class<ZoDlgGlyphane> offeredGlyphane("ZoDialog.ZoDlgGlyphane", Describe);

void Describe(script::Members<ZoDlgAnimator>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("OnCreate", &ZoDlgAnimator::OnCreate);
    // A script gets false even for a clip that will play, so the answer doesn't tell it of a
    // failure. Layers count from 0: Layer1 is 0 and Layer2 is 1, while 2 throws once the
    // controller is in place.
    c.Operation("PlayAnimation", &ZoDlgAnimator::PlayAnimation);
    c.Operation("StopAnimaion", &ZoDlgAnimator::StopAnimaion);
    c.Operation("StopAllAnimation", &ZoDlgAnimator::StopAllAnimation);
    // These are static members, so each pointer leads to one variable shared by all animators. The
    // state names and the controller path are read in OnCreate and count for wrappers created
    // later. CLIP_NAME_PATH, the hashes and the stop parameters are read at each use, so a change
    // to them takes effect with the next call.
    c.Field("STATE_NAME1", &ZoDlgAnimator::STATE_NAME1);
    c.Field("STATE_NAME2", &ZoDlgAnimator::STATE_NAME2);
    // The hashes come from the literals "State1" and "State2", not from the two names above.
    // Assigning STATE_NAME1 changes which clip of the controller is replaced, but not the state
    // that CrossFade goes to.
    c.Field("HASH_STATE_NAME1", &ZoDlgAnimator::HASH_STATE_NAME1);
    c.Field("HASH_STATE_NAME2", &ZoDlgAnimator::HASH_STATE_NAME2);
    c.Field("LAYER1_STOP", &ZoDlgAnimator::LAYER1_STOP);
    c.Field("LAYER2_STOP", &ZoDlgAnimator::LAYER2_STOP);
    c.Field("ANIMATOR_CONTROLLER_PATH", &ZoDlgAnimator::ANIMATOR_CONTROLLER_PATH);
    c.Field("CLIP_NAME_PATH", &ZoDlgAnimator::CLIP_NAME_PATH);
    // The wrapper stands for the node's Animator and not for the node, so the component is looked
    // up here. A null node isn't dereferenced; MakeWrapper then gets a null Animator.
    c.Maker([](ZoDlgObjectBase* parent, engine::Node* node)
            { return MakeWrapper<ZoDlgAnimator>(parent, node ? node->Get<engine::Animator>() : nullptr); });
}
const script::Class<ZoDlgAnimator> offeredAnimator("ZoDialog.ZoDlgAnimator", Describe);

// Only the type and its script name are given. The value names, Layer1 as 0, Layer2 as 1 and
// Layer_num as 2, are entered in zodlganimator.cpp and have to follow the enum when it changes.
const script::Enumeration<ZoDlgAnimator::Enum_Layer> offeredEnumLayer("ZoDialog.ZoDlgAnimator.Enum_Layer");
// A callback has just a name here, with no C++ type to check it against. The class is part of the
// name, which keeps the two LoadTextureDelegate entries apart.
const script::CallbackName offeredTextureLoadTextureDelegate("ZoDialog.ZoDlgTexture.LoadTextureDelegate");
const script::CallbackName offeredShaderTextureLoadTextureDelegate("ZoDialog.ZoDlgShaderTexture.LoadTextureDelegate");
const script::CallbackName offeredShaderTextureLoadMainTextureDelegate(
    "ZoDialog.ZoDlgShaderTexture.LoadMainTextureDelegate");

} // namespace
