#pragma once

#include "net/http/webclient.h"

class ZoDownloadParam;

/// A file on its way: it is fetched into a temporary file, verified, and only then takes the target's place, in one
/// step. Made on the main thread, it serves any.
struct DownloadFile
{
    std::string temporary;
    std::string target = {}; // empty when its name leads out of its folder
    std::string md5 = {};    // empty: any content will do
    std::int64_t maxSize = INT64_MAX;
    std::string signedBy = {}; // the public key, when it needs a signature

    static DownloadFile Of(const ZoDownloadParam& param, std::string temporary);

    /// Its signature, which stands beside it on the server under the name that this adds to.
    static constexpr char SIGNATURE[] = ".sig";
    DownloadFile Signature() const;
    /// Compares the two temporary files. A wrong signature is logged.
    bool IsSigned() const;

    /// Blocks. Only from a web address, and with the signature if it needs one.
    bool Fetch(HttpProc::WebClient& client, const std::string& url,
               const HttpProc::WebClient::DownloadCallBack& progress, std::int32_t timeout) const;
    /// Throws once an answer has grown too large.
    void CheckSize(std::int64_t received) const;
    /// Reads the temporary file.
    bool Verify() const;
    bool Accepts(const std::string& digest) const { return md5.empty() || md5 == digest; }
    /// A failure is logged, after `logPrefix`, and leaves the old target as it was.
    bool Commit(const char* logPrefix = "") const;
};

/// Seconds from a script, as a web client can take them.
std::int32_t SaneTimeout(std::int32_t seconds);
/// A speed limit as a web client takes it.
std::int32_t BytesFromKiB(std::int32_t kibibytes);
