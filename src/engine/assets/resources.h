#pragma once

#include "engine/assets/assetrequest.h"

namespace engine
{

/// The content inside the application, there before any bundle: the files under the data folder's "Resources". Paths
/// are relative to it, without extension: "Update/DlgLogo". Of files that differ only in extension the first in name
/// order that is of the wanted class counts.
class Resources
{
public:
    /// None for an unknown path or another class.
    template <class T = Object>
    static Ref<T> Load(std::string_view path)
    {
        AssetSlot* slot = Choose(path, IsA<T>);
        return slot ? Cast<T>(LoadSlot(*slot)) : nullptr;
    }
    template <class T = Object>
    static Ref<AssetRequest> LoadAsync(std::string_view path)
    {
        return Make<AssetRequest>(std::string(path), Choose(path, IsA<T>));
    }
    /// All of a class under a folder, in name order.
    template <class T>
    static std::vector<Ref<T>> LoadAll(std::string_view folder)
    {
        std::vector<Ref<T>> found;
        for (AssetSlot* slot : Below(folder))
            if (Ref<T> object = Cast<T>(LoadSlot(*slot)))
                found.push_back(std::move(object));
        return found;
    }

    /// For tests: an object made in code under a path, ahead of the files; none takes it off.
    static void Register(std::string_view path, Ref<Object> object);

    /// By the whole path that assets use for each other, "Assets/Resources/Update/DlgLogo.prefab".
    static AssetSlot* Open(std::string_view path);
    /// A built-in scene by its plain name.
    static AssetSlot* FindScene(std::string_view name);

private:
    template <class T>
    static bool IsA(const Object* object)
    {
        return dynamic_cast<const T*>(object) != nullptr;
    }
    static AssetSlot* Choose(std::string_view path, bool (*fits)(const Object*));
    static std::vector<AssetSlot*> Below(std::string_view folder);
    static Ref<Object> LoadSlot(AssetSlot& slot);
};

} // namespace engine
