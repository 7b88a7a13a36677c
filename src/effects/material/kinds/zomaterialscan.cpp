/*
 * Grows a scan over the model with a clock of its own, mCurTime, that starts at the age of the
 * request. SetMaterial requests the scan texture, and both OnLoadTexture and InitaterialProperty
 * can hand it to the new materials, depending on whether it is there yet. UpdateMaterialProperty
 * holds the growth at its first value until the delay is over and then raises it to 1.
 */
#include "effects/material/kinds/zomaterialscan.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialScan::ZoMaterialScan()
    : ZoMaterialCreateNewBase(ZoMaterialType::Scan, "Assets&Resources&shader&Model&Hidden&Model_Scan.shader")
{
    mIsSetNormalTexture = true;
}

bool ZoMaterialScan::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    // A request that was passed on brings the seconds it has already run, so this scan joins at
    // the same point instead of waiting through the delay again.
    mCurTime = param.Age;
    return ZoMaterialCreateNewBase::Init(param);
}

void ZoMaterialScan::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnResetClass(), this);
    ZoMaterialCreateNewBase::OnResetClass();
    mCurTime = 0;
}

void ZoMaterialScan::SetMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::SetMaterial(), this);
    ZoMaterialCreateNewBase::SetMaterial();
    RequestTexture(ScanTexture, ScanTexturePath, {this, &ZoMaterialScan::OnLoadTexture});
}

void ZoMaterialScan::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    // The scan starts invisible in its growth value; nothing else writes it until DelayTime is
    // reached.
    SetMaterialPower(0);
}

void ZoMaterialScan::InitaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitaterialProperty(), this);
    // Covers materials that are set up after the texture has arrived, for which no further
    // callback would come. While it is still loading, the step is left to OnLoadTexture.
    if (auto* texture = ScanTexture.Get<engine::Texture>())
        SetNewMaterialTexture(ZoMaterialUtil::Property_BlendTexID, texture);
}

void ZoMaterialScan::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    mCurTime += deltaTime;
    ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime);
    const ZoMaterialScanParam& scan = mParam.ScanParam;
    // With a delay of 2 and a LastTime of 4, second 3 gives (3 - 2) / 4 = 0.25, and from second 6
    // on the minimum holds the value at 1.
    if (mCurTime >= scan.DelayTime)
        SetMaterialPower(std::min(ShareOf(mCurTime - scan.DelayTime, scan.LastTime), 1.0f));
}

void ZoMaterialScan::ReleaseNewMaterialTextures()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::ReleaseNewMaterialTextures(), this);
    // The clock goes back together with the texture, so the delay counts from zero again if the
    // object goes on without a new Init.
    mCurTime = 0;
    ScanTexture.Release();
}

void ZoMaterialScan::OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    SetNewMaterialTexture(ZoMaterialUtil::Property_BlendTexID, engine::Cast<engine::Texture>(asset));
}

void ZoMaterialScan::SetMaterialPower(float growPower)
{
    HOOK_VOID(this, growPower);
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_Grow, growPower);
}
