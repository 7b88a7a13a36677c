/*
 * Lets an alpha value swing with the cosine of the effect's age and writes it to the new materials
 * at each update, provided that the shader has the property.
 */
#include "effects/material/kinds/zomaterialtranparentblink.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

#include <cmath>

ZoMaterialTranparentBlink::ZoMaterialTranparentBlink()
    : ZoMaterialCreateNewBase(ZoMaterialType::TransparentBlink,
                              "Assets&Resources&shader&Model&Hidden&Model_TransparentBlink.shader")
{
}

bool ZoMaterialTranparentBlink::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    return ZoMaterialCreateNewBase::Init(param);
}

void ZoMaterialTranparentBlink::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime);
    if (!mOriMaterial || !mOriMaterial->Has(ZoMaterialUtil::Property_BlinkA_AlphaID))
        return;
    const TranparentBlinkParam& blink = mParam.TransparentBlinkParam;
    // Taking deltaTime off makes the first update start at cos(0) = 1, the peak. The absolute
    // value folds the negative half up, so at speed 1 a peak returns about every 1.57 seconds. A
    // start of 0.2 and a range of 0.5 keep the alpha between 0.2 and 0.7.
    const float pulse = std::abs(std::cos(2 * (mAge - deltaTime) * blink.BlinkASpeed));
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_BlinkA_AlphaID, blink.BlinkAStart + blink.BlinkARange * pulse);
}
