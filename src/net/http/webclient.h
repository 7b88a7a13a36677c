#pragma once

#include "engine/core/callback.h"
#include "engine/services/encoding.h"
#include "engine/web/socket.h"
#include "net/http/webheaders.h"

#include <atomic>
#include <functional>
#include <mutex>
#include <optional>

namespace engine
{
class HttpCall;
struct HttpRequest;
} // namespace engine

namespace HttpProc
{

enum class WORK_STATE
{
    DEFAULT = 0,
    START = 1,
    WORKING = 2,
    DONE = 3,
    CANCELED = 4,
    RET_ERROR = 5,
    NET_ERROR = 6
};

enum class ERROR_CODE
{
    ERR_OK = 0,
    ERR_URL_PARSE = 1,
    ERR_GET_ADDR = 2,
    ERR_OVERFLOW = 3,
    ERR_CREATE_FILE = 4,
    ERR_REQ_DENIED = 5,
    ERR_CONNECTION = 6,
    ERR_UNKNOWN = 7
};

struct UploadArgs
{
    WORK_STATE state = WORK_STATE::DEFAULT;
    ERROR_CODE error = ERROR_CODE::ERR_OK;
    std::int64_t totalBytes = 0;
    std::int64_t sentBytes = 0;
    double sendProgress = 0; // to 1
    double sendSpeed = 0;    // bytes a second
};

struct DownloadArgs
{
    WORK_STATE state = WORK_STATE::DEFAULT;
    ERROR_CODE error = ERROR_CODE::ERR_OK;
    std::int64_t totalBytes = 0; // -1 when the server doesn't tell it
    std::int64_t receivedBytes = 0;
    double ReceiveProgress = 0; // to 1
    int curReceivedBytes = 0;
    double receiveSpeed = 0; // bytes a second
};

/// Web requests that block their thread. http goes over a connection of its own, https and JSON requests through the
/// engine. Only one transfer runs at a time. Callbacks come on the transfer's thread. Any thread may use the speed
/// limits, Pause, Cancel, Start and Release.
class WebClient : public engine::Watched
{
public:
    using UploadCallback = engine::Callback<void(const UploadArgs&)>;
    using DownloadCallBack = engine::Callback<void(const DownloadArgs&)>;

    // These use a connection of their own. They give an empty text unless the answer is a success.
    std::string OpenRead(const std::string& url);
    std::string OpenRead(const std::string& url, const std::string& postData);
    engine::Bytes GetStream(const std::string& url, const std::string& postData);
    /// Sends text fields and files. The fields are "name=value&name=value"; the value of a file field is its path.
    std::string UploadFile(const std::string& url, const std::string& textField, const std::string& fileField,
                           const UploadCallback& callback = nullptr);
    std::string UploadFile(const std::string& url, const std::string& fileField)
    {
        return UploadFile(url, "", fileField);
    }
    /// Downloads a body. Gives nothing unless it has come as a whole.
    std::optional<engine::Bytes> DownloadData(const std::string& url, const DownloadCallBack& callback = nullptr);
    /// Downloads into a new file, over http or https. `timeout` is the limit for connecting, in seconds.
    bool DownloadFile(const std::string& url, const std::string& fileName, const DownloadCallBack& callback = nullptr,
                      int timeout = 0);

    // These make JSON requests. They give the status, or 0 when no answer came.
    int OpenReadWithHttpGet(const std::string& url, std::string& resultStr, int timeout);
    int OpenReadWithHttpPost(const std::string& url, const std::string& urlParam, std::string& resultStr, int timeout);
    /// Sends a form over https. Errors are thrown.
    std::string OpenReadWithHttps(const std::string& url, const std::string& postData);

    void Pause(bool pause);
    /// Ends the transfer, and every later one until Start is called.
    void Cancel();
    void Start();
    void Release();

