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

/// A web request that the main thread polls. It runs to its end even when nobody keeps it. "file:" addresses read
/// files of this machine.
class WebRequest : public Operation
{
public:
    explicit WebRequest(std::string address) { mRequest.address = std::move(address); }
    ~WebRequest() override;

    // Before Send.
    /// Sends this text in place of a GET.
    void Post(std::string body) { mRequest.post = std::move(body); }
    void Header(std::string name, std::string value);
    /// Seconds without a single byte; 0 = never.
    void TimeOut(int seconds) { mRequest.idleLimit = seconds * 1000; }
    /// Ends it with an error once a web answer is larger.
    void AtMost(std::size_t bytes) { mRequest.largestBody = bytes; }
    /// The body goes into this file, which appears only once it is complete.
    void SaveTo(std::string file) { mFile = std::move(file); }
    /// Sees each piece of a web answer's body first, on the request's own thread. What it throws ends the request.
    using Watcher = std::function<void(std::string_view block)>;
    void Watch(Watcher watcher) { mWatcher = std::move(watcher); }
    /// Refuses "file:".
    void AllowOnlyWeb() { mOnlyWeb = true; }

    void Send();
    /// Ends it, with an error, if it still runs.
    void Abort();

    bool IsDone() const override { return mDone; }
    /// 0 up to the end when the answer announces no length.
    float Progress() const override;
    std::int64_t Received() const { return mReceived; }
    const std::string& Address() const { return mRequest.address; }

    // Empty or 0 until it is done.
    /// The status of a whole answer; 0 also when the body ended early.
    std::int64_t Code() const { return End().code; }
    bool IsNetworkError() const { return !End().error.empty() && !End().code; }
    bool IsHttpError() const { return End().code >= 400; }
    /// A file of this machine could not be read or written.
    bool IsFileError() const { return End().isFileError; }
    const std::string& Error() const { return End().error; }
    /// None after an error and for a body that went into a file.
    const Ref<SharedBytes>& Content() const { return End().content; }
    std::string_view Text() const { return Content() ? Content()->Text() : std::string_view(); }
    /// A new texture of the content; a small placeholder when that is no picture.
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
    /// The first end counts.
    void End(Result result);
    // On the worker's thread.
    void Run();
    Result Fetch();
    Result ReadFile() const;

    HttpRequest mRequest{.connectLimit = 0, .idleLimit = 0};
    std::string mFile;
    Watcher mWatcher;
    bool mOnlyWeb = false;
    std::unique_ptr<HttpCall> mCall;

    std::atomic<std::int64_t> mReceived = 0, mLength = -1;
    std::mutex mLock; // for the end
    std::atomic<bool> mDone = false;
    Result mResult; // unchanged once done
};

/// Ends a request with the steps that wait for it.
class RequestOfSteps
{
public:
    explicit RequestOfSteps(Ref<WebRequest> request) : mRequest(std::move(request)) {}
    RequestOfSteps(const RequestOfSteps&) = delete;
    ~RequestOfSteps() { mRequest->Abort(); }

private:
    Ref<WebRequest> mRequest;
};

} // namespace engine
