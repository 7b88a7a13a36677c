#pragma once

#include "action/elements/zoactionbase.h"
#include "engine/core/callback.h"
#include "engine/core/node.h"

/// In the editor it plays clips on the main camera, one after the other, and then lets go of the camera for good. In
/// the game it moves nothing. It fires only at the start of its bar.
class ZoCameraAnimationAction : public ZoActionBase
{
public:
    /// The hero's node, with which the clips of some records turn.
    static inline engine::Ref<engine::Node> RelativeP;
    static void OnSetGameobj(engine::Node* hero);
    static const engine::Callback<void(engine::Node*)> HeroObj;

    ZoCameraAnimationAction();

    /// The node that such a clip moves; the camera follows this node.
    engine::Ref<engine::Node> RelativeObj;
    // Where the last update put the camera.
    engine::vec3 Pos{0};
    engine::vec3 Dir() const { return mRotation * engine::vec3(0, 0, 1); }
    void Dir(const engine::vec3&) {}
    virtual void SetDir(const engine::quat& rotation);
    virtual void SetPos(const engine::vec3& position);

    bool BeginAction() override;
    void OnStop() override;
    void Update() override;

    void SetMainCam();
    // These queue clips by their asset paths.
    void PlayCamAnimation(const std::string& name);
    void PlayCamAnimation(const std::vector<std::string>& names);
    bool CheckEndCamAni() const;
    /// Ends all clips and leaves the camera where it is. Always true.
    bool Reset();
    void ApplyCamTrans(const engine::vec3& position, const engine::vec3& direction);
    /// Degrees between the hero's facing and the world's z.
    float GetAngle() const;

private:
    void FindMainCamera();
    engine::Node* AnimatedNode() const;
    void FollowClip();

    std::vector<std::string> mQueAnimation;
    std::string mCurCameraAni;
    engine::quat mRotation = engine::IDENTITY;
    engine::Ref<engine::Transform> mMainCamTrans;
};
