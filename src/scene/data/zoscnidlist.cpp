#include "scene/data/zoscnidlist.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/recordfields.h"
#include "scene/data/zoscndata.h"

void ZoScnIDList::Describe(engine::Fields& f, const char* name)
{
    if (f.Form(ZoScnData::CONTENT) || f.Form(ZoScnData::LINES))
    {
        f(name, mText);
        const bool isNone = engine::Read<std::int32_t>(mText).value_or(1) <= 0;
        if (f.Checks() && !isNone && !Parse(mText).isGood)
            f.Refuse(name, "the number of ids comes first, then so many ids");
        return;
    }
    Stored stored;
    if (!f.IsReading())
    {
        const bool isCounted = !mIsLoaded || mText.empty();
        const auto count = std::count(mText.begin(), mText.end(), ',') + 1;
        stored = Parse(isCounted ? mText : std::to_string(count) + "," + mText);
    }
    stored.Describe(f);
    if (f.IsReading())
    {
        mText = Join(stored.ids);
        mIsLoaded = true;
    }
}

void ZoScnIDList::Stored::Describe(engine::Fields& f)
{
    f(nullptr, count);
    f.Items(ids, count);
}

ZoScnIDList::Stored ZoScnIDList::Parse(const std::string& text)
{
    std::vector<std::int32_t> numbers;
    for (const std::string_view entry : engine::Split(text, ',', true))
    {
        const auto number = engine::Read<std::int32_t>(entry);
        if (!number)
        {
            ZoLogMan::LogException({"an id list holds something else than numbers: ", text});
            return {0, {}, false};
        }
        numbers.push_back(*number);
    }
    if (numbers.empty())
        return {};
    const std::int32_t count = numbers.front();
    if (count <= 0)
        return {count, {}, false};
    if (static_cast<std::size_t>(count) >= numbers.size())
        return {0, {}, false};
    return {count, {numbers.begin() + 1, numbers.begin() + 1 + count}, true};
}

std::string ZoScnIDList::Join(const std::vector<std::int32_t>& ids)
{
    std::string text;
    for (const std::int32_t id : ids)
        text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}
