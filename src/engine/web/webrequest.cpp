/*
 * Runs web and file requests in the background and keeps one result for the thread that asks. Send
 * makes the HttpCall and hands the request to Workers, whose thread calls Run; that takes Fetch or
 * ReadFile and gives the outcome, or an exception turned into one, to End. The first result stays,
 * so Abort can settle a request while its thread is still working. That thread reads the settings
 * without a lock, so they must not change after Send.
 */
#include "engine/web/webrequest.h"

#include "engine/core/file.h"
#include "engine/rendering/assets/texture.h"

#include <condition_variable>
#include <thread>
#include <unordered_set>

namespace engine
{

/// Runs each request in a thread of its own. At the end of the program it aborts all requests and waits for them.
class WebRequest::Workers
{
public:
    static Workers& Get()
    {
        static Workers workers;
        return workers;
    }

    void Start(Ref<WebRequest> request)
    {
        // Held until the request is in the set; otherwise a quick thread could call Forget before
        // the insertion, and the request would stay there for good.
        const std::lock_guard guard(mLock);
        std::thread(
            [this, request]() mutable
            {
                request->Run();
                Forget(request);
                request = nullptr; // may free it, which must be over when the program ends
                // Notifying under the lock keeps the destructor from going on, and from destroying
                // mOneEnded, during the call.
                const std::lock_guard guard(mLock);
                --mThreads;
                mOneEnded.notify_all();
            })
            .detach();
        ++mThreads;
        mRunning.insert(std::move(request));
    }

private:
    // A first call, so that the libraries below it end after the workers.
    Workers() { HttpCall{HttpRequest{}}; }
    ~Workers()
    {
        std::unique_lock lock(mLock);
        for (const Ref<WebRequest>& request : mRunning)
            request->Abort();
        // The wait gives up the lock, which each thread needs to leave the set and the count.
        mOneEnded.wait(lock, [this] { return mThreads == 0; });
    }

    void Forget(const Ref<WebRequest>& request)
    {
        const std::lock_guard guard(mLock);
        mRunning.erase(request);
    }

    std::mutex mLock;
    std::condition_variable mOneEnded;
    std::unordered_set<Ref<WebRequest>> mRunning;
    // Counted apart from mRunning, since a thread leaves that set before it lets go of its
    // request.
    int mThreads = 0;
};

WebRequest::~WebRequest() = default;

void WebRequest::Header(std::string name, std::string value)
{
    mRequest.headers.emplace_back(std::move(name), std::move(value));
}

void WebRequest::Send()
{
    if (mCall)
        throw std::logic_error("a web request is sent once");
    mCall = std::make_unique<HttpCall>(mRequest);
    Workers::Get().Start(this);
}

void WebRequest::Abort()
{
    // Comes before Cancel, so that "aborted" becomes the result and not the error with which the
    // cancelled call ends.
    End({0, "aborted", nullptr});
    if (mCall)
        mCall->Cancel();
}

float WebRequest::Progress() const
{
    if (mDone)
        return 1;
    const std::int64_t length = mLength;
    return length > 0 ? static_cast<float>(static_cast<double>(mReceived) / static_cast<double>(length)) : 0;
}

Ref<Texture2D> WebRequest::Texture() const
{
    if (!Content())
        return nullptr;
    return Texture2D::FromFile({reinterpret_cast<const std::uint8_t*>(Content()->Data()), Content()->Size()});
}

const WebRequest::Result& WebRequest::End() const
{
    static const Result NONE;
    return mDone ? mResult : NONE;
}

void WebRequest::End(Result result)
{
    const std::lock_guard guard(mLock);
    if (mDone)
        return;
    mResult = std::move(result);
    // Set after mResult, because the const End reads mResult without the lock as soon as this is
    // true.
    mDone = true;
}

void WebRequest::Run()
{
    try
    {
        End(mRequest.address.starts_with("file:") && !mOnlyWeb ? ReadFile() : Fetch());
    }
    catch (const HttpError& error)
    {
        End({error.status, error.what(), nullptr});
    }
    catch (const std::system_error& error)
    {
        End({0, error.what(), nullptr, true});
    }
    catch (const std::exception& error)
    {
        End({0, error.what(), nullptr});
    }
}

WebRequest::Result WebRequest::Fetch()
{
    mCall->Open();
    mLength = mCall->Length();
    std::string body;
    std::optional<File> file;
    const std::string beside = mFile + ".part";
    try
    {
        char block[34816];
        while (const std::size_t count = mCall->Read(block, sizeof block))
        {
            if (mWatcher)
                mWatcher({block, count});
            if (mFile.empty())
                body.append(block, count);
            else
            {
                if (!file)
                    file.emplace(beside, File::Mode::Create);
                file->Write(block, count);
            }
            mReceived += static_cast<std::int64_t>(count);
        }
        if (file)
        {
            file->Sync(); // here, since it can take long
            file->Close();
        }
    }
    catch (...)
    {
        if (file)
            File::Delete(beside);
        throw;
    }
    const std::lock_guard guard(mLock); // once Abort has returned, the file does not appear any more
    // Only a 200 gets the final name. After a 206, for example, or an Abort that came first, the
    // partial file is deleted.
    if (file && mCall->Status() == 200 && !mDone)
        File::Rename(beside, mFile);
    else if (file)
        File::Delete(beside);
    return {mCall->Status(), "", mFile.empty() ? Make<SharedBytes>(std::move(body)) : nullptr};
}

// The path is taken as it stands: '%' and '#' belong to names.
WebRequest::Result WebRequest::ReadFile() const
{
    const std::size_t path = mRequest.address.find_first_not_of('/', std::string_view("file:").size());
    if (path == std::string::npos)
        throw std::invalid_argument("no file address");
    const std::string source = "/" + mRequest.address.substr(path);
    if (mFile.empty())
        return {200, "", Make<SharedBytes>(File::ReadAll(source))};
    File::Copy(source, mFile);
    return {200, "", nullptr};
}

} // namespace engine
