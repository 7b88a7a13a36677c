#pragma once

#include "action/elements/zoactionbase.h"

/// Moves an attachment to another hang point, once two things have happened: the element has fired, and its action,
/// being the current one, was asked to put the attachments in their places. The stop does not move the attachment back.
class HangerAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    void ChangeHanger() override;

    virtual void ChangeAttacherHangPoint() = 0;

private:
    /// Moves the attachment, unless that is going on already: a move makes the model ask for the attachments' places
    /// again, and two elements for one hanger would never end.
    void Move();

    bool mCanChangeHanger = false;
    std::int32_t mMoves = 0;
};

class ZoStartOprationAction : public HangerAction
{
public:
    /// The element fires also when the play starts later than its time.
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

/// Plays or stops an action on the actor that hangs on the hanger at that moment, also while its carrier is hidden.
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
