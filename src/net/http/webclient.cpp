#include "net/http/webclient.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/services/text.h"
#include "engine/web/httpcall.h"
#include "net/http/httpreader.h"
#include "net/http/shownaddress.h"
#include "net/http/socketconnect.h"
#include "script/hook.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <thread>

namespace HttpProc
{

namespace
{

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

constexpr std::string_view BOUNDARY = "--KALVUNE--";
constexpr std::size_t SEND_BUFFER_SIZE = 10245;
constexpr std::size_t RECEIVE_BUFFER_SIZE = 34816;
constexpr const char* CONTENT_TYPE_JSON = "application/json;charset=UTF-8";
constexpr const char* CONTENT_TYPE_FORM = "application/x-www-form-urlencoded";
constexpr const char* USER_AGENT = "GameClient/1.0";
constexpr int LONGEST_SILENCE = 100000; // ms, of a server
constexpr int CANCEL_CHECK = 50;        // ms

struct Canceled : std::runtime_error
{
    Canceled() : std::runtime_error("canceled") {}
};

void LogError(const LogText& text)
{
    ZoLogMan::LogError(text, true);
}

bool IsHttps(const std::string& url)
{
    return engine::EqualsIgnoringCase(url.substr(0, 5), "https");
}

engine::Bytes BytesOf(std::string_view text)
{
    const std::span<const std::byte> bytes = engine::AsBytes(text);
    return {bytes.begin(), bytes.end()};
}

double SecondsSince(Clock::time_point start)
{
    return std::chrono::duration<double>(Clock::now() - start).count();
}

/// Calls a function with name and value of each "name=value" in a list that is separated by '&'.
template <class Each>
void ForEachField(std::string_view fields, Each each)
{
    for (const std::string_view field : engine::Split(fields, '&'))
    {
        const std::size_t equals = field.find('=');
        if (equals != field.npos && equals > 0 && equals + 1 < field.size())
            each(std::string(field.substr(0, equals)), std::string(field.substr(equals + 1)));
    }
}

std::int64_t ParseLength(const std::string& text)
{
    std::int64_t length = -1;
    std::from_chars(text.data(), text.data() + text.size(), length);
    if (length < 0)
        throw std::runtime_error("the answer's length is no number");
    return length;
}

} // namespace

/// Lets Cancel end a call while it waits.
class WebClient::Cancelable
{
public:
    Cancelable(WebClient& client, engine::HttpCall& call) : mClient(client)
    {
        const std::lock_guard lock(mClient.mCallLock);
        mClient.mCall = &call;
        if (mClient.mIsCanceled)
            call.Cancel();
    }
    ~Cancelable()
    {
        const std::lock_guard lock(mClient.mCallLock);
        mClient.mCall = nullptr;
    }

private:
    WebClient& mClient;
};

std::string WebClient::OpenRead(const std::string& url)
{
    mRequestHeaders.Add("Connection", "Keep-Alive");
    return SendRequestData(url, "GET") ? GetHtml() : "";
}

std::string WebClient::OpenRead(const std::string& url, const std::string& postData)
{
    return mRespHtml = engine::Decode(GetStream(url, postData), mEncoding);
}

engine::Bytes WebClient::GetStream(const std::string& url, const std::string& postData)
{
    const std::string body = Encoded(postData);
    mRequestHeaders.Add("Content-Length", std::to_string(body.size()));
    mRequestHeaders.Add("Content-Type", CONTENT_TYPE_FORM);
    mRequestHeaders.Add("Connection", "close");
    return SendRequestData(url, "POST", &body) ? BytesOf(ReceiveAll().value_or("")) : engine::Bytes();
}

std::string WebClient::UploadFile(const std::string& url, const std::string& textField, const std::string& fileField,
                                  const UploadCallback& callback)
{
    if (textField.empty() && fileField.empty())
        throw std::runtime_error("文本域和文件域不能同时为空。");
    const std::string separator = "--" + std::string(BOUNDARY) + "\r\n";
    std::string body;
    ForEachField(textField,
                 [&](const std::string& name, const std::string& value) {
                     body += separator +
                             Encoded("Content-Disposition: form-data; name=\"" + name + "\"\r\n\r\n" + value + "\r\n");
                 });
    ForEachField(fileField,
                 [&](const std::string& name, const std::string& path)
                 {
                     body += separator + Encoded("Content-Disposition: form-data; name=\"" + name + "\"; filename=\"" +
                                                 path.substr(path.find_last_of("/\\") + 1) +
                                                 "\"\r\nContent-Type: image/jpeg\r\n\r\n");
                     body += engine::File::ReadAll(path) + "\r\n";
                 });
    body += "--" + std::string(BOUNDARY) + "--\r\n";

    mRequestHeaders.Add("Content-Length", std::to_string(body.size()));
    mRequestHeaders.Add("Content-Type", "multipart/form-data; boundary=" + std::string(BOUNDARY));
    mRequestHeaders.Add("Connection", "Keep-Alive");
    return SendRequestData(url, "POST", &body, callback) ? GetHtml() : "";
}

std::optional<engine::Bytes> WebClient::DownloadData(const std::string& url, const DownloadCallBack& callback)
{
    const std::optional<std::string> data = SendDownloadRequest(url, callback) ? ReceiveAll(callback) : std::nullopt;
    return data ? std::optional(BytesOf(*data)) : std::nullopt;
}

bool WebClient::SendDownloadRequest(const std::string& url, const DownloadCallBack& callback, int timeout)
{
    mRequestHeaders.Add("Connection", "close");
    if (SendRequestData(url, "GET", nullptr, nullptr, timeout))
        return true;
    if (mIsCanceled)
        callback({WORK_STATE::CANCELED});
    return false;
}

bool WebClient::DownloadFile(const std::string& url, const std::string& fileName, const DownloadCallBack& callback,
                             int timeout)
try
{
    const bool isHttps = IsHttps(url);
    if (!isHttps && !SendDownloadRequest(url, callback, timeout))
    {
        LogError({"DownloadFile error!!! url = ", ShownAddress(url)});
        return false;
    }
    if (engine::File::Exists(fileName))
        engine::File::ReadOnly(fileName, false);
    engine::File::Delete(fileName);
    engine::File file(fileName, engine::File::Mode::Create);
    const Sink toFile = [&](std::string_view block) { file.Write(block); };
    const bool saved = isHttps ? SaveNetworkStreamHttps(toFile, callback, url) : SaveNetworkStream(toFile, callback);
    file.Close();
    return saved;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception, true);
    return false;
}

