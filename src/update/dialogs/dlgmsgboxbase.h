#pragma once

#include "ui/dialog/panel/zodlgchild.h"
#include "ui/dialog/settings/dlgchildsetting.h"
#include "update/dialogs/msgboxtypes.h"

class DlgButton;
class ZoDlgButton;
class ZoDlgChangeSpriteAnim;
class ZoDlgLabel;
class ZoDlgSprite;
class ZoWivelPanel;
namespace engine
{
class UILabel;
class UISprite;
} // namespace engine

class DlgMsgBoxBaseSetting : public DlgChildSetting
{
public:
    engine::Ref<engine::UILabel> _title, _text;
    engine::Ref<DlgButton> _btnOK, _btnCancel, _btnOKCenter, _btnYes, _btnNo;
    engine::Ref<engine::UISprite> _sprite, _reflectsprite;

    DlgMsgBoxBaseSetting();
    ~DlgMsgBoxBaseSetting() override;
    void Describe(engine::Fields& f) override;
};

/// A question or an error in a built-in dialog, with a title, a text, one or two buttons, and a moving picture with its
/// reflection. Derived classes say what a button does to the box.
class DlgMsgBoxBase : public ZoDlgChild, public MsgBoxTypes
{
public:
    using Emotion = std::vector<std::string>; // the frames of the picture

    struct MsgBoxPos
    {
        std::int32_t Index = 0;
        engine::vec2 Pos{0, 0};
        bool IsInUse = false;
    };

    DlgMsgBoxBase();
    ~DlgMsgBoxBase() override;

    /// Prepares the box for a message. If the first value is an Emotion, it changes the picture.
    virtual void Init(const std::string& title, const std::string& text, MB_STYLE style, bool btnPosChange,
                      const DelegateMsgBox& msgBoxCallback, const std::any& info1 = {}, const std::any& info2 = {},
                      const std::any& info3 = {});
    /// Sets the style. With `btnPosChange` the buttons change places, each time that it is called.
    virtual void ChangeStyle(MB_STYLE style, bool btnPosChange);
    virtual void ChangeEmotion(const Emotion& emotion);
    virtual void SetPos(const MsgBoxPos& pos);
    /// The depth of the box's panel; -1 when it has none.
    int Depth() const;
    void Depth(int depth);
    DlgMsgBoxBaseSetting* mSetting() const { return Wrapped<DlgMsgBoxBaseSetting>(); }

    virtual void OnClickOK() = 0;
    virtual void OnClickCancel() = 0;
    virtual void OnClickBackground() {}

    void OnCreate() override;
    void OnRelease() override;
    void OnInit() override;

protected:
    /// Calls the callback, which may close the whole dialog.
    void Answer(MB_BUTTON button) const;

private:
    engine::Ref<ZoDlgLabel> _title, _text;
    engine::Ref<ZoDlgButton> _btnOK, _btnCancel, _btnOKCenter, _btnYes, _btnNo;
    engine::Ref<ZoDlgSprite> _sprite, _reflectsprite;
    engine::Ref<ZoDlgChangeSpriteAnim> _anim, _reflectAnim;
    engine::Ref<ZoWivelPanel> _uiPanel;
    DelegateMsgBox _msgBoxCallback;
    std::any _info1, _info2, _info3;
    MsgBoxPos _boxPos;
};
