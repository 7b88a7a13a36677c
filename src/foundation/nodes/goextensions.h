#pragma once

#include "engine/assets/resources.h"
#include "foundation/nodes/zostelletutil.h"

#include <stdexcept>

/// Makes nodes with the components of cut-scenes, some of which start from a data entry (`InitFromData`).
class GOExtensions
{
public:
    template <class T, class Data>
    static T* AddComponentWithData(engine::Node& node, const Data& entry)
    {
        T* component = node.Add<T>();
        component->InitFromData(entry);
        return component;
    }
    template <class T>
    static T* AddDisabledComponent(engine::Node& node)
    {
        T* component = node.Add<T>();
        component->Enable(false);
        return component;
    }
    template <class T, class Data>
    static T* AddDisabledComponentWithData(engine::Node& node, const Data& entry)
    {
        T* component = AddComponentWithData<T>(node, entry);
        component->Enable(false);
        return component;
    }

    /// Makes a component on a new node, which is named after the class.
    template <class T>
    static T* Construct()
    {
        return ZoStelletUtil::NewStellet(engine::TypeOf<T>().FullName())->template Add<T>();
    }
    /// Copies a built-in template and gives the component that is on it; null when it has none. It throws for an
    /// unknown name.
    template <class T>
    static T* ConstructFromResource(const std::string& name)
    {
        const engine::Ref<engine::Node> copy = engine::Clone(engine::Resources::Load<engine::Node>(name));
        if (!copy)
            throw std::invalid_argument("no built-in template " + name);
        return copy->Get<T>();
    }

    // These do the same, and the node survives scene loads.
    template <class T>
    static T* ConstructPersistant()
    {
        return Kept(Construct<T>());
    }
    template <class T>
    static T* ConstructFromResourcePersistant(const std::string& name)
    {
        return Kept(ConstructFromResource<T>(name));
    }

private:
    template <class T>
    static T* Kept(T* component)
    {
        ZoStelletUtil::DontDestroyOnLoad(component);
        return component;
    }
};
