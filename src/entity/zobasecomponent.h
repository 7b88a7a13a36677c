#pragma once

#include "engine/core/counted.h"
#include "entity/recyclable.h"

#include <cstdint>

/// Something in the game world that a manager ticks, with an id of its own. Unlike the engine's components it stands on
/// no node. Made with MakeComponent.
class ZoBaseComponent : public engine::Counted, public Recyclable
{
public:
    /// Never 0, once InitClass has run.
    std::uint32_t GUID() const { return mGUID; }
    /// Not held: an owner that goes takes itself out.
    engine::Counted* Owner() const { return mOwner; }
    void Owner(engine::Counted* owner) { mOwner = owner; }
    bool Enable() const { return mEnable; }
    void Enable(bool enable) { SetEnable(enable); }
    void SetEnable(bool enable);
    /// Its work is done: it gets no more late steps.
    bool LifeOver() const { return mLifeOver; }
    void LifeOver(bool over) { mLifeOver = over; }

    /// Draws a new id at every call.
    virtual void InitClass();
    virtual void Update(float deltaTime);
    virtual void LateUpdate();
    virtual void Start();
    /// Leaves it ready for another owner.
    virtual void OnDestroy();
    /// Its entity is handed out again by its pool.
    virtual void OnBegin();
    /// Its entity goes back to its pool.
    virtual void OnReset();
    virtual void OnEnabled();
    virtual void OnDisabled();

protected:
    bool mEnable = true;
    bool mLifeOver = false;

private:
    static inline std::uint32_t msGUID = 0;

    std::uint32_t mGUID = 0;
    engine::Counted* mOwner = nullptr;
};

/// Constructs a component and runs InitClass on the complete object, which no constructor can.
template <std::derived_from<ZoBaseComponent> T, class... Arguments>
engine::Ref<T> MakeComponent(Arguments&&... arguments)
{
    engine::Ref<T> component = engine::Make<T>(std::forward<Arguments>(arguments)...);
    static_cast<ZoBaseComponent&>(*component).InitClass();
    return component;
}
