/*
 * Runs a debug dialog that switches MSAA, SMAA, bloom and HDR, and turns scene nodes on or off by
 * name. OpenDlgDebug holds the one current dialog in msDlgDebug, and OnRelease empties that again.
 * OnCreate wraps the controls of the setting, and OnInit then gives them their callbacks, so it
 * needs the wrappers to exist. Update asks for each feature's state and shows it in labels and
 * sprites. The flags behind the label texts are written both by the IsEnable methods and by the
 * Enable methods.
 */
#include "devtools/console/dlgdebug.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/core/checked.h"
#include "engine/core/scene.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/post/posteffects.h"
#include "engine/services/text.h"
#include "frame/brascutil.h"
#include "frame/zoengineutil.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/input/zodlginput.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgstellet.h"

using engine::Ref;

namespace
{

const auto debugSettingType = engine::Register<DlgDebugSetting>("DlgDebugSetting").Base<DlgPanelSetting>();
const auto debugClass = WrapperClass<DlgDebug, ZoDlgResourcePanel>("DlgDebug");

// The two modes are also positions in the NAMES table of AntialiasingName: 0 is "none" and 2 is
// "subpixel morphological".
constexpr int NO_ANTIALIASING = 0, SMAA = 2, MEDIUM_QUALITY = 1;

engine::Bloom* MainBloom()
{
    // Null when there is no image effect, so callers test the result before they touch the bloom.
    const ZoImageEffect* const effects = BrascUtil::GetImageEffect();
    return effects ? effects->Bloom() : nullptr;
}

engine::Camera* ImageEffectCamera()
{
    const ZoImageEffect* const effects = BrascUtil::GetImageEffect();
    return effects ? effects->CurCamera() : nullptr;
}

std::string AntialiasingName(int mode)
{
    constexpr const char* NAMES[] = {"none", "fast approximate", "subpixel morphological"};
    // A mode outside the table is shown as its number: 1 gives "fast approximate", while 3 or -1
    // goes through engine::Text.
    return mode >= 0 && mode < std::ssize(NAMES) ? NAMES[mode] : engine::Text(mode);
}

/// Searches each node and all below it before the next one. The list is a copy, since a script that is hooked in may
/// change the original.
engine::Node* FindAmong(std::vector<Ref<engine::Node>> nodes, const std::string& search)
{
    // Goes down through FindRecursive, which calls back here with the children. With roots A and
    // B, where A has a child also named B, a search for "B" finds A's child and not the root.
    for (const Ref<engine::Node>& node : nodes)
    {
        if (node && node->Name() == search)
            return node;
        if (engine::Node* const found = node ? DlgDebug::FindRecursive(*node, search) : nullptr)
            return found;
    }
    return nullptr;
}

} // namespace

DlgDebugSetting::DlgDebugSetting() = default;
DlgDebugSetting::~DlgDebugSetting() = default;

void DlgDebugSetting::Describe(engine::Fields& f)
{
    // The base describes its own fields first. A new control needs an entry here and a wrapper in
    // DlgDebug::OnCreate.
    DlgPanelSetting::Describe(f);
    f("BtnToogleBg", BtnToogleBg);
    f("BgObj", BgObj);
    f("BtnMSAA", BtnMSAA);
    f("BtnBloom", BtnBloom);
    f("BtnHDR", BtnHDR);
    f("BtnSMAA", BtnSMAA);
    f("MSAALabel", MSAALabel);
    f("BloomLabel", BloomLabel);
    f("HDRLabel", HDRLabel);
    f("SMAALabel", SMAALabel);
    f("SpriteMSAA", SpriteMSAA);
    f("SpriteBloom", SpriteBloom);
    f("SpriteHDR", SpriteHDR);
    f("SpriteSMAA", SpriteSMAA);
    f("SceneNodeInput", SceneNodeInput);
    f("BtnToogleSceneNode", BtnToogleSceneNode);
    f("ToogleSceneNodeTipLabel", ToogleSceneNodeTipLabel);
}

// Its life

DlgDebug::DlgDebug() = default;
DlgDebug::~DlgDebug() = default;

void DlgDebug::OpenDlgDebug(bool isOpen)
{
    HOOK_VOID(isOpen);
    // A dialog that is already gone would still count as open here, and the request to open would
    // do nothing.
    if (msDlgDebug && msDlgDebug->IsGone())
        msDlgDebug = nullptr;
    if (isOpen && !msDlgDebug)
        msDlgDebug = CreateFromResource<DlgDebug>("Assets/Resources/RuntimeConsole/DlgDebug");
    else if (!isOpen && msDlgDebug)
    {
        // The static reference is emptied before the dialog closes, so OnRelease finds nothing
        // left to clear. The local one keeps the dialog at hand for both calls.
        const Ref<DlgDebug> dialog = std::exchange(msDlgDebug, nullptr);
        dialog->Hide();
        dialog->Close();
    }
}

