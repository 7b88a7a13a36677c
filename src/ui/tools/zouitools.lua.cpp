#include "ui/tools/zouitools.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/sprites/uitexture.h"
#include "script/class.h"
#include "script/routines.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/object/zodlgobjectbase.h"

namespace
{

using UIToolsMembers = script::Members<ZoUITools>;

void DescribeUILoading(UIToolsMembers& c)
{
    c.Constant("TEXTURES_PATH", std::string(ZoUITools::TEXTURES_PATH));
    c.Constant("ATLAS_SOURCE_PATH", std::string(ZoUITools::ATLAS_SOURCE_PATH));
    c.Field("IsLoadUITexture", &ZoUITools::IsLoadUITexture);
    c.Field("ConstTextures", &ZoUITools::ConstTextures);
    c.Operation("GetPanelPrefab", script::pick<const std::string&, bool>(&ZoUITools::GetPanelPrefab));
    c.Operation("GetPrefab", script::pick<const std::string&, bool>(&ZoUITools::GetPrefab), script::Default(false));
    c.Operation("ReleaseUIAssets", &ZoUITools::ReleaseUIAssets);
    c.Operation("GetAsset", &ZoUITools::GetAsset);
    c.Operation("GetUIAsset", script::pick<const std::string&, const AssetCallback&>(&ZoUITools::GetUIAsset));
    c.Operation("HasUIAsset", &ZoUITools::HasUIAsset);
    c.Operation("IsFullPath", &ZoUITools::IsFullPath);
    c.Operation("MakeSureStelletAwake", &ZoUITools::MakeSureStelletAwake);

    c.Operation("SetBtnsOnClickCallback", &ZoUITools::SetBtnsOnClickCallback);
    c.Operation("SnapSprite", &ZoUITools::SnapSprite);
    c.Operation("SnapTexure", &ZoUITools::SnapTexure);
    c.Operation("SetSpriteName", &ZoUITools::SetSpriteName);
    c.Operation("GetPictureByURL", &ZoUITools::GetPictureByURL);
    c.Operation("LoadTextureFromUrl", // for ZoEngineUtil.StartThrowingCoroutine
                [](const std::string& url, engine::UITexture* texture)
                { return engine::Make<script::HeldSteps>(ZoUITools::LoadTextureFromUrl(url, texture)); });

    c.Constant("DYNAMIC_SPRITE_MAX_FRAME_NUM", ZoUITools::DYNAMIC_SPRITE_MAX_FRAME_NUM);
    c.Operation("MakeDynamicSprite", &ZoUITools::MakeDynamicSprite);
    c.Operation("GetAnimSpriteInfo", &ZoUITools::GetAnimSpriteInfo, script::Out<2, 3>());
    c.Operation("MakeDynamicTexture", &ZoUITools::MakeDynamicTexture);
    c.Operation("GetAnimTextureInfo", &ZoUITools::GetAnimTextureInfo, script::Out<2, 3>());
}

void DescribeUIScreen(UIToolsMembers& c)
{
    c.Operation("InitScreenWidthAndHeight", &ZoUITools::InitScreenWidthAndHeight);
    c.Operation("GetScreenOriHeight", &ZoUITools::GetScreenOriHeight);
    c.Operation("GetScreenOriWidth", &ZoUITools::GetScreenOriWidth);
    c.Operation("GetScreenRate", &ZoUITools::GetScreenRate);
    c.Operation("GetScreenOrAspectRatio", &ZoUITools::GetScreenOrAspectRatio);
    c.Operation("GetScreenSize", &ZoUITools::GetScreenSize);
    c.Operation("GetScreenStandardWidthRadio", &ZoUITools::GetScreenStandardWidthRadio);
    c.Operation("GetScreenStandardHeightRadio", &ZoUITools::GetScreenStandardHeightRadio);
    c.Operation("GetScreenSafeWidth", &ZoUITools::GetScreenSafeWidth);
    c.Operation("GetScreenSafeHeight", &ZoUITools::GetScreenSafeHeight);
    c.Operation("ResetScreenSafeWidthHeight", &ZoUITools::ResetScreenSafeWidthHeight);
    c.Operation("GetWidgetWidthOnFullScreen", &ZoUITools::GetWidgetWidthOnFullScreen);
    c.Operation("ScreenToWorldPoint", &ZoUITools::ScreenToWorldPoint);
    c.Operation("WorldToScreenPoint", &ZoUITools::WorldToScreenPoint);
    c.Operation("IsScreenPosOnUIRect", &ZoUITools::IsScreenPosOnUIRect);
    c.Operation("GetTouchScreenPosition", &ZoUITools::GetTouchScreenPosition);

    c.Operation("GetUICamera", &ZoUITools::GetUICamera);
    c.Operation("Get3DTextureCamera", &ZoUITools::Get3DTextureCamera);
    c.Operation("Get3DTextureCameraInitLocalPos", &ZoUITools::Get3DTextureCameraInitLocalPos);
    c.Operation("Reset3DTextureCamera", &ZoUITools::Reset3DTextureCamera);
    c.Operation("GetUICameraImageEffect", &ZoUITools::GetUICameraImageEffect);
    c.Operation("RemoveUICameraImageEffect", &ZoUITools::RemoveUICameraImageEffect);
    c.Operation("Add3DTextureCameraImageEffect", &ZoUITools::Add3DTextureCameraImageEffect);
    c.Operation("Get3DTextureCameraImageEffect", &ZoUITools::Get3DTextureCameraImageEffect);
    c.Operation("Remove3DTextureCameraImageEffect", &ZoUITools::Remove3DTextureCameraImageEffect);
    c.Operation("EnableRoot", &ZoUITools::EnableRoot);
    c.Operation("Shake2DCam", &ZoUITools::Shake2DCam);
    c.Operation("StopCamShake", &ZoUITools::StopCamShake);
    c.Operation("MarkUIRenderByMainCamera", &ZoUITools::MarkUIRenderByMainCamera);

    c.Constant("SCREEN_SHOT_SHARE_NAME", std::string(ZoUITools::SCREEN_SHOT_SHARE_NAME));
    c.Operation("GetScreenShotByCaptureScreen", &ZoUITools::GetScreenShotByCaptureScreen);
    c.Operation("ScreenShotBytes", &ZoUITools::ScreenShotBytes);
    c.Operation("CaptureScreenshot2", &ZoUITools::CaptureScreenshot2);
    c.Operation("CaptureScreen", &ZoUITools::CaptureScreen);
    c.Operation("SaveTexture2D", &ZoUITools::SaveTexture2D);
}

void DescribeUITexts(UIToolsMembers& c)
{
    c.Operation("GetSymbols", &ZoUITools::GetSymbols);
    c.Operation("GetInheritSimbol", &ZoUITools::GetInheritSimbol);
    c.Operation("StripSymbols", &ZoUITools::StripSymbols);
    c.Operation("RemoveNewLine", &ZoUITools::RemoveNewLine);
    c.Operation("GetColorString", &ZoUITools::GetColorString);
    c.Operation("CovertStringToColor32", &ZoUITools::CovertStringToColor32);
    c.Operation("CovertStringToColor", &ZoUITools::CovertStringToColor);
    c.Operation("GetTextByPlatfrom", &ZoUITools::GetTextByPlatfrom, script::Default(std::string()));
    c.Operation("GetUrlNumInString", &ZoUITools::GetUrlNumInString);
    c.Operation("GetUrl", &ZoUITools::GetUrl);
    c.Operation("GetStartUrl", &ZoUITools::GetStartUrl);
    c.Operation("RemoveLastSpaceNearBySymbol", &ZoUITools::RemoveLastSpaceNearBySymbol);
    c.Operation("IsSpace", &ZoUITools::IsSpace);
    c.Operation("CopyText", &ZoUITools::CopyText);

    c.Operation("LogException", &ZoUITools::LogException);
    c.Operation("LogError", &ZoUITools::LogError);
    c.Operation("LogWarning", &ZoUITools::LogWarning);
}

void DescribeUINodes(UIToolsMembers& c)
{
    c.Operation("PlayTween", &ZoUITools::PlayTween, script::Default(false, false));
    c.Operation("StopTween", &ZoUITools::StopTween);
    c.Operation("ResetTween", &ZoUITools::ResetTween);
    c.Operation("StopAllTween", &ZoUITools::StopAllTween);
    c.Operation("RandomPoints", &ZoUITools::RandomPoints);
    c.Operation("MoveOnRandomBezier", &ZoUITools::MoveOnRandomBezier);
    c.Operation("StopRandomBezier", &ZoUITools::StopRandomBezier);

    c.Constant("PATH_SELF_MARK", std::string(ZoUITools::PATH_SELF_MARK));
    c.Operation("GetHierarchy", &ZoUITools::GetHierarchy);
    c.Operation("GetStelletPath", &ZoUITools::GetStelletPath);
    c.Operation("FindStelletByChildPath", &ZoUITools::FindStelletByChildPath);
    c.Operation("ExchangePosition", &ZoUITools::ExchangePosition);
    c.Operation("ClearAllLabel", &ZoUITools::ClearAllLabel);

    c.Operation("ShowUIDebug", script::pick<bool>(&ZoUITools::ShowUIDebug));
    c.Operation("ShowUIDebug", script::pick<>(&ZoUITools::ShowUIDebug));
    c.Operation("GetUITextureHierarchy", &ZoUITools::GetUITextureHierarchy);
    c.Operation("RemoveAttachRes", &ZoUITools::RemoveAttachRes);
    c.Operation("ModifyWidgetPosition", &ZoUITools::ModifyWidgetPosition);
    c.Operation("RemoveMissingComponent", &ZoUITools::RemoveMissingComponent);
}

void DescribeUITools(UIToolsMembers& c)
{
    DescribeUILoading(c);
    DescribeUIScreen(c);
    DescribeUITexts(c);
    DescribeUINodes(c);
}
const script::Class<ZoUITools> offeredUITools("ZoDialog.ZoUITools", DescribeUITools);

const bool spriteSetTypesAreNamed =
    engine::Enumeration::Enter<ZoUITools::SpriteSetType>({{"None", 0}, {"Always", 1}, {"ResizeIfAtlasChanged", 2}});
const script::Enumeration<ZoUITools::SpriteSetType> offeredSpriteSetTypes("ZoDialog.ZoUITools.SpriteSetType");

} // namespace
