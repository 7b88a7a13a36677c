#include "engine/core/object.h"

#include "engine/core/application.h"
#include "engine/core/census.h"
#include "engine/core/copy.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"

#include <algorithm>

namespace engine
{

Object* Object::sFirst = nullptr;

Object::Object() : mInstanceId(NewInstanceId())
{
    mNext = sFirst;
    if (mNext)
        mNext->mPrevious = this;
    sFirst = this;
}

Object::Object(const Object& other) : Object()
{
    mName = other.mName;
}

Object::~Object()
{
    (mPrevious ? mPrevious->mNext : sFirst) = mNext;
    if (mNext)
        mNext->mPrevious = mPrevious;
}

std::int32_t Object::NewInstanceId()
{
    static std::atomic<std::int32_t> last = 0;
    return ++last;
}

int Object::CountInMemory()
{
    int count = 0;
    for (const Object* object = sFirst; object; object = object->mNext)
        ++count;
    return count;
}

Ref<Object> Object::Copied() const
{
    const Type* type = Type::Of(*this);
    Ref<Object> copy = type ? type->Make() : nullptr;
    if (copy)
    {
        copy->Name(mName);
        CopyFields(const_cast<Object&>(*this), *copy);
    }
    return copy;
}

void Object::Dead()
{
    DropReferences(*this);
}

/// Takes trees apart in the order that their components rely on.
class Destroyer
{
public:
    static void Run(Object& object)
    {
        if (object.IsDestroyed() || dynamic_cast<Transform*>(&object))
            return;
        std::vector<Ref<Object>> going;
        std::vector<Ref<Component>> components;
        if (Node* node = dynamic_cast<Node*>(&object))
            node->Walk(
                [&](Node& below)
                {
                    going.push_back(&below);
                    components.insert(components.end(), below.mComponents.begin(), below.mComponents.end());
                });
        else if (Component* component = dynamic_cast<Component*>(&object))
            components.push_back(component);
        else
            going.push_back(&object);

        for (const Ref<Component>& component : components)
            if (!component->mEnding)
                End(*component);
        for (const Ref<Component>& component : components)
            if (std::exchange(component->mCreated, false) && component->mCalls->destroyed)
                component->Run(component->mCalls->destroyed);

        going.insert(going.end(), components.begin(), components.end());
        std::erase_if(going, [](const Ref<Object>& one) { return one->IsDestroyed(); });
        for (const Ref<Object>& one : going)
            one->MarkDestroyed();
        for (const Ref<Object>& one : going)
            one->Dead();
        // A callback of one of them may still be running.
        sGraves.insert(sGraves.end(), going.begin(), going.end());
    }

    static void Mark(Object& object)
    {
        if (!object.mMarked)
        {
            object.mMarked = true;
            sMarked.push_back(&object);
        }
    }

    static void Sweep()
    {
        for (std::size_t i = 0; i < sMarked.size(); ++i) // what the calls mark goes in the same sweep
            Run(*Ref<Object>(sMarked[i]));
        sMarked.clear();
        std::vector<Ref<Object>>().swap(sGraves);
    }

    static std::vector<const Object*> Left()
    {
        std::vector<const Object*> all;
        for (const Object* object = Object::sFirst; object; object = object->mNext)
            all.push_back(object);
        return all;
    }

private:
    static void End(Component& component)
    {
        component.mEnding = true;
        component.StopAll();
        if (std::exchange(component.mRunning, false))
        {
            Frame::Leave(component);
            if (component.mCalls->disabled)
                component.Run(component.mCalls->disabled);
        }
    }

    static inline std::vector<Ref<Object>> sMarked;
    static inline std::vector<Ref<Object>> sGraves;
};

void Destroy(Object* object)
{
    if (!object || object->IsDestroyed())
        return;
    if (Application::isPlaying)
        Destroyer::Mark(*object);
    else
        DestroyNow(object);
}

void DestroyNow(Object* object)
{
    if (object)
        Destroyer::Run(*Ref<Object>(object));
}

void SweepMarked()
{
    Destroyer::Sweep();
}

std::vector<const Object*> ObjectsInMemory()
{
    return Destroyer::Left();
}

} // namespace engine
