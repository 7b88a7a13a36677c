#pragma once

#include "engine/rendering/assets/material.h"

/// What an actor's own materials held before any look of its carriers wrote on them. The carriers of an actor are
/// numbered: 1 is the one on which it hangs, 2 the one on which that hangs. 0 stands for the actor itself, whose looks
/// write for good.
class OverwrittenValues : public engine::Counted
{
public:
    /// Runs `write`, which sets a property or a keyword of a material for a look that came from this carrier.
    template <class F>
    void Write(engine::Material& material, engine::PropertyId id, bool isKeyword, int carrier, F&& write)
    {
        const Entry value{&material, id, isKeyword, carrier, {}, {}};
        if (carrier > 0)
            Remember(value);
        write(material);
        NoteWritten(value);
    }
    /// Puts back what this carrier and those beyond it were the last to overwrite, but nothing that has been written
    /// since by somebody else.
    void PutBack(int carrier);
    void Clear() { mEntries.clear(); }

private:
    struct Entry
    {
        engine::Ref<engine::Material> material;
        engine::PropertyId id;
        bool isKeyword = false;
        int carrier = 0; // the last that wrote it
        engine::PropertyValue before, written;

        bool IsOf(const Entry& other) const;
        engine::PropertyValue Read() const;
        void PutBack() const;
    };

    void Remember(const Entry& value);
    void NoteWritten(const Entry& value);

    std::vector<Entry> mEntries;
};
