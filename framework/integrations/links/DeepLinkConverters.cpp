/*
 * Turns a DeepLinkData into link text and back, in four forms that share one way of handling the
 * query. Writing folds referrer, campaign and web page into a copy of the parameters under
 * reserved names, then joins that query to the action. Reading does the reverse: it takes the
 * action, fills the parameters from the query, and moves the reserved names back into their own
 * fields. The forms with a scheme refuse a foreign address before they touch `data`, which keeps
 * the promise made by `Parse`.
 */
#include "framework/integrations/links/DeepLinkConverters.h"

#include "framework/core/utils/Uri.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IAppInfo.h"

namespace Brindle::Deeplink {
namespace {

constexpr const char* kReferrerId = "referrer_id";
constexpr const char* kReferrerName = "referrer_name";
constexpr const char* kReferrerImage = "referrer_image";
constexpr const char* kCampaign = "campaign";
constexpr const char* kWebFallback = "webfallback";

constexpr const char* kBrowserFallback = "S.browser_fallback_url";
constexpr Strings::QueryConfig kFragmentForm{'?', ';', '='};

// A missing value is read back as an empty one, so nothing is lost by leaving it out.
void AddUnlessEmpty(TextDictionary& parameters, const char* key, const std::string& value) {
    if (!value.empty())
        parameters.Set(key, value);
}

/// Escapes what may not stand in an address, and leaves its own signs.
std::string EscapeAction(std::string_view action, std::string_view signs = "/:?#[]@!$&'()*+,;=") {
    std::string escaped;
    // Goes byte by byte, so a character of several bytes is handed over in pieces. "%" is not
    // among the signs and goes through EscapeUriData as well.
    for (const char c : action)
        escaped += signs.find(c) != std::string_view::npos ? std::string(1, c)
                                                           : StringUtils::EscapeUriData(std::string_view(&c, 1));
    return escaped;
}

/// Here "?" and "#" would end the action.
std::string PathOf(std::string_view action) {
    return (action.starts_with('/') ? "" : "/") + EscapeAction(action, "/:[]@!$&'()*+,;=");
}

} // namespace

std::optional<DeepLinkData> IDeepLinkConverter::Parse(std::string_view text) const {
    // Starts from a fresh DeepLinkData, so nothing of an earlier link can linger in the result.
    DeepLinkData data;
    return Parse(text, data) ? std::optional(std::move(data)) : std::nullopt;
}

std::string BaseDeepLinkConverter::GetQuery(const DeepLinkData& data) {
    TextDictionary parameters = data.Parameters;
    if (data.Referrer) {
        AddUnlessEmpty(parameters, kReferrerId, data.Referrer->Id);
        AddUnlessEmpty(parameters, kReferrerName, data.Referrer->Name);
        AddUnlessEmpty(parameters, kReferrerImage, data.Referrer->Image);
    }
    // A campaign or web page that is already among the parameters wins: with "campaign=spring"
    // there, a Campaign of "autumn" isn't written. The referrer's parts above are set without such
    // a check.
    if (!parameters.Contains(kCampaign))
        AddUnlessEmpty(parameters, kCampaign, data.Campaign);
    if (!parameters.Contains(kWebFallback))
        AddUnlessEmpty(parameters, kWebFallback, data.WebFallback);
    return StringUtils::ToQuery(parameters);
}

void BaseDeepLinkConverter::FillFromQuery(DeepLinkData& data, std::string_view query) {
    data.Parameters = TextDictionary::FromQuery(query);
    RecoverReservedParams(data);
}

void BaseDeepLinkConverter::RecoverReservedParams(DeepLinkData& data) {
    const auto id = data.Parameters.Take(kReferrerId);
    const auto name = data.Parameters.Take(kReferrerName);
    const auto image = data.Parameters.Take(kReferrerImage);
    data.Referrer = std::nullopt;
    // One of the three names is enough for a referrer: "referrer_id=12" gives Id "12" with empty
    // name and image. With none of them an earlier referrer is cleared, while Campaign and
    // WebFallback below keep their old value if the query has none.
    if (id || name || image)
        data.Referrer = DeepLinkReferrerData{id.value_or(""), name.value_or(""), image.value_or("")};
    if (auto campaign = data.Parameters.Take(kCampaign))
        data.Campaign = std::move(*campaign);
    if (auto page = data.Parameters.Take(kWebFallback))
        data.WebFallback = std::move(*page);
}

std::string BaseDeepLinkConverter::FixAction(std::string_view action) {
    if (action.starts_with('/'))
        action.remove_prefix(1);
    // Looks at what the first step left: "/invite/" has become "invite/" and now ends as "invite".
    if (action.size() > 1 && action.ends_with('/'))
        action.remove_suffix(1);
    return std::string(action);
}

// --- The forms -------------------------------------------------------------------------------------------------------

std::string HostDeepLinkConverter::Serialize(const DeepLinkData& data) const {
    const std::string query = GetQuery(data);
    return _scheme + "://" + EscapeAction(data.Action) + (query.empty() ? "" : "?" + query);
}

bool HostDeepLinkConverter::Parse(std::string_view text, DeepLinkData& data) const {
    const auto uri = Uri::Parse(text);
    if (!uri || uri->Scheme != _scheme)
        return false;
    data.Action = FixAction(uri->Host + uri->Path);
    FillFromQuery(data, uri->Query);
    return true;
}

std::string PathDeepLinkConverter::Serialize(const DeepLinkData& data) const {
    return Uri{_scheme, _host, PathOf(data.Action), GetQuery(data), {}}.ToString();
}

bool PathDeepLinkConverter::Parse(std::string_view text, DeepLinkData& data) const {
    const auto uri = Uri::Parse(text);
    if (!uri || uri->Scheme != _scheme || uri->Host != _host)
        return false;
    data.Action = FixAction(uri->Path);
    FillFromQuery(data, uri->Query);
    return true;
}

std::string QueryDeepLinkConverter::Serialize(const DeepLinkData& data) const {
    const std::string query = GetQuery(data);
    // The "?" is written only between two parts that both exist, so a link without an action is
    // the bare query, such as "campaign=spring".
    return data.Action + (data.Action.empty() || query.empty() ? "" : "?") + query;
}

bool QueryDeepLinkConverter::Parse(std::string_view text, DeepLinkData& data) const {
    const size_t separator = text.rfind('?');
    // Without a "?", a "=" decides: "campaign=spring" is a query alone, "invite" an action alone.
    const bool isQueryOnly = separator == std::string_view::npos && text.find('=') != std::string_view::npos;
    data.Action = isQueryOnly ? "" : std::string(text.substr(0, separator));
    if (isQueryOnly || separator != std::string_view::npos)
        FillFromQuery(data, isQueryOnly ? text : text.substr(separator + 1));
    else
        FillFromQuery(data, {});
    // Any text counts as a link in this form, even an empty one, so callers must sort out
    // beforehand what isn't meant as a link.
    return true;
}

void AndroidChromeDeepLinkConverter::InjectMembers(Dependency::Injector& injector) { injector.Optional(_appInfo); }

std::string AndroidChromeDeepLinkConverter::Serialize(const DeepLinkData& data) const {
    // The web page goes out twice: in the query, where the game reads it back, and in the
    // fragment, for the browser.
    return Uri{"intent", _host, PathOf(data.Action), GetQuery(data), GetFragment(data)}.ToString();
}

std::string AndroidChromeDeepLinkConverter::GetFragment(const DeepLinkData& data) const {
    TextDictionary fragment = {{"scheme", _scheme}};
    // The package is left out when no app info was injected.
    if (_appInfo)
        fragment.Set("package", _appInfo->Id());
    AddUnlessEmpty(fragment, kBrowserFallback, data.WebFallback);
    return "Intent;" + StringUtils::ToQuery(fragment, kFragmentForm) + ";end";
}

bool AndroidChromeDeepLinkConverter::Parse(std::string_view text, DeepLinkData& data) const {
    const auto uri = Uri::Parse(text);
    if (!uri || uri->Scheme != _scheme || uri->Host != _host)
        return false;
    data.Action = uri->Path;
    data.Parameters = TextDictionary::FromQuery(uri->Query);
    // Must come before RecoverReservedParams, which replaces this value if the query also has the
    // reserved "webfallback".
    data.WebFallback = data.Parameters.Take(kBrowserFallback).value_or("");
    RecoverReservedParams(data);
    return true;
}

} // namespace Brindle::Deeplink
