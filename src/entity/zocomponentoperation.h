#pragma once

#include "entity/zobasecomponent.h"
#include "entity/zodraxhelperutil.h"

#include <vector>

/// A component that owns others and updates them, in the order of its list.
class ZoComponentOperation : public ZoBaseComponent
{
public:
    ~ZoComponentOperation() override;

    void AddComponent(ZoBaseComponent* component);
    template <class T>
    T* AddComponent()
    {
        const engine::Ref<T> component = MakeComponent<T>();
        AddComponent(component);
        return component;
    }
    /// Adds a component of an entity. A used one is taken if one waits.
    template <class T>
    T* AddEntityComp(ENTITY_COMP_TYPE type)
    {
        const engine::Ref<T> component = ZoDraxHelperUtil::GetEntityCompClass<T>(type);
        AddComponent(component);
        return component;
    }
    /// Takes a component off the list. The component is not told.
    void DelComponent(ZoBaseComponent* component);
    void DelComponentByIndex(int index);

    int GetComponentCount() const;
    ZoBaseComponent* GetComponentByIndex(int index) const;
    template <class T>
    T* GetComponent() const
    {
        for (const engine::Ref<ZoBaseComponent>& component : mListComponent)
            if (T* found = dynamic_cast<T*>(component.Get()))
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponents() const
    {
        std::vector<T*> all;
        for (const engine::Ref<ZoBaseComponent>& component : mListComponent)
            if (T* found = dynamic_cast<T*>(component.Get()))
                all.push_back(found);
        return all;
    }

    void Update(float deltaTime) override;
    void LateUpdate() override;
    void Start() override;
    // These two first sort the list by ENTITY_COMP_TYPE.
    void OnReset() override;
    void OnDestroy() override;

protected:
    /// Visits all components. The list may change meanwhile; components that are appended are visited too.
    template <class Visit>
    void ForEachComponent(Visit visit)
    {
        for (std::size_t i = 0; i < mListComponent.size(); ++i)
            visit(*engine::Ref(mListComponent[i]));
    }

private:
    void SortByKind();
    void Disown(ZoBaseComponent& component) const;

    std::vector<engine::Ref<ZoBaseComponent>> mListComponent;
};
