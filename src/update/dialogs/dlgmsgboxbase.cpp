/*
 * Binds the widgets of a message box and fills them for one message at a time. OnCreate wraps the
 * widgets named by the setting, OnInit ties the buttons to the two virtual click methods, and Init
 * stores the message's callback with up to three values. A derived click method then calls Answer,
 * which gives the button and those values to the callback. The callback is kept until the next
 * Init or OnRelease, so Answer needs an Init before it.
 */
#include "update/dialogs/dlgmsgboxbase.h"

#include "engine/core/fields.h"
#include "ui/anim/wrappers/zodlgframeanimation.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/controls/widgets/zowivelpanel.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto msgBoxBaseSettingType =
    engine::Register<DlgMsgBoxBaseSetting>("DlgMsgBoxBaseSetting").Base<DlgChildSetting>();
const auto msgBoxBaseClass = WrapperClass<DlgMsgBoxBase, ZoDlgChild>("DlgMsgBoxBase");

// Compares only the first frame with the sprite's current name: if the sprite shows "a", the list
// {"a", "b"} changes nothing and the animation isn't reset. An empty list also keeps the picture.
void ShowEmotion(ZoDlgSprite& sprite, ZoDlgChangeSpriteAnim& animation, const DlgMsgBoxBase::Emotion& emotion)
{
    if (emotion.empty() || sprite.spriteName() == emotion.front())
        return;
    sprite.spriteName(emotion.front());
    animation.animSpriteNames(emotion);
    animation.Reset();
}

} // namespace

DlgMsgBoxBaseSetting::DlgMsgBoxBaseSetting() = default;
DlgMsgBoxBaseSetting::~DlgMsgBoxBaseSetting() = default;

void DlgMsgBoxBaseSetting::Describe(engine::Fields& f)
{
    DlgChildSetting::Describe(f);
    f("_title", _title);
    f("_text", _text);
    f("_btnOK", _btnOK);
    f("_btnCancel", _btnCancel);
    f("_btnOKCenter", _btnOKCenter);
    f("_btnYes", _btnYes);
    f("_btnNo", _btnNo);
    f("_sprite", _sprite);
    f("_reflectsprite", _reflectsprite);
}

DlgMsgBoxBase::DlgMsgBoxBase() = default;
DlgMsgBoxBase::~DlgMsgBoxBase() = default;

void DlgMsgBoxBase::OnCreate()
{
    ZoDlgChild::OnCreate();
    const engine::Ref<DlgMsgBoxBaseSetting> setting = mSetting(); // no other makes a box
    _title = MakeWrapper<ZoDlgLabel>(this, setting->_title.Get());
    _text = MakeWrapper<ZoDlgLabel>(this, setting->_text.Get());
    _btnOK = MakeWrapper<ZoDlgButton>(this, setting->_btnOK.Get());
    _btnCancel = MakeWrapper<ZoDlgButton>(this, setting->_btnCancel.Get());
    _btnOKCenter = MakeWrapper<ZoDlgButton>(this, setting->_btnOKCenter.Get());
    _btnYes = MakeWrapper<ZoDlgButton>(this, setting->_btnYes.Get());
    _btnNo = MakeWrapper<ZoDlgButton>(this, setting->_btnNo.Get());
    _sprite = MakeWrapper<ZoDlgSprite>(this, setting->_sprite.Get());
    _reflectsprite = MakeWrapper<ZoDlgSprite>(this, setting->_reflectsprite.Get());
    // The animations take the sprite wrappers, so those must be made first.
    _anim = MakeWrapper<ZoDlgChangeSpriteAnim>(this, _sprite.Get());
    _reflectAnim = MakeWrapper<ZoDlgChangeSpriteAnim>(this, _reflectsprite.Get());
    _uiPanel = MakeWrapper<ZoWivelPanel>(this, GetComponent<engine::UIPanel>());
}

void DlgMsgBoxBase::OnInit()
{
    ZoDlgChild::OnInit();
    // Yes and the centred OK lead to the same method as OK, which isn't told which one was
    // pressed. The call is virtual and so reaches the derived class.
    for (ZoDlgButton* const button : {_btnOK.Get(), _btnYes.Get(), _btnOKCenter.Get()})
        button->SetOnClickCallback({this, &DlgMsgBoxBase::OnClickOK});
    for (ZoDlgButton* const button : {_btnCancel.Get(), _btnNo.Get()})
        button->SetOnClickCallback({this, &DlgMsgBoxBase::OnClickCancel});
}

void DlgMsgBoxBase::OnRelease()
{
    ZoDlgChild::OnRelease();
    Hide();
    _msgBoxCallback = nullptr; // it holds whoever holds the dialog
}

void DlgMsgBoxBase::Init(const std::string& title, const std::string& text, MB_STYLE style, bool btnPosChange,
                         const DelegateMsgBox& msgBoxCallback, const std::any& info1, const std::any& info2,
                         const std::any& info3)
{
    InitDialog();
    _title->text(title);
    _text->text(text);
    _msgBoxCallback = msgBoxCallback;
    _info1 = info1;
    _info2 = info2;
    _info3 = info3;
    ChangeStyle(style, btnPosChange);
    // The pointer form of any_cast gives null for an empty value or another type instead of
    // throwing. The empty Emotion then leaves the picture as it is.
    const auto* const emotion = std::any_cast<Emotion>(&_info1);
    ChangeEmotion(emotion ? *emotion : Emotion());
}

void DlgMsgBoxBase::ChangeStyle(MB_STYLE style, bool btnPosChange)
{
    // OK_CANCEL shows the pair, OK only the centred button, and any other style no button at all.
    _btnOK->Show(style == MB_STYLE::OK_CANCEL);
    _btnCancel->Show(style == MB_STYLE::OK_CANCEL);
    _btnOKCenter->Show(style == MB_STYLE::OK);
    _btnYes->Hide();
    _btnNo->Hide();
    if (!btnPosChange)
        return;
    // This is a swap, not a fixed order: two calls with btnPosChange put the buttons back where
    // they began.
    ZoUITools::ExchangePosition(_btnCancel, _btnOK);
    ZoUITools::ExchangePosition(_btnNo, _btnYes);
}

void DlgMsgBoxBase::ChangeEmotion(const Emotion& emotion)
{
    ShowEmotion(*_sprite, *_anim, emotion);
    ShowEmotion(*_reflectsprite, *_reflectAnim, emotion);
}

void DlgMsgBoxBase::SetPos(const MsgBoxPos& pos)
{
    _boxPos = pos;
    // Only Pos moves the box; Index and IsInUse are just stored with it.
    localPosition({pos.Pos, 0});
}

int DlgMsgBoxBase::Depth() const
{
    return _uiPanel->IsNull() ? -1 : _uiPanel->depth();
}

void DlgMsgBoxBase::Depth(int depth)
{
    _uiPanel->depth(depth);
}

void DlgMsgBoxBase::Answer(MB_BUTTON button) const
{
    // The callback gets copies, since it may call Init on this box and overwrite the stored values
    // while it still reads its arguments.
    _msgBoxCallback(button, std::any(_info1), std::any(_info2), std::any(_info3));
}
