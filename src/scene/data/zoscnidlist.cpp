/*
 * Converts a list of ids between its text, with or without the number in front, and what files
 * hold. Load and Save work on the file directly, while Describe chooses between them and a plain
 * text field. mIsLoaded decides whether the number must still be added.
 */
#include "scene/data/zoscnidlist.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/recordfields.h"
#include "scene/data/zoscndatanpc.h"

std::string ZoScnIDList::CountedText() const
{
    if (!mIsLoaded || mText.empty())
        return mText;
    // "5,7,9" has 2 commas and so 3 ids, which gives "3,5,7,9".
    return std::to_string(std::ranges::count(mText, ',') + 1) + "," + mText;
}

void ZoScnIDList::Load(ZoBinaryFile* file, std::uint32_t version)
{
    mText = ZoScnNpcArea::LoadStringIDs(file, version);
    mIsLoaded = true;
}

bool ZoScnIDList::Save(ZoBinaryFile* file) const
{
    const std::string text = CountedText();
    ZoScnNpcArea::SaveStringIDs(file, text); // which is false for "0" too
    const auto entries = engine::Split(text, ',', true);
    // Asks whether a number can be read, not whether it differs from zero, so "0" counts as saved.
    return entries.empty() || engine::Read<std::int32_t>(entries.front());
}

void ZoScnIDList::Describe(engine::Fields& f, const char* name)
{
    RecordFields* const record = RecordFields::Of(f);
    if (record && f.IsReading())
        return Load(record->file, record->version);
    if (record)
    {
        // One failure stays noted, whatever is saved after it.
        record->isSaved &= Save(record->file);
        return;
    }
    f(name, mText);
    // A text that is no number counts as 1 here and goes on to Parse; "0" is a valid way to say
    // none.
    const bool isNone = engine::Read<std::int32_t>(mText).value_or(1) <= 0;
    if (f.Checks() && !isNone && !Parse(mText).isGood)
        f.Refuse(name, "the number of ids comes first, then so many ids");
}

void ZoScnIDList::Stored::Describe(engine::Fields& f)
{
    // The number comes first, since reading needs it to know how many ids follow.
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
    // "3,5,7" holds 3 numbers but needs 4. In "2,5,7,9" the 9 is left out.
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
