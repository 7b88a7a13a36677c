#pragma once

/// The second base of all classes whose objects wait in a FreeList between two uses. It knows whether the object waits,
/// so that an object that is given back twice never gets two owners.
class Recyclable
{
public:
    Recyclable() = default;
    Recyclable(const Recyclable&) {}
    Recyclable& operator=(const Recyclable&) { return *this; }

    /// True from the moment it is given back until it is taken again.
    bool IsGivenBack() const { return mGivenBack; }

private:
    friend class FreeList;

    bool mGivenBack = false;
};
