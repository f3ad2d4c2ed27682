/*
 * Runs HTTP transfers with libcurl, either on one worker thread or, through SendAndWait, on the
 * caller's. Send prepares a copy of the request, makes a Transfer and queues it; the worker moves
 * it into curl's multi handle, drives it, and finishes it there. The response is then posted to
 * the main thread, where the callback runs. Only the queue is shared under a lock; cancelling and
 * the byte counts go through atomics. A client destroyed earlier makes posted responses go
 * undelivered.
 */
#include "framework/backend/http/CurlHttpClient.h"

#include "framework/backend/http/HttpEncoding.h"
#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/core/logging/Log.h"

#include "engine/base/MainThread.h"
#include "engine/base/Network.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>
#include <mutex>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace Brindle::Network {
namespace {

/// How long it may take until a cancelled transfer is noticed.
constexpr int kPollMilliseconds = 50;
// Adding and stopping both wake the poll, so an idle worker need not look round. Should the time
// ever run out, the loop merely takes another turn.
constexpr int kUntilWoken = std::numeric_limits<int>::max();

using Failures = CurlHttpClient::Failures;

/// With what may not stand in an address escaped. Empty when the text is none.
std::string PartOf(const std::string& url, CURLUPart part) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    char* text = nullptr;
    // A space in the path becomes "%20"; without CURLU_ALLOW_SPACE the address would be refused.
    // On failure `text` stays null and the result is empty.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_URLENCODE | CURLU_ALLOW_SPACE) == CURLUE_OK)
        curl_url_get(parts.get(), part, &text, 0);
    const std::unique_ptr<char, decltype(&curl_free)> owner(text, curl_free);
    return text ? text : "";
}

/// One request and what has come back so far. The callback belongs to the main thread, the rest to the worker's while
/// the transfer runs.
class Transfer : public IHttpConnection {
public:
    Transfer(const HttpRequest& request, Failures failures, HttpResponseDelegate del)
        : _curl(curl_easy_init()), _failures(failures), _del(std::move(del)) {
        const std::string url = PartOf(request.Url, CURLUPART_URL);
        // An address that can't be parsed goes to curl as it is, so that the transfer fails there
        // and is reported like other failures. Curl keeps its own copy of the string.
        Set(CURLOPT_URL, url.empty() ? request.Url.c_str() : url.c_str());
        SetContent(request);
        SetLimits(request);
        // Setting an empty proxy turns off even one named in the environment, which loopback hosts
        // need. For other hosts without a proxy the option stays unset, and curl may still use the
        // environment's.
        if (!request.Proxy.empty() || IsLoopback(PartOf(request.Url, CURLUPART_HOST)))
            Set(CURLOPT_PROXY, request.Proxy.c_str());
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        // Keeps curl from using signals for its timeouts, which would not do in a program with
        // several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_HEADERFUNCTION, &OnHeader);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &OnBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
        Set(CURLOPT_XFERINFODATA, this);
        // Without this curl never calls OnProgress, and Cancel would have no effect.
        Set(CURLOPT_NOPROGRESS, 0L);
    }

    ~Transfer() override {
        // The handle goes first, since curl only points to the header list and does not copy it.
        curl_easy_cleanup(_curl);
        curl_slist_free_all(_headers);
    }

    Transfer(const Transfer&) = delete;

    // Only raises a flag; the transfer breaks off when curl next calls OnProgress.
    void Cancel() override { _isCancelled = true; }
    void Release() override { _del = nullptr; }
    std::int64_t DownloadedBytes() const override { return _downloaded; }
    std::int64_t TotalBytes() const override { return _total; }

    CURL* Handle() const { return _curl; }
    HttpResponse& Response() { return _response; }

