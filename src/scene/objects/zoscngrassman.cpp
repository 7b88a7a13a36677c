/*
 * Sorts the map's grass into patches that bend and patches that play an animation, and sends each
 * hit to both groups. Load only adds to the lists, so Unload has to come before the grass of
 * another map.
 */
#include "scene/objects/zoscngrassman.h"

#include "script/hook.h"

void ZoScnGrassMan::Load(const std::map<std::uint32_t, engine::Ref<ZoScnObject>>* objects)
{
    HOOK_VOID(this, objects);
    if (!objects)
        return;
    for (const auto& [id, object] : *objects)
    {
        const auto patch = engine::Cast<ZoScnGrass>(object);
        // The class has to match exactly; grass with any other component goes into neither list.
        if (patch && patch->IsGrassType<ZoScnSkillAffectedGrass>())
            _LstScnCombineGrass.push_back(patch);
        else if (patch && patch->IsGrassType<ZoScnSkillAffectedPlayAniObj>())
            _LstScnAnimGrass.push_back(patch);
    }
}

void ZoScnGrassMan::Update()
{
    HOOK_VOID(this);
    _GrassCombineMan.Update();
}

void ZoScnGrassMan::OnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(this, param);
    _GrassCombineMan.OnEvent(param, _LstScnCombineGrass);
    AniObjOnEvent(param);
}

void ZoScnGrassMan::AniObjOnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(this, param);
    // The index and the extra reference let the list change while a patch handles the hit.
    for (std::size_t i = 0; i < _LstScnAnimGrass.size(); ++i)
        engine::Ref(_LstScnAnimGrass[i])->OnEvent(param);
}

void ZoScnGrassMan::Unload()
{
    HOOK_VOID(this);
    _GrassCombineMan.UnLoad();
    _LstScnAnimGrass.clear();
    _LstScnCombineGrass.clear();
}
