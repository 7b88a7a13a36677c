#pragma once

#include "engine/core/color32.h"
#include "engine/widgets/tween/easing.h"
#include "resources/loadtypes.h"

#include <optional>

class AssetHold;
class DlgButton;
class ZoDlgObjectBase;
class ZoImageEffect;
enum class CameraShakeType;

namespace engine
{
class Camera;
class Node;
class Steps;
class Texture2D;
class UIPlayTween;
class UIRect;
class UISprite;
class UITexture;
} // namespace engine

/// What all of the user interface shares. Each group of members has its file in `tools/`. A node or widget that is
/// missing is no error: nothing happens, and the answer is none.
class ZoUITools
{
public:
    using Node = engine::Node;
    using vec2 = engine::vec2;
    using vec3 = engine::vec3;

    enum class SpriteSetType
    {
        None,
        Always,
        ResizeIfAtlasChanged
    };

    static constexpr int DYNAMIC_SPRITE_MAX_FRAME_NUM = 20;
    static constexpr char PATH_SELF_MARK[] = "#PATH_SELF";
    static constexpr char SCREEN_SHOT_SHARE_NAME[] = "ScreenShotShare.jpg";
    static constexpr char TEXTURES_PATH[] = "Assets&Resources&Interface&Atlas&Textures";
    /// The pictures that atlases are made of; never loaded.
    static constexpr char ATLAS_SOURCE_PATH[] = "Assets&Resources&Interface&AtlasSource";

    /// While there is a list and the switch is off, only listed textures load from TEXTURES_PATH.
    static inline bool IsLoadUITexture = false;
    static inline std::optional<std::vector<std::string>> ConstTextures;

    // Loading
    /// At once, with all that its UIResConfig names. ReleaseUIAssets gives back one that came from a bundle.
    static engine::Ref<Node> GetPanelPrefab(const std::string& resPath, bool fromBundle);
    static engine::Ref<Node> GetPrefab(const std::string& resPath, bool isPanel = false);
    /// The same for an owner that leaves the reference to a hold.
    static engine::Ref<Node> GetPanelPrefab(AssetHold& hold, const std::string& resPath, bool fromBundle);
    static engine::Ref<Node> GetPrefab(AssetHold& hold, const std::string& resPath);
    static void ReleaseUIAssets(const std::string& resPath);
    static bool CanLoadAsset(const std::string& resPath);
    /// Through the resource manager, on a later frame.
    static bool GetAsset(const std::string& resPath, const AssetCallback& callback);
    /// A refused path is answered at once with none. Before there is a resource manager the built-in resources answer,
    /// at once too.
    static bool GetUIAsset(const std::string& resPath, const AssetCallback& callback);
    /// The same for an owner that leaves the reference to a hold.
    static bool GetUIAsset(AssetHold& hold, const std::string& resPath, const AssetCallback& callback);
    static bool HasUIAsset(const std::string& resPath);
    static bool IsFullPath(const std::string& path);
    static void ClearCache();
    /// The components below an inactive node are created now, and it stays as it was.
    static void MakeSureStelletAwake(Node* node);

    // Sprites and textures
    static void SnapSprite(engine::UISprite* sprite, bool keepScale);
    static void SnapTexure(engine::UITexture* texture);
    /// A sprite of the common atlas.
    static void SetSpriteName(engine::UISprite* sprite, const std::string& spriteName, SpriteSetType resizeType);
    /// From a file of this machine.
    static engine::Ref<engine::Texture2D> GetPictureByURL(const std::string& url);
    /// A picture is fetched once in a run. After a failure the widget shows none.
    static engine::Steps LoadTextureFromUrl(std::string url, engine::Ref<engine::UITexture> texture);

    // Frames by number: "icon_3" plays with icon_4 and so on, "fx_1.png" with fx_2.png.
    static void MakeDynamicSprite(engine::UISprite* sprite, float ainmDeltaTime);
    static bool GetAnimSpriteInfo(const std::string& spriteName, int& animIndex, std::string& spriteNamePre);
    static bool MakeDynamicTexture(engine::UITexture* texture, const std::string& texturePath, float ainmDeltaTime);
    static bool GetAnimTextureInfo(const std::string& texturePath, int& animIndex, std::string& pathFormat);

    // The screen, in pixels. "Ori" is the device's own size, whatever the game draws at.
    static void InitScreenWidthAndHeight();
    static int GetScreenOriHeight();
    static int GetScreenOriWidth();
    static float GetScreenRate();
    static float GetScreenOrAspectRatio(int width, int height);
    /// The diagonal in inches; -1 when unknown.
    static float GetScreenSize();
    static float GetScreenStandardWidthRadio();
    static float GetScreenStandardHeightRadio();
    static int GetScreenSafeWidth();
    static int GetScreenSafeHeight();
    /// For when the screen has another size.
    static void ResetScreenSafeWidthHeight();
    static int GetWidgetWidthOnFullScreen();
    /// Through the 2D UI camera, at its depth 0.
    static vec3 ScreenToWorldPoint(const vec2& screenPos);
    static vec2 WorldToScreenPoint(const vec3& worldPos);
    /// Its edges are outside.
    static bool IsScreenPosOnUIRect(const vec2& screenPos, engine::UIRect* uiRect);
    /// Of the last finger that was lifted in this frame.
    static vec2 GetTouchScreenPosition();

