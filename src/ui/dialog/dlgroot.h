#pragma once

#include "engine/rendering/camera.h"
#include "ui/dialog/uitypes.h"

class DraxCameraShakeComponent;
class ZoDlgObjectBase;
class ZoDlgPanel;
enum class CameraShakeType;
namespace engine
{
class UIAnchor;
class UIWidget;
} // namespace engine

/// The root of the user interface: its cameras, the nodes under which dialogs stand and are parked, and their depths.
/// Its two loops step the whole toolkit, class by class, in one known order.
class DlgRoot : public engine::Component
{
public:
    using Camera = engine::Camera;
    using Node = engine::Node;

    /// The screen that layouts are made for.
    static constexpr int UI_STANDARD_WIDTH = 1920, UI_STANDARD_HEIGHT = 1080;
    static constexpr float UI_STANDARD_WH_RATIO = 1.7777778f;
    static constexpr float CAMERA_2D_FIELD_OF_VIEW = 60, CAMERA_3D_FIELD_OF_VIEW = 60;
    static constexpr float CAMERA_3D_TEXTURE_FIELD_OF_VIEW = 20;
    static constexpr int CAMERA_3D_TEXTURE_DEPTH = -2;
    static constexpr engine::Color TEXTURE_3D_CAMERA_BG_COLOR{0, 0, 0, 0};
    static inline const engine::vec3 CAMERA_3D_TEXTURE_LOCAL_POS{1024, 1024, -2600}, CAMERA_3D_LOCAL_POS{0, 0, -936},
        CLOSE_PARENT_POS{0, 10000, 0}, HIDE_PARENT_POS{0, 10000, 0};

    engine::Ref<Camera> Camera2D, Camera3D;
    engine::Ref<Camera> Camera3DTexture; // draws models into the textures of dialogs

    DlgRoot();
    ~DlgRoot() override;

    /// Made on first use.
    static DlgRoot& Instance();
    /// None before that, and once it is released.
    static DlgRoot* Existing();
    static void ReleaseInstance();
    static DlgRoot* CretateInstance();
    static DlgRoot* CreateRoot();
    static Camera* CreateUICamera(DlgRoot& dlgRoot, const std::string& name, bool is2D, bool withUICamera,
                                  bool isTexture, bool isOverlay);
    void Init();
    void EnableRoot(bool isEnable);

    static void UpdateDlgRoot();
    static void LateUpdateDlgRoot();

    // Cameras
    void AddUICamerasToBaseCameraStack(std::vector<engine::Ref<Camera>>& cameraStack) const;
    Camera* GetCameraByLayer(DlgCamLayer layer) const;
    const std::vector<engine::Ref<Camera>>& GetUICameras() const { return mUICameras; }
    static int GetUILayerMask();
    // Both -1 for any other value.
    static int GetLayerMaskByCamLayer(DlgCamLayer cameraLayer);
    static int GetLayerByCamLayer(DlgCamLayer cameraLayer);
    static int Get3DTextureLayerMask();
    void SetUICamera(Camera* camera, DlgCamLayer cameraLayer);
    void EnableCamera(DlgCamLayer layer, bool isEanble);
    void Set3DViewCamera(Camera* camera, int depth);
    void Reset3DTextureCam();
    void Enable3DTextureCamera(bool isEnable, bool customLight);
    void Active3DTextureCameraType(bool isActive);
    /// The camera runs while it has one.
    void Set3DTextureCameraTarget(engine::RenderTexture* targetTexture, bool customLight);
    void SetTestCamera();
    void Shake2DCam(float time, float period, CameraShakeType mode, float amplitude, float weakvalue, bool loop,
                    bool bshake);
    void StopCamShake();

    // Dialogs
    static engine::Ref<Node> CreateDlgPanel(Node* layout);
    /// Above all shown dialogs of the band, with its further panels above its main one.
    void SetUIDepth(ZoDlgPanel* dlgPanel, UIDepthType depthType);
    void GetEdgeDepth(const ZoDlgPanel* butPanel, UIDepthType curDepth, int& maxDepth, int& minDepth) const;
    /// A full band stacks at its last depth.
    static int GetNextDepth(int maxDepth, UIDepthType depthType);
    static UIDepthType GetNextDepthType(UIDepthType curDepth);
    static bool IsInCurrentDepth(int panelDepth, UIDepthType curDepthType);
    void ChangeLayerOnShowDlg(ZoDlgPanel* panel);
    void ChangeLayerOnHideDlg(ZoDlgPanel* panel);
    /// The 3D camera runs while a shown dialog needs it.
    void SetShowCamera(const ZoDlgPanel* butPanel, ZoDlgPanel* includePanel);
    static void SetViewByCamera(ZoDlgObjectBase* ui, DlgCamLayer cameraLayer);
    /// Takes the layer's number for a mask, so it is false for every node.
    static bool IsLayerInCamLayer(int objLayer, DlgCamLayer cameraLayer);
    // Park a dialog that uses the cache, closed or hidden, and bring it back.
    void SetDlgDestory(ZoDlgPanel* dlgPanel, bool isDestory);
    void SetDlgHide(ZoDlgPanel* dlgPanel, bool isHide);
    /// Whether SetDlgHide has parked it.
    bool IsDlgHidden(const ZoDlgPanel& dlgPanel) const;
    bool NeedControlUpdate() const;
    Node* GetEffectPoolParent() const { return mEffectPool; }

    // The two widgets of the screen's safe size, to which dialogs are anchored
    void InitAnchorWidgets();
    engine::UIWidget* InitAnchorWidget(bool isHorizontal);
    void SetAnchorWidgetSize(engine::UIWidget* anchorWidget, bool isHorizontal);
    void SetUIAnchorTarget(engine::UIAnchor* uiAnchor);
    void OnScreenSizeChanged();
    void ResetAnchorWidgetSize();
    void ResetDlgRootAnchorWidgetWidth();
    /// -1 until there are anchor widgets.
    int GetDlgRootScreenWidthOnPiexlScale();

    /// They run the two loops where there is no ZoRoot to do it.
    void EachFrame();
    void Late();

protected:
    void Dead() override;

private:
    void MakeParkingNode(engine::Ref<Node>& node, const char* name, const engine::vec3& position);
    void Park(ZoDlgPanel& dlgPanel, Node& parking, bool isParked);

    static inline DlgRoot* msInstance = nullptr;

    engine::Ref<Node> mUIParent, mCloseParent, mHideParent, mEffectPool;
    std::vector<engine::Ref<Camera>> mUICameras; // by DlgCamLayer, from 1
    engine::Ref<engine::UIWidget> mHorizontalAnchorWidget, mVerticalAnchorWidget;
    engine::Ref<DraxCameraShakeComponent> shakeComponent;
    int dlgRootAnchorWidgetWidth = -1;
    bool mIs3DTextureCameraCurrent = false; // for the game's camera manager
};
