#pragma once

#include "engine/widgets/tween/easing.h"
#include "engine/widgets/tween/uitweener.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/value.h"
#include "ui/dialog/object/dlginterfaces.h"
#include "ui/dialog/object/dlglink.h"

#include <map>
#include <memory>

class BindWithTransform;
class DlgCache;
class UIEffect;
class UIResPool;
class ZoDlgPanel;
class ZoDlgStellet;

using DelegateAddEffect = engine::Callback<void(UIEffect*)>;

/// One component on a node of a layout, as scripts handle it: a dialog, a button, a label. Without a node every
/// operation does nothing, and answers null, empty or zero. With `showErrorLog` an operation that hands out or changes
/// the engine's own objects is logged as a misuse, and done all the same; scripts that leave it out pass true.
///
/// Make a wrapper with MakeWrapper below: a constructor that binds could not reach an override. What a wrapper does
/// once it has its component belongs in OnCreate, or in an override of Create.
class ZoDlgObjectBase : public engine::Counted, public engine::Watched
{
public:
    using Component = engine::Component;
    using Node = engine::Node;
    using Transform = engine::Transform;
    using Type = engine::Type;
    using vec3 = engine::vec3;
    using quat = engine::quat;
    using Action = engine::Callback<void()>;

    ZoDlgObjectBase();
    ZoDlgObjectBase(const ZoDlgObjectBase&) = delete;
    ZoDlgObjectBase& operator=(const ZoDlgObjectBase&) = delete;
    ~ZoDlgObjectBase() override;

    // Binding
    /// Binds the wrapper to a component.
    virtual void Create(ZoDlgObjectBase* parent, Component* component);
    /// Binds the wrapper to the component of its kind at a path below the parent.
    void CreateAt(ZoDlgObjectBase* parent, const std::string& path);
    /// Binds the wrapper to the component of its kind on the cousin's node, which is added when there is none.
    void CreateBeside(ZoDlgObjectBase* parent, ZoDlgObjectBase* cousin);
    void SetComponent(Component* component);
    void SetParentDlg(ZoDlgObjectBase* parent);
    ZoDlgPanel* FindParentPanel() const;
    ZoDlgIObjectContainer* FindObjectContainer() const;

    // Identity and place
    virtual std::string name() const;
    void name(const std::string& value);
    ZoDlgPanel* ParentPanel() const;
    ZoDlgIObjectContainer* ObjectContainer() const;
    ZoDlgObjectBase* GetParentDialog() const;
    script::Table GetParentDlgLuaTable() const;
    virtual std::string GetLuaFileName() const;
    /// The names from the top of the tree down to the node, with backslashes in between. The cache keeps the first
    /// answer.
    std::string GetFullName(bool useCache = true) const;
    /// The path from this object to one below it, as Find takes it.
    std::string GetRelativePath(const ZoDlgObjectBase* relativeObj) const;
    /// Whether the wrapper was never bound, or its component is destroyed.
    bool IsNull() const { return !mComponent; }
    /// The class of component that this class of wrapper stands for.
    const Type* GetUIType() const;
    /// Whether the component is exactly of the class that this wrapper stands for, or gone.
    bool _CheckEqualsToComponent(bool showErrorLog) const;
    int GetStelletInstanceID() const;
    int GetLayer() const;
    /// Sets the layer, 0 to 31, of the node and all below it.
    void SetLayer(int layer);
    /// The wrapped component; null when it is gone or of another class.
    template <class T>
    T* Wrapped() const
    {
        return dynamic_cast<T*>(mComponent.Get());
    }

    // Show state
    /// False when it is a dialog that the exclusion rules refuse.
    virtual bool Show();
    virtual void Hide();
    void Show(bool isShow);
    void ToggleShow();
    virtual bool IsShow() const;
    virtual void ActiveObj(bool isActive, bool showErrorLog = false);
    void SetStelletActive(bool isActive, bool showErrorLog = false);
    bool IsShowSelf(bool showErrorLog = false) const;
    /// Whether the node and all above it are active. A script passes false, or the call is logged as a misuse.
    bool IsShowInHierarchy(bool showErrorLog = false) const;
    bool IsParentPanelShow() const;
    /// Switches a visible node off and on; its own setting raises no events for that.
    void Reactive();
    bool IsReactiving() const;

