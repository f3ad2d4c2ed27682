/*
 * Builds and changes a request: its headers, its body with an optional encoding, and parameters in
 * the address or in a form body. Parameters are not stored on their own; each change parses the
 * present text, alters a copy and writes the whole back. The body stays plain until `BeforeSend`
 * encodes it and sets `IsBodyEncoded`, and `SetBody` returns it to the plain state. `ToAttr` and
 * `FromAttr` turn the request into a dictionary and back.
 */
#include "framework/backend/http/HttpRequest.h"

#include "framework/backend/http/HttpEncoding.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/UrlQueryAttrParser.h"
#include "framework/core/attributes/UrlQueryAttrSerializer.h"
#include "framework/core/utils/CryptographyUtils.h"

#include <algorithm>
#include <sstream>

namespace Brindle::Network {

using namespace Attributes;

namespace {

/// Where an address's query begins and ends; an empty stretch where it would stand when there is none.
std::pair<size_t, size_t> FindQuery(const std::string& url) {
    // A '?' behind the '#' belongs to the fragment. "/a?x=1#t" gives 2 and 6, with the '?' inside
    // the stretch; "/a#t" gives 2 and 2.
    const size_t end = std::min(url.find('#'), url.size());
    return {std::min(url.find('?'), end), end};
}

AttrDic With(AttrDic params, const std::string& key, const Attr& value) {
    params.Set(key, value);
    return params;
}

AttrDic Without(AttrDic params, const std::string& key) {
    params.Remove(key);
    return params;
}

} // namespace

// On failure the old value stays. Names are compared exactly here, so "etag" can stand beside
// "ETag".
void HttpRequest::AddHeader(const std::string& key, std::string value) {
    if (!Headers.try_emplace(key, std::move(value)).second)
        throw ArgumentException("The request has the header " + key + " already");
}

std::optional<std::string> HttpRequest::GetHeader(const std::string& key) const {
    return HasHeader(key) ? std::optional(Headers.at(key)) : std::nullopt;
}

std::vector<std::string> HttpRequest::AcceptEncodings() const {
    std::vector<std::string> encodings;
    std::istringstream header(GetHeader(AcceptEncodingHeader).value_or(""));
    for (std::string entry; std::getline(header, entry, ',');)
        encodings.push_back(entry);
    return encodings;
}

bool HttpRequest::AcceptCompressed() const {
    return std::ranges::any_of(AcceptEncodings(), HttpEncoding::IsCompressed);
}

// Other encodings in the header stay: "br,gzip" becomes "br,gzip,deflate,lz4" when switched on and
// "br" when switched off.
void HttpRequest::SetAcceptCompressed(bool isAccepted) {
    std::vector<std::string> encodings = AcceptEncodings();
    for (const char* encoding : HttpEncoding::CompressedEncodings) {
        if (!isAccepted)
            std::erase(encodings, encoding);
        else if (std::ranges::count(encodings, encoding) == 0)
            encodings.push_back(encoding);
    }
    std::string header;
    for (const std::string& encoding : encodings)
        if (encoding.find_first_not_of(" \t") != std::string::npos)
            header += (header.empty() ? "" : ",") + encoding;
    // `AddHeader` raises on a name that is present, so the old header has to go first. With no
    // encodings left, the request has no such header.
    RemoveHeader(AcceptEncodingHeader);
    if (!header.empty())
        AddHeader(AcceptEncodingHeader, header);
}

// The new body is plain, so the mark and header of the old one must go. `BodyEncoding` stays, and
// the next `BeforeSend` applies it again.
void HttpRequest::SetBody(std::string body) {
    Body = std::move(body);
    IsBodyEncoded = false;
    RemoveHeader(ContentEncodingHeader);
}

void HttpRequest::SetBodyEncoding(std::string encoding) {
    // `BodyEncoding` tells `BodyParams` how to unpack an encoded body; changed now, it would no
    // longer fit the bytes.
    if (IsBodyEncoded)
        throw InvalidOperationException("Request Body already encoded with " + BodyEncoding +
                                        ". It will not be encoded again!");
    BodyEncoding = std::move(encoding);
}

bool HttpRequest::CompressBody() const { return HttpEncoding::IsCompressed(BodyEncoding); }

void HttpRequest::SetCompressBody(bool isCompressed) {
    SetBodyEncoding(isCompressed ? HttpEncoding::DefaultBodyCompression : "");
}

void HttpRequest::BeforeSend() {
    if (!IsBodyEncoded && !BodyEncoding.empty()) {
        Body = HttpEncoding::Encode(Body, BodyEncoding);
        // A header that the caller has set is kept.
        Headers.try_emplace(ContentEncodingHeader, BodyEncoding);
    }
    // Set even without an encoding, so later calls change nothing and `SetBodyEncoding` raises
    // until `SetBody` is called. If `Encode` raises, the mark stays off and the body is untouched.
    IsBodyEncoded = true;
}

AttrDic HttpRequest::QueryParams() const {
    const auto [begin, end] = FindQuery(Url);
    // Leaves out the '?' at `begin`. The case without a query is kept apart because the length
    // would wrap around below zero.
    return UrlQueryAttrParser::ParseQuery(begin == end ? "" : Url.substr(begin + 1, end - begin - 1));
}

void HttpRequest::SetQueryParams(const AttrDic& params) {
    if (Url.empty())
        Url = "///";
    const auto [begin, end] = FindQuery(Url);
    const std::string query = UrlQueryAttrSerializer().Serialize(params);
    // The stretch includes the '?', so empty parameters remove it as well, while a fragment stays:
    // "/a?x=1#t" with y=2 becomes "/a?y=2#t".
    Url.replace(begin, end - begin, query.empty() ? "" : "?" + query);
}

void HttpRequest::AddQueryParam(const std::string& key, const Attr& value) {
    SetQueryParams(With(QueryParams(), key, value));
}

bool HttpRequest::HasQueryParam(const std::string& key) const { return QueryParams().ContainsKey(key); }

void HttpRequest::RemoveQueryParam(const std::string& key) {
    // Without the key the address is not rewritten and keeps its exact spelling.
    if (HasQueryParam(key))
        SetQueryParams(Without(QueryParams(), key));
}

// Unpacks a body that `BeforeSend` has encoded, so parameters can still be read and changed after
// sending. `SetBodyParams` then leaves a plain body, to be encoded anew.
AttrDic HttpRequest::BodyParams() const {
    return UrlQueryAttrParser::ParseQuery(HttpEncoding::Decode(Body, IsBodyEncoded ? BodyEncoding : ""));
}

void HttpRequest::SetBodyParams(const AttrDic& params) {
    SetBody(UrlQueryAttrSerializer().Serialize(params));
    // A content type that is there already stays, even if it names no form.
    Headers.try_emplace(ContentTypeHeader, ContentTypeUrlencoded);
}

void HttpRequest::AddBodyParam(const std::string& key, const Attr& value) {
    SetBodyParams(With(BodyParams(), key, value));
}

bool HttpRequest::HasBodyParam(const std::string& key) const { return BodyParams().ContainsKey(key); }

void HttpRequest::RemoveBodyParam(const std::string& key) {
    if (HasBodyParam(key))
        SetBodyParams(Without(BodyParams(), key));
}

// A POST with a JSON body keeps its parameters in the address, because writing them to the body
// would replace the JSON. The choice is made afresh at each call and can change with the method,
// body or header.
bool HttpRequest::ParamsInBody() const {
    return Method == MethodType::POST && (Body.empty() || GetHeader(ContentTypeHeader) == ContentTypeUrlencoded);
}

AttrDic HttpRequest::Params() const { return ParamsInBody() ? BodyParams() : QueryParams(); }

void HttpRequest::SetParams(const AttrDic& params) { ParamsInBody() ? SetBodyParams(params) : SetQueryParams(params); }

void HttpRequest::AddParam(const std::string& key, const Attr& value) { SetParams(With(Params(), key, value)); }

bool HttpRequest::HasParam(const std::string& key) const { return Params().ContainsKey(key); }

void HttpRequest::RemoveParam(const std::string& key) { ParamsInBody() ? RemoveBodyParam(key) : RemoveQueryParam(key); }

AttrDic HttpRequest::ToAttr() const {
    AttrDic headers;
    for (const auto& [name, value] : Headers)
        headers.SetValue(name, value);
    AttrDic data;
    if (!Url.empty())
        data.SetValue("url", Url);
    data.SetValue("method", EnumName(Method));
    data.Set("headers", headers);
    if (!Body.empty())
        data.SetValue("body", CryptographyUtils::ToBase64(Body));
    data.SetValue("timeout", Timeout);
    data.SetValue("activity_timeout", ActivityTimeout);
    if (!Proxy.empty())
        data.SetValue("proxy", Proxy);
    return data;
}

void HttpRequest::FromAttr(const AttrDic& data) {
    const auto text = [&](const char* key) { return data.ContainsKey(key) ? data.GetValue(key).ToString() : ""; };
    const auto method = ParseEnum<HttpMethod>(text("method"));
    // Checked before anything is assigned, so a bad method leaves the request as it was.
    if (!method)
        throw ArgumentException("'" + text("method") + "' is no HTTP method");
    Url = text("url");
    Method = *method;
    // Has to come before the headers: `SetBody` removes "Content-Encoding", which the loop below
    // may bring back for a body stored packed.
    SetBody(CryptographyUtils::FromBase64(text("body")));
    // Overwrites headers of the same name and keeps the others, such as the default
    // "Accept-Encoding".
    for (const auto& [name, value] : data.Get("headers").AsDic())
        Headers[std::string(name)] = value.AsValue().ToString();
    Timeout = static_cast<float>(data.GetValue("timeout").ToInt());
    ActivityTimeout = static_cast<float>(data.GetValue("activity_timeout").ToInt());
    if (data.ContainsKey("proxy"))
        Proxy = text("proxy");
}

std::string HttpRequest::ToString() const {
    std::string text = EnumName(Method) + " " + (Url.empty() ? "[null]" : Url) + "\n";
    if (!Headers.empty())
        text += ToStringHeaders() + "\n";
    if (!Body.empty())
        text += "[" + std::to_string(Body.size()) + " bytes]\n";
    return text;
}

std::string HttpRequest::ToStringHeaders() const {
    std::string text;
    // Without its first letter the ending fits "Authorization", "authorization" and
    // "Proxy-Authorization" alike.
    for (const auto& [name, value] : Headers)
        text += name + ": " + (name.ends_with("uthorization") ? "***" : value) + "\n";
    return text;
}

} // namespace Brindle::Network
