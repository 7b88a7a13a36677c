#include "ui/dialog/labels/labelentries.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/services/text.h"
#include "script/hook.h"

namespace
{

const bool regionNames =
    engine::Enumeration::Enter<LabelSettingLocalize::Region>({{"EUROPE_AND_OSTREVAN", 0}, {"KALMIRE", 1}});

} // namespace

std::string LableLocalizeBase::GetOutString() const
{
    HOOK(this);
    return key + " = " + engine::Replace(Text(), "\n", "\\n") + "\r\n";
}

void LableLocalizeBase::SetLabelByPath(engine::Node* root, const std::string& path, const std::string& text)
{
    HOOK_VOID(this, root, path, text);
    const std::vector<std::string_view> parts = engine::Split(path, '\\', true);
    const std::vector<std::string> names(parts.begin(), parts.end());
    const engine::Node* node = root;
    for (std::size_t i = 1; node && i < names.size(); ++i) // the first one is the root's
    {
        const auto child =
            std::ranges::find_if(node->Children(), [&](const auto& one) { return one->Name() == names[i]; });
        if (child == node->Children().end())
            return engine::Console::Error("Can't find " + Concat(static_cast<int>(i) + 1, names));
        node = *child;
    }
    if (!node || !TakeLabel(*node))
        return engine::Console::Error("Target has no UILabel: " + path);
    Text(text);
    content = Text();
    engine::Console::Information(content);
}

std::string LableLocalizeBase::Concat(int count, const std::vector<std::string>& names)
{
    HOOK(count, names);
    std::string path;
    for (const std::string& name : names)
        if (count-- > 0)
            path += '\\' + name;
    return path;
}

bool LableLocalizeBase::Modified() const
{
    HOOK(this);
    return !GetLabel() || Text() != content;
}

void LableLocalizeBase::AddModifyMark()
{
    HOOK_VOID(this);
    if (!content.ends_with(MODIFY_MARK))
        content += MODIFY_MARK;
}

void LableLocalize::Text(const std::string& text) const
{
    if (label)
        label->text(text);
}

void LumarinLocalize::Text(const std::string& text) const
{
    if (lmrLabel)
        lmrLabel->text(text);
}

bool LabelSetting::ApplySetting(engine::UILabel* label) const
{
    HOOK(this, label);
    if (!label)
        return false;
    if (applyColor)
        label->color(labelColor);
    if (applySize)
        label->fontSize(fontSize);
    if (applyEffect)
    {
        label->effectStyle(effectStyle);
        label->effectColor(effectColor);
        label->effectDistance(effectDistance);
    }
    if (applySpacing)
    {
        label->spacingX(engine::ToInt<int>(spacing.x));
        label->spacingY(engine::ToInt<int>(spacing.y));
    }
    if (applyfontStyle)
        label->fontStyle(fontStyle);
    return true;
}

bool LabelSettingLocalize::UseLanguageSetting() const
{
    HOOK(this);
    return label && !regionSettings.empty();
}

const LabelSetting* LabelSettingLocalize::GetCustomSetting(Region region) const
{
    HOOK(this, region);
    const auto found = std::ranges::find(regionSettings, region, &RegionSetting::region);
    return found == regionSettings.end() ? nullptr : &found->labelSetting;
}

// What layouts store

void LableLocalize::Describe(engine::Fields& f)
{
    f("label", label);
    f("key", key);
}

void LumarinLocalize::Describe(engine::Fields& f)
{
    f("lmrLabel", lmrLabel);
    f("key", key);
}

void LabelSetting::Describe(engine::Fields& f)
{
    f("applyColor", applyColor);
    f("labelColor", labelColor);
    f("applySize", applySize);
    f("fontSize", fontSize);
    f("applyEffect", applyEffect);
    f("effectStyle", effectStyle);
    f("effectColor", effectColor);
    f("effectDistance", effectDistance);
    f("applySpacing", applySpacing);
    f("spacing", spacing);
    f("applyfontStyle", applyfontStyle);
    f("fontStyle", fontStyle);
}

void LabelSettingLocalize::RegionSetting::Describe(engine::Fields& f)
{
    f("region", region);
    f("labelSetting", labelSetting);
}

void LabelSettingLocalize::Describe(engine::Fields& f)
{
    f("label", label);
    f("regionSettings", regionSettings);
}