void DlgDebug::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnCreate(), this);
    ZoDlgResourcePanel::OnCreate();
    const DlgDebugSetting& setting = *engine::Checked(mSetting());
    BtnToogleBg = MakeWrapper<ZoDlgButton>(this, setting.BtnToogleBg.Get());
    // BgObj is a plain node and not a control, so it is wrapped by ZoDlgStellet::Of.
    BgObj = ZoDlgStellet::Of(this, setting.BgObj);
    BtnMSAA = MakeWrapper<ZoDlgButton>(this, setting.BtnMSAA.Get());
    BtnBloom = MakeWrapper<ZoDlgButton>(this, setting.BtnBloom.Get());
    BtnHDR = MakeWrapper<ZoDlgButton>(this, setting.BtnHDR.Get());
    BtnSMAA = MakeWrapper<ZoDlgButton>(this, setting.BtnSMAA.Get());
    MSAALabel = MakeWrapper<ZoDlgLabel>(this, setting.MSAALabel.Get());
    BloomLabel = MakeWrapper<ZoDlgLabel>(this, setting.BloomLabel.Get());
    HDRLabel = MakeWrapper<ZoDlgLabel>(this, setting.HDRLabel.Get());
    SMAALabel = MakeWrapper<ZoDlgLabel>(this, setting.SMAALabel.Get());
    SpriteMSAA = MakeWrapper<ZoDlgSprite>(this, setting.SpriteMSAA.Get());
    SpriteBloom = MakeWrapper<ZoDlgSprite>(this, setting.SpriteBloom.Get());
    SpriteHDR = MakeWrapper<ZoDlgSprite>(this, setting.SpriteHDR.Get());
    SpriteSMAA = MakeWrapper<ZoDlgSprite>(this, setting.SpriteSMAA.Get());
    SceneNodeInput = MakeWrapper<ZoDlgInput>(this, setting.SceneNodeInput.Get());
    BtnToogleSceneNode = MakeWrapper<ZoDlgButton>(this, setting.BtnToogleSceneNode.Get());
    ToogleSceneNodeTipLabel = MakeWrapper<ZoDlgLabel>(this, setting.ToogleSceneNodeTipLabel.Get());
}

void DlgDebug::OnInit()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnInit(), this);
    ZoDlgResourcePanel::OnInit();
    const Ref<DlgDebug> self = this;
    // Each switch asks for the present state at the time of the click and sets the opposite, so it
    // also follows changes made outside this dialog.
    BtnMSAA->SetOnClickCallback([self] { self->EnableMSAA(!self->IsEnableMSAA()); });
    BtnSMAA->SetOnClickCallback([self] { self->EnableSMAA(!self->IsEnableSMAA()); });
    BtnBloom->SetOnClickCallback([self] { self->EnableBloom(!self->IsEnableBloom()); });
    BtnHDR->SetOnClickCallback([self] { self->EnableHDR(!self->IsEnableHDR()); });
    BtnToogleBg->SetOnClickCallback({BgObj, &ZoDlgStellet::ToggleShow});
    BtnToogleSceneNode->SetOnClickCallback({this, &DlgDebug::ToggleSceneNode});
    // Goes through OpenDlgDebug and not straight to Close, so that msDlgDebug is emptied as well.
    CloseButton->SetOnClickCallback([] { OpenDlgDebug(false); });
    ToogleSceneNodeTipLabel->text("结点状态");
    SceneNodeInput->value("M01_Statue");
}

void DlgDebug::Update()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::Update(), this);
    ZoDlgResourcePanel::Update();
    // The texts use the flags as last asked or set, and only the sprite calls below ask again. A
    // change made elsewhere therefore reaches a sprite one update before its label.
    MSAALabel->text(GetMSAADetail());
    BloomLabel->text(GetBloomDetail());
    HDRLabel->text(GetHDRDetail());
    SMAALabel->text(GetSMAADetail());
    SetBtnSpriteState(*SpriteMSAA, IsEnableMSAA());
    SetBtnSpriteState(*SpriteBloom, IsEnableBloom());
    SetBtnSpriteState(*SpriteHDR, IsEnableHDR());
    SetBtnSpriteState(*SpriteSMAA, IsEnableSMAA());
}

void DlgDebug::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnRelease(), this);
    ZoDlgResourcePanel::OnRelease();
    // Only the current dialog may clear the reference; an older one that is released late must not
    // drop its successor.
    if (msDlgDebug.Get() == this)
        msDlgDebug = nullptr;
}

// The features

bool DlgDebug::IsEnableMSAA()
{
    HOOK(this);
    return mIsMSAAOn = ZoEngineUtil::IsAllowMSAA();
}

bool DlgDebug::IsEnableSMAA()
{
    HOOK(this);
    // Every mode but 0 counts as on. With mode 1 the button looks lit although SMAA is 2, and a
    // click then sets mode 0.
    return mIsSMAAOn = ZoEngineUtil::GetAntialiasingMode() != NO_ANTIALIASING;
}

