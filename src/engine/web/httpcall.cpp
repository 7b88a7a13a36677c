/*
 * Runs one HTTP request as a stream that its caller pulls. Open sends it and returns at the first
 * body bytes or the end; Read then hands out the body piece by piece. Both loop over Advance,
 * which lets libcurl work, and libcurl calls Receive, which fills mBody or pauses the transfer
 * when too much is unread. Receive only reports success or failure to the library; CheckEnd later
 * turns a failure into an HttpError. Cancel sets a flag that the next Advance notices.
 */
#include "engine/web/httpcall.h"

#include "engine/core/console.h"
#include "engine/services/text.h"
#include "engine/web/webaddress.h"

#include <algorithm>
#include <cstring>

#include <curl/curl.h>
#include <openssl/ssl.h>
#include <zlib.h>

namespace engine
{

namespace
{

// A threshold and not a cap: with 34815 bytes waiting, Receive still takes in a whole further
// piece.
constexpr std::size_t MOST_UNREAD = 34816;
constexpr long MOST_REDIRECTS = 20;

std::string sTrusted;

// Runs after libcurl has set up the context, so the file's certificates are added to those already
// loaded. A file that can't be read ends the transfer.
CURLcode AddTrusted(CURL*, void* context, void*)
{
    return ::SSL_CTX_load_verify_locations(static_cast<SSL_CTX*>(context), sTrusted.c_str(), nullptr) == 1
               ? CURLE_OK
               : CURLE_SSL_CACERT_BADFILE;
}

std::int64_t Count(CURL* transfer, CURLINFO what)
{
    curl_off_t count = 0;
    ::curl_easy_getinfo(transfer, what, &count);
    return count;
}

long Number(CURL* transfer, CURLINFO what)
{
    long number = 0;
    ::curl_easy_getinfo(transfer, what, &number);
    return number;
}

/// The milliseconds that are left of a limit; a large number when there is none.
int Left(int limit, std::chrono::steady_clock::time_point since)
{
    using namespace std::chrono;
    // Zero would mean to the callers that time is up. Wait merely polls again when this minute has
    // passed.
    if (!limit)
        return 60000;
    // With a limit of 5000 and 1200.7 milliseconds gone, 3800 are left.
    return std::max(0, limit - static_cast<int>(floor<milliseconds>(steady_clock::now() - since).count()));
}

} // namespace

/// Unpacks gzip. The library could do that too, but does not tell when a packed stream is cut off.
class HttpCall::Unpacker
{
public:
    Unpacker() { ::inflateInit2(&mStream, MAX_WBITS + 16); } // with the head of gzip
    Unpacker(const Unpacker&) = delete;
    Unpacker& operator=(const Unpacker&) = delete;
    ~Unpacker() { ::inflateEnd(&mStream); }

