#pragma once

#include "engine/assets/assetrequest.h"

namespace engine
{

/// The content that comes with the program and is there before any bundle: the files in the data folder's "Resources".
/// Paths are relative to it and have no extension: "Update/DlgLogo". When files differ only in their extension, the
/// first of the wanted class counts, in name order.
class Resources
{
public:
    /// Loads an asset. Null for an unknown path or another class.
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
    /// Loads all assets of a class in a folder and those below it, in name order.
    template <class T>
    static std::vector<Ref<T>> LoadAll(std::string_view folder)
    {
        std::vector<Ref<T>> found;
        for (AssetSlot* slot : Below(folder))
            if (Ref<T> object = Cast<T>(LoadSlot(*slot)))
                found.push_back(std::move(object));
        return found;
    }

    /// Puts an object made in code under a path, ahead of the files. Null removes it. For tests.
    static void Register(std::string_view path, Ref<Object> object);

    /// The slot of an asset by its whole path, "Assets/Resources/Update/DlgLogo.prefab".
    static AssetSlot* Open(std::string_view path);
    /// The slot of a built-in scene by its plain name.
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
