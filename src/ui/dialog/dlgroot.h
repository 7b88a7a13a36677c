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

    /// The root of the UI, which the first call makes.
    static DlgRoot& Instance();
    /// The root, or null while there is none. Ask here where the root may be gone already and must not be made anew.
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
    // The mask and the number of the layer that a camera draws; -1 for a value that names no camera.
    static int GetLayerMaskByCamLayer(DlgCamLayer cameraLayer);
    static int GetLayerByCamLayer(DlgCamLayer cameraLayer);
    static int Get3DTextureLayerMask();
    void SetUICamera(Camera* camera, DlgCamLayer cameraLayer);
    void EnableCamera(DlgCamLayer layer, bool isEanble);
    void Set3DViewCamera(Camera* camera, int depth);
    void Reset3DTextureCam();
    void Enable3DTextureCamera(bool isEnable, bool customLight);
    void Active3DTextureCameraType(bool isActive);
    /// Sets the texture that the texture camera draws into. The camera runs only while it has one.
    void Set3DTextureCameraTarget(engine::RenderTexture* targetTexture, bool customLight);
    void SetTestCamera();
    void Shake2DCam(float time, float period, CameraShakeType mode, float amplitude, float weakvalue, bool loop,
                    bool bshake);
    void StopCamShake();

    // Dialogs
    static engine::Ref<Node> CreateDlgPanel(Node* layout);
    /// Puts a dialog above all shown dialogs of its band of depths, and its further panels above its main one.
    void SetUIDepth(ZoDlgPanel* dlgPanel, UIDepthType depthType);
    void GetEdgeDepth(const ZoDlgPanel* butPanel, UIDepthType curDepth, int& maxDepth, int& minDepth) const;
    /// The depth above the highest one. Once a band is full, further dialogs share its last depth.
    static int GetNextDepth(int maxDepth, UIDepthType depthType);
    static UIDepthType GetNextDepthType(UIDepthType curDepth);
    static bool IsInCurrentDepth(int panelDepth, UIDepthType curDepthType);
    void ChangeLayerOnShowDlg(ZoDlgPanel* panel);
    void ChangeLayerOnHideDlg(ZoDlgPanel* panel);
    /// Switches the 3D camera on if a shown dialog needs it, or off. `butPanel` does not count, and `includePanel`
    /// counts even before it shows.
    void SetShowCamera(const ZoDlgPanel* butPanel, ZoDlgPanel* includePanel);
    static void SetViewByCamera(ZoDlgObjectBase* ui, DlgCamLayer cameraLayer);
    /// False for every node, since it compares the number of the node's layer with the camera's mask. So callers set
    /// the layer each time.
    static bool IsLayerInCamLayer(int objLayer, DlgCamLayer cameraLayer);
    // These two move a dialog that uses the cache to a parking node when it is closed or hidden, and back again when
    // the flag is false.
    void SetDlgDestory(ZoDlgPanel* dlgPanel, bool isDestory);
    void SetDlgHide(ZoDlgPanel* dlgPanel, bool isHide);
    /// Whether SetDlgHide has parked the dialog.
    bool IsDlgHidden(const ZoDlgPanel& dlgPanel) const;
    /// Whether a parking node is active, so that the updates of the dialogs under it must be switched by hand.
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
    /// The width of the wider anchor widget in a layout's units; -1 until there are anchor widgets.
    int GetDlgRootScreenWidthOnPiexlScale();

    // In the editor these run UpdateDlgRoot and LateUpdateDlgRoot while there is no ZoRoot to do it.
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
    bool mIs3DTextureCameraCurrent = false; // what the game's camera manager was last told
};
