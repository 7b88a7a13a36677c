#pragma once

#include "scene/objects/zoscngrasscombineman.h"

#include <map>

/// Passes the hits of skills on to the map's grass.
class ZoScnGrassMan : public engine::Watched
{
public:
    /// Takes over the patches of grass among these objects.
    void Load(const std::map<std::uint32_t, engine::Ref<ZoScnObject>>* objects);
    void Update();
    void OnEvent(ZoScnSkillAffectedObjParam* param);
    void AniObjOnEvent(ZoScnSkillAffectedObjParam* param);
    void Unload();

private:
    ZoScnGrassCombineMan::Patches _LstScnAnimGrass, _LstScnCombineGrass;
    ZoScnGrassCombineMan _GrassCombineMan;
};
