/*
 * Stores a sound action: its paths with their chances, how it plays, and its limits. DescribePaths
 * covers three layouts, which are the author's lists, the single path of files before version 25,
 * and the counted lists since then.
 */
#include "action/data/zoactionsoundcompdata.h"

#include "engine/core/fields.h"
#include "foundation/files/binaryreader.h"
#include "script/hook.h"

const std::string& ZoActionSoundCompData::GetSoundPathByIndex(std::int32_t index) const
{
    HOOK_REF(this, index);
    // The result is a reference, so the empty path must outlive the call.
    static const std::string NONE;
    return index >= 0 && index < std::ssize(SoundPath) ? SoundPath[static_cast<std::size_t>(index)] : NONE;
}

void ZoActionSoundCompData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    DescribePaths(f);
    DescribeNumber(f, "Volume", Volume);
    DescribeNumber(f, "Pitch", Pitch);
    f.Byte("Loop", Loop);
    f.Byte("Is3DLevel", Is3DLevel);
    if (f.Since(23))
        f.Byte("LoopWithLogicBar", LoopWithLogicBar);
    if (f.Since(24))
    {
        f("LimitNum", LimitNum);
        f("LimitDuration", LimitDuration);
    }
    if (f.Since(30))
        f("SpecialFootstepId", SpecialFootstepId);
    if (f.Since(40))
        f.Byte("DestroyByAction", DestroyByAction);
}

void ZoActionSoundCompData::DescribePaths(engine::Fields& f)
{
    if (f.Form(WRITTEN))
    {
        f("SoundPath", SoundPath);
        f("SoundRatios", SoundRatios);
        // With one path or none the chances do not matter and may be left out. Three paths with
        // two chances are refused.
        if (SoundPath.size() > 1 && SoundRatios.size() != SoundPath.size())
            f.Refuse("SoundRatios", "each path needs its chance in tenths");
        return;
    }
    if (!f.Since(25))
    {
        f.Items(SoundPath, 1);
        // The only path gets all ten tenths.
        SoundRatios = {10};
        return;
    }
    auto count = static_cast<std::int32_t>(SoundPath.size());
    // Writing stores the size of the list, while reading replaces it with the count in the file.
    f("SoundPath.Length", count);
    if (count < 0)
        throw EndOfData();
    if (f.IsReading())
    {
        f.Items(SoundPath, count);
        f.Items(SoundRatios, count);
        return;
    }
    // All paths go before all chances, as the reading branch above expects them.
    for (std::size_t i = 0; i < SoundPath.size(); ++i)
        f(("SoundPath" + std::to_string(i)).c_str(), SoundPath[i]);
    for (std::size_t i = 0; i < SoundPath.size(); ++i)
    {
        // A missing chance is written as 0, because the count applies to both lists: two paths
        // with the single chance 10 are stored with 10 and 0.
        std::int32_t ratio = i < SoundRatios.size() ? SoundRatios[i] : 0;
        f(("SoundRatios" + std::to_string(i)).c_str(), ratio);
    }
}
