/*
 * Converts between a response's ETag header and the stored form, in which the id has neither
 * quotes nor weak mark and the mark lives on in Type: W/"abc" becomes abc with Weak, and
 * ToHttpHeader writes W/"abc" again.
 */
#include "framework/locale/files/Etag.h"

#include "framework/backend/http/HttpResponse.h"

namespace Brindle::Locale {
namespace {

constexpr std::string_view kWeakMark = "W/";

} // namespace

std::optional<Etag> Etag::Parse(const Network::HttpResponse& response) {
    const auto header = response.Headers.find(EtagHeader);
    if (header == response.Headers.end())
        return std::nullopt;
    std::string id = header->second;
    for (size_t at = 0; (at = id.find(kWeakMark, at)) != std::string::npos;)
        id.erase(at, kWeakMark.size());
    std::erase(id, '"');
    // The mark is sought in the untouched header, since id has lost it by now.
    return Etag{id, header->second.starts_with(kWeakMark) ? EtagType::Weak : EtagType::Unspecified};
}

std::string Etag::ToHttpHeader() const { return std::string(Type == EtagType::Weak ? kWeakMark : "") + '"' + Id + '"'; }

} // namespace Brindle::Locale
