#pragma once

#include "entity/zobasecomponent.h"
#include "entity/zodraxhelperutil.h"

#include <vector>

/// A component that owns others and drives them, in the order of its list.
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
    /// From the free list of the kind.
    template <class T>
    T* AddEntityComp(ENTITY_COMP_TYPE type)
    {
        const engine::Ref<T> component = ZoDraxHelperUtil::GetEntityCompClass<T>(type);
        AddComponent(component);
        return component;
    }
    /// Only takes it off the list: it is told nothing.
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
    // These two put the list in the order of the kinds first.
    void OnReset() override;
    void OnDestroy() override;

protected:
    /// The list may change meanwhile; what is appended is visited too.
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