    /// False for damaged data. It stops once the text has grown by more than `room`.
    bool Append(char* data, std::size_t size, std::string& to, std::size_t room)
    {
        const std::size_t before = to.size();
        mStream.next_in = reinterpret_cast<Bytef*>(data);
        mStream.avail_in = static_cast<uInt>(size);
        // A full block may mean that more output is pending, so the loop goes on until one is not
        // filled. 40000 bytes come as 16384, 16384 and 7232. Setting avail_out to 0 lets the first
        // round in.
        for (mStream.avail_out = 0; !HasEnded() && mStream.avail_out == 0 && to.size() - before <= room;)
        {
            char block[16384];
            mStream.next_out = reinterpret_cast<Bytef*>(block);
            mStream.avail_out = sizeof block;
            mState = ::inflate(&mStream, Z_NO_FLUSH);
            to.append(block, sizeof block - mStream.avail_out);
        }
        // Z_BUF_ERROR is negative but only says that no progress was possible, as when the output
        // ended exactly with a block. The next piece continues from there.
        return mState >= Z_OK || mState == Z_BUF_ERROR;
    }
    bool HasEnded() const { return mState == Z_STREAM_END; }

private:
    z_stream mStream{};
    int mState = Z_OK;
};

void HttpCall::Trust(const std::string& certificateFile)
{
    sTrusted = certificateFile;
}

HttpCall::HttpCall(HttpRequest request) : mRequest(std::move(request)), mRoom(mRequest.largestBody)
{
    // A local static, so the library is set up once, by the first call made, also when several
    // threads come here together.
    static const CURLcode started = ::curl_global_init(CURL_GLOBAL_DEFAULT);
    mTransfer = ::curl_easy_init();
    mLoop = ::curl_multi_init();
    if (started != CURLE_OK || !mTransfer || !mLoop)
        throw std::bad_alloc();
    mErrorText.resize(CURL_ERROR_SIZE);
}

// The transfer must leave the loop before either is freed, and the header list must last as long
// as the transfer that points to it.
HttpCall::~HttpCall()
{
    ::curl_multi_remove_handle(mLoop, mTransfer);
    ::curl_easy_cleanup(mTransfer);
    ::curl_multi_cleanup(mLoop);
    ::curl_slist_free_all(static_cast<curl_slist*>(mHeaders));
}

// libcurl copies the address, but not the posted body, the header list or the error buffer; these
// belong to members so that they outlive the transfer. Where the address begins with https,
// redirects may lead only to https.
void HttpCall::Set()
{
    const auto set = [this](CURLoption option, auto value) { ::curl_easy_setopt(mTransfer, option, value); };

    set(CURLOPT_URL, WebAddress::Escape(mRequest.address).c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR,
        EqualsIgnoringCase(mRequest.address.substr(0, 5), "https") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
    const WebAddress address(mRequest.address);
    mHost = address.host;
    // An empty proxy also overrides one set in the environment.
    if (address.IsThisMachine())
        set(CURLOPT_PROXY, "");
    if (!sTrusted.empty())
        set(CURLOPT_SSL_CTX_FUNCTION, &AddTrusted);
    set(CURLOPT_COOKIEFILE, ""); // a fresh store
    // This asks the server for gzip, while turning content decoding off below leaves the unpacking
    // to Unpacker.
    if (mRequest.unpack)
        set(CURLOPT_ACCEPT_ENCODING, "gzip");
    set(CURLOPT_HTTP_CONTENT_DECODING, 0L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(mRequest.connectLimit));

    if (mRequest.post)
    {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(mRequest.post->size()));
        set(CURLOPT_POSTFIELDS, mRequest.post->data());
    }
    const auto add = [this](const std::string& line)
    { mHeaders = ::curl_slist_append(static_cast<curl_slist*>(mHeaders), line.c_str()); };
    add("Connection: close");
    add("Expect:"); // no pause before a larger body
    // libcurl sends a header without a value only when it is written with a semicolon; "name:"
    // would remove the header instead.
    for (const auto& [name, value] : mRequest.headers)
        add(value.empty() ? name + ";" : name + ": " + value);
    set(CURLOPT_HTTPHEADER, static_cast<curl_slist*>(mHeaders));

    set(CURLOPT_WRITEFUNCTION, &HttpCall::Receive);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_ERRORBUFFER, mErrorText.data());
    set(CURLOPT_BUFFERSIZE, 65536L); // downloads run half as fast again as with the default
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // a cancelled call does not wait for the name resolver
}

std::size_t HttpCall::Receive(char* data, std::size_t, std::size_t size, void* call)
{
    HttpCall& self = *static_cast<HttpCall*>(call);
    self.mPaused = self.mBody.size() >= MOST_UNREAD;
    // libcurl keeps a refused piece and delivers it again after the pause, so nothing is lost.
    if (self.mPaused)
        return CURL_WRITEFUNC_PAUSE;
    // Returning less than the size makes libcurl end the transfer with a write error.
    return self.Append(data, size) ? size : 0;
}

/// False when the transfer has to end.
bool HttpCall::Append(char* data, std::size_t size)
{
    const std::size_t before = mBody.size();
    bool isSound = true;
    // Decided at the first piece of the body, when the headers have been read.
    if (!mUnpacker && IsPacked())
        mUnpacker = std::make_unique<Unpacker>();
    if (mUnpacker)
        isSound = mUnpacker->Append(data, size, mBody, mRoom);
    else
        mBody.append(data, size);
    const std::size_t grown = mBody.size() - before;
    mIsTooLarge = mIsTooLarge || grown > mRoom;
    // mRoom is what the body may still grow by, counted after unpacking. With 100 left, a piece of
    // 60 leaves 40, and a further 50 is too large; exactly 40 would still fit.
    mRoom -= std::min(grown, mRoom);
    return isSound && !mIsTooLarge;
}

bool HttpCall::IsPacked() const
{
    // The -1 asks for the last response, so after redirects the final answer counts.
    curl_header* encoding = nullptr;
    return mRequest.unpack &&
           ::curl_easy_header(mTransfer, "Content-Encoding", 0, CURLH_HEADER, -1, &encoding) == CURLHE_OK &&
           EqualsIgnoringCase(encoding->value, "gzip");
}

