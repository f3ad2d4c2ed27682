/*
 * Holds what came back for a request: unpacks the body, sorts status codes into kinds of failure
 * and renders the response as text. The headers must be in place before `SetOriginalBody`, which
 * takes the encoding from them.
 */
#include "framework/backend/http/HttpResponse.h"

#include "framework/backend/http/HttpEncoding.h"
#include "framework/core/utils/DateTime.h"

#include <curl/curl.h>

#include <strings.h>

namespace Brindle::Network {

// Names that differ just in case count as equal, so the map keeps one of them and finds it in
// either spelling.
bool HeaderNameLess::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}

HttpResponse HttpResponse::Failure(int statusCode, std::string message) {
    return {.StatusCode = statusCode, .Error = ErrorHandling::Error(statusCode, std::move(message))};
}

void HttpResponse::SetOriginalBody(std::string bytes) {
    PackedBody.reset();
    Body = std::move(bytes);
    // `Decode` runs before `exchange` replaces anything: if it raises, `Body` holds the bytes as
    // they came and `PackedBody` is empty. An empty body is not decoded, since it would count as
    // damaged gzip.
    if (const auto encoding = Headers.find(ContentEncodingHeader); encoding != Headers.end() && !Body.empty())
        PackedBody = std::exchange(Body, HttpEncoding::Decode(Body, encoding->second));
}

bool HttpResponse::HasConnectionError() const {
    return StatusCode == HttpStatus::kTimeOut || StatusCode == HttpStatus::kConnectionFailed ||
           StatusCode == HttpStatus::kNotAvailable;
}

// True for 408, 475, 477 and 500 to 599; a 503 is worth another try, while 476 and 600 are not.
// `RetryHttpClient` goes by this unless it has a `ShouldRetry`.
bool HttpResponse::HasRecoverableError() const {
    return HasConnectionError() || (StatusCode >= HttpStatus::kMinServerRecoverableError && !HasUnknownError());
}

std::optional<std::string> HttpResponse::LastModified() const {
    const auto header = Headers.find(LastModifiedHeader);
    if (header == Headers.end())
        return std::nullopt;
    // `curl_getdate` returns -1 for text that it cannot read as a date.
    const time_t seconds = curl_getdate(header->second.c_str(), nullptr);
    if (seconds == -1)
        throw FormatException("'" + header->second + "' is no date");
    return DateTime::FromUnixSeconds(seconds).ToString("%A, %d %B %Y %H:%M:%S %p");
}

std::string HttpResponse::ToString() const {
    constexpr size_t kPreview = 100;
    std::string text = std::to_string(StatusCode) + "\n";
    if (!Headers.empty())
        text += ToStringHeaders() + "\n";
    if (!Body.empty())
        text += Body.substr(0, kPreview) + "\n";
    return text + "\n" + (Error.HasError() ? Error.ToString() + "\n" : "");
}

std::string HttpResponse::ToStringHeaders() const {
    std::string text;
    for (const auto& [name, value] : Headers)
        text += name + ": " + value + "\n";
    return text;
}

} // namespace Brindle::Network
