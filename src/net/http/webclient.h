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
    std::int64_t totalBytes = 0; // -1: the server names none
    std::int64_t receivedBytes = 0;
    double ReceiveProgress = 0; // to 1
    int curReceivedBytes = 0;
    double receiveSpeed = 0; // bytes a second
};

/// Web requests that block their thread: http over a connection of its own, https and JSON requests through the
/// engine. One transfer at a time. Callbacks come on the transfer's thread; the speed limits, Pause, Cancel, Start and
/// Release are for any thread.
class WebClient : public engine::Watched
{
public:
    using UploadCallback = engine::Callback<void(const UploadArgs&)>;
    using DownloadCallBack = engine::Callback<void(const DownloadArgs&)>;

    // Over an own connection. An answer that is no success gives an empty text.
    std::string OpenRead(const std::string& url);
    std::string OpenRead(const std::string& url, const std::string& postData);
    engine::Bytes GetStream(const std::string& url, const std::string& postData);
    /// Fields are "name=value&name=value"; the value of a file field is its path.
    std::string UploadFile(const std::string& url, const std::string& textField, const std::string& fileField,
                           const UploadCallback& callback = nullptr);
    std::string UploadFile(const std::string& url, const std::string& fileField)
    {
        return UploadFile(url, "", fileField);
    }
    /// The whole body, or none.
    std::optional<engine::Bytes> DownloadData(const std::string& url, const DownloadCallBack& callback = nullptr);
    /// Into a new file; http and https. `timeout` is for connecting, in seconds.
    bool DownloadFile(const std::string& url, const std::string& fileName, const DownloadCallBack& callback = nullptr,
                      int timeout = 0);

    // JSON requests. They give the status, 0 when no answer came.
    int OpenReadWithHttpGet(const std::string& url, std::string& resultStr, int timeout);
    int OpenReadWithHttpPost(const std::string& url, const std::string& urlParam, std::string& resultStr, int timeout);
    /// A form. Errors reach the caller.
    std::string OpenReadWithHttps(const std::string& url, const std::string& postData);

    void Pause(bool pause);
    /// Ends the transfer and every later one until Start.
    void Cancel();
    void Start();
    void Release();

    /// Bytes a second; below 1 there is no limit.
    int MaxDownloadSpeed() const { return mDownloadMaxSpeed; }
    void MaxDownloadSpeed(int speed) { mDownloadMaxSpeed = speed; }
    int MaxUploadSpeed() const { return mUploadMaxSpeed; }
    void MaxUploadSpeed(int speed) { mUploadMaxSpeed = speed; }
    /// How long to wait after a block, in milliseconds.
    static int CalcSleepTime(int maxspeed, int oncebytes);

    /// Of the next request alone.
    WebHeaders& RequestHeaders() { return mRequestHeaders; }
    const WebHeaders& ResponseHeaders() const { return mResponseHeaders; }
    engine::Encoding Encoding() const { return mEncoding; }
    void Encoding(engine::Encoding encoding) { mEncoding = encoding; }
    /// "name=value;" for each. Answers add to it.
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
    // The transfers of these two; what goes wrong is thrown.
    bool SaveAnswer(const Sink& toStream, const DownloadCallBack& callback);
    bool SaveHttpsAnswer(const std::string& url, const Sink& toStream, const DownloadCallBack& callback);
    /// Block by block, with the progress.
    void SaveBody(const Sink& toStream, const DownloadCallBack& callback, const Read& read, const Length& length,
                  bool hasMore);
    /// Runs a transfer; what goes wrong is logged and called back.
    template <class Transfer>
    bool Guarded(const DownloadCallBack& callback, Transfer transfer);
    void GetResponseHeader(const std::string& head);
    /// None unless it has come whole.
    std::optional<std::string> ReceiveAll(const DownloadCallBack& callback = nullptr);
    std::string GetHtml();
    /// Tells the callback when the request was canceled.
    bool SendDownloadRequest(const std::string& url, const DownloadCallBack& callback, int timeout = 0);

    class Cancelable;
    int RequestJson(const engine::HttpRequest& request, std::string& resultStr);

    /// Lets a block's time pass, and any pause. False when the transfer is canceled.
    bool WaitForTurn(int milliseconds) const;
    std::string Encoded(const std::string& text) const;
    std::string Decoded(const std::string& bytes) const;

    std::atomic<bool> mIsCanceled = false, mPause = false;
    std::atomic<int> mDownloadMaxSpeed = 0, mUploadMaxSpeed = 0;
    std::mutex mCallLock;
    engine::HttpCall* mCall = nullptr; // that Cancel has to end

    std::optional<engine::Socket> mSocket;
    WebHeaders mRequestHeaders, mResponseHeaders;
    engine::Encoding mEncoding = engine::Encoding::UTF8;
    std::string mCookie, mRespHtml, mStrRequestHeaders, mStrResponseHeaders;
    int mStatusCode = 0;
};

} // namespace HttpProc
