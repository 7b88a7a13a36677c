#pragma once

#include "net/http/webclient.h"

class ZoDownloadParam;

/// A file that is being downloaded. It is first written to a temporary file and verified, and then replaces the target
/// in one step. It has to be made on the main thread; then any thread may use it.
struct DownloadFile
{
    std::string temporary;
    std::string target = {}; // empty when the name leads out of its folder
    std::string md5 = {};    // empty when any content is accepted
    std::int64_t maxSize = INT64_MAX;
    std::string signedBy = {}; // the public key when the file needs a signature
    std::string signedAs = {}; // the signed bytes are this text, and then the file

    static DownloadFile Of(const ZoDownloadParam& param, std::string temporary);

    /// The file with the signature, which is beside the file on the server. Its name ends with this.
    static constexpr char SIGNATURE[] = ".sig";
    DownloadFile Signature() const;
    /// Whether the signature fits the file. Both are read from their temporary files. A wrong signature is logged.
    bool IsSigned() const;

    /// Downloads the file and waits for it, with its signature if it needs one. Only web addresses are allowed.
    bool Fetch(HttpProc::WebClient& client, const std::string& url,
               const HttpProc::WebClient::DownloadCallBack& progress, std::int32_t timeout) const;
    /// Throws when more bytes have come than the file may have.
    void CheckSize(std::int64_t received) const;
    /// Whether the temporary file has the right content.
    bool Verify() const;
    bool Accepts(const std::string& digest) const { return md5.empty() || md5 == digest; }
    /// Puts the file in the place of the target. A failure is logged after `logPrefix`, and the old target stays.
    bool Commit(const char* logPrefix = "") const;
};

/// A script's time limit in seconds, as a web client can take it.
std::int32_t SaneTimeout(std::int32_t seconds);
/// A speed limit in bytes, as a web client takes it.
std::int32_t BytesFromKiB(std::int32_t kibibytes);
