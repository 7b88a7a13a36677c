#pragma once

#include "engine/core/counted.h"
#include "entity/recyclable.h"

#include <cstdint>

/// Something in the game world that a manager updates in each frame. It has an id of its own. Unlike the engine's
/// components it does not belong to a node. Make one with MakeComponent.
class ZoBaseComponent : public engine::Counted, public Recyclable
{
public:
    /// The id; never 0 after InitClass.
    std::uint32_t GUID() const { return mGUID; }
    /// The component that it belongs to. The link does not keep the owner alive; an owner that is destroyed clears it.
    engine::Counted* Owner() const { return mOwner; }
    void Owner(engine::Counted* owner) { mOwner = owner; }
    bool Enable() const { return mEnable; }
    void Enable(bool enable) { SetEnable(enable); }
    void SetEnable(bool enable);
    /// True when its work is done: LateUpdate is not called any more.
    bool LifeOver() const { return mLifeOver; }
    void LifeOver(bool over) { mLifeOver = over; }

    /// Makes it ready for use and gives it a new id.
    virtual void InitClass();
    virtual void Update(float deltaTime);
    virtual void LateUpdate();
    virtual void Start();
    /// Ends its use, so that it can get another owner.
    virtual void OnDestroy();
    /// Called when the pool lends its entity again.
    virtual void OnBegin();
    /// Called when its entity is given back to the pool.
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
