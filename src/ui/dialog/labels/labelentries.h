#pragma once

#include "engine/core/node.h"
#include "engine/widgets/text/meshtext.h"
#include "engine/widgets/text/uilabel.h"

/// One fixed text of a layout. Its key is the path of its node from the layout's root: "DlgBag\Top\Title\".
class LableLocalizeBase
{
public:
    static constexpr char MODIFY_MARK[] = "##Modify##";

    std::string key, content;
    // What the last examination found.
    bool DuplicatePath = false, EmptyContent = false, WrongFormat = false, IsInStaticLabelFile = false;

    virtual ~LableLocalizeBase() = default;

    virtual engine::Component* GetLabel() const = 0;
    // The label's text, to read and to write. Without a label it is empty, and writing does nothing.
    virtual std::string Text() const = 0;
    virtual void Text(const std::string& text) const = 0;
    /// The entry as a line of the table.
    std::string GetOutString() const;
    /// Finds the label at a path below the root, keeps it, and gives it the text.
    void SetLabelByPath(engine::Node* root, const std::string& path, const std::string& text);
    static std::string Concat(int count, const std::vector<std::string>& names);
    bool Modified() const;
    void AddModifyMark();

protected:
    /// Takes the node's label of this entry's kind; false when the node has none.
    virtual bool TakeLabel(const engine::Node& node) = 0;
};

class LableLocalize : public LableLocalizeBase
{
public:
    using Label = engine::UILabel;

    engine::Ref<Label> label;

    engine::Component* GetLabel() const override { return label; }
    std::string Text() const override { return label ? label->text() : ""; }
    void Text(const std::string& text) const override;
    bool TakeLabel(const engine::Node& node) override { return bool(label = node.Get<Label>()); }
    void Describe(engine::Fields& f);
};

class LumarinLocalize : public LableLocalizeBase
{
public:
    using Label = engine::MeshText;

    engine::Ref<Label> lmrLabel;

    engine::Component* GetLabel() const override { return lmrLabel; }
    std::string Text() const override { return lmrLabel ? lmrLabel->text() : ""; }
    void Text(const std::string& text) const override;
    bool TakeLabel(const engine::Node& node) override { return bool(lmrLabel = node.Get<Label>()); }
    void Describe(engine::Fields& f);
};

/// A look for a label; only the aspects whose flag is set count.
struct LabelSetting
{
    bool applyColor = false, applySize = false, applyEffect = false, applySpacing = false, applyfontStyle = false;
    engine::Color labelColor = engine::WHITE, effectColor{0, 0, 0, 1};
    int fontSize = 0;
    engine::UILabel::Effect effectStyle{};
    engine::vec2 effectDistance{0}, spacing{0};
    engine::FontStyle fontStyle{};

    bool ApplySetting(engine::UILabel* label) const;
    void Describe(engine::Fields& f);
};

/// A label that looks different from region to region.
struct LabelSettingLocalize
{
    enum class Region
    {
        EUROPE_AND_OSTREVAN,
        KALMIRE
    };
    struct RegionSetting
    {
        Region region{};
        LabelSetting labelSetting;

        void Describe(engine::Fields& f);
    };

    engine::Ref<engine::UILabel> label;
    std::vector<RegionSetting> regionSettings;

    bool UseLanguageSetting() const;
    /// The look for a region; null when the region has none.
    const LabelSetting* GetCustomSetting(Region region) const;
    void Describe(engine::Fields& f);
};
