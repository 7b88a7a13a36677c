#pragma once

#include "engine/core/callback.h"

#include <deque>
#include <string>

/// The callbacks that wait for bundles, the oldest first. Each is called exactly once. An answer is noted when it is
/// known, and told in Deliver, since a callback may ask again or end the updater.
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

    /// Adds a callback for a path. If there is a request for that path, it joins that.
    void Add(const std::string& path, const Callback& callback);
    /// Removes a callback. The request itself stays.
    void Withdraw(const std::string& path, const Callback& callback);

    bool Has(const std::string& path) const;
    std::vector<std::string> Paths() const;

    /// Ends a request with its result. False when there is none for that path.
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
