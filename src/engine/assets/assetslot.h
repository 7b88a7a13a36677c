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

/// What lies in a bundle or folder for one asset.
struct AssetContent
{
    Ref<SharedBytes> bytes;
    std::string settings; // JSON, mostly empty
};

/// Reads and decodes one asset; knows nothing of the object.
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

/// One asset that can be loaded, and the object once it is: as long as that lives, everybody gets the same one.
class AssetSlot : public Counted
{
public:
    /// `read` runs on any thread and throws for damaged content.
    AssetSlot(std::string path, const AssetKind* kind, std::vector<std::string> refs,
              std::function<AssetContent()> read);
    /// For tests: an object made in code.
    AssetSlot(std::string path, Ref<Object> object);
    ~AssetSlot() override;

    /// By whole path, in open bundles and the built-in resources; null when there is none.
    static AssetSlot* Find(std::string_view path);
    /// All that are open, in no order.
    static std::vector<Ref<AssetSlot>> All();

    const std::string& Path() const { return mPath; }
    const AssetKind* Kind() const { return mKind; }
    /// The assets that it names.
    const std::vector<std::string>& Refs() const { return mRefs; }
    const Ref<Object>& Loaded() const { return mObject; }
    bool IsClosed() const { return mIsClosed; }

    /// None, with an error line, when that fails; damaged content is not tried again.
    Ref<Object> Load();
    /// Starts reading, or moves it up.
    void Prepare(int priority);
    /// Whether Load would answer without waiting for the reader thread.
    bool IsPrepared() const;
    /// Reads past the object, and to the end even if the slot is closed meanwhile.
    Ref<AssetJob> NewJob() const { return engine::Make<AssetJob>(mRead, mKind->decode); }

    /// Destroys the object; a later load makes it anew.
    void Unload();
    /// Destroys the object, and nothing can be loaded any more.
    void Close();

private:
    class File;

    Ref<Object> Make(const AssetJob& job);

    std::string mPath;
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