void HttpCall::Open()
{
    try
    {
        Set();
    }
    catch (const std::invalid_argument& error)
    {
        // Fail throws, so a transfer that was not fully set up never starts.
        Fail(error.what());
    }
    ::curl_multi_add_handle(mLoop, mTransfer);
    mStarted = mLastMove = Clock::now();
    // Once a body byte or the end is here, the headers are complete, so the status and length
    // below can be read.
    while (mBody.empty() && !mEnded)
        Advance();

    mStatus = static_cast<int>(Number(mTransfer, CURLINFO_RESPONSE_CODE));
    // For a packed body the header gives the packed size, which isn't what Read returns.
    if (!IsPacked())
        mLength = Count(mTransfer, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
    if (mStatus >= 400)
        Fail("the server answered " + std::to_string(mStatus));
    Log(std::to_string(mStatus), false);
}

std::size_t HttpCall::Read(void* to, std::size_t size)
{
    // More is fetched only when all is handed out, so a read may return less than asked. Zero
    // means the end, provided that size isn't zero.
    if (mRead == mBody.size())
    {
        mBody.clear();
        mRead = 0;
        // Time that the caller spent between two reads must not count as idle time of the
        // connection.
        mLastMove = Clock::now();
        while (mBody.empty() && !mEnded)
            Advance();
    }
    const std::size_t count = std::min(size, mBody.size() - mRead);
    std::memcpy(to, mBody.data() + mRead, count);
    mRead += count;
    return count;
}

std::string HttpCall::ReadAll()
{
    std::string all;
    char block[MOST_UNREAD];
    while (const std::size_t count = Read(block, sizeof block))
        all.append(block, count);
    return all;
}

void HttpCall::Advance()
{
    if (mCancelled)
        Fail("cancelled");
    if (!Left(mRequest.wholeLimit, mStarted)) // bytes may come for ever
        Fail("timed out");
    if (mPaused)
    {
        // Cleared first, because resuming may call Receive at once, and that may pause again.
        mPaused = false;
        ::curl_easy_pause(mTransfer, CURLPAUSE_CONT);
    }
    int running = 0;
    ::curl_multi_perform(mLoop, &running);
    // Waiting is only for an empty body; bytes that have arrived go back to the caller at once.
    if (!running)
        CheckEnd();
    else if (mBody.empty())
        Wait();
}

void HttpCall::Wait()
{
    // Uploaded and header bytes count as movement too, so a long upload doesn't run into the idle
    // limit.
    if (const std::int64_t moved = Moved(); moved != mMoved)
    {
        mMoved = moved;
        mLastMove = Clock::now();
    }
    // With an idle limit of 5000, 2000 milliseconds since the last movement and no whole limit,
    // this is the smaller of 3000 and 60000.
    const int left = std::min(Left(mRequest.idleLimit, mLastMove), Left(mRequest.wholeLimit, mStarted));
    if (!left)
        Fail("timed out");
    ::curl_multi_poll(mLoop, nullptr, 0, left, nullptr);
}

std::int64_t HttpCall::Moved() const
{
    return Count(mTransfer, CURLINFO_SIZE_UPLOAD_T) + Count(mTransfer, CURLINFO_SIZE_DOWNLOAD_T) +
           Number(mTransfer, CURLINFO_HEADER_SIZE);
}

void HttpCall::CheckEnd()
{
    // Set before the checks, so that a call that failed here doesn't start to wait again.
    mEnded = true;
    int left = 0;
    const CURLMsg* message = ::curl_multi_info_read(mLoop, &left);
    const CURLcode result = message ? message->data.result : CURLE_FAILED_INIT;
    // Comes first, because libcurl knows this case only as a write error.
    if (mIsTooLarge)
        Fail("the answer is too large");
    if (result != CURLE_OK)
        Fail(mErrorText[0] ? mErrorText.c_str() : ::curl_easy_strerror(result),
             result == CURLE_PARTIAL_FILE || (result == CURLE_RECV_ERROR && Moved() > 0));
    // Without an announced length, a closed connection looks like a proper end to libcurl; only
    // the missing end of the gzip stream shows the loss.
    if (mUnpacker && !mUnpacker->HasEnded())
        Fail("the packed body is cut short", true);
}

std::vector<HttpRequest::Pair> HttpCall::Cookies() const
{
    curl_slist* lines = nullptr;
    ::curl_easy_getinfo(mTransfer, CURLINFO_COOKIELIST, &lines);
    std::vector<HttpRequest::Pair> cookies;
    for (const curl_slist* each = lines; each; each = each->next)
    {
        const std::string_view line = each->data; // fields between tabs, name and value last
        // In a line ending in "sid", a tab and "abc", value is the tab before abc and name the one
        // before sid.
        const std::size_t value = line.rfind('\t'), name = line.rfind('\t', value - 1);
        cookies.emplace_back(line.substr(name + 1, value - name - 1), line.substr(value + 1));
    }
    ::curl_slist_free_all(lines);
    return cookies;
}

void HttpCall::Cancel()
{
    // The flag is set before the wakeup, so that the woken thread finds it in its next Advance.
    mCancelled = true;
    ::curl_multi_wakeup(mLoop);
}

// Writes a line without the path, the headers and the body, which carry tokens and passwords.
void HttpCall::Log(const std::string& result, bool hasFailed) const
{
    Console::Echo(Console::Level::Information, (mRequest.post ? "POST " : "GET ") + mHost + ": " + result, hasFailed);
}

void HttpCall::Fail(const std::string& text, bool wasCutOff) const
{
    Log(text, true);
    HttpError error(text);
    // Only an error answer sets the status; a transfer that broke after a 200 reports 0.
    error.status = mStatus < 400 ? 0 : mStatus;
    error.wasCutOff = wasCutOff;
    throw error;
}

} // namespace engine
