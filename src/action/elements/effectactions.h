#pragma once

#include "action/elements/zoactionbase.h"
#include "effects/zoeffectparam.h"

class ZoActionRoleEffectData;

/// The base of both kinds of effect elements. The effect starts only once in each play.
class EffectAction : public ZoActionBase
{
public:
    /// Whether the asset of the effect is missing. This is for the editor only; in the game every asset seems to be
    /// missing.
    bool HasMissing() override;

protected:
    /// Whether the play request allows the effect to be seen.
    bool IsWanted() const;
    /// Makes a new request for the effect, at the quality that the record and the play request ask for.
    void Prepare(const std::string& effectName, const ZoActorEntity& actor);
    void StartInScene();

    ZoEffectParam mEffectParam;
};

/// Plays an effect on the character. An attached effect is hidden while another action is the current one.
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

/// Plays an effect in the world, which ends with the action at the latest.
class ZoSceneEffectAction : public EffectAction
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool CanPlay() override;
};
