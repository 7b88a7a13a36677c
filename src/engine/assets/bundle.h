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
    /// None for a missing or damaged file, and while the same bundle is open already; bundles are told apart by the
    /// name inside the file.
    static Ref<Bundle> Open(const std::string& file);
    static Ref<BundleRequest> OpenAsync(const std::string& file);
    static const std::vector<Bundle*>& AllOpen();

    explicit Bundle(const BundleFile& file);
    ~Bundle() override;

    /// By path with '/' and extension, exact case. None for an unknown or damaged asset.
    Ref<Object> Load(std::string_view path);
    Ref<AssetRequest> LoadAsync(std::string_view path);
    /// In the order of their paths.
    std::vector<std::string> Paths() const;
    int LoadedCount() const;

    /// Destroys every object loaded from it; running requests end with none.
    void Close();

protected:
    void Dead() override;

private:
    AssetSlot* Find(std::string_view path) const;

    std::vector<Ref<AssetSlot>> mSlots; // by path
};

/// A bundle on its way. Whoever drops the request without taking the bundle closes it.
class BundleRequest : public LoadRequest
{
public:
    explicit BundleRequest(std::string file);
    ~BundleRequest() override;

    const std::string& Path() const override { return mFile; }
    bool IsDone() const override { return mIsDone; }
    using Operation::Priority;
    void Priority(int priority) override;

    /// Reading it early opens the bundle at once, ahead of all other loads.
    Ref<Bundle> Result();
    /// It ends without opening anything, unless it has ended already.
    void Cancel();

protected:
    bool Advance() override;

private:
    friend class Bundle;
    class Job;

    /// None, with one error line, when the file is damaged or open already.
    static Ref<Bundle> Take(const std::string& file, const Job& job);

    std::string mFile;
    Ref<Job> mJob;
    Ref<Bundle> mResult;
    bool mIsDone = false;
};

} // namespace engine
