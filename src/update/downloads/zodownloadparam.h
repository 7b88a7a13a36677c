#pragma once

#include "net/http/webclient.h"

enum class DOWN_LOAD_STATE
{
    NONE = 0,
    LOADING = 1,
    ERROR = 2,
    SUCCED = 3
};

/// One file to fetch, from any of several addresses. It is left alone while a manager works on it.
class ZoDownloadParam : public engine::Counted
{
public:
    static constexpr std::int64_t ANY_SIZE = INT64_MAX;

    std::string FilePathName;        // the target
    std::string FileName;            // the end of that, when it is to be stored under its coded name
    std::string MD5;                 // empty: not verified
    std::int64_t MaxSize = ANY_SIZE; // an answer that outgrows it has failed
    std::string SignedBy;            // a public key: the signature beside the file must fit; empty: none is asked for
    std::int32_t MaxTry = 0;
    std::int32_t Timeout = 10;     // s, for connecting
    bool UseDownloadLimit = false; // on a worker with a speed limit, in place of an engine request
    engine::Callback<void(bool succeeded)> ResultCallBack;
    HttpProc::WebClient::DownloadCallBack DownLoadCallBack; // on the worker's thread

    std::atomic<DOWN_LOAD_STATE> LoadState = DOWN_LOAD_STATE::NONE;
    std::int32_t TryCount = 0;
    const std::int32_t downloadMark = ++static_downloadMark;

    /// For a server's version file, from which it follows what the device will run.
    static engine::Ref<ZoDownloadParam> OfVersionFile(const std::string& address, const std::string& target);

    // Each addition sets MaxTry to twice the number of addresses.
    void URL(const std::string& address) { AddToURLLst(address); }
    void SpareURLs(const std::vector<std::string>& addresses) { AddToURLLst(addresses); }
    void AddToURLLst(const std::string& address);
    void AddToURLLst(const std::vector<std::string>& addresses);
    bool HasURL() const { return !mURLLst.empty(); }
    /// They take turns.
    std::string GetLoadURL(std::int32_t tryCount) const;
    /// That of the current attempt.
    std::string TryURL() const;
    void TryURL(std::string address);

    bool IsEndWithFileName(const std::string& filename) const;
    bool CanCallBack() const;
    // The callback is called only once.
    void CallBack();
    void CallbackSuccess();
    void Release();

private:
    static inline std::atomic<std::int32_t> static_downloadMark = 0;

    std::vector<std::string> mURLLst;
    mutable std::mutex mTryURLLock;
    std::string mTryURL;
};
