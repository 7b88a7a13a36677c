#pragma once

#include "engine/assets/assetrequest.h"

namespace engine
{

class AssetSlot;
class BundleFile;
class BundleRequest;

/// One open container file and the objects loaded from it. It closes when nobody holds it any more.
class Bundle : public Object
{
public:
    /// Opens a bundle. Null when the file is missing or damaged, or when the same bundle is open already. Bundles are
    /// told apart by the name inside the file.
    static Ref<Bundle> Open(const std::string& file);
    static Ref<BundleRequest> OpenAsync(const std::string& file);
    static const std::vector<Bundle*>& AllOpen();

    explicit Bundle(const BundleFile& file);
    ~Bundle() override;

    /// Loads an asset by its path, with '/' and extension, in exact case. Null for an unknown or damaged one.
    Ref<Object> Load(std::string_view path);
    Ref<AssetRequest> LoadAsync(std::string_view path);
    /// The paths of all assets, in alphabetical order.
    std::vector<std::string> Paths() const;
    int LoadedCount() const;

    /// Closes the bundle: destroys every object loaded from it, and running requests end without a result.
    void Close();

protected:
    void Dead() override;

private:
    AssetSlot* Find(std::string_view path) const;

    std::vector<Ref<AssetSlot>> mSlots; // by path
};

/// Opens a bundle in the background. If the request is dropped before anybody has taken the bundle, that closes again.
class BundleRequest : public LoadRequest
{
public:
    explicit BundleRequest(std::string file);
    ~BundleRequest() override;

    const std::string& Path() const override { return mFile; }
    bool IsDone() const override { return mIsDone; }

    /// The bundle. Asked before the request is done, it opens the file at once, ahead of all other loads.
    Ref<Bundle> Result();
    /// Ends the request without opening the bundle, unless it is open already.
    void Cancel();

protected:
    bool Advance() override;

private:
    friend class Bundle;
    class Job;

    /// Makes the bundle. Null, with an error line, when the file is damaged or open already.
    static Ref<Bundle> Take(const std::string& file, const Job& job);

    std::string mFile;
    Ref<Job> mJob;
    Ref<Bundle> mResult;
    bool mIsDone = false;
};

} // namespace engine
