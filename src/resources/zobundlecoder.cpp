#include "resources/zobundlecoder.h"

#include "resources/base32coder.h"
#include "script/hook.h"

#include "engine/services/text.h"
#include "foundation/config/stringsmap.h"
#include "foundation/contentlayout.h"
#include "frame/zoengineroot.h"

ZoBundleCoder& ZoBundleCoder::Get()
{
    HOOK_REF();
    if (!mInstance)
        mInstance = std::make_unique<ZoBundleCoder>();
    return *mInstance;
}

void ZoBundleCoder::Destroy()
{
    HOOK_VOID();
    mInstance = nullptr;
}

std::string ZoBundleCoder::FileName(const std::string& name)
{
    HOOK(name);
    return ZoEngineRoot::HasBase64Coder() ? Get().Encode(name) : name;
}

ZoBundleCoder::ZoBundleCoder()
{
    StringsMap table;
    if (!table.LoadDataFromStreamingAssetsSynchronous("ServerList/name.txt"))
        table.LoadDataFromResource(ContentLayout::NAME_CODER_FILE_PATH);
    mCoderTable = table.GetDicStrs();
}

std::string ZoBundleCoder::Encode(const std::string& name) const
{
    HOOK(this, name);
    std::string coded = name;
    for (const auto& [part, replacement] : mCoderTable)
        coded = engine::Replace(coded, part, replacement);
    return coded;
}

bool ZoBundleCoder::HasCoder() const
{
    HOOK(this);
    return !mCoderTable.empty();
}

std::string ZoBundleCoder::Decode(const std::string& name) const
{
    HOOK(this, name);
    return name;
}

std::optional<std::string> ZoBundleCoder::GetCoderTableString() const
{
    HOOK(this);
    for (const auto& [key, value] : mCoderTable)
        if (key == "CoderTable")
            return value;
    return {};
}

void ZoBundleCoder::InterweaveCodeTable()
{
    HOOK_VOID(this);
    Base32Coder::Get().InterweaveCodeTable();
}

std::string ZoBundleCoder::GetCodeTable() const
{
    HOOK(this);
    return Base32Coder::Get().GetCodeTable();
}
