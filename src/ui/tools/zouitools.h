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
/// missing is no error: nothing happens, and the answer is null or empty.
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
    /// Where the pictures are that atlases are made of; nothing is loaded from there.
    static constexpr char ATLAS_SOURCE_PATH[] = "Assets&Resources&Interface&AtlasSource";

    /// Lets every texture in TEXTURES_PATH load. While this is off and ConstTextures is set, only the listed ones do.
    static inline bool IsLoadUITexture = false;
    /// The textures in TEXTURES_PATH that load while IsLoadUITexture is off; without a list all of them do.
    static inline std::optional<std::vector<std::string>> ConstTextures;

    // Loading
    /// Loads a layout at once, with all that its UIResConfig names. ReleaseUIAssets gives back one that came from a
    /// bundle.
    static engine::Ref<Node> GetPanelPrefab(const std::string& resPath, bool fromBundle);
    /// Loads a layout at once: from its bundle, or from the built-in resources before there is a resource manager.
    /// `isPanel` means nothing.
    static engine::Ref<Node> GetPrefab(const std::string& resPath, bool isPanel = false);
    // The same for an owner that leaves the reference to a hold.
    static engine::Ref<Node> GetPanelPrefab(AssetHold& hold, const std::string& resPath, bool fromBundle);
    static engine::Ref<Node> GetPrefab(AssetHold& hold, const std::string& resPath);

    /// Gives back a layout that came from a bundle.
    static void ReleaseUIAssets(const std::string& resPath);
    static bool CanLoadAsset(const std::string& resPath);
    /// Asks the resource manager for an asset, which comes in a later frame.
    static bool GetAsset(const std::string& resPath, const AssetCallback& callback);
    /// Asks for an asset of the UI. A refused path is answered at once with null. Before there is a resource manager
    /// the built-in resources answer, at once too.
    static bool GetUIAsset(const std::string& resPath, const AssetCallback& callback);
    /// Like the other GetUIAsset, for an owner that leaves the reference to a hold.
    static bool GetUIAsset(AssetHold& hold, const std::string& resPath, const AssetCallback& callback);
    /// Whether the content has an asset that the UI may load.
    static bool HasUIAsset(const std::string& resPath);
    /// Whether a path has an extension.
    static bool IsFullPath(const std::string& path);
    static void ClearCache();
    /// Creates the components below an inactive node, which else stays as it was.
    static void MakeSureStelletAwake(Node* node);

    // Sprites and textures
    /// Gives a sprite the size of its picture.
    static void SnapSprite(engine::UISprite* sprite, bool keepScale);
    /// Gives a texture widget the size of its picture.
    static void SnapTexure(engine::UITexture* texture);
    /// Shows a picture of the common atlas in a sprite.
    static void SetSpriteName(engine::UISprite* sprite, const std::string& spriteName, SpriteSetType resizeType);
    /// Reads a picture from a file on this device; null when that fails.
    static engine::Ref<engine::Texture2D> GetPictureByURL(const std::string& url);
    /// The steps that fetch a picture from the web and show it in a widget, for ZoEngineUtil.StartThrowingCoroutine.
    /// Each picture is fetched once in a run. After a failure the widget shows none.
    static engine::Steps LoadTextureFromUrl(std::string url, engine::Ref<engine::UITexture> texture);
    /// The picture that a widget awaits from the web is not shown. One that was asked for in this frame can be left, as
    /// scripts may ask for it before its stand-in.
    static void ForgetTextureFromUrl(const engine::UITexture* texture, bool alsoNew = true);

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
    /// The screen's diagonal in inches; -1 when unknown.
    static float GetScreenSize();
    static float GetScreenStandardWidthRadio();
    static float GetScreenStandardHeightRadio();
    static int GetScreenSafeWidth();
    static int GetScreenSafeHeight();
    /// To be called when the screen has got another size.
    static void ResetScreenSafeWidthHeight();
    static int GetWidgetWidthOnFullScreen();
    /// The point in the world that the 2D UI camera shows at a point of the screen, at its depth 0.
    static vec3 ScreenToWorldPoint(const vec2& screenPos);
    static vec2 WorldToScreenPoint(const vec3& worldPos);
    /// Whether a point of the screen lies on a rectangle of the UI. The edges are outside.
    static bool IsScreenPosOnUIRect(const vec2& screenPos, engine::UIRect* uiRect);
    /// Where the last finger was that was lifted in this frame.
    static vec2 GetTouchScreenPosition();

    // The root of the UI and its cameras
    static engine::Camera* GetUICamera();
    /// The camera that draws models into textures.
    static engine::Camera* Get3DTextureCamera();
    static vec3 Get3DTextureCameraInitLocalPos();
    static void Reset3DTextureCamera();
    /// The image effect of the 2D UI camera, which the first call adds. It shows nothing: the dialogs come after all
    /// effects.
    static ZoImageEffect* GetUICameraImageEffect();
    static void RemoveUICameraImageEffect();
    static ZoImageEffect* Add3DTextureCameraImageEffect();
    /// The image effect of the texture camera; null until it was added.
    static ZoImageEffect* Get3DTextureCameraImageEffect();
    static void Remove3DTextureCameraImageEffect();
    /// Shows or hides the whole UI.
    static void EnableRoot(bool isEnable);
    /// Shakes the UI. `time` is how long, and `period` how long between two swings, in milliseconds; the first swing
    /// goes `amplitude` far in units of a layout, and each one is `weakvalue` shorter. With `bshake` false it only ends
    /// the shake.
    static void Shake2DCam(std::uint32_t time, std::uint32_t period, CameraShakeType mode, float amplitude,
                           float weakvalue, bool loop, bool bshake);
    static void StopCamShake();
    /// Says that the main camera draws the panels on a node and below it, which are then sorted apart.
    static void MarkUIRenderByMainCamera(Node* ui, bool isRenderByMainCamera);

    // Texts. A symbol is markup in brackets, such as [b] or [ff8000].
    static std::vector<std::string> GetSymbols(const std::string& text);
    /// All symbols of a text joined: what carries its styles over into the next piece.
    static std::string GetInheritSimbol(const std::string& text);
    static std::string StripSymbols(const std::string& text);
    static std::string RemoveNewLine(const std::string& str);
    static std::string GetColorString(const engine::Color32& col);
    /// The color that "rrggbbaa" or "rrggbb" names, after a '[' or not; anything else is opaque white.
    static engine::Color32 CovertStringToColor32(const std::string& clr);
    static engine::Color CovertStringToColor(const std::string& clr);
    /// The variant of a text for a game's id: "##A:one^DEFAULT:two" gives "one" for the id "A:". The first choice for a
    /// text stays, whatever id is asked later.
    static std::string GetTextByPlatfrom(const std::string& src, const std::string& gameIDName = "");
    static int GetUrlNumInString(const std::string& text);
    /// The address of the last link in a text; nil without a link.
    static std::optional<std::string> GetUrl(const std::string& text);
    /// The whole link that the text starts with; empty without one.
    static std::string GetStartUrl(const std::string& text);
    static std::string RemoveLastSpaceNearBySymbol(const std::string& text);
    static bool IsSpace(int ch);
    /// Does nothing.
    static void CopyText(const std::string& text);

    // Tween groups: the tweeners of one number on a node and below it.
    static bool PlayTween(Node* parent, int groupId, bool playForward, const engine::Callback<void()>& callback,
                          bool continueIfPlaying = false, bool useCache = false);
    static void StopTween(Node* parent, int groupId);
    static void ResetTween(Node* parent, int groupId, bool isBegin, bool isForceReset);
    static void StopAllTween(Node* parent, bool invodeCallback);

    /// Gives each of these buttons, which are DlgButtons, the same callback.
    static void SetBtnsOnClickCallback(const std::vector<DlgButton*>& buttons,
                                       const engine::Callback<void()>& callback);

    // Flights
    /// Ten points of a random curve between two points, without its start.
    static std::vector<vec3> RandomPoints(const vec3& fromPoint, const vec3& toPoint);
    /// Moves a node from where it stands to a point of the world, on a curve that `fromPos` and the two control points
    /// bend. Times are seconds of game time.
    static void MoveOnRandomBezier(Node* obj, const vec3& fromPos, const vec3& toPos, const vec3& control1,
                                   const vec3& control2, float flyTime, float delayTime, engine::EaseType tweenType);
    static void StopRandomBezier(Node* obj, bool includeChildren);

    // Nodes
    /// A node's path: the names from the top down, with backslashes in between. The cache keeps the first path that it
    /// was asked for.
    static std::string GetHierarchy(Node* node, bool useCache);
    /// A node's path, with slashes: below `root`, where the root itself is "#PATH_SELF", or from the top with
    /// `isAbsolute`.
    static std::string GetStelletPath(Node* node, Node* root, bool isAbsolute);
    /// The node at a path that GetStelletPath has given; null when there is none.
    static Node* FindStelletByChildPath(Node* node, const std::string& path);
    static void ExchangePosition(ZoDlgObjectBase* a, ZoDlgObjectBase* b);
    /// Empties the labels on a node and below it.
    static void ClearAllLabel(Node* ui);
    static bool IsInPrefabMode();
    static bool IsGamePlaying();

    // The log
    static void LogException(const std::string& msg);
    static void LogError(const std::string& msg);
    static void LogWarning(const std::string& msg);

    // Screenshots
    static std::string ScreenShotPath();
    /// Takes a picture: draws the cameras once more, off the screen. A width or height of 0 stands for the screen's.
    static engine::Ref<engine::Texture2D> GetScreenShotByCaptureScreen(bool useUICamera, bool useMainCamera,
                                                                       engine::Camera* otherCamera, int width,
                                                                       int height);
    /// A picture of world and UI in PNG format. The file name means nothing.
    static std::optional<std::vector<std::uint8_t>> ScreenShotBytes(const std::string& filename);
    /// A picture of a part of what has been drawn.
    static engine::Ref<engine::Texture2D> CaptureScreenshot2(engine::Rect rect);
    /// Writes the whole screen into a file of ScreenShotPath, at the end of the frame. The rectangle means nothing.
    static void CaptureScreen(const engine::Rect& rect);
    /// Writes a texture into a JPEG file.
    static void SaveTexture2D(const engine::Texture2D& texture, const std::string& path);

    // For developers and authors
    /// Only sets a flag for a display that the toolkit doesn't have.
    static void ShowUIDebug(bool isShow);
    static void ShowUIDebug();
    /// Lists the textures that show by number, and switches the one of that number on or off.
    static std::string GetUITextureHierarchy(int toggleIndex);
    /// Takes from a layout what must not be stored with it; true when something changed.
    static bool RemoveAttachRes(Node* obj);
    /// Moves the widgets of a layout to whole coordinates; true when something changed.
    static bool ModifyWidgetPosition(Node* obj);
    /// Whether a component is missing on the node or below it. Nothing is removed.
    static bool RemoveMissingComponent(Node* node);

private:
    static engine::UIPlayTween* GetUIPlayTween(Node* parent, int groupId, bool playForward, bool continueIfPlaying);
    static bool IsInUpdateFolder(Node* obj);
};
