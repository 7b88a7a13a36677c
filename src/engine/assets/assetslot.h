#pragma once

#include "engine/assets/assetkind.h"
#include "engine/assets/reader.h"

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

/// The stored content of one asset.
struct AssetContent
{
    Ref<SharedBytes> bytes;
    std::string settings; // JSON, mostly empty
};

/// Reads and decodes one asset, without making its object.
class AssetJob : public ReadJob
{
public:
    AssetJob(std::function<AssetContent()> read, AssetKind::Decode decode) : mRead(std::move(read)), mDecode(decode) {}

    void Run() noexcept override;

    AssetContent content;
    Ref<Counted> decoded;
    std::exception_ptr error;

private:
    std::function<AssetContent()> mRead;
    AssetKind::Decode mDecode;
};

/// One asset that can be loaded, and its object once it is. Everybody gets the same object as long as it lives.
class AssetSlot : public Counted
{
public:
    /// `read` runs on any thread and throws for damaged content.
    AssetSlot(std::string path, const AssetKind* kind, std::vector<std::string> refs,
              std::function<AssetContent()> read);
    /// A slot with an object made in code. For tests.
    AssetSlot(std::string path, Ref<Object> object);
    ~AssetSlot() override;

    /// The slot of an asset by its whole path, in open bundles and the built-in resources; null when there is none. Of
    /// several the newest counts: a patch may bring what the game has started with.
    static AssetSlot* Find(std::string_view path);
    /// All open slots, in no order.
    static std::vector<Ref<AssetSlot>> All();

    const std::string& Path() const { return mPath; }
    const AssetKind* Kind() const { return mKind; }
    /// The paths of the assets that this one names.
    const std::vector<std::string>& Refs() const { return mRefs; }
    const Ref<Object>& Loaded() const { return mObject; }
    bool IsClosed() const { return mIsClosed; }

    /// Loads the object at once. When that fails it gives null and an error line; damaged content is not tried again.
    Ref<Object> Load();
    /// Starts to read the asset, or raises its priority.
    void Prepare(int priority);
    /// Whether Load would answer without waiting for the reader thread.
    bool IsPrepared() const;
    /// A further job for this asset, apart from the object. It can finish even when the slot is closed meanwhile.
    Ref<AssetJob> NewJob() const { return engine::Make<AssetJob>(mRead, mKind->decode); }

    /// Destroys the object. A later load makes it anew.
    void Unload();
    /// Destroys the object and ends the slot: nothing can be loaded from it any more.
    void Close();

private:
    class File;

    Ref<Object> Make(const AssetJob& job);

    std::string mPath;
    std::uint64_t mNumber; // in the order of opening
    const AssetKind* mKind;
    std::vector<std::string> mRefs;
    std::function<AssetContent()> mRead;
    Ref<AssetJob> mJob;
    Ref<Object> mObject;
    bool mIsLoading = false;
    bool mIsDamaged = false;
    bool mIsClosed = false;
};

} // namespace engine