    /// The largest speed in bytes a second. Below 1 there is no limit.
    int MaxDownloadSpeed() const { return mDownloadMaxSpeed; }
    void MaxDownloadSpeed(int speed) { mDownloadMaxSpeed = speed; }
    int MaxUploadSpeed() const { return mUploadMaxSpeed; }
    void MaxUploadSpeed(int speed) { mUploadMaxSpeed = speed; }
    /// How many milliseconds to wait after a block, to keep to a speed.
    static int CalcSleepTime(int maxspeed, int oncebytes);

    /// The headers of the next request alone.
    WebHeaders& RequestHeaders() { return mRequestHeaders; }
    const WebHeaders& ResponseHeaders() const { return mResponseHeaders; }
    engine::Encoding Encoding() const { return mEncoding; }
    void Encoding(engine::Encoding encoding) { mEncoding = encoding; }
    /// All cookies as "name=value;". Answers add to them.
    const std::string& Cookie() const { return mCookie; }
    void Cookie(std::string cookie) { mCookie = std::move(cookie); }
    const std::string& RespHtml() const { return mRespHtml; }
    const std::string& StrRequestHeaders() const { return mStrRequestHeaders; }
    const std::string& StrResponseHeaders() const { return mStrResponseHeaders; }
    int StatusCode() const { return mStatusCode; }

private:
    using Sink = std::function<void(std::string_view)>;
    using Read = std::function<std::size_t(char* to, std::size_t size)>;
    using Length = std::function<std::int64_t()>;

    bool SendRequestData(const std::string& url, const std::string& method, const std::string* body = nullptr,
                         const UploadCallback& callback = nullptr, int timeout = 0);
    std::string GetRequestHeaders(const std::string& requestLine);
    void Send(std::string_view bytes);
    void SendBody(const std::string& body, const UploadCallback& callback);

    std::size_t Receive(char* to, std::size_t size);
    bool SaveNetworkStream(const Sink& toStream, const DownloadCallBack& callback);
    bool SaveNetworkStreamHttps(const Sink& toStream, const DownloadCallBack& callback, const std::string& url);
    // The transfers of the two functions above. Errors are thrown.
    bool SaveAnswer(const Sink& toStream, const DownloadCallBack& callback);
    bool SaveHttpsAnswer(const std::string& url, const Sink& toStream, const DownloadCallBack& callback);
    /// Saves the body block by block, and reports the progress.
    void SaveBody(const Sink& toStream, const DownloadCallBack& callback, const Read& read, const Length& length,
                  bool hasMore);
    /// Runs a transfer. Errors are logged and reported to the callback.
    template <class Transfer>
    bool Guarded(const DownloadCallBack& callback, Transfer transfer);
    void GetResponseHeader(const std::string& head);
    /// The whole answer; nothing when it has not come as a whole.
    std::optional<std::string> ReceiveAll(const DownloadCallBack& callback = nullptr);
    std::string GetHtml();
    /// Sends the request. The callback is told when it is canceled.
    bool SendDownloadRequest(const std::string& url, const DownloadCallBack& callback, int timeout = 0);

    class Cancelable;
    int RequestJson(const engine::HttpRequest& request, std::string& resultStr);

    /// Waits for a while, and for the end of any pause. False when the transfer is canceled.
    bool WaitForTurn(int milliseconds) const;
    std::string Encoded(const std::string& text) const;
    std::string Decoded(const std::string& bytes) const;

    std::atomic<bool> mIsCanceled = false, mPause = false;
    std::atomic<int> mDownloadMaxSpeed = 0, mUploadMaxSpeed = 0;
    std::mutex mCallLock;
    engine::HttpCall* mCall = nullptr; // the call that Cancel has to end

    std::optional<engine::Socket> mSocket;
    WebHeaders mRequestHeaders, mResponseHeaders;
    engine::Encoding mEncoding = engine::Encoding::UTF8;
    std::string mCookie, mRespHtml, mStrRequestHeaders, mStrResponseHeaders;
    int mStatusCode = 0;
};

} // namespace HttpProc