bool DlgDebug::IsEnableBloom()
{
    HOOK(this);
    const engine::Bloom* const bloom = MainBloom();
    // Without an image effect or a bloom the answer is false, and the remembered flag becomes
    // false too.
    return mIsBloomOn = bloom && bloom->isActive;
}

bool DlgDebug::IsEnableHDR()
{
    HOOK(this);
    const engine::Camera* const camera = ImageEffectCamera();
    return mIsHDROn = camera && camera->isHdr;
}

void DlgDebug::EnableMSAA(bool enable)
{
    HOOK_VOID(this, enable);
    mIsMSAAOn = enable;
    ZoEngineUtil::AllowMSAA(enable);
}

void DlgDebug::EnableSMAA(bool enable)
{
    HOOK_VOID(this, enable);
    mIsSMAAOn = enable;
    // Turning it off sets mode 0 whatever mode was in force, and leaves the quality as it was.
    ZoEngineUtil::SetAntialiasingMode(enable ? SMAA : NO_ANTIALIASING);
    if (enable)
        ZoEngineUtil::SetAntialiasingQuality(MEDIUM_QUALITY);
}

void DlgDebug::EnableBloom(bool enable)
{
    HOOK_VOID(this, enable);
    // The flag is set even if no bloom is found. It then reads true only until IsEnableBloom asks
    // again and stores false.
    mIsBloomOn = enable;
    // The image effect is not tested a second time, because MainBloom returns a bloom only when
    // there is an effect.
    if (engine::Bloom* const bloom = MainBloom()) // with the wish, which the next frame would put back in force
        bloom->isActive = BrascUtil::GetImageEffect()->isBloom = enable;
}

void DlgDebug::EnableHDR(bool enable)
{
    HOOK_VOID(this, enable);
    // Without a camera only the flag changes, and the next IsEnableHDR sets it back to false.
    if (engine::Camera* const camera = ImageEffectCamera())
        camera->isHdr = enable;
    mIsHDROn = enable;
}

std::string DlgDebug::GetMSAADetail() const
{
    HOOK(this);
    return "mIsMSAAOn == " + engine::Text(mIsMSAAOn);
}

std::string DlgDebug::GetSMAADetail() const
{
    HOOK(this);
    // The flag is the remembered one, but the mode is asked now, so the two can differ for a
    // moment after a change from elsewhere.
    return "mIsSMAAOn == " + engine::Text(mIsSMAAOn) + " : " + AntialiasingName(ZoEngineUtil::GetAntialiasingMode());
}

std::string DlgDebug::GetBloomDetail() const
{
    HOOK(this);
    return "mIsBloomOn == " + engine::Text(mIsBloomOn);
}

std::string DlgDebug::GetHDRDetail() const
{
    HOOK(this);
    return "mIsHDROn == " + engine::Text(mIsHDROn);
}

void DlgDebug::SetBtnSpriteState(ZoDlgSprite& sprite, bool on)
{
    HOOK_VOID(sprite, on);
    sprite.color(on ? engine::Color{0, 1, 0, 1} : engine::WHITE);
}

// Nodes by name

void DlgDebug::ToggleSceneNode()
{
    HOOK_VOID(this);
    // An input without a value is treated as an empty name.
    const std::string name = SceneNodeInput->value().value_or("");
    const Ref<Node> node = Find(name);
    if (!node)
        return ToogleSceneNodeTipLabel->text("没有对应的结点 : " + name);
    node->Activate(!node->IsActive());
    // The state is read back after the switch, so the text tells what really came of it. The node
    // is tested again because activating can run other code; a node that is gone by then is
    // reported as switched off.
    ToogleSceneNodeTipLabel->text((node && node->IsActive() ? "已开启 : " : "已关闭 : ") + name);
}

engine::Node* DlgDebug::Find(const std::string& search)
{
    HOOK(search);
    // The first scene with a match ends the search, so a node of the same name in a later scene is
    // not reached.
    for (const engine::Scene* const scene : engine::Scenes::Loaded())
        if (Node* const found = SceneFind(*scene, search))
            return found;
    return FindDontDestroyOnLoadStellet(search);
}

engine::Node* DlgDebug::SceneFind(const engine::Scene& scene, const std::string& search)
{
    HOOK(scene, search);
    return FindAmong(scene.Roots(), search);
}

engine::Node* DlgDebug::FindRecursive(const Node& node, const std::string& search)
{
    HOOK(node, search);
    return FindAmong(node.Children(), search);
}

engine::Node* DlgDebug::FindDontDestroyOnLoadStellet(const std::string& search)
{
    HOOK(search);
    const std::vector<Node*> kept = ZoStelletUtil::GetDontDestroyOnLoadStellets();
    // The braces build a new list of references from the range of plain pointers, as FindAmong
    // takes its nodes by value.
    return FindAmong({kept.begin(), kept.end()}, search);
}
