#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <string>

namespace engine
{

class Fields;
class Type;

/// An engine object: a node, a component or an asset. It can be destroyed, and then every reference to it reads as
/// null. Only the main thread may use it.
class Object : public Counted
{
public:
    Object();
    Object(const Object& other);
    Object& operator=(const Object&) { return *this; }
    ~Object() override;

    /// A positive number that stays the same and belongs to no other object during the run.
    std::int32_t InstanceId() const { return mInstanceId; }
    static std::int32_t NewInstanceId();

    virtual const std::string& Name() const { return mName; }
    virtual void Name(std::string name) { mName = std::move(name); }

    /// Names each field that content stores, once.
    virtual void Describe(Fields&) {}
    /// A copy with the same described fields. What else the object holds at run time starts anew.
    virtual Ref<Object> Copied() const;

    /// Lets a root node and everything below it outlive scene changes; called on a component, it does so for the node.
    /// Assets outlive them anyway.
    virtual void Keep() {}
    /// True when the object will be destroyed at the end of the frame.
    bool IsMarked() const { return mMarked; }

    /// The number of living objects of a class and of those derived from it. For tests that look for leaks.
    template <class T = Object>
    static int CountLiving()
    {
        int count = 0;
        for (const Object* object = sFirst; object; object = object->mNext)
            count += !object->IsDestroyed() && dynamic_cast<const T*>(object);
        return count;
    }
    /// The number of all objects, including destroyed ones that somebody still holds, so that a ring of references
    /// shows.
    static int CountInMemory();

protected:
    friend class Destroyer;
    /// Called once the object is destroyed. It lets go of what the object holds, so that no ring of references stays in
    /// memory.
    virtual void Dead();

private:
    static Object* sFirst;

    std::string mName;
    std::int32_t mInstanceId;
    bool mMarked = false;
    Object* mPrevious = nullptr;
    Object* mNext = nullptr;
};

/// Destroys a node with everything below it, a component or an asset at the end of the frame; while the game isn't
/// playing (see Application::isPlaying) at once. Nothing happens for null or a second time.
void Destroy(Object* object);
void DestroyNow(Object* object);

/// Destroys the objects that wait for the end of the frame. `Frame` calls it.
void SweepMarked();

} // namespace engine