    // A script passes false for `showErrorLog`, or the call is logged as a misuse.
    Node* GetStellet(bool showErrorLog = false) const;
    Transform* GetTransform(bool showErrorLog = false) const;
    Component* GetComponent(const Type* type, bool showErrorLog = false) const;
    Component* GetComponent(const std::string& typeName, bool showErrorLog = false) const;
    Component* GetOrAddComponent(const Type* type, bool showErrorLog = false);
    Transform* Find(const std::string& name, bool showErrorLog = false) const;
    /// Finds the component of that class at a path below. The path "#SELF" stands for the object's own node.
    Component* Find(const std::string& path, const Type* type, bool showErrorLog, bool showFindErrorLog);
    Component* Find(const Type* type, bool showErrorLog = false);
    Component* Internal_Find(const std::string& path, const Type* type, bool showErrorLog, bool showFindErrorLog);
    Transform* FindChild(const std::string& name, bool showErrorLog = false) const;
    Transform* GetParent(bool showErrorLog = false) const;
    /// Hangs the node under another one, without moving it. `isReactiveIfParentChanged` then switches it off and on.
    void SetParentTransform(Transform* parent, bool isReactiveIfParentChanged, bool showErrorLog = false);
    bool IsSameStellet(const Node* node, bool showErrorLog = false) const;
    bool IsChild(const Transform* transform, bool showErrorLog = false) const;
    virtual void DestroyStellet(bool showErrorLog = false);
    void DestroyAllChildren(bool showErrorLog = false);
    /// Puts a copy of the template under the node. The copy's parent dialog is that of this object.
    engine::Ref<ZoDlgStellet> CreateChild(engine::Object* original, bool changeLayer = true, bool showErrorLog = false);
    /// Adds a number to the depth of all widgets below the node, and of its own with `includeParent`.
    void ChangeWidgetsDepthInChildren(int change, bool includeInactive = false, bool includeParent = true,
                                      bool showErrorLog = false);

    template <class T>
    T* AddComponent(bool showErrorLog = false)
    {
        Node* const node = RawNode("AddComponent<T>", showErrorLog);
        return node ? node->Add<T>() : nullptr;
    }
    template <class T>
    T* GetComponent(bool showErrorLog = false) const
    {
        return ZoDraxTools::GetComponent<T>(RawNode("GetComponent<T>", showErrorLog), true);
    }
    template <class T>
    T* GetOrAddComponent(bool showErrorLog = false)
    {
        return ZoDraxTools::GetOrAddComponent<T>(RawNode("GetOrAddComponent<T>", showErrorLog));
    }
    template <class T>
    T* GetComponentInChildren(bool includeInactive, bool includeParent, bool showErrorLog = false) const
    {
        return ZoDraxTools::GetComponentInChildren<T>(RawNode("GetComponentInChildren<T>", showErrorLog),
                                                      includeInactive, includeParent);
    }
    template <class T>
    T* GetComponentInChildrenByName(const std::string& name, bool includeInactive, bool showLog,
                                    bool showErrorLog = false) const
    {
        return ZoDraxTools::GetComponentInChildrenByName<T>(RawNode("GetComponentInChildrenByName<T>", showErrorLog),
                                                            name, includeInactive, showLog);
    }
    template <class T>
    std::vector<engine::Ref<T>> GetComponentsInChildren(bool includeInactive, bool includeParent,
                                                        bool showErrorLog = false) const
    {
        const std::vector<T*> found = ZoDraxTools::GetComponentsInChildren<T>(
            RawNode("GetComponentsInChildren<T>", showErrorLog), includeInactive, includeParent);
        return {found.begin(), found.end()};
    }
    template <class T>
    void RemoveComponentsInChildren(bool includeInactive, bool includeParent, bool showErrorLog = false)
    {
        ZoDraxTools::RemoveComponentsInChildren<T>(RawNode("RemoveComponentsInChildren<T>", showErrorLog),
                                                   includeInactive, includeParent);
    }

