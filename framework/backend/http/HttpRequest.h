#pragma once

//     HttpRequest request{.Url = url, .Timeout = 10, .Method = HttpRequest::MethodType::PUT, .Body = json};
//     request.AddHeader(HttpRequest::ContentTypeHeader, HttpRequest::ContentTypeJson);

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Brindle::Attributes {
class Attr;
class AttrDic;
} // namespace Brindle::Attributes

namespace Brindle::Network {

/// The order in which waiting requests are served.
enum class HttpRequestPriority { Low, Normal, High };

enum class HttpMethod { GET, POST, PUT, HEAD, DELETE };
ENUM_NAMES(HttpMethod, GET, POST, PUT, HEAD, DELETE)

struct HttpRequest {
    using MethodType = HttpMethod;

    static constexpr const char* AcceptHeader = "Accept";
    static constexpr const char* AcceptEncodingHeader = "Accept-Encoding";
    static constexpr const char* ContentTypeHeader = "Content-Type";
    static constexpr const char* ContentEncodingHeader = "Content-Encoding";
    static constexpr const char* ContentTypeUrlencoded = "application/x-www-form-urlencoded";
    static constexpr const char* ContentTypeJson = "application/json";

    std::string Url;
    std::map<std::string, std::string> Headers = {{AcceptEncodingHeader, "deflate,gzip,lz4"}};
    /// Seconds that the whole transfer may take; 0 leaves it to the client.
    float Timeout = 0;
    MethodType Method = MethodType::GET;
    /// Once the request may have been sent, change these two with `SetBody` and `SetBodyEncoding`.
    std::string Body = {};
    std::string BodyEncoding = {};
    HttpRequestPriority Priority = HttpRequestPriority::Normal;
    /// Seconds that the transfer may stall; 0 for any.
    float ActivityTimeout = 0;
    std::string Proxy = {};
    bool IsBodyEncoded = false;

    /// Raises an `ArgumentException` when the header is there already.
    void AddHeader(const std::string& key, std::string value);
    bool HasHeader(const std::string& key) const { return Headers.contains(key); }
    std::optional<std::string> GetHeader(const std::string& key) const;
    void RemoveHeader(const std::string& key) { Headers.erase(key); }

    std::vector<std::string> AcceptEncodings() const;
    /// The server may send the body compressed; the response has it unpacked.
    bool AcceptCompressed() const;
    void SetAcceptCompressed(bool isAccepted);

    void SetBody(std::string body);
    void SetBodyEncoding(std::string encoding);
    bool CompressBody() const;
    void SetCompressBody(bool isCompressed);
    /// Encodes the body, once. Called by the clients.
    void BeforeSend();

    // Parameters: those of the address, those of a form in the body, and whichever of the two the method calls for.
    Attributes::AttrDic QueryParams() const;
    void SetQueryParams(const Attributes::AttrDic& params);
    void AddQueryParam(const std::string& key, const Attributes::Attr& value);
    bool HasQueryParam(const std::string& key) const;
    void RemoveQueryParam(const std::string& key);

    Attributes::AttrDic BodyParams() const;
    void SetBodyParams(const Attributes::AttrDic& params);
    void AddBodyParam(const std::string& key, const Attributes::Attr& value);
    bool HasBodyParam(const std::string& key) const;
    void RemoveBodyParam(const std::string& key);

    bool ParamsInBody() const;
    Attributes::AttrDic Params() const;
    void SetParams(const Attributes::AttrDic& params);
    void AddParam(const std::string& key, const Attributes::Attr& value);
    bool HasParam(const std::string& key) const;
    void RemoveParam(const std::string& key);

    /// Without the priority and the encoding.
    Attributes::AttrDic ToAttr() const;
    /// Raises an `ArgumentException` without a valid "method".
    void FromAttr(const Attributes::AttrDic& data);

    /// For logs: credentials are masked.
    std::string ToString() const;
    std::string ToStringHeaders() const;
};

} // namespace Brindle::Network
