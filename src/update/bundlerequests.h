#pragma once

#include "engine/core/callback.h"

#include <deque>
#include <string>

/// Those who wait for bundles, oldest first. Each hears exactly once. An answer is only noted when it is known and told
/// at Deliver, since a callback may ask again, or end the updater.
class BundleRequests
{
public:
    using Callback = engine::Callback<void(bool succeeded)>;

    struct ImmediatelyDownloadInfo
    {
        std::string mFilePathName;
        std::vector<Callback> mCallback;

        std::string ToString() const { return "ImmediatelyDownloadInfo : " + mFilePathName; }
    };

    /// Joins the request for that path, if there is one.
    void Add(const std::string& path, const Callback& callback);
    /// The request itself stays.
    void Withdraw(const std::string& path, const Callback& callback);

    bool Has(const std::string& path) const;
    std::vector<std::string> Paths() const;

    /// Takes the request out; false when there is none.
    bool Settle(const std::string& path, bool succeeded);
    void FailAll();
    void Deliver();

private:
    struct Answer
    {
        std::string path;
        Callback callback;
        bool succeeded;
    };

    std::vector<ImmediatelyDownloadInfo> mWaiting;
    std::deque<Answer> mAnswers;
};
