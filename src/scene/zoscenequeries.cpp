#include "scene/zoscene.h"

#include "script/hook.h"

float ZoScene::GetGroundHeight(const engine::vec3& pos)
{
    HOOK(this, pos);
    engine::vec3 normal;
    return mTerrain.CollideHMap().GetColVertNum() > 1 ? mTerrain.GetPosHeight(pos, normal) : pos.y;
}
