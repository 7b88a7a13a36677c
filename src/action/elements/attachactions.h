#pragma once

#include "action/elements/zoactionbase.h"

/// Moves an attachment once two things have happened: it has fired, and its action, being the current one, was asked to
/// put the attachments in their places. The stop does not move it back.
class HangerAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    void ChangeHanger() override;

    virtual void ChangeAttacherHangPoint() = 0;

private:
    /// A move makes the model ask for the attachments' places again; two elements for one hanger would never end.
    void Move();

    bool mCanChangeHanger = false;
    std::int32_t mMoves = 0;
};

class ZoStartOprationAction : public HangerAction
{
public:
    /// It fires also in a play that starts after its time.
    void SetLocalTime(float localTime) override;
    void ChangeAttacherHangPoint() override;
};

class ZoAttachHomingAction : public HangerAction
{
public:
    void ChangeAttacherHangPoint() override;
};

class ZoAttachSurroundAction : public HangerAction
{
public:
    void ChangeAttacherHangPoint() override;
};

/// Drives whichever actor hangs on the hanger at the moment, also while the carrier is hidden.
class ZoEntityAttachActionAction : public ZoActionBase
{
public:
    bool OnResetSpeed(float speedRatio) override;
    bool BeginAction() override;
    void OnStopImmediately() override;
    void OnStop() override;
    bool CanPlay() override;

    engine::Ref<ZoActorEntity> GetAttachActorEntity() const;

private:
    void Stop(bool immediately);
};
