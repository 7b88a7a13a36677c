#pragma once

#include "action/elements/zoactionbase.h"
#include "effects/zoeffectparam.h"

class ZoActionRoleEffectData;

/// What both kinds of effect elements have. The effect starts once in a play, and is known by its id.
class EffectAction : public ZoActionBase
{
public:
    /// Outside the editor no asset is found.
    bool HasMissing() override;

protected:
    /// Whether the play request lets the record's effect be seen.
    bool IsWanted() const;
    /// A new request, at the quality that record and play request give.
    void Prepare(const std::string& effectName, const ZoActorEntity& actor);
    void StartInScene();

    ZoEffectParam mEffectParam;
};

/// While another action is the current one, its attached effect is hidden.
class ZoRoleEffectAction : public EffectAction
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool CanPlay() override;
    void OnActionActived(bool active) override;

    void SetEffectVisible(bool isVisible);

private:
    void Attach(const ZoActionRoleEffectData& data, ZoActorEntity& actor);
    void Place(const ZoActionRoleEffectData& data, ZoActorEntity& actor);
    void End(const ZoActionRoleEffectData& data);
};

/// Its effect never outlives the action.
class ZoSceneEffectAction : public EffectAction
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool CanPlay() override;
};
