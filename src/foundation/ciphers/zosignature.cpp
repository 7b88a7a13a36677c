/*
 * Checks signed files through ZoRSA against one shared key text; an instance adds a flag that
 * Release sets and nothing here resets.
 */
#include "foundation/ciphers/zosignature.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "foundation/ciphers/zorsa.h"
#include "platform/buildsettings.h"
#include "script/hook.h"

static const bool enteredSignatureKey = BuildSettings::Enter("SignatureKey", ZoSignature::mKeyText);

bool ZoSignature::VerifyFile(const std::string& filepath)
{
    HOOK(filepath);
    return ZoRSA::VerifyByText(filepath, mKeyText);
}

bool ZoSignature::VerifyInThread(const std::string& filepath)
{
    HOOK(this, filepath);
    if (!mIsReleased && !mKeyText.empty() && engine::File::Exists(filepath))
        return ZoRSA::VerifyByTextProvider(filepath, mKeyText);
    // A released object, an empty key text and a missing file all end in this same message.
    ZoLogMan::LogError("no public.txt in Resources/ServerList?", true);
    return false;
}

void ZoSignature::Release()
{
    HOOK_VOID(this);
    mIsReleased = true;
}