    // The root of the UI and its cameras
    static engine::Camera* GetUICamera();
    /// The one that draws models into textures.
    static engine::Camera* Get3DTextureCamera();
    static vec3 Get3DTextureCameraInitLocalPos();
    static void Reset3DTextureCamera();
    /// Added on first use.
    static ZoImageEffect* GetUICameraImageEffect();
    static void RemoveUICameraImageEffect();
    static ZoImageEffect* Add3DTextureCameraImageEffect();
    /// None until it was added.
    static ZoImageEffect* Get3DTextureCameraImageEffect();
    static void Remove3DTextureCameraImageEffect();
    static void EnableRoot(bool isEnable);
    static void Shake2DCam(std::uint32_t time, std::uint32_t period, CameraShakeType mode, float amplitude,
                           float weakvalue, bool loop, bool bshake);
    static void StopCamShake();
    static void MarkUIRenderByMainCamera(Node* ui, bool isRenderByMainCamera);

    // Texts. A symbol is markup in brackets, such as [b] or [ff8000].
    static std::vector<std::string> GetSymbols(const std::string& text);
    /// All symbols joined: what carries a text's styles over into the next piece.
    static std::string GetInheritSimbol(const std::string& text);
    static std::string StripSymbols(const std::string& text);
    static std::string RemoveNewLine(const std::string& str);
    static std::string GetColorString(const engine::Color32& col);
    /// "rrggbbaa" or "rrggbb", after a '[' or not; anything else is opaque white.
    static engine::Color32 CovertStringToColor32(const std::string& clr);
    static engine::Color CovertStringToColor(const std::string& clr);
    /// "##A:one^DEFAULT:two" is "one" for the id "A:". The first choice for a text stays, whatever id is asked later.
    static std::string GetTextByPlatfrom(const std::string& src, const std::string& gameIDName = "");
    static int GetUrlNumInString(const std::string& text);
    /// The target of the last link.
    static std::optional<std::string> GetUrl(const std::string& text);
    /// The whole link that the text starts with.
    static std::string GetStartUrl(const std::string& text);
    static std::string RemoveLastSpaceNearBySymbol(const std::string& text);
    static bool IsSpace(int ch);
    /// Does nothing.
    static void CopyText(const std::string& text);

    // Tween groups: the tweeners of one number on a node and below it
    static bool PlayTween(Node* parent, int groupId, bool playForward, const engine::Callback<void()>& callback,
                          bool continueIfPlaying = false, bool useCache = false);
    static void StopTween(Node* parent, int groupId);
    static void ResetTween(Node* parent, int groupId, bool isBegin, bool isForceReset);
    static void StopAllTween(Node* parent, bool invodeCallback);

    static void SetBtnsOnClickCallback(const std::vector<DlgButton*>& buttons,
                                       const engine::Callback<void()>& callback);

    // Flights
    /// Ten points of a curve, without its start.
    static std::vector<vec3> RandomPoints(const vec3& fromPoint, const vec3& toPoint);
    static void MoveOnRandomBezier(Node* obj, const vec3& fromPos, const vec3& toPos, const vec3& control1,
                                   const vec3& control2, float flyTime, float delayTime, engine::EaseType tweenType);
    static void StopRandomBezier(Node* obj, bool includeChildren);

    // Nodes
    /// The names from the top down, with backslashes in between. The cache keeps a node's first one.
    static std::string GetHierarchy(Node* node, bool useCache);
    static std::string GetStelletPath(Node* node, Node* root, bool isAbsolute);
    static Node* FindStelletByChildPath(Node* node, const std::string& path);
    static void ExchangePosition(ZoDlgObjectBase* a, ZoDlgObjectBase* b);
    static void ClearAllLabel(Node* ui);
    static bool IsInPrefabMode();
    static bool IsGamePlaying();

    // The log
    static void LogException(const std::string& msg);
    static void LogError(const std::string& msg);
    static void LogWarning(const std::string& msg);

    // Screenshots
    static std::string ScreenShotPath();
    /// Draws the cameras once more, off the screen. A side of 0 is the screen's.
    static engine::Ref<engine::Texture2D> GetScreenShotByCaptureScreen(bool useUICamera, bool useMainCamera,
                                                                       engine::Camera* otherCamera, int width,
                                                                       int height);
    /// World and UI as PNG.
    static std::optional<std::vector<std::uint8_t>> ScreenShotBytes(const std::string& filename);
    /// A part of what has been drawn.
    static engine::Ref<engine::Texture2D> CaptureScreenshot2(engine::Rect rect);
    /// The whole screen into a file of ScreenShotPath, at the end of the frame.
    static void CaptureScreen(const engine::Rect& rect);
    /// As JPEG.
    static void SaveTexture2D(const engine::Texture2D& texture, const std::string& path);

    // For developers and authors
    static void ShowUIDebug(bool isShow);
    static void ShowUIDebug();
    /// Lists the textures that show by number, and switches the one of that number on or off.
    static std::string GetUITextureHierarchy(int toggleIndex);
    /// Takes from a layout what must not be stored with it. True when something changed, here and below.
    static bool RemoveAttachRes(Node* obj);
    static bool ModifyWidgetPosition(Node* obj);
    /// Only tells whether a component is missing.
    static bool RemoveMissingComponent(Node* node);

private:
    static engine::UIPlayTween* GetUIPlayTween(Node* parent, int groupId, bool playForward, bool continueIfPlaying);
    static bool IsInUpdateFolder(Node* obj);
};
