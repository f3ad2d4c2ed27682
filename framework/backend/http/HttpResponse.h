#pragma once

#include "framework/core/logging/Error.h"

#include <map>
#include <optional>
#include <string>

namespace Brindle::Network {

struct HttpStatus {
    static constexpr int kSuccess = 200;
    static constexpr int kCreated = 201;
    static constexpr int kNoContent = 204;
    static constexpr int kNotModified = 304;
    static constexpr int kBadRequest = 400;
    static constexpr int kUnauthorized = 401;
    static constexpr int kPaymentRequired = 402;
    static constexpr int kForbidden = 403;
    static constexpr int kNotFound = 404;
    static constexpr int kNotAllowed = 405;
    static constexpr int kTimeOut = 408;
    static constexpr int kCancelled = 409;
    static constexpr int kMinServerRecoverableError = 500;

    // Made by the client.
    static constexpr int kValidationFailed = 471;
    /// The body is too large to hold.
    static constexpr int kBadResponse = 474;
    /// No complete answer came.
    static constexpr int kConnectionFailed = 475;
    static constexpr int kSslFailed = 476;
    static constexpr int kNotAvailable = 477;
    static constexpr int kMinClientUnknownError = 600;
};

/// "ETag" and "etag" are the same header.
struct HeaderNameLess {
    bool operator()(const std::string& a, const std::string& b) const;
};

struct HttpResponse {
    static constexpr const char* ContentLengthHeader = "Content-Length";
    static constexpr const char* ContentEncodingHeader = "Content-Encoding";
    static constexpr const char* LastModifiedHeader = "Last-Modified";

    int StatusCode = 0;
    /// Filled when the status says that the request failed.
    ErrorHandling::Error Error = {};
    std::map<std::string, std::string, HeaderNameLess> Headers = {};
    /// Unpacked.
    std::string Body = {};
    /// As it came, where that differs.
    std::optional<std::string> PackedBody = {};
    /// Bytes received.
    double DownloadSize = 0;
    /// Milliseconds until the first byte came, and from then on.
    double ConnectionDuration = 0;
    double TransferDuration = 0;

    /// One that the client makes itself.
    static HttpResponse Failure(int statusCode, std::string message);

    /// The body as it came. Setting it makes `Body`, by the encoding that the headers name (HttpEncoding.h).
    const std::string& OriginalBody() const { return PackedBody ? *PackedBody : Body; }
    void SetOriginalBody(std::string bytes);

    int ErrorCode() const { return Error.Code; }
    /// 304 is none.
    bool HasError() const { return StatusCode < 200 || StatusCode > 399; }
    bool HasUnknownError() const { return StatusCode >= HttpStatus::kMinClientUnknownError; }
    bool HasConnectionError() const;
    /// Another try may do better.
    bool HasRecoverableError() const;

    /// "Monday, 02 January 2006 15:04:05 PM". Raises a `FormatException` when the header is no date.
    std::optional<std::string> LastModified() const;
    double Duration() const { return ConnectionDuration + TransferDuration; }
    /// Bytes per millisecond.
    double DownloadSpeed() const { return DownloadSize / Duration(); }

    std::string ToString() const;
    std::string ToStringHeaders() const;
};

} // namespace Brindle::Network