bool WebClient::SendRequestData(const std::string& url, const std::string& method, const std::string* body,
                                const UploadCallback& callback, int timeout)
{
    std::string host;
    const auto log = [&](const char* what) {
        LogError({"download url ", what, " ip and domain name is :  ", ShownAddress(url), "  ", host});
    };
    const auto fail = [&](ERROR_CODE error, const char* what, const std::exception& exception)
    {
        callback(mIsCanceled ? UploadArgs{WORK_STATE::CANCELED} : UploadArgs{WORK_STATE::NET_ERROR, error});
        log(mIsCanceled ? "canceled" : what);
        LogError(exception.what());
        mRequestHeaders.Clear();
        return false;
    };
    try
    {
        const engine::WebAddress address(url);
        host = address.host;
        if (IsHttps(url))
            throw std::invalid_argument("this request cannot be made over https");
        if (mIsCanceled)
            throw Canceled();
        mSocket = SocketConnect::Connect(address, timeout * 1000, &mIsCanceled);
        mRequestHeaders.Add("Host", host);
        const std::string head = GetRequestHeaders(method + " " + address.path + " HTTP/1.1");
        if (!mSocket)
            return false;
        Send(head);
        if (body)
            SendBody(*body, callback);
        return true;
    }
    catch (const engine::SocketError& error)
    {
        return fail(ERROR_CODE::ERR_CONNECTION, "Socketexception", error);
    }
    catch (const std::exception& exception)
    {
        return fail(ERROR_CODE::ERR_UNKNOWN, "exception", exception);
    }
}

std::string WebClient::GetRequestHeaders(const std::string& requestLine)
{
    mRequestHeaders.Add("Accept", "*/*");
    mRequestHeaders.Add("Accept-Language", "zh-cn");
    mRequestHeaders.Add("User-Agent", USER_AGENT);
    mStrRequestHeaders = requestLine + "\r\n";
    for (const auto& [name, value] : mRequestHeaders)
        mStrRequestHeaders += name + ":" + value + "\r\n";
    if (!mCookie.empty())
        mStrRequestHeaders += "Cookie:" + mCookie + "\r\n";
    mStrRequestHeaders += "\r\n";
    mRequestHeaders.Clear();
    return Encoded(mStrRequestHeaders);
}

