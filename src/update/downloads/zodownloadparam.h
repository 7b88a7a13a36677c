#pragma once

#include "net/http/webclient.h"

enum class DOWN_LOAD_STATE
{
    NONE = 0,
    LOADING = 1,
    ERROR = 2,
    SUCCED = 3
};

/// One file to be downloaded, from any of several addresses. Nobody changes it while a manager works on it.
class ZoDownloadParam : public engine::Counted
{
public:
    static constexpr std::int64_t ANY_SIZE = INT64_MAX;

    std::string FilePathName;        // the target
    std::string FileName;            // the end of FilePathName, when the file is stored under its coded name
    std::string MD5;                 // empty when the file isn't verified
    std::int64_t MaxSize = ANY_SIZE; // a larger answer is a failure
    std::string SignedBy;            // the public key for the signature beside the file; empty when none is needed
    std::string SignedAs;            // the signed bytes are this text, and then the file
    std::int32_t MaxTry = 0;
    std::int32_t Timeout = 10;     // the limit for connecting, in seconds
    bool UseDownloadLimit = false; // uses the worker with its speed limit instead of an engine request
    engine::Callback<void(bool succeeded)> ResultCallBack;
    HttpProc::WebClient::DownloadCallBack DownLoadCallBack; // called on the worker's thread

    std::atomic<DOWN_LOAD_STATE> LoadState = DOWN_LOAD_STATE::NONE;
    std::int32_t TryCount = 0;
    const std::int32_t downloadMark = ++static_downloadMark;

    /// The download of a server's version file, from which the device learns what it will run. `name` is the file's
    /// name on the server.
    static engine::Ref<ZoDownloadParam> OfVersionFile(const std::string& name, const std::string& address,
                                                      const std::string& target);

    // Each of these adds addresses and sets MaxTry to twice their number.
    void URL(const std::string& address) { AddToURLLst(address); }
    void SpareURLs(const std::vector<std::string>& addresses) { AddToURLLst(addresses); }
    void AddToURLLst(const std::string& address);
    void AddToURLLst(const std::vector<std::string>& addresses);
    bool HasURL() const { return !mURLLst.empty(); }
    /// The address for an attempt. The addresses are used in turn.
    std::string GetLoadURL(std::int32_t tryCount) const;
    /// The address of the current attempt.
    std::string TryURL() const;
    void TryURL(std::string address);

    bool IsEndWithFileName(const std::string& filename) const;
    bool CanCallBack() const;
    // Whichever of these is called first calls the callback.
    void CallBack();
    void CallbackSuccess();
    void Release();

private:
    static inline std::atomic<std::int32_t> static_downloadMark = 0;

    std::vector<std::string> mURLLst;
    mutable std::mutex mTryURLLock;
    std::string mTryURL;
};
