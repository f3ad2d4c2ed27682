#pragma once

// Between bytes and the generated message classes. For source files only.

#include "framework/backend/http/HttpResponse.h"
#include "framework/core/io/FileUtils.h"

#include "engine/base/Exception.h"

#include <memory>
#include <string>

namespace Brindle::Locale {

/// Raises an `InvalidDataException` with `error` when the bytes are damaged.
template <class TMessage>
std::shared_ptr<const TMessage> ParseMessage(const std::string& bytes, const std::string& error) {
    const auto message = std::make_shared<TMessage>();
    if (!message->ParseFromString(bytes))
        throw InvalidDataException(error);
    return message;
}

/// An empty file was cut off while it was written, and counts as missing: a `FileNotFoundException` with `missing`.
template <class TMessage>
std::shared_ptr<const TMessage> ReadMessage(const std::string& path, const std::string& missing) {
    const std::string bytes = FileUtils::ExistsFile(path) ? FileUtils::ReadAllBytes(path) : "";
    if (bytes.empty())
        throw FileNotFoundException(missing);
    return ParseMessage<TMessage>(bytes, path);
}

template <class TMessage>
std::shared_ptr<const TMessage> ParseBody(const Network::HttpResponse& response) {
    constexpr const char* kError = "Invalid response body";
    if (response.Body.empty())
        throw InvalidDataException(kError);
    return ParseMessage<TMessage>(response.Body, kError);
}

} // namespace Brindle::Locale