void WebClient::Send(std::string_view bytes)
{
    for (Clock::time_point moved = Clock::now(); !bytes.empty();)
    {
        if (mIsCanceled)
            throw Canceled();
        if (const auto count = mSocket->Send(bytes.data(), bytes.size(), CANCEL_CHECK))
        {
            bytes.remove_prefix(*count);
            moved = Clock::now();
        }
        else if (Clock::now() - moved > milliseconds(LONGEST_SILENCE))
            throw std::runtime_error("the server takes no more data");
    }
}

void WebClient::SendBody(const std::string& body, const UploadCallback& callback)
{
    callback({WORK_STATE::START});
    const Clock::time_point start = Clock::now();
    std::string_view left = body;
    while (true)
    {
        if (!WaitForTurn(0))
            throw Canceled();
        const std::string_view block = left.substr(0, SEND_BUFFER_SIZE);
        Send(block);
        left.remove_prefix(block.size());

        UploadArgs progress{WORK_STATE::WORKING};
        progress.totalBytes = static_cast<std::int64_t>(body.size());
        progress.sentBytes = static_cast<std::int64_t>(body.size() - left.size());
        progress.sendProgress =
            body.empty() ? 1 : static_cast<double>(progress.sentBytes) / static_cast<double>(body.size());
        progress.sendSpeed = static_cast<double>(progress.sentBytes) / std::max(1.0, std::floor(SecondsSince(start)));
        callback(progress);
        if (block.empty())
            break;
        if (!WaitForTurn(CalcSleepTime(mUploadMaxSpeed, static_cast<int>(block.size()))))
            throw Canceled();
    }
    callback({WORK_STATE::DONE});
}

std::size_t WebClient::Receive(char* to, std::size_t size)
{
    const Clock::time_point start = Clock::now();
    while (!mIsCanceled)
    {
        if (const auto count = mSocket->Receive(to, size, CANCEL_CHECK))
            return *count;
        if (Clock::now() - start > milliseconds(LONGEST_SILENCE))
            throw CutOff("the server is silent");
    }
    throw Canceled();
}

template <class Transfer>
bool WebClient::Guarded(const DownloadCallBack& callback, Transfer transfer)
{
    const auto fail = [&](ERROR_CODE error, const std::exception& exception)
    {
        if (mIsCanceled)
        {
            LogError("iscancel for save data");
            callback({WORK_STATE::CANCELED});
            return false;
        }
        ZoLogMan::LogException(exception, true);
        callback({WORK_STATE::NET_ERROR, error});
        return false;
    };
    try
    {
        return transfer();
    }
    catch (const engine::SocketError& error)
    {
        return fail(ERROR_CODE::ERR_CONNECTION, error);
    }
    catch (const CutOff& error)
    {
        return fail(ERROR_CODE::ERR_CONNECTION, error);
    }
    catch (const engine::HttpError& error)
    {
        return fail(error.status ? ERROR_CODE::ERR_UNKNOWN : ERROR_CODE::ERR_CONNECTION, error);
    }
    catch (const std::exception& exception)
    {
        return fail(ERROR_CODE::ERR_UNKNOWN, exception);
    }
}

bool WebClient::SaveNetworkStream(const Sink& toStream, const DownloadCallBack& callback)
{
    const bool saved = Guarded(callback, [&] { return SaveAnswer(toStream, callback); });
    mSocket.reset();
    return saved;
}

bool WebClient::SaveAnswer(const Sink& toStream, const DownloadCallBack& callback)
{
    HttpReader reader([this](char* to, std::size_t size) { return Receive(to, size); });
    const std::string head = reader.ReadHead();
    if (head.empty())
    {
        callback({WORK_STATE::NET_ERROR, ERROR_CODE::ERR_REQ_DENIED});
        return false;
    }
    GetResponseHeader(head);
    if (mStatusCode < 200 || mStatusCode > 299)
        return false;

    constexpr const char* LENGTH = "Content-Length";
    const bool isChunked = engine::ToLower(mResponseHeaders.Get("Transfer-Encoding")).ends_with("chunked");
    if (isChunked)
        reader.ExpectChunks();
    else if (mResponseHeaders.Contains(LENGTH))
        reader.ExpectLength(ParseLength(mResponseHeaders.Get(LENGTH)));
    else if (mStatusCode == 204)
        reader.ExpectLength(0);

    SaveBody(
        toStream, callback, [&](char* to, std::size_t size) { return reader.Read(to, size); },
        [&] { return reader.Declared(); }, reader.HasMore());
    if (isChunked && !mResponseHeaders.Contains(LENGTH))
        mResponseHeaders.Add(LENGTH, std::to_string(reader.Declared()));
    return true;
}