    /// A transfer that broke off has failed, whatever the server had said before.
    void Finish(CURLcode result) {
        // An answer such as 404 is also CURLE_OK: curl's result tells only whether the transfer
        // was completed.
        if (result == CURLE_OK) {
            _response.StatusCode = static_cast<int>(Get<long>(CURLINFO_RESPONSE_CODE));
            if (_response.HasError())
                _response.Error = ErrorHandling::Error(_response.StatusCode, StatusText());
            Decode();
        } else {
            // Must be settled before StatusOf, which reads it. With a body of 1000 bytes, no
            // status line and 400 bytes uploaded, the request counts as unsent; with all 1000
            // uploaded it does not.
            _isUnsent = result != CURLE_OPERATION_TIMEDOUT && _statusLine.empty() &&
                        Get<curl_off_t>(CURLINFO_SIZE_UPLOAD_T) < _bodySize;
            _response = HttpResponse::Failure(StatusOf(result), curl_easy_strerror(result));
        }
        _response.DownloadSize = static_cast<double>(_downloaded);
        const double total = Get<double>(CURLINFO_TOTAL_TIME), answered = Get<double>(CURLINFO_STARTTRANSFER_TIME);
        // Milliseconds from seconds: a first byte after 0.2 of 0.5 s gives 200 and 300. If no byte
        // came, the whole time counts as connection.
        _response.ConnectionDuration = (answered > 0 ? answered : total) * 1000;
        _response.TransferDuration = total * 1000 - _response.ConnectionDuration;
    }

    void Deliver() {
        const HttpResponse response = std::move(_response);
        if (_isUnsent && _failures == Failures::Distinct)
            Log::e(std::string("[WebAsync] Error message while getting stream from request '") +
                   Get<const char*>(CURLINFO_EFFECTIVE_URL) + "': " + response.Error.Msg);
        // The callback is taken out before it runs, so it can't be called a second time.
        if (const auto del = std::exchange(_del, nullptr))
            del(response);
    }

