#pragma once

#include "framework/core/logging/Error.h"

#include <map>
#include <string>

namespace Brindle::Network {

struct HttpStatus {
    static constexpr int kNotModified = 304;
    /// Made by the client: no complete answer came.
    static constexpr int kConnectionFailed = 475;
};

/// "ETag" and "etag" are the same header.
struct HeaderNameLess {
    bool operator()(const std::string& a, const std::string& b) const;
};

struct HttpResponse {
    int StatusCode = 0;
    /// Filled when the status says that the request failed.
    ErrorHandling::Error Error;
    std::map<std::string, std::string, HeaderNameLess> Headers;
    std::string Body;

    /// 304 is none.
    bool HasError() const { return StatusCode < 200 || StatusCode > 399; }
};

} // namespace Brindle::Network