bool WebClient::SaveNetworkStreamHttps(const Sink& toStream, const DownloadCallBack& callback, const std::string& url)
{
    HOOK(this, toStream, callback, url);
    return Guarded(callback, [&] { return SaveHttpsAnswer(url, toStream, callback); });
}

bool WebClient::SaveHttpsAnswer(const std::string& url, const Sink& toStream, const DownloadCallBack& callback)
try
{
    engine::HttpCall call({.address = url});
    const Cancelable cancelable(*this, call);
    call.Open();
    if (call.Status() > 299)
        throw std::runtime_error("the server answered " + std::to_string(call.Status()));
    SaveBody(
        toStream, callback, [&](char* to, std::size_t size) { return call.Read(to, size); },
        [&] { return call.Length(); }, false);
    return true;
}
catch (const std::exception&)
{
    if (mIsCanceled)
        LogError("SaveNetworkStreamHttps isCanceled ");
    throw;
}

void WebClient::SaveBody(const Sink& toStream, const DownloadCallBack& callback, const Read& read, const Length& length,
                         bool hasMore)
{
    std::string buffer(RECEIVE_BUFFER_SIZE, '\0');
    const auto saveBlock = [&]
    {
        const int limit = mDownloadMaxSpeed;
        const std::size_t count =
            read(buffer.data(), limit > 0 ? std::min(buffer.size(), static_cast<std::size_t>(limit)) : buffer.size());
        toStream(std::string_view(buffer).substr(0, count));
        return static_cast<int>(count);
    };

    int block = hasMore ? saveBlock() : 0; // what came with the head
    callback({WORK_STATE::START});
    const Clock::time_point start = Clock::now();
    DownloadArgs progress{WORK_STATE::WORKING};
    do
    {
        progress.totalBytes = length();
        progress.receivedBytes += block;
        const auto received = static_cast<double>(progress.receivedBytes);
        progress.ReceiveProgress = progress.totalBytes ? received / static_cast<double>(progress.totalBytes) : 1;
        progress.curReceivedBytes = block;
        progress.receiveSpeed = received / (SecondsSince(start) + 0.0001);
        callback(progress);

        const int wait = CalcSleepTime(mDownloadMaxSpeed, block);
        if (!WaitForTurn(0))
            throw Canceled();
        block = saveBlock();
        if (block && !WaitForTurn(wait))
            throw Canceled();
    } while (block);
    callback({WORK_STATE::DONE});
}

void WebClient::GetResponseHeader(const std::string& head)
{
    mStrResponseHeaders = Decoded(head);
    mResponseHeaders.Clear();
    std::string_view rest = mStrResponseHeaders;
    const auto nextLine = [&]
    {
        const std::string_view line = rest.substr(0, rest.find("\r\n"));
        rest.remove_prefix(std::min(rest.size(), line.size() + 2));
        return line;
    };

    const std::string_view status = nextLine();
    mStatusCode = 0;
    for (std::size_t i = 0; i + 3 <= status.size() && !mStatusCode; ++i)
        if (std::all_of(&status[i], &status[i] + 3, [](char c) { return c >= '0' && c <= '9'; }))
            std::from_chars(&status[i], &status[i] + 3, mStatusCode);

    for (std::string_view line = nextLine(); !line.empty(); line = nextLine())
    {
        const std::size_t colon = line.find(':');
        if (colon == line.npos || colon + 1 == line.size())
            continue;
        const std::string_view name = line.substr(0, colon), value = line.substr(colon + 1);
        if (!mResponseHeaders.Add(engine::Trim(name), engine::Trim(value)))
            continue; // as a cookie it would break the next request
        if (const std::string_view pair = engine::Trim(value.substr(0, value.find(';')));
            name == "Set-Cookie" && pair.find('=') != pair.npos)
            mCookie.append(pair).append(";");
    }
}

