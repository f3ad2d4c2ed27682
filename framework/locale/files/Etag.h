#pragma once

#include "framework/Forward.h"

#include <optional>
#include <string>

namespace Brindle::Network {
struct HttpResponse;
}

namespace Brindle::Locale {

/// An entity tag: what a server calls one state of a file.
struct Etag {
    enum class Type { Weak = 0, Unspecified = 1 };

    static constexpr const char* EtagHeader = "ETag";

    /// Without quotes.
    std::string id;
    Type type = Type::Weak;

    /// None when the server sent none.
    static std::optional<Etag> Parse(const Network::HttpResponse& response);
    /// As a request names it.
    std::string ToHttpHeader() const;

    bool operator==(const Etag&) const = default;
};

} // namespace Brindle::Locale
