#pragma once

#include "engine/core/node.h"

#include <cstdint>
#include <string>

enum class ScnObjType
{
    SOT_TERRAIN = 0,
    SOT_BUILDING = 1,
    SOT_DYNBUILDING = 2,
    SOT_GRASS = 3,
    SOT_ORNAMENT = 4,
    SOT_EFFECT = 5,
    SOT_COLLIDE = 6,
    SOT_NUMBER = 7
};

/// A thing of the map, with the node that shows it. The scene keeps these objects by kind and id.
class ZoScnObject : public engine::Counted
{
public:
    explicit ZoScnObject(ScnObjType type) : ObjType(type) {}

    /// Makes a dynamic building, grass or a collider; null for any other kind.
    static engine::Ref<ZoScnObject> CreateScnObject(ScnObjType type);

    ScnObjType ObjType;
    std::uint32_t ID = 0;
    std::string Name;

    /// Whether its node is active. Also true without a node.
    bool IsActive() const;
    virtual void SetActive(bool active);
    virtual void Load(engine::Node* node);
    /// Forgets the node, which stays in the scene.
    virtual void UnLoad();
    virtual bool AfterLoad();
    virtual bool BeforeUnLoad();
    virtual void Update(float seconds);

    void SetPosition(const engine::vec3& position);
    engine::vec3 GetPosition() const;

    int IncRef();
    /// Takes one off the count, which never goes below 0.
    int DecRef();

protected:
    engine::Ref<engine::Node> _ScnObj;

private:
    int mRefCount = 0;
};

class ZoScnEffect : public ZoScnObject
{
public:
    ZoScnEffect() : ZoScnObject(ScnObjType::SOT_EFFECT) {}
};

class ZoScnTree : public ZoScnObject
{
public:
    ZoScnTree() : ZoScnObject(ScnObjType::SOT_ORNAMENT) {}
};