    /// Ends once the response has been posted.
    std::optional<AwaitedAnswer> Awaited;

private:
    // The option's arguments are variadic and not converted, so T must be just the type curl
    // expects: long for flags and seconds, curl_off_t for large sizes.
    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(_curl, option, value);
    }

    template <class T>
    T Get(CURLINFO info) const {
        T value = 0;
        curl_easy_getinfo(_curl, info, &value);
        return value;
    }

    void SetContent(const HttpRequest& request) {
        _bodySize = static_cast<curl_off_t>(request.Body.size());
        // Curl takes "Name:" as an order to leave the header out; "Name;" sends it with an empty
        // value.
        for (const auto& [name, value] : request.Headers)
            _headers = curl_slist_append(_headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
        if (!request.HasHeader("Expect")) // else a large body waits for a leave that many servers never give
            _headers = curl_slist_append(_headers, "Expect:");
        Set(CURLOPT_HTTPHEADER, _headers);
        if (!request.Body.empty() || request.Method == HttpMethod::POST || request.Method == HttpMethod::PUT) {
            // The size has to be set before the body is copied, or curl would measure up to the
            // first zero byte. The copy lets the request go before the transfer ends.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.Body.size()));
            Set(CURLOPT_COPYPOSTFIELDS, request.Body.data());
        }
        // HEAD needs more than its name, else curl would wait for a body. For the others
        // CUSTOMREQUEST replaces just the method's word, so a PUT sends its body the way a POST
        // does.
        if (request.Method == HttpMethod::HEAD)
            Set(CURLOPT_NOBODY, 1L);
        else if (request.Method != HttpMethod::POST)
            Set(CURLOPT_CUSTOMREQUEST, EnumName(request.Method).c_str());
    }

    void SetLimits(const HttpRequest& request) {
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.Timeout * 1000));
        if (request.ActivityTimeout > 0) {
            // Rounded up, as these options take whole seconds and 0 would not mean a short limit:
            // 0.4 becomes 1, 2.5 becomes 3.
            const long seconds = static_cast<long>(std::ceil(request.ActivityTimeout));
            Set(CURLOPT_CONNECTTIMEOUT, seconds); // what counts below is only watched once there is a connection
            Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
            Set(CURLOPT_LOW_SPEED_TIME, seconds);
        }
    }

    /// "HTTP/1.1 404 Not Found", or its last two words.
    std::string StatusText() const {
        if (_failures == Failures::Alike)
            return _statusLine;
        // In "HTTP/1.1 404 Not Found" the spaces at 8 and 12 leave "Not Found". "HTTP/2 404" has
        // no second space and gives an empty text.
        const size_t code = _statusLine.find(' ');
        const size_t text = code == std::string::npos ? code : _statusLine.find(' ', code + 1);
        return text == std::string::npos ? "" : _statusLine.substr(text + 1);
    }

    int StatusOf(CURLcode failure) const {
        // OnBody causes this error by taking nothing once the body is over its limit, so both
        // kinds of failures report it as a bad response.
        if (failure == CURLE_WRITE_ERROR)
            return HttpStatus::kBadResponse;
        if (_failures == Failures::Alike)
            return HttpStatus::kConnectionFailed;
        if (failure == CURLE_OPERATION_TIMEDOUT)
            return HttpStatus::kTimeOut;
        const bool isUnanswered = _statusLine.empty() && !_isUnsent;
        return isUnanswered ? HttpStatus::kMinClientUnknownError : HttpStatus::kConnectionFailed;
    }

    void Decode() {
        try {
            _response.SetOriginalBody(std::move(_received));
        } catch (const HttpBodyTooLargeException& failure) {
            _response = HttpResponse::Failure(HttpStatus::kBadResponse, failure.what());
        } catch (const Exception&) {
            // The body stays as it came: something on the way may have unpacked it and left the header.
        }
    }

    static size_t OnHeader(char* data, size_t size, size_t count, void* self) {
        static_cast<Transfer*>(self)->AddHeader({data, size * count});
        return size * count;
    }

    static size_t OnBody(char* data, size_t size, size_t count, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        transfer._received.append(data, size * count);
        transfer._downloaded = static_cast<std::int64_t>(transfer._received.size());
        // Taking fewer bytes than were offered makes curl end the transfer with CURLE_WRITE_ERROR.
        // The check follows the append, so the body can pass the limit by one chunk.
        return transfer._received.size() > HttpEncoding::kMaxBodySize ? 0 : size * count;
    }

    static int OnProgress(void* self, curl_off_t total, curl_off_t, curl_off_t, curl_off_t) {
        auto& transfer = *static_cast<Transfer*>(self);
        transfer._total = total;
        // Anything but 0 makes curl abort the transfer.
        return transfer._isCancelled ? 1 : 0;
    }

    void AddHeader(std::string_view line) {
        const auto trimmed = [](std::string_view text) {
            // For blank text `begin` is the size and the failed search plus 1 wraps to 0; the huge
            // length that results is cut by substr, leaving an empty string.
            const size_t begin = std::min(text.find_first_not_of(" \t\r\n"), text.size());
            return std::string(text.substr(begin, text.find_last_not_of(" \t\r\n") + 1 - begin));
        };
        const size_t colon = line.find(':');
        // A status line begins a new answer, so the headers of the one before are dropped.
        // Otherwise the first colon divides name from value, and a repeated name keeps its last
        // value.
        if (line.starts_with("HTTP/")) { // also after a redirection
            _statusLine = trimmed(line);
            _response.Headers.clear();
        } else if (colon != std::string_view::npos) {
            _response.Headers.insert_or_assign(trimmed(line.substr(0, colon)), trimmed(line.substr(colon + 1)));
        }
    }

    CURL* _curl;
    curl_slist* _headers = nullptr;
    Failures _failures;
    HttpResponseDelegate _del;
    std::atomic<std::int64_t> _downloaded = 0;
    std::atomic<std::int64_t> _total = 0;
    std::string _received;
    std::atomic<bool> _isCancelled = false;
    HttpResponse _response;
    // Empty until an answer has begun; Finish and StatusOf rely on that.
    std::string _statusLine;
    curl_off_t _bodySize = 0;
    bool _isUnsent = false;
};

} // namespace

