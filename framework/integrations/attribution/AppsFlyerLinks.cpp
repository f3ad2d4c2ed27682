/*
 * Translates between the attribution service's links and the program's DeepLinkData.
 * RecoverDeepLink reads an incoming link from its value and its JSON data. GenerateDeepLink goes
 * the other way: it spreads the data over the service's keys and has GenerateUserInviteLink ask
 * the client, whose answer completes the task through one of the two callbacks. Install links need
 * no request and are put together from text.
 */
#include "framework/integrations/attribution/AppsFlyerLinks.h"

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/settings/UrlSchemeSettings.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"

#include <nlohmann/json.hpp>

namespace Brindle::AppsFlyer {

using Deeplink::DeepLinkData;
using Json::JsonToken;

namespace {

// Marks the program's own parameters among the service's: "br_room" is recovered as "room".
constexpr std::string_view kCustomParameter = "br_";

TextDictionary WithoutEmpty(const TextDictionary& parameters) {
    TextDictionary known;
    for (const auto& [key, value] : parameters)
        if (!value.empty())
            known.Set(key, value);
    return known;
}

/// Any value as text; empty when there is none.
std::string ReadText(const JsonToken& data, const char* key) {
    const auto found = data.find(key);
    if (found == data.end() || found->is_null())
        return {};
    // dump() would put quotes around a string, so strings are taken as they are. Other values
    // become their JSON text, such as 5 or true.
    return found->is_string() ? found->get<std::string>() : found->dump();
}

} // namespace

DeepLinkData AppsFlyerDeepLinkRecoverer::RecoverDeepLink(const AttributionLink& link) const {
    DeepLinkData data = _converter.Parse(link.value).value_or(DeepLinkData());
    // Overwrites what the parsed value may have said about these three, also for a link that has
    // no further data.
    data.Type = ServiceName;
    data.Referrer = std::nullopt;
    data.WebFallback.clear();
    if (link.data.empty())
        return data;

    const JsonToken given = Json::ParseToken(link.data);
    // A copy, because the loop below reads the click event out of given while it writes to values.
    // Details of the click win over the outer ones: campaign "a" outside and "b" in the click give
    // "b", whereas a null in the click keeps "a".
    JsonToken values = given;
    if (const auto click = given.find(Keys::ClickEvent); click != given.end() && click->is_object())
        for (const auto& [key, value] : click->items())
            if (!value.is_null())
                values[key] = value;
    for (const auto& [key, value] : values.items())
        if (key.starts_with(kCustomParameter))
            data.Parameters.Set(key.substr(kCustomParameter.size()), ReadText(values, key.c_str()));

    // These come from the data alone: a missing key leaves the field empty, whatever link.value
    // contained.
    data.Campaign = ReadText(values, Keys::Campaign);
    data.SubParam = ReadText(values, Keys::DeepLinkSub1);
    data.WebFallback = ReadText(values, Keys::WebFallback);
    const Deeplink::DeepLinkReferrerData referrer{ReadText(values, Keys::ReferrerCustomerId),
                                                  ReadText(values, Keys::ReferrerName),
                                                  ReadText(values, Keys::ReferrerImageUrl)};
    if (!referrer.IsEmpty())
        data.Referrer = referrer;
    return data;
}

// --- Invitations -----------------------------------------------------------------------------------------------------

void AppsFlyerInviteLinkGenerator::InjectMembers(Dependency::Injector& injector) { injector.Required(_client); }

std::string AppsFlyerInviteLinkGenerator::BaseUri() {
    const std::string scheme = Dependency::BuildTimeSettings::Load<Dependency::UrlSchemeSettings>()->UrlScheme;
    // An empty scheme gives an empty text instead of a bare "://", and WithoutEmpty later removes
    // it.
    return scheme.empty() ? "" : scheme + "://";
}

Task<std::string> AppsFlyerInviteLinkGenerator::GenerateDeepLink(const DeepLinkData& data,
                                                                 const CancellationToken& cancellation) {
    DeepLinkData value = data.Clone();
    // The web fallback travels under its own key, so it is taken out of the serialized value.
    value.WebFallback.clear();
    const auto referrer = data.Referrer.value_or(Deeplink::DeepLinkReferrerData());
    AppsFlyerInviteLinkConfig config;
    config.LoadKey(Keys::Campaign, data.Campaign);
    config.LoadKey(config.ReferrerCustomerIdKey, referrer.Id);
    config.LoadKey(config.ReferrerNameKey, referrer.Name);
    config.LoadKey(config.ReferrerImageUrlKey, referrer.Image);
    config.LoadKey(Keys::DeepLinkValue, _converter.Serialize(value));
    config.LoadKey(Keys::DeepLinkSub1, data.SubParam);
    config.LoadKey(Keys::SchemeFallback, BaseUri());
    config.LoadKey(Keys::WebFallback, data.WebFallback);
    return GenerateUserInviteLink(config.ToData(), cancellation);
}

Task<std::string> AppsFlyerInviteLinkGenerator::GenerateUserInviteLink(const TextDictionary& parameters,
                                                                       const CancellationToken& cancellation) {
    // The callbacks don't say which request they answer, so a second one is refused while the
    // first is open.
    if (_request)
        return Task<std::string>::FromException(
            std::make_exception_ptr(InvalidOperationException("Another request is in progress")));
    // Checked before _request is filled; otherwise a cancelled caller could leave a request behind
    // that blocks the next one.
    if (cancellation.IsCancelled())
        return Task<std::string>::FromCancelled();
    _request.emplace();
    _request->Cancellation = cancellation.Register([this] { CancelGenerateTask(); });
    // The task is taken before the client is called: an answer that comes during that call empties
    // _request.
    const auto task = _request->Completion.GetTask();

    const TextDictionary known = WithoutEmpty(parameters);
    _client->GenerateInviteLink(known);
    _client->SendEvent("af_invite", known);
    return task;
}

void AppsFlyerInviteLinkGenerator::OnInviteLinkSuccess(const std::string& link) {
    // The exchange empties _request before the result is set, so code that continues from the task
    // can ask for the next link at once. An answer without an open request is ignored.
    if (const auto request = std::exchange(_request, std::nullopt))
        request->Completion.TrySetResult(link);
}

void AppsFlyerInviteLinkGenerator::OnInviteLinkFailure(const std::string& error) {
    if (const auto request = std::exchange(_request, std::nullopt))
        request->Completion.TrySetException(
            std::make_exception_ptr(InvalidOperationException("Failed to generate the invite link: " + error)));
}

void AppsFlyerInviteLinkGenerator::CancelGenerateTask() {
    // Does nothing if the answer came first.
    if (const auto request = std::exchange(_request, std::nullopt))
        request->Completion.TrySetCanceled();
}

// --- Store pages -----------------------------------------------------------------------------------------------------

void AppsFlyerInstallLinkGenerator::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_deviceInfo);
    injector.Required(_appInfo);
}

std::string AppsFlyerInstallLinkGenerator::GenerateInstallLink(const std::string& mediaSource,
                                                               const std::string& campaign) const {
    // Unknown values are left out of the query: without a campaign there is no "c". The question
    // mark is written in either case.
    const TextDictionary parameters{{"pid", mediaSource}, {"c", campaign}, {"ad_id", _deviceInfo->AdvertisingId()}};
    return BaseUrl + _appInfo->StoreId() + "?" + StringUtils::ToQuery(WithoutEmpty(parameters));
}

} // namespace Brindle::AppsFlyer
