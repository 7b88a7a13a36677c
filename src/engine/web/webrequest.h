#pragma once

#include "engine/assets/sharedbytes.h"
#include "engine/core/operation.h"
#include "engine/web/httpcall.h"

#include <functional>
#include <memory>
#include <mutex>

namespace engine
{

class Texture2D;

/// A web request that the main thread asks whether it is done. It runs to its end even when nobody holds it. "file:"
/// addresses read files of this machine.
class WebRequest : public Operation
{
public:
    explicit WebRequest(std::string address) { mRequest.address = std::move(address); }
    ~WebRequest() override;

    // These have to be called before Send.
    /// Sends this text as a POST, in place of a GET.
    void Post(std::string body) { mRequest.post = std::move(body); }
    void Header(std::string name, std::string value);
    /// Ends the request after so many seconds without a byte; 0 waits for ever.
    void TimeOut(int seconds) { mRequest.idleLimit = seconds * 1000; }
    /// Ends the request with an error when the answer is larger.
    void AtMost(std::size_t bytes) { mRequest.largestBody = bytes; }
    /// Writes the body into a file, which appears only once it is complete.
    void SaveTo(std::string file) { mFile = std::move(file); }
    /// Shows each piece of a web answer's body to a function, on the request's own thread. An exception from it ends
    /// the request.
    using Watcher = std::function<void(std::string_view block)>;
    void Watch(Watcher watcher) { mWatcher = std::move(watcher); }
    /// Refuses "file:" addresses.
    void AllowOnlyWeb() { mOnlyWeb = true; }

    void Send();
    /// Ends a running request with an error.
    void Abort();

    bool IsDone() const override { return mDone; }
    /// How much of the answer has come. It stays 0 up to the end when the answer announces no length.
    float Progress() const override;
    std::int64_t Received() const { return mReceived; }
    const std::string& Address() const { return mRequest.address; }

    // These are empty or 0 until the request is done.
    /// The status of the answer. It is 0 when no whole answer came.
    std::int64_t Code() const { return End().code; }
    bool IsNetworkError() const { return !End().error.empty() && !End().code; }
    bool IsHttpError() const { return End().code >= 400; }
    /// Whether a file of this machine could not be read or written.
    bool IsFileError() const { return End().isFileError; }
    const std::string& Error() const { return End().error; }
    /// The body; null after an error, and when it went into a file.
    const Ref<SharedBytes>& Content() const { return End().content; }
    std::string_view Text() const { return Content() ? Content()->Text() : std::string_view(); }
    /// A new texture of the content. When that is no picture, it is a small placeholder.
    Ref<Texture2D> Texture() const;

private:
    class Workers;

    struct Result
    {
        std::int64_t code = 0;
        std::string error;
        Ref<SharedBytes> content;
        bool isFileError = false;
    };

    const Result& End() const;
    /// Sets the result, unless there is one already.
    void End(Result result);
    // The request's own thread calls these.
    void Run();
    Result Fetch();
    Result ReadFile() const;

    HttpRequest mRequest{.connectLimit = 0, .idleLimit = 0};
    std::string mFile;
    Watcher mWatcher;
    bool mOnlyWeb = false;
    std::unique_ptr<HttpCall> mCall;

    std::atomic<std::int64_t> mReceived = 0, mLength = -1;
    std::mutex mLock; // held while the request ends
    std::atomic<bool> mDone = false;
    Result mResult; // does not change once the request is done
};

/// Ends a request together with the steps that wait for it.
class RequestOfSteps
{
public:
    explicit RequestOfSteps(Ref<WebRequest> request) : mRequest(std::move(request)) {}
    RequestOfSteps(const RequestOfSteps&) = delete;
    RequestOfSteps& operator=(const RequestOfSteps&) = delete;
    ~RequestOfSteps() { mRequest->Abort(); }

private:
    Ref<WebRequest> mRequest;
};

} // namespace engine
