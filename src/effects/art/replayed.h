#pragma once

#include "engine/core/node.h"

/// The base of art components that begin anew each time they are enabled, because effects are lent again and again. A
/// component writes `Begin`, which looks up what it needs and sets its first values. `Begin` runs before the first
/// frame, when whoever made the component has set its fields, and at each later enabling, so that nothing of the last
/// use shows. Such a component never disables itself, since it would stay disabled in the next use, and it leaves its
/// node as it found it.
template <class T>
class Replayed : public engine::Component
{
public:
    void First()
    {
        mHasBegun = true;
        static_cast<T&>(*this).Begin();
    }
    void Enabled()
    {
        if (mHasBegun)
            static_cast<T&>(*this).Begin();
    }

protected:
    bool HasBegun() const { return mHasBegun; }

private:
    bool mHasBegun = false;
};