    // Tween groups
    /// Plays the tweeners of a group on the node and below it. When there are none, or the node is hidden, it gives
    /// false and calls back at once. They start anew unless `continueIfPlaying` is set. The callback of a play that is
    /// still on comes first; if that hides the node, the new play is not seen. With `useCache` those that were added
    /// since the first play are left out.
    bool PlayTween(int groupId, bool playForward = true, const Action& callback = {}, bool continueIfPlaying = false,
                   bool useCache = true);
    /// Sets the callback for every PlayTween that brings none.
    void SetPlayTweenCallback(Action callback);
    /// Stops the tweeners of a group where they are, and calls back if they were playing.
    void StopTween(int groupId);
    /// Stops the tweeners of all groups where they are.
    void StopAllTween(bool invokeCallback = false);
    /// Puts the tweeners of a group at their start or their end. For those that play backward these are exchanged,
    /// unless `isForceReset` is set.
    void ResetTween(int groupId, bool isBegin, bool isForceReset = false);
    /// Style 0 plays once, 1 again and again, and 2 to and fro.
    void SetTweenStyle(int groupId, engine::UITweener::Style style);
    /// Moves the tweeners of one group to another, and resets the tweeners of all groups.
    void SetTweenNewID(int oldId, int newId, bool resetToBegin = true);
    /// Whether a tweener of the group is playing. Only the tweeners that the group had at the first such question
    /// count.
    bool IsPlayingTween(int groupId);

    // Copies and children
    /// Hangs this object under another one, without moving it.
    void SetParent(ZoDlgObjectBase* parentObj);
    engine::Ref<ZoDlgObjectBase> Clone();
    engine::Ref<ZoDlgObjectBase> CreateChild(ZoDlgObjectBase* childOri);
    /// Makes a wrapper of this object's class for another node.
    engine::Ref<ZoDlgObjectBase> CreateControlObject(Node* node);
    virtual engine::Ref<ZoDlgObjectBase> Internal_CreateControlObject(Node* node);
    void CopyTransformInfo(const ZoDlgObjectBase* obj);
    /// Hangs an object under this one, at the same place, unturned and with a scale of 1. `changeLayer` gives it this
    /// one's layer.
    void SetChildIdentity(ZoDlgObjectBase* child, bool changeLayer = true, bool reactiveIfParentChanged = true);
    /// Does for a node what SetChildIdentity does for an object.
    void SetChildIdentityByStellet(Node* childNode, bool changeLayer = true);

    // A pool of clones of the object's node, which all the clones share.
    void InitResPool();
    engine::Ref<ZoDlgObjectBase> GetResFromPool(bool setActiveWhenInUse = true);
    /// Gives this object, which must be a clone, back to the pool.
    void ReleaseRes(bool resetParent = true);
    void ReleaseAllRes(bool resetParent = true);
    void ReleasePool();
    bool IsAnyResInUse() const;
    void HandleResCloneObject();
    /// The dialog may have come to another depth while the clone's panels were not in its list.
    void TakePanelDepths(const Node* original);

    void AddUIPanelsToParentPanel();
    void RemoveUIPanelsFromParentPanel();

    // Effects, timed changes and movement
    /// Loads an effect and hangs it under the node; false while an earlier one is still loading. The name is a path, or
    /// one in "Assets&Resources&Effect&UI&Prefabs&". The callback also comes for an effect that could not be loaded.
    bool AddEffect(const std::string& name, DelegateAddEffect callback, const script::Value& param = {},
                   bool destoryAllChildren = true, bool changeLayer = true);
    /// Does the same as AddEffect.
    bool AddSkelvor(const std::string& name, DelegateAddEffect callback, const script::Value& param = {},
                    bool destoryAllChildren = true, bool changeLayer = true);

    // These take a target from one value to another, or back without `forward`. Times are seconds of game time.
    void StartChangeAlpha(float from, float to, ZoDlgObjectBase* target, float duration, float delay, bool forward,
                          const Action& callback = {});
    void StartChangePosition(const vec3& from, const vec3& to, bool isLocal, ZoDlgObjectBase* target, float duration,
                             float delay, bool forward, const Action& callback = {});
    void StartChangeScale(const vec3& from, const vec3& to, ZoDlgObjectBase* target, float duration, float delay,
                          bool forward, const Action& callback = {});

    /// Flies from where the node stands to a point of the world, on a curve that `from` and the two control points
    /// bend. Times are seconds of game time.
    void MoveOnRandomBezier(const vec3& from, const vec3& to, const vec3& firstControl, const vec3& secondControl,
                            float flightTime, float delay = 0, engine::EaseType easeType = engine::EaseType::linear);
    void StopRandomBezier(bool includeChildren);

