#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace engine
{

struct HttpRequest
{
    using Pair = std::pair<std::string, std::string>;

    std::string address = {};
    std::optional<std::string> post = {}; // the body of a POST; without one the request is a GET
    std::vector<Pair> headers = {};       // a POST without "Content-Type" sends a form
    bool unpack = false;                  // asks for gzip and unpacks it

    // Milliseconds; 0 is no limit. The idle limit is the time without a byte while the caller waits.
    int connectLimit = 5000;
    int idleLimit = 100000;
    int wholeLimit = 0;

    static constexpr std::size_t LARGEST_TEXT = 4 << 20; // more than any list or notice that servers send
    std::size_t largestBody = SIZE_MAX;                  // the largest body that is accepted, after unpacking
};

struct HttpError : std::runtime_error
{
    using std::runtime_error::runtime_error;
    int status = 0;         // the status of the answer from 400 on; 0 when no whole answer came
    bool wasCutOff = false; // the connection ended before the body did
};

/// One blocking HTTP or HTTPS request, for any thread. The server's certificate is always checked. What goes wrong is
/// thrown as HttpError.
class HttpCall
{
public:
    explicit HttpCall(HttpRequest request);
    HttpCall(const HttpCall&) = delete;
    HttpCall& operator=(const HttpCall&) = delete;
    ~HttpCall();

    /// Sends the request and waits until the answer begins to come.
    void Open();
    /// The status of the answer; 0 while there is none.
    int Status() const { return mStatus; }
    /// The length of the body as the answer declares it, or -1.
    std::int64_t Length() const { return mLength; }
    /// Reads some of the body, and gives 0 at its end. The transfer stands still while nobody reads.
    std::size_t Read(void* to, std::size_t size);
    std::string ReadAll();
    /// The names and values of the cookies that the answer has set.
    std::vector<HttpRequest::Pair> Cookies() const;

    /// Ends a waiting call at once, and all later ones. Any thread may call it.
    void Cancel();

    /// Trusts the certificates in a file as well, such as a test server's. For the start of the program.
    static void Trust(const std::string& certificateFile);

private:
    using Clock = std::chrono::steady_clock;

    class Unpacker;

    static std::size_t Receive(char* data, std::size_t, std::size_t size, void* call);
    bool IsPacked() const;
    void Set();
    bool Append(char* data, std::size_t size);
    /// Transfers bytes, or waits for some.
    void Advance();
    void Wait();
    void CheckEnd();
    std::int64_t Moved() const;
    void Log(const std::string& result, bool hasFailed) const;
    [[noreturn]] void Fail(const std::string& text, bool wasCutOff = false) const;

    HttpRequest mRequest;
    void* mTransfer;
    void* mLoop;
    void* mHeaders = nullptr;
    std::unique_ptr<Unpacker> mUnpacker;
    std::string mHost;
    std::string mErrorText;
    std::atomic<bool> mCancelled = false;

    int mStatus = 0;
    std::int64_t mLength = -1;
    std::string mBody; // received, not yet read
    std::size_t mRead = 0;
    std::size_t mRoom; // how many bytes the body may still get
    bool mIsTooLarge = false;
    bool mPaused = false;
    bool mEnded = false;
    std::int64_t mMoved = 0;
    Clock::time_point mStarted, mLastMove;
};

} // namespace engine