class CurlHttpClient::Worker : public std::enable_shared_from_this<Worker> {
public:
    ~Worker() { curl_multi_cleanup(_multi); }

    void Start() {
        _thread = std::thread([this] { Run(); });
    }
    void Stop() {
        // The flag goes up before the wake-up, so the woken loop sees it. After the join both
        // lists can be used without the lock.
        _isStopping = true;
        curl_multi_wakeup(_multi);
        _thread.join();
        _running.insert(_running.end(), _added.begin(), _added.end());
        for (const auto& transfer : _running) {
            transfer->Release();
            transfer->Awaited.reset();
        }
    }
    void Add(std::shared_ptr<Transfer> transfer) {
        const std::lock_guard lock(_mutex);
        _added.push_back(std::move(transfer));
        curl_multi_wakeup(_multi);
    }

private:
    void Run() {
        while (!_isStopping) {
            BeginAdded();
            int running = 0;
            curl_multi_perform(_multi, &running);
            FinishDone();
            // While transfers run, the short wait brings curl back to OnProgress often enough to
            // notice Cancel.
            curl_multi_poll(_multi, nullptr, 0, _running.empty() ? kUntilWoken : kPollMilliseconds, nullptr);
        }
        // Handles must leave the multi handle before either is cleaned up.
        for (const auto& transfer : _running)
            curl_multi_remove_handle(_multi, transfer->Handle());
    }

    void BeginAdded() {
        const std::lock_guard lock(_mutex);
        for (auto& transfer : std::exchange(_added, {})) {
            curl_multi_add_handle(_multi, transfer->Handle());
            _running.push_back(std::move(transfer));
        }
    }

    void FinishDone() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
            // Copied now, because the message is no longer valid once its handle is removed.
            const CURLcode result = message->data.result;
            const auto done = std::find_if(_running.begin(), _running.end(), [&](const auto& transfer) {
                return transfer->Handle() == message->easy_handle;
            });
            const std::shared_ptr<Transfer> transfer = *done;
            _running.erase(done);
            curl_multi_remove_handle(_multi, transfer->Handle());
            transfer->Finish(result);
            // The weak pointer expires with the client, and then the response is dropped. Release
            // still lets go of the callback on the main thread.
            MainThread::Post([transfer, client = weak_from_this()] {
                if (!client.expired())
                    transfer->Deliver();
                transfer->Release();
            });
            transfer->Awaited.reset();
        }
    }

    CURLM* _multi = curl_multi_init();
    std::thread _thread;
    std::atomic<bool> _isStopping = false;
    // Guards _added alone; _running belongs to the worker's thread until Stop has joined it.
    std::mutex _mutex;
    std::vector<std::shared_ptr<Transfer>> _added;
    std::vector<std::shared_ptr<Transfer>> _running;
};

CurlHttpClient::~CurlHttpClient() {
    if (_worker)
        _worker->Stop();
}

std::shared_ptr<IHttpConnection> CurlHttpClient::Send(const HttpRequest& request, HttpResponseDelegate del) {
    HttpRequest prepared = request;
    if (prepared.Timeout <= 0)
        prepared.Timeout = kDefaultTimeout;
    // Handlers come after the default timeout and work on the copy, so they can change it while
    // the caller's request stays as it was.
    RequestSetup(prepared);
    prepared.BeforeSend();
    if (!_worker) {
        _worker = std::make_shared<Worker>();
        _worker->Start();
    }
    auto transfer = std::make_shared<Transfer>(prepared, _failures, std::move(del));
    // Set before the transfer is queued, since the worker may reset it as soon as it has it.
    transfer->Awaited.emplace();
    _worker->Add(transfer);
    return transfer;
}

HttpResponse CurlHttpClient::SendAndWait(const HttpRequest& request, Failures failures) {
    Transfer transfer(request, failures, nullptr);
    // No callback, worker or RequestSetup is involved; the call blocks until curl is done.
    transfer.Finish(curl_easy_perform(transfer.Handle()));
    return std::move(transfer.Response());
}

} // namespace Brindle::Network
