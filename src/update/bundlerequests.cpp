/*
 * Groups callbacks by path in mWaiting, and turns each group into entries of mAnswers once its
 * result is known. Add opens or joins a request, Settle and FailAll move its callbacks across, and
 * only Deliver calls them, so a result goes unheard until someone calls Deliver.
 */
#include "update/bundlerequests.h"

#include <algorithm>

#include "diagnostics/logged.h"

void BundleRequests::Add(const std::string& path, const Callback& callback)
{
    auto request = std::ranges::find(mWaiting, path, &ImmediatelyDownloadInfo::mFilePathName);
    // insert returns the new element, so the iterator is good for the push below even if the
    // vector has moved.
    if (request == mWaiting.end())
        request = mWaiting.insert(request, {path, {}});
    request->mCallback.push_back(callback);
}

void BundleRequests::Withdraw(const std::string& path, const Callback& callback)
{
    std::erase_if(mAnswers, [&](const Answer& answer) { return answer.path == path && answer.callback == callback; });
    const auto request = std::ranges::find(mWaiting, path, &ImmediatelyDownloadInfo::mFilePathName);
    if (request == mWaiting.end())
        return;
    // An emptied request still counts in Has and Paths, and Settle still returns true for it,
    // though it notes no answers.
    if (const auto one = std::ranges::find(request->mCallback, callback); one != request->mCallback.end())
        request->mCallback.erase(one);
}

bool BundleRequests::Has(const std::string& path) const
{
    return std::ranges::count(mWaiting, path, &ImmediatelyDownloadInfo::mFilePathName) > 0;
}

std::vector<std::string> BundleRequests::Paths() const
{
    std::vector<std::string> paths;
    for (const ImmediatelyDownloadInfo& request : mWaiting)
        paths.push_back(request.mFilePathName);
    return paths;
}

bool BundleRequests::Settle(const std::string& path, bool succeeded)
{
    const auto request = std::ranges::find(mWaiting, path, &ImmediatelyDownloadInfo::mFilePathName);
    if (request == mWaiting.end())
        return false;
    for (Callback& callback : request->mCallback)
        mAnswers.push_back({path, std::move(callback), succeeded});
    mWaiting.erase(request);
    return true;
}

void BundleRequests::FailAll()
{
    // Paths returns a copy, which stays valid while Settle erases from mWaiting.
    for (const std::string& path : Paths())
        Settle(path, false);
}

void BundleRequests::Deliver()
{
    while (!mAnswers.empty())
    {
        // The answer leaves the queue before its callback runs, so a callback that calls Deliver
        // doesn't meet it again. Answers noted meanwhile are told by this same loop.
        const Answer answer = std::move(mAnswers.front());
        mAnswers.pop_front();
        Logged([&] { answer.callback(answer.succeeded); });
    }
}
