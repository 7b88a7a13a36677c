#include "ui/dialog/labels/dlglocalizeman.h"

#include "diagnostics/zologman.h"
#include "ui/tools/zouitools.h"

namespace
{

void LoadLabelTable(StringsMap& table, const char* fileName)
{
    table.Clear();
    if (!table.LoadData(std::string("Assets&Resources&Config&Language&Language_ZH_CN&") + fileName))
        ZoLogMan::LogException("language string load error!");
}

std::string LabelText(StringsMap& table, const std::string& key)
{
    const std::string* const text = table.GetString(key);
    return text ? ZoUITools::GetTextByPlatfrom(*text) : "";
}

} // namespace

bool DlgLocalizeMan::Init()
{
    HOOK(this);
    LoadLabelTable(mStaticLableMap, "static_label.txt");
    LoadLabelTable(mStaticLMRLableMap, "static_label_lmr.txt");
    return true;
}

std::string DlgLocalizeMan::GetString(const std::string& key)
{
    HOOK(this, key);
    return LabelText(mStaticLableMap, key);
}

std::string DlgLocalizeMan::GetLMRString(const std::string& key)
{
    HOOK(this, key);
    return LabelText(mStaticLMRLableMap, key);
}
