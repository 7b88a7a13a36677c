#pragma once

/// A second base of whatever waits in a free list between two uses: it knows when it does, so that giving it back
/// twice never gives it two owners.
class Recyclable
{
public:
    Recyclable() = default;
    Recyclable(const Recyclable&) {}
    Recyclable& operator=(const Recyclable&) { return *this; }

    /// From the start of its reset step until it is handed out again.
    bool IsGivenBack() const { return mGivenBack; }

private:
    friend class FreeList;

    bool mGivenBack = false;
};
