#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

class DlgButton;
class DlgCustomStateSetting;
class StringsMap;
namespace engine
{
class Fields;
class Transform;
class UILabel;
class UISprite;
class UITexture;
class UIWidget;
} // namespace engine

/// One change to the look of a node, made while something is pressed, checked or selected and taken back afterwards. A
/// change holds the components of its target, so whoever owns a list of changes empties it when it dies.
class SelectChange : public engine::Counted
{
public:
    using List = std::vector<engine::Ref<SelectChange>>;

    enum class SelectType
    {
        None,
        ChangeColor,
        ChangeSprite,
        ActiveObj,
        InactiveObj,
        ChangeWidgetSize,
        ChangePosition,
        ChangeRotation,
        ChangeScale,
        ChangeFontSize,
        PlayTween,
        PlayTweenReverse,
        WidgetHightlight,
        ButtonHighlight,
        ChangeSpritePrefix,
        ChangeSpriteSuffix,
        ChangeIntensity,
        TweenSelect,
        // Except for LightMove, the kinds from here on do the same when they are made and when they are taken back.
        CustomGroupID,
        ChangeGray,
        CancelChangeGray,
        LightMove,
        CloseLightMove,
        ChangeAlpha,
        ChangeEffectColor,
        ChangeGradientTopColor,
        ChangeGradientBottomColor
    };

    SelectType _selectType = SelectType::ChangeColor;
    engine::Ref<engine::Transform> _target;
    engine::Color _selectedColor;
    std::string _selectedSpriteName;
    engine::vec2 _selectedWidgetSize{0};
    engine::vec3 _selectedPosition{0}, _selectedRotation{0}, _selectedScale{0};
    int _selectedFontSize = 0, _selectedTweenGroupID = 0;
    std::string _selectedSpritePrefixName, _selectedSpriteSuffixName;
    float _selectedIntensity = 0;
    int _selectedCustomGroupID = 0;
    float _selectedAlpha = 0;

    SelectChange();
    ~SelectChange() override;

    static void ApplyClickChanges(const List& clickChanges, bool isChange);
    static bool HasHighlightChange(const List& clickChanges);
    /// The changes of the click configuration. They have no target yet.
    static List ParseClickChanges(StringsMap* stringsMap);

    void SetTarget(engine::Transform* target);
    /// Makes the change or takes it back. Of several that change the same, the last one made shows. The end of the last
    /// gives back the look that the target had at its first call.
    void Select(bool isSelected);
    bool IsHighlight() const;
    /// Whether the target is a marker that is shown and hidden.
    bool IsActiveObj() const { return _selectType == SelectType::ActiveObj || _selectType == SelectType::TweenSelect; }
    /// A copy without the target, the alpha and the saved look.
    engine::Ref<SelectChange> Clone() const;

    /// Makes the target the one marker that all cells of a list share; it waits under `parent` while none has it.
    void InitActiveObjOriInfo(engine::Transform* parent);
    /// Makes or takes back a change that shows a marker (ActiveObj or TweenSelect), and ignores others. With
    /// `isActiveObj` false only TweenSelect counts.
    void SelectActiveObjOrOthers(bool isActiveObj, bool isSelected);

    void Describe(engine::Fields& f);

private:
    struct Look
    {
        engine::Color color;
        std::string spriteName;
        engine::vec2 widgetSize{0};
        engine::vec3 position{0}, rotation{0}, scale{0};
        int fontSize = 0;
        float intensity = 0;
    };

    void Unmake();
    SelectChange* LastMadeLikeIt() const;
    void Capture();
    void Apply(bool isSelected);
    void ApplyToNode(bool isSelected);
    void ApplyToWidget(engine::UIWidget& widget, bool isSelected) const;
    void ApplyToSprite(engine::UISprite& sprite, bool isSelected) const;
    void ApplyToLabel(engine::UILabel& label, bool isSelected) const;
    void ApplyToButton(DlgButton& button, bool isSelected) const;
    void MoveSharedObject(bool isSelected);

    engine::Ref<engine::UIWidget> mTargetWidget;
    engine::Ref<engine::UILabel> mTargetLabel;
    engine::Ref<engine::UISprite> mTargetSprite;
    engine::Ref<engine::UITexture> mTargetTexture;
    engine::Ref<DlgButton> mTargetBtn;
    engine::Ref<DlgCustomStateSetting> mTargetCustomState;

    using Made = std::multimap<const engine::Transform*, SelectChange*>;
    static inline Made msMade; // those that are on, by their targets, each one's latest at the end
    std::optional<Made::iterator> mMade;

    Look mOri;               // the target's without any change
    std::string mJoinedName; // what a prefix or suffix joins: the sprite's name at the first call
    bool mOriInited = false;

    engine::vec3 mActiveObjOriPos{0};
    engine::Ref<engine::Transform> mActiveObjParent, mActiveObjUnSelectParent;
    bool mIsActiveObjUseShareRes = false, mIsInitActiveObjShareRes = false;

    int mNesting = 0; // a layout can make a change set itself off
};
