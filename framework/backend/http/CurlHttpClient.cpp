#include "framework/backend/http/CurlHttpClient.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"

#include "engine/base/MainThread.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <limits>
#include <mutex>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace Brindle::Network {
namespace {

constexpr float kDefaultTimeout = 60;
/// How long it may take until a cancelled transfer is noticed.
constexpr int kPollMilliseconds = 500;
constexpr int kUntilWoken = std::numeric_limits<int>::max();

/// One request and what has come back so far. The callback belongs to the main thread, the rest to the worker's while
/// the transfer runs.
class Transfer : public IHttpConnection {
public:
    Transfer(const HttpRequest& request, HttpResponseDelegate del) : _curl(curl_easy_init()), _del(std::move(del)) {
        for (const auto& [name, value] : request.Headers)
            _headers = curl_slist_append(_headers, (name + ": " + value).c_str());
        Set(CURLOPT_URL, request.Url.c_str());
        Set(CURLOPT_HTTPHEADER, _headers);
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>((request.Timeout > 0 ? request.Timeout : kDefaultTimeout) * 1000));
        if (request.AcceptsCompressed)
            Set(CURLOPT_ACCEPT_ENCODING, ""); // all that the library can unpack
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_HEADERFUNCTION, &OnHeader);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &OnBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
        Set(CURLOPT_XFERINFODATA, this);
        Set(CURLOPT_NOPROGRESS, 0L);
    }
    ~Transfer() override {
        curl_easy_cleanup(_curl);
        curl_slist_free_all(_headers);
    }
    Transfer(const Transfer&) = delete;

    void Cancel() override {
        _isCancelled = true;
        _del = nullptr;
    }

    CURL* Handle() const { return _curl; }

    /// A transfer that broke off is a failed connection, whatever the server had said before.
    void Finish(CURLcode result) {
        long status = HttpStatus::kConnectionFailed;
        if (result == CURLE_OK)
            curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &status);
        _response.StatusCode = static_cast<int>(status);
        if (_response.HasError())
            _response.Error = ErrorHandling::Error(_response.StatusCode,
                                                   result == CURLE_OK ? _statusLine : curl_easy_strerror(result));
    }

    void Deliver() {
        if (const auto del = std::exchange(_del, nullptr))
            del(_response);
    }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(_curl, option, value);
    }

    static size_t OnHeader(char* data, size_t size, size_t count, void* self) {
        static_cast<Transfer*>(self)->AddHeader({data, size * count});
        return size * count;
    }
    static size_t OnBody(char* data, size_t size, size_t count, void* self) {
        static_cast<Transfer*>(self)->_response.Body.append(data, size * count);
        return size * count;
    }
    static int OnProgress(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
        return static_cast<Transfer*>(self)->_isCancelled ? 1 : 0;
    }

    void AddHeader(std::string_view line) {
        const auto trimmed = [](std::string_view text) {
            const size_t begin = std::min(text.find_first_not_of(" \t\r\n"), text.size());
            return std::string(text.substr(begin, text.find_last_not_of(" \t\r\n") + 1 - begin));
        };
        const size_t colon = line.find(':');
        if (line.starts_with("HTTP/")) { // also after a redirection
            _statusLine = trimmed(line);
            _response.Headers.clear();
        } else if (colon != std::string_view::npos) {
            _response.Headers.insert_or_assign(trimmed(line.substr(0, colon)), trimmed(line.substr(colon + 1)));
        }
    }

    CURL* _curl;
    curl_slist* _headers = nullptr;
    HttpResponseDelegate _del;
    std::atomic<bool> _isCancelled = false;
    HttpResponse _response;
    std::string _statusLine;
};

} // namespace

class CurlHttpClient::Worker : public std::enable_shared_from_this<Worker> {
public:
    ~Worker() { curl_multi_cleanup(_multi); }

    void Start() {
        _thread = std::thread([this] { Run(); });
    }
    void Stop() {
        _isStopping = true;
        curl_multi_wakeup(_multi);
        _thread.join();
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
            curl_multi_poll(_multi, nullptr, 0, _running.empty() ? kUntilWoken : kPollMilliseconds, nullptr);
        }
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
            const CURLcode result = message->data.result;
            const auto done = std::find_if(_running.begin(), _running.end(), [&](const auto& transfer) {
                return transfer->Handle() == message->easy_handle;
            });
            const std::shared_ptr<Transfer> transfer = *done;
            _running.erase(done);
            curl_multi_remove_handle(_multi, transfer->Handle());
            transfer->Finish(result);
            MainThread::Post([transfer, client = weak_from_this()] {
                if (!client.expired())
                    transfer->Deliver();
            });
        }
    }

    CURLM* _multi = curl_multi_init();
    std::thread _thread;
    std::atomic<bool> _isStopping = false;
    std::mutex _mutex;
    std::vector<std::shared_ptr<Transfer>> _added;
    std::vector<std::shared_ptr<Transfer>> _running;
};

CurlHttpClient::CurlHttpClient() : _worker(std::make_shared<Worker>()) { _worker->Start(); }

CurlHttpClient::~CurlHttpClient() { _worker->Stop(); }

std::shared_ptr<IHttpConnection> CurlHttpClient::Send(const HttpRequest& request, HttpResponseDelegate del) {
    auto transfer = std::make_shared<Transfer>(request, std::move(del));
    _worker->Add(transfer);
    return transfer;
}

} // namespace Brindle::Network
