#pragma once

#include "framework/Forward.h"

#include <optional>
#include <string>

namespace Brindle::Network {
struct HttpResponse;
}

namespace Brindle::Locale {

enum class EtagType { Weak = 0, Unspecified = 1 };

/// An entity tag: what a server calls one state of a file.
struct Etag {
    static constexpr const char* EtagHeader = "ETag";

    /// Without quotes.
    std::string Id;
    EtagType Type = EtagType::Weak;

    /// None when the server sent none.
    static std::optional<Etag> Parse(const Network::HttpResponse& response);
    /// As a request names it.
    std::string ToHttpHeader() const;

    bool operator==(const Etag&) const = default;
};

} // namespace Brindle::Locale
