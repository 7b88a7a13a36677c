#pragma once

/// A dialog's band of depths: from its own number up to the next one.
enum class UIDepthType
{
    BottomLast = -1000,
    Bottom3 = -800,
    Bottom2 = -600,
    Bottom1 = -400,
    Bottom = -200,
    Default = 0,
    Top = 1000,
    Top1 = 1100,
    Top2 = 1200,
    Top3 = 1300,
    Top4 = 1400,
    Top5 = 1500,
    Top6 = 1600,
    Top7 = 1700,
    Top8 = 1800,
    Top9 = 1900,
    Toppest = 2000
};

/// A depth plus an offset, kept within the range of an int, since layouts and scripts may give any number.
int OffsetDepth(int depth, double offset);

/// The camera that draws a dialog.
enum class DlgCamLayer
{
    UI_3D = 1,
    UI_2D = 2
};

enum class UIShowState
{
    None,
    PlayOpen,
    Show,
    PlayHide,
    Hide,
    Close
};

/// The tween groups that the dialogs and views play by themselves.
enum class UIDefaultTweenID
{
    PANEL = 0,
    BASE_VIEW = -1,
    FOLDING_VIEW = -2,
    TWEEN_SELECT = -3,
    TWEEN_HIDE = -4
};

enum class BackgroundEffectType
{
    None,
    DepthOfField,
    Blur
};
