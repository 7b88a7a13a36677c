/*
 * Measures a character's advance and keeps it in a page that is made when first needed.
 */
#include "engine/widgets/text/typeface.h"

#include <algorithm>

namespace engine
{

float Typeface::LearnAdvance(char32_t character)
{
    const float measured = MeasureAdvance(character);
    const std::size_t page = character / PAGE;
    mAdvances.resize(std::max(mAdvances.size(), page + 1));
    if (!mAdvances[page])
    {
        mAdvances[page] = std::make_unique<std::array<float, PAGE>>();
        mAdvances[page]->fill(UNKNOWN);
    }
    // A measure of zero or less is kept as 0, a larger one at most as WIDEST.
    return (*mAdvances[page])[character % PAGE] = measured > 0 ? std::min(measured, WIDEST) : 0;
}

} // namespace engine
