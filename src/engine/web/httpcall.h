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
    std::optional<std::string> post = {}; // the body; none: GET
    std::vector<Pair> headers = {};       // a post without "Content-Type" is a form
    bool unpack = false;                  // asks for gzip and unpacks it

    // Milliseconds, 0 = none. Idle is how long no byte moves while the caller waits.
    int connectLimit = 5000;
    int idleLimit = 100000;
    int wholeLimit = 0;

    static constexpr std::size_t LARGEST_TEXT = 4 << 20; // more than any list or notice that servers send
    std::size_t largestBody = SIZE_MAX;                  // unpacked
};

struct HttpError : std::runtime_error
{
    using std::runtime_error::runtime_error;
    int status = 0;         // 400 and above, or 0: no whole answer came
    bool wasCutOff = false; // the connection ended before the body did
};

/// One blocking HTTP or HTTPS request, for any thread. The server's certificate is always checked. What goes wrong is
/// thrown as HttpError.
class HttpCall
{
public:
    explicit HttpCall(HttpRequest request);
    HttpCall(const HttpCall&) = delete;
    ~HttpCall();

    /// Sends the request and waits until the answer begins to come.
    void Open();
    /// 0 while there is no answer.
    int Status() const { return mStatus; }
    /// The length that the answer declares for its body, or -1.
    std::int64_t Length() const { return mLength; }
    /// Some of the body, 0 bytes at its end. The transfer stands still while nobody reads.
    std::size_t Read(void* to, std::size_t size);
    std::string ReadAll();
    /// Name and value of the cookies received.
    std::vector<HttpRequest::Pair> Cookies() const;

    /// From any thread: ends a waiting call at once, and all later ones.
    void Cancel();

    /// At the start of the program: a file with more certificates to trust, such as a test server's.
    static void Trust(const std::string& certificateFile);

private:
    using Clock = std::chrono::steady_clock;

    class Unpacker;

    static std::size_t Receive(char* data, std::size_t, std::size_t size, void* call);
    bool IsPacked() const;
    void Set();
    void Start();
    bool Append(char* data, std::size_t size);
    /// Moves bytes, or waits for some.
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
    std::size_t mRoom; // for the rest of the body
    bool mIsTooLarge = false;
    bool mPaused = false;
    bool mEnded = false;
    std::int64_t mMoved = 0;
    Clock::time_point mStarted, mLastMove;
};

} // namespace engine
