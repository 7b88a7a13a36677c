#pragma once

#include "engine/core/node.h"

/// The rule for art components: they begin anew at each enabling, because effects are lent again and again. `Begin`
/// takes what the component needs and writes what it starts with. It runs before the first frame, when whoever made the
/// component has set its fields, and again at once at every later enabling, so that nothing of the last use shows. Such
/// a component never disables itself, which would outlast the use, and leaves its node as it found it.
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