    // Coordinates and marks
    /// The place of a point of the screen, in pixels from its bottom left, in the node's own space.
    vec3 GetLocalPositionByScreenPosition(const engine::vec2& touchPos) const;
    vec3 GetLocalPositionByWorldPosition(const vec3& worldPos) const;
    vec3 GetWorldPositionByLocalPostion(const vec3& localPos) const;
    engine::Box CalculateRelativeWidgetBounds() const;
    /// Lets joysticks take touches on this node, which then do not count as being over the UI. This mark and the one
    /// below are the node's one tag, so the later one replaces the earlier.
    void MarkAsIgnoreJoystick(bool isIgnoreJoystick);
    /// Leaves the node out when the size of its surroundings is measured: 1 the node alone, 2 all below it too; 0 takes
    /// the mark back.
    void MarkAsContentIgnore(engine::WivelMath::ContentIgnoreMark mark);
    /// Whether the node has that mark of MarkAsContentIgnore.
    bool IsMarkedAsContentIgnore(engine::WivelMath::ContentIgnoreMark mark) const;
    /// Keeps the node at another one's place in the world.
    ::BindWithTransform* BindWithTransform(Transform* target);

    // The transform. Without one all vectors are zero, the scale too.
    vec3 position() const;
    void position(const vec3& value);
    vec3 localPosition() const;
    void localPosition(const vec3& value);
    quat rotation() const;
    void rotation(const quat& value);
    quat localRotation() const;
    void localRotation(const quat& value);
    vec3 localScale() const;
    void localScale(const vec3& value);
    vec3 lossyScale() const;
    vec3 forward() const;
    void forward(const vec3& value);
    vec3 eulerAngles() const;
    void eulerAngles(const vec3& value);
    vec3 localEulerAngles() const;
    void localEulerAngles(const vec3& value);
    // The same values as plain numbers, so that scripts allocate nothing.
    void GetLocalPositionFloat3(float& x, float& y, float& z) const;
    void GetPositionFloat3(float& x, float& y, float& z) const;
    void GetLocalScaleFloat3(float& x, float& y, float& z) const;
    void GetLossyScaleFloat3(float& x, float& y, float& z) const;
    void GetLocalRotationFloat4(float& x, float& y, float& z, float& w) const;
    void GetRotationFloat4(float& x, float& y, float& z, float& w) const;
    void SetLocalRotationFloat4(float x, float y, float z, float w);
    void SetRotationFloat4(float x, float y, float z, float w);

    // Events that the kinds of wrappers override
    virtual void OnCreate();
    virtual void OnSetParentDlg();
    virtual void OnScreenSizeChanged();
    virtual DlgCache* GetDlgCache();
    virtual bool IsShowOnCreateError();
    virtual void OnRelease();
    virtual void TryRelease(bool isOnDestroy);
    virtual void Release();

protected:
    void ParentPanel(ZoDlgPanel* panel);

    engine::Ref<Component> mComponent;
    engine::Ref<Transform> mTransform;
    engine::Ref<Node> mStellet;

private:
    using Tweeners = std::vector<engine::Ref<engine::UITweener>>;

    /// Returns the node, and first reports a misuse if `showErrorLog` asks for it.
    Node* RawNode(const char* word, bool showErrorLog) const
    {
        if (showErrorLog) [[unlikely]]
            ReportRawAccess(word);
        return mStellet;
    }
    static void ReportRawAccess(const std::string& word);
    bool IsOwnClass(const ZoDlgObjectBase* other) const { return other && typeid(*other) == typeid(*this); }

    DlgLink mParentDlg, mParentPanel, mObjectContainer;
    bool mIsReactiving = false;

    engine::Ref<UIResPool> mResPool;
    std::shared_ptr<std::vector<DlgLink>> mPoolObjs;
    std::optional<std::vector<engine::Ref<engine::UIPanel>>> mResCloneUIPanels;
    Action mPlayTweenCallback;
    std::map<int, Tweeners> mTweenPlayingInfoCache;
};

/// Makes a wrapper and binds it to a component, to the one at a path below the parent, or to the one on a cousin's
/// node: MakeWrapper<ZoDlgButton>(this, "Bottom/Ok")
template <class T>
engine::Ref<T> MakeWrapper(ZoDlgObjectBase* parent, engine::Component* component)
{
    engine::Ref<T> wrapper = engine::Make<T>();
    wrapper->Create(parent, component);
    return wrapper;
}
template <class T>
engine::Ref<T> MakeWrapper(ZoDlgObjectBase* parent, const std::string& path)
{
    engine::Ref<T> wrapper = engine::Make<T>();
    wrapper->CreateAt(parent, path);
    return wrapper;
}
template <class T>
engine::Ref<T> MakeWrapper(ZoDlgObjectBase* parent, ZoDlgObjectBase* cousin)
{
    engine::Ref<T> wrapper = engine::Make<T>();
    wrapper->CreateBeside(parent, cousin);
    return wrapper;
}
