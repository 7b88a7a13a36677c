#pragma once

#include "engine/assets/sharedbytes.h"
#include "engine/core/object.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

class JsonPacker;

/// The file of an asset while its object is made.
class AssetFile
{
public:
    virtual ~AssetFile() = default;

    /// The path of the asset, such as "Assets/Resources/Config/x.txt".
    virtual const std::string& Path() const = 0;
    virtual const Ref<SharedBytes>& Content() const = 0;
    /// What the kind's decoder made of the content.
    virtual const Ref<Counted>& Decoded() const = 0;
    /// A function that decodes the file's content again, at any time and on any thread. It throws when that fails.
    virtual std::function<Ref<Counted>()> DecodeAgain() const = 0;

    /// Fills the object's described fields with those that the file holds.
    virtual void ReadFields(Object& object) = 0;
    /// Fills the object's described fields from the settings beside the file, "x.png.json" for "x.png". Nothing happens
    /// when there are none.
    virtual void ReadSettings(Object& object) = 0;
    /// Makes the object known before it is complete, so that two assets may name each other.
    virtual void Enter(const Ref<Object>& object) = 0;
};

/// What the program knows of the files of one kind. A room enters its kinds at namespace scope, beside the class:
///
///     const bool entered = engine::AssetKind::Enter("texture", {".png", ".jpg"}, LoadTexture, DecodePicture);
///     const bool entered = engine::AssetKind::Enter<Material>("material", {".mat"});
///
/// Name and path of the object are set by the caller. A loader that throws leaves the asset missing, with one line.
struct AssetKind
{
    /// Makes the object, on the main thread.
    using Load = Ref<Object> (*)(AssetFile& file);
    /// Decodes the content on the reader thread: the part that takes long and touches no engine object.
    using Decode = Ref<Counted> (*)(const SharedBytes& content);
    /// Packs JSON, in content tools, by describing the objects that it holds.
    using Pack = void (*)(JsonPacker& json);

    std::string name;
    std::vector<std::string> extensions; // lower case, with the dot
    Load load = nullptr;
    Decode decode = nullptr;
    /// Set for kinds whose files are JSON in content/ and packed fields in bundles.
    Pack pack = nullptr;

    static bool Enter(std::string name, std::vector<std::string> extensions, Load load, Decode decode = nullptr);
    template <class T>
    static bool Enter(std::string name, std::vector<std::string> extensions)
    {
        return Enter({std::move(name), std::move(extensions), LoadFields<T>, nullptr, PackFields<T>});
    }
    static bool Enter(AssetKind kind);

    static const AssetKind* Find(std::string_view name);
    /// The kind of a file by its longest extension that is known, in any case; null when there is none.
    static const AssetKind* OfFile(std::string_view path);

private:
    template <class T>
    static Ref<Object> LoadFields(AssetFile& file)
    {
        const Ref<T> asset = engine::Make<T>();
        file.Enter(asset);
        file.ReadFields(*asset);
        return asset;
    }
    template <class T>
    static void PackFields(JsonPacker& json)
    {
        Describe(*engine::Make<T>(), json); // the class is only known by name here
    }
    static void Describe(Object& object, JsonPacker& json);
};

} // namespace engine
