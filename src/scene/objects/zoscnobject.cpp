/*
 * Gives the things of a map their common behaviour around one node, which may be missing: the
 * methods here then do nothing or return a default. CreateScnObject makes the kinds that have a
 * class of their own to load, and those classes override Load, UnLoad, Update and SetActive as
 * they need.
 */
#include "scene/objects/zoscnobject.h"

#include "engine/core/type.h"
#include "foundation/nodes/transformextensions.h"
#include "scene/objects/zoscncollider.h"
#include "scene/objects/zoscndynbuilding.h"
#include "scene/objects/zoscngrass.h"
#include "script/hook.h"

namespace
{

// The constant exists for its initialiser, which enters the names before main code needs them.
// Names and numbers have to follow the enum in the header.
const bool enteredScnObject = engine::Enumeration::Enter<ScnObjType>({{"SOT_TERRAIN", 0},
                                                                      {"SOT_BUILDING", 1},
                                                                      {"SOT_DYNBUILDING", 2},
                                                                      {"SOT_GRASS", 3},
                                                                      {"SOT_ORNAMENT", 4},
                                                                      {"SOT_EFFECT", 5},
                                                                      {"SOT_COLLIDE", 6},
                                                                      {"SOT_NUMBER", 7}});

} // namespace

engine::Ref<ZoScnObject> ZoScnObject::CreateScnObject(ScnObjType type)
{
    HOOK(type);
    switch (type)
    {
    case ScnObjType::SOT_DYNBUILDING:
        return engine::Make<ZoScnDynBuilding>();
    case ScnObjType::SOT_GRASS:
        return engine::Make<ZoScnGrass>();
    case ScnObjType::SOT_COLLIDE:
        return engine::Make<ZoScnCollider>();
    // Callers have to expect null, for instance for SOT_TERRAIN or SOT_EFFECT.
    default:
        return nullptr;
    }
}

bool ZoScnObject::IsActive() const
{
    HOOK(this);
    return !_ScnObj || _ScnObj->IsActiveItself();
}

void ZoScnObject::SetActive(bool active)
{
    HOOK_VOID(this, active);
    if (_ScnObj)
        _ScnObj->Activate(active);
}

void ZoScnObject::Load(engine::Node* node)
{
    HOOK_VOID(this, node);
    // A node set before is only let go, not destroyed.
    _ScnObj = node;
}

void ZoScnObject::UnLoad()
{
    HOOK_VOID(this);
    _ScnObj = nullptr;
}

bool ZoScnObject::AfterLoad()
{
    HOOK(this);
    return true;
}

bool ZoScnObject::BeforeUnLoad()
{
    HOOK(this);
    return true;
}

void ZoScnObject::Update(float seconds)
{
    HOOK_VOID(this, seconds);
}

void ZoScnObject::SetPosition(const engine::vec3& position)
{
    HOOK_VOID(this, position);
    if (_ScnObj)
        TransformExtensions::SetPosition(_ScnObj->GetTransform(), position);
}

engine::vec3 ZoScnObject::GetPosition() const
{
    HOOK(this);
    // Without a node the answer is the origin, which looks the same as a real position there.
    return _ScnObj ? _ScnObj->GetTransform().Position() : engine::vec3(0);
}

int ZoScnObject::IncRef()
{
    HOOK(this);
    // Nothing in this class acts on the count; DecRef takes it from 1 to 0 without freeing
    // anything.
    return ++mRefCount;
}

int ZoScnObject::DecRef()
{
    HOOK(this);
    return mRefCount > 0 ? --mRefCount : 0;
}