std::optional<std::string> WebClient::ReceiveAll(const DownloadCallBack& callback)
{
    std::string answer;
    if (!SaveNetworkStream([&](std::string_view block) { answer += block; }, callback))
        return {};
    return answer;
}

std::string WebClient::GetHtml()
{
    return mRespHtml = Decoded(ReceiveAll().value_or(""));
}

int WebClient::RequestJson(const engine::HttpRequest& request, std::string& resultStr)
{
    engine::HttpCall call(request);
    const Cancelable cancelable(*this, call);
    resultStr.clear();
    try
    {
        call.Open();
        resultStr = Decoded(call.ReadAll());
        return call.Status();
    }
    catch (const std::exception& exception)
    {
        if (request.post)
            LogError({"Exception URL: ", ShownAddress(request.address)});
        ZoLogMan::LogException(exception, true);
    }
    return call.Status() >= 400 ? call.Status() : 0; // a success without its body is none
}

int WebClient::OpenReadWithHttpGet(const std::string& url, std::string& resultStr, int timeout)
{
    HOOK(this, url, resultStr, timeout);
    return RequestJson({.address = url,
                        .headers = {{"Content-Type", CONTENT_TYPE_JSON}},
                        .unpack = true,
                        .connectLimit = timeout * 1000,
                        .wholeLimit = timeout * 1000,
                        .largestBody = engine::HttpRequest::LARGEST_TEXT},
                       resultStr);
}

int WebClient::OpenReadWithHttpPost(const std::string& url, const std::string& urlParam, std::string& resultStr,
                                    int timeout)
{
    HOOK(this, url, urlParam, resultStr, timeout);
    return RequestJson({.address = url,
                        .post = urlParam,
                        .headers = {{"Content-Type", CONTENT_TYPE_JSON}},
                        .unpack = true,
                        .connectLimit = timeout * 1000,
                        .wholeLimit = timeout * 1000,
                        .largestBody = engine::HttpRequest::LARGEST_TEXT},
                       resultStr);
}

std::string WebClient::OpenReadWithHttps(const std::string& url, const std::string& postData)
{
    HOOK(this, url, postData);
    engine::HttpCall call({.address = url,
                           .post = Encoded(postData),
                           .headers = {{"Accept", "*/*"}, {"Content-Type", CONTENT_TYPE_FORM}}});
    const Cancelable cancelable(*this, call);
    call.Open();
    mRespHtml = Decoded(call.ReadAll());
    for (const auto& [name, value] : call.Cookies())
        mCookie += name + "=" + value + ";";
    return mRespHtml;
}

void WebClient::Pause(bool pause)
{
    HOOK_VOID(this, pause);
    mPause = pause;
}

void WebClient::Cancel()
{
    HOOK_VOID(this);
    mIsCanceled = true;
    const std::lock_guard lock(mCallLock);
    if (mCall)
        mCall->Cancel();
}

void WebClient::Start()
{
    HOOK_VOID(this);
    mIsCanceled = false;
}

void WebClient::Release()
{
    HOOK_VOID(this);
    Cancel();
    mPause = false;
}

int WebClient::CalcSleepTime(int maxspeed, int oncebytes)
{
    if (maxspeed < 1 || oncebytes < 1)
        return 0;
    return static_cast<int>(1010.0 / std::max(1, maxspeed / oncebytes) + 0.5);
}

bool WebClient::WaitForTurn(int wait) const
{
    const Clock::time_point end = Clock::now() + milliseconds(wait);
    while (!mIsCanceled)
    {
        const auto left = std::chrono::ceil<milliseconds>(end - Clock::now());
        if (left.count() <= 0 && !mPause)
            return true;
        std::this_thread::sleep_for(std::clamp(left, milliseconds(1), milliseconds(10)));
    }
    return false;
}

std::string WebClient::Encoded(const std::string& text) const
{
    return mEncoding == engine::Encoding::UTF8 ? text : std::string(engine::AsText(engine::Encode(text, mEncoding)));
}

std::string WebClient::Decoded(const std::string& bytes) const
{
    return engine::Decode(engine::AsBytes(bytes), mEncoding);
}

} // namespace HttpProc
