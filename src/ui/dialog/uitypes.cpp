/*
 * Enters the names and numbers of the dialog enumerations with the engine and adds offsets to
 * depths. The tables repeat by hand what the header declares, and the compiler does not compare
 * the two, so an enumerator must be added, renamed or renumbered in both places.
 */
#include "ui/dialog/uitypes.h"

#include "engine/core/type.h"
#include "engine/services/text.h"

namespace
{

// The constants exist so that Enter runs during static initialisation; their values are not read
// here.
const bool depthTypeNames = engine::Enumeration::Enter<UIDepthType>({{"BottomLast", -1000},
                                                                     {"Bottom3", -800},
                                                                     {"Bottom2", -600},
                                                                     {"Bottom1", -400},
                                                                     {"Bottom", -200},
                                                                     {"Default", 0},
                                                                     {"Top", 1000},
                                                                     {"Top1", 1100},
                                                                     {"Top2", 1200},
                                                                     {"Top3", 1300},
                                                                     {"Top4", 1400},
                                                                     {"Top5", 1500},
                                                                     {"Top6", 1600},
                                                                     {"Top7", 1700},
                                                                     {"Top8", 1800},
                                                                     {"Top9", 1900},
                                                                     {"Toppest", 2000}});
const bool camLayerNames = engine::Enumeration::Enter<DlgCamLayer>({{"UI_3D", 1}, {"UI_2D", 2}});
// The header leaves these numbers to counting. An enumerator put in the middle there shifts the
// later ones, while this table keeps the old numbers.
const bool showStateNames = engine::Enumeration::Enter<UIShowState>(
    {{"None", 0}, {"PlayOpen", 1}, {"Show", 2}, {"PlayHide", 3}, {"Hide", 4}, {"Close", 5}});
const bool defaultTweenNames = engine::Enumeration::Enter<UIDefaultTweenID>(
    {{"PANEL", 0}, {"BASE_VIEW", -1}, {"FOLDING_VIEW", -2}, {"TWEEN_SELECT", -3}, {"TWEEN_HIDE", -4}});
const bool backgroundEffectNames =
    engine::Enumeration::Enter<BackgroundEffectType>({{"None", 0}, {"DepthOfField", 1}, {"Blur", 2}});

} // namespace

int OffsetDepth(int depth, double offset)
{
    // The sum is formed as a double, which holds every 32-bit int exactly, so 2147483647 + 1.0
    // does not overflow before ToInt brings it back into range.
    return engine::ToInt<int>(depth + offset);
}
