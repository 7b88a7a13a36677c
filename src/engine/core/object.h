#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <string>

namespace engine
{

class Fields;
class Type;

/// An engine object: a node, a component or an asset. It can be destroyed; every reference to it then reads as null.
/// Main thread only.
class Object : public Counted
{
public:
    Object();
    Object(const Object& other);
    Object& operator=(const Object&) { return *this; }
    ~Object() override;

    /// Positive, constant, never used again during the run.
    std::int32_t InstanceId() const { return mInstanceId; }
    static std::int32_t NewInstanceId();

    virtual const std::string& Name() const { return mName; }
    virtual void Name(std::string name) { mName = std::move(name); }

    /// Names each field that content stores, once.
    virtual void Describe(Fields&) {}
    /// A copy with its own run-time state. The usual one is made by the class's factory and given all described fields.
    virtual Ref<Object> Copied() const;

    /// A root node and all below it outlive the replacing of scenes then; anything else does so anyway.
    virtual void Keep() {}
    /// Goes at the end of the frame.
    bool IsMarked() const { return mMarked; }

    /// Living objects of a class and those derived from it; for tests that look for leaks.
    template <class T = Object>
    static int CountLiving()
    {
        int count = 0;
        for (const Object* object = sFirst; object; object = object->mNext)
            count += !object->IsDestroyed() && dynamic_cast<const T*>(object);
        return count;
    }
    /// The destroyed ones that somebody still holds as well, so that a ring of references shows.
    static int CountInMemory();

protected:
    friend class Destroyer;
    /// Called after it turned none: gives back what it holds, so that no ring of references outlives it.
    virtual void Dead();

private:
    static Object* sFirst;

    std::string mName;
    std::int32_t mInstanceId;
    bool mMarked = false;
    Object* mPrevious = nullptr;
    Object* mNext = nullptr;
};

/// Destroys a node with all below it, a component or an asset at the end of the frame; outside play mode at once.
/// None, or a second time: nothing happens.
void Destroy(Object* object);
void DestroyNow(Object* object);

/// Destroys what was marked. `Frame` calls it.
void SweepMarked();

} // namespace engine
