/*
 * Keeps what materials held before looks of carriers wrote on them, so that it can be put back.
 * Write calls Remember before a carrier's write and NoteWritten after every write; PutBack later
 * undoes those of a carrier and beyond.
 */
#include "effects/material/overwrittenvalues.h"

#include <algorithm>

void OverwrittenValues::PutBack(int carrier)
{
    for (const Entry& entry : mEntries)
        if (entry.carrier >= carrier && entry.material && entry.Read() == entry.written)
            entry.PutBack();
    // Entries that were not put back because somebody else wrote since are dropped too.
    std::erase_if(mEntries, [carrier](const Entry& entry) { return entry.carrier >= carrier || !entry.material; });
}

void OverwrittenValues::Remember(const Entry& value)
{
    auto known = std::ranges::find_if(mEntries, [&](const Entry& entry) { return entry.IsOf(value); });
    if (known == mEntries.end())
    {
        // Erasing invalidates iterators, so this comes before the insertion that sets known anew.
        std::erase_if(mEntries, [](const Entry& entry) { return !entry.material; });
        known = mEntries.insert(mEntries.end(), value);
    }
    else if (known->Read() == known->written)
        return;
    // Reached for a new entry, or when somebody else wrote in between: with before 0.2, written
    // 0.5 and 0.8 found now, before becomes 0.8.
    known->before = known->Read();
}

void OverwrittenValues::NoteWritten(const Entry& value)
{
    // The actor's own write is for good, so there is nothing left to put back.
    if (value.carrier == 0)
        std::erase_if(mEntries, [&](const Entry& entry) { return entry.IsOf(value); });
    for (Entry& entry : mEntries)
        if (entry.IsOf(value))
        {
            // Read back from the material, so that later comparisons use what it really holds.
            entry.written = entry.Read();
            entry.carrier = value.carrier;
        }
}

bool OverwrittenValues::Entry::IsOf(const Entry& other) const
{
    return material == other.material && id == other.id && isKeyword == other.isKeyword;
}

engine::PropertyValue OverwrittenValues::Entry::Read() const
{
    if (isKeyword)
        return material->Keyword(id) ? 1.0f : 0.0f;
    const engine::PropertyValue* const value = material->Find(id);
    return value ? *value : engine::PropertyValue();
}

void OverwrittenValues::Entry::PutBack() const
{
    if (isKeyword)
        material->Keyword(id, before == engine::PropertyValue(1.0f));
    else
        material->Set(id, before);
}
