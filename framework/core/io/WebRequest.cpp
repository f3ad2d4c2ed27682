/*
 * Fetches addresses with libcurl and blocks the caller until the transfer ends. A Request sets its
 * limits when it is made and collects the body in Run; ReadUrl and ExistsUrl both go through it,
 * while ResolveUrl works on the text alone.
 */
#include "framework/core/io/WebRequest.h"

#include "engine/base/Exception.h"

#include <curl/curl.h>

#include <memory>

namespace Brindle::IO {
namespace {

constexpr long kSecondsToConnect = 10;
constexpr long kSecondsWithoutData = 10;

// Must return the full number of bytes, since curl takes a different count as a failed write and
// stops the transfer.
size_t Append(char* data, size_t size, size_t count, void* text) {
    static_cast<std::string*>(text)->append(data, size * count);
    return size * count;
}

class Request {
public:
    explicit Request(const std::string& url) : _curl(curl_easy_init(), &curl_easy_cleanup), _url(url) {
        Set(CURLOPT_URL, url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https,file");
        // Narrower than the line above: a redirect can't lead from a server to a local file.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        // Turns HTTP statuses from 400 on into a failed result instead of delivering the error
        // page as content.
        Set(CURLOPT_FAILONERROR, 1L);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_CONNECTTIMEOUT, kSecondsToConnect);
        // Together with the next option: less than 1 byte per second for 10 seconds ends the
        // transfer. There is no limit on the total time.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, kSecondsWithoutData);
    }

    std::string Run() {
        std::string text;
        Set(CURLOPT_WRITEFUNCTION, &Append);
        Set(CURLOPT_WRITEDATA, &text);
        if (const CURLcode result = curl_easy_perform(_curl.get()); result != CURLE_OK)
            throw IoException("Could not read '" + _url + "': " + curl_easy_strerror(result));
        return text;
    }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        // The call is variadic and converts nothing, so numeric options must arrive as long, hence
        // the 1L.
        curl_easy_setopt(_curl.get(), option, value);
    }

    std::unique_ptr<CURL, void (*)(CURL*)> _curl;
    std::string _url;
};

} // namespace

std::string ReadUrl(const std::string& url) { return Request(url).Run(); }

std::string ResolveUrl(const std::string& base, const std::string& relative) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), &curl_url_cleanup);
    constexpr unsigned kEscaping = CURLU_URLENCODE | CURLU_ALLOW_SPACE;
    // Setting an address on a handle that already has one resolves it against the first: a base
    // ending in "/data/a.json" and "b.json" give "/data/b.json". Empty parts are passed over.
    for (const std::string& part : {base, relative})
        if (const CURLUcode result =
                part.empty() ? CURLUE_OK : curl_url_set(url.get(), CURLUPART_URL, part.c_str(), kEscaping))
            throw IoException("'" + part + "' is no address: " + curl_url_strerror(result));
    char* whole = nullptr;
    curl_url_get(url.get(), CURLUPART_URL, &whole, 0);
    const std::unique_ptr<char, void (*)(void*)> owner(whole, &curl_free);
    return whole ? whole : "";
}

bool ExistsUrl(const std::string& url) {
    try {
        // Loads the whole content just to learn whether that works.
        ReadUrl(url);
        return true;
    } catch (const IoException&) {
        return false;
    }
}

} // namespace Brindle::IO
