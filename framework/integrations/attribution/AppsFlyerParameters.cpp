/*
 * Holds attribution parameters as text under their keys, with one dictionary for the known keys
 * and one for whatever else arrives. LoadJson empties both and passes each member of the object
 * through the virtual LoadKey, so a derived class can tidy a value before it is stored. The typed
 * readers look only at the known keys, while Item and ToString work on the merged view that ToData
 * builds.
 */
#include "framework/integrations/attribution/AppsFlyerParameters.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

#include <cstdio>

namespace Brindle::AppsFlyer {
namespace {

// The skipped separator does not count towards the result of sscanf, so year, month and day alone
// give 3 and stand for midnight. With hour and minute the count is 5 and the second stays 0.
// Numbers that DateTime rejects with an ArgumentException end as no time, like unreadable text.
std::optional<DateTime> ParseTime(const std::string& text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    if (std::sscanf(text.c_str(), "%d-%d-%d%*1[ T]%d:%d:%d", &year, &month, &day, &hour, &minute, &second) < 3)
        return std::nullopt;
    try {
        return DateTime(year, month, day, hour, minute, second);
    } catch (const ArgumentException&) {
        return std::nullopt;
    }
}

} // namespace

std::string AppsFlyerBaseParameters::Item(const std::string& key) const {
    const TextDictionary data = ToData();
    if (!data.Contains(key))
        throw KeyNotFoundException("There is no parameter '" + key + "'");
    return data.Get(key);
}

// A key goes to _extra only if the constructor did not list it, so no key is ever in both
// dictionaries.
void AppsFlyerBaseParameters::LoadKey(const std::string& key, std::string value) {
    (_fields.Contains(key) ? _fields : _extra).Set(key, std::move(value));
}

void AppsFlyerBaseParameters::LoadJson(const std::string& text) {
    // Parsing comes before Clear, so an exception from the parser leaves the former values in
    // place. Text that is valid but no object leaves the defaults.
    const Json::JsonToken data = Json::ParseToken(text);
    Clear();
    if (!data.is_object())
        return;
    // Strings are taken without their JSON quotes and null becomes empty. Other values keep their
    // JSON spelling: the number 12 becomes "12" and the boolean true becomes "true".
    for (const auto& [key, value] : data.items())
        LoadKey(key, value.is_null() ? "" : value.is_string() ? value.get<std::string>() : value.dump());
}

void AppsFlyerBaseParameters::Clear() {
    // Copying _unset back restores the default values and also the key set by which LoadKey sorts.
    _fields = _unset;
    _extra = {};
}

TextDictionary AppsFlyerBaseParameters::ToData() const {
    TextDictionary data = _extra;
    for (const auto& [key, value] : _fields)
        data.Set(key, value);
    return data;
}

std::string AppsFlyerBaseParameters::ToString() const {
    std::string text;
    for (const auto& [key, value] : ToData())
        text += key + " = " + value + "\n";
    return text;
}

// Get reads only the keys listed here, so a key that gets a typed reader must be added to this
// list as well.
AppsFlyerConversionData::AppsFlyerConversionData()
    : AppsFlyerBaseParameters({{Keys::Status, ""},
                               {Keys::Channel, ""},
                               {Keys::Campaign, ""},
                               {Keys::MediaSource, ""},
                               {"af_sub1", ""},
                               {"af_sub2", ""},
                               {"af_sub3", ""},
                               {"af_sub4", ""},
                               {"af_sub5", ""},
                               {Keys::ReferrerCustomerId, ""},
                               {Keys::ReferrerName, ""},
                               {Keys::ReferrerImageUrl, ""},
                               {Keys::ReferrerUID, ""},
                               {Keys::ClickTime, ""},
                               {Keys::InstallTime, ""},
                               {Keys::IsFirstLaunch, "false"}}) {}

// Values are normalized on the way in, so the readers can compare plainly: "True" is stored as
// "true", and anything else under that key, even an empty text, as "false". A time stays as text,
// but only if ParseTime can read it.
void AppsFlyerConversionData::LoadKey(const std::string& key, std::string value) {
    if (key == Keys::Campaign && value == "None")
        value.clear();
    else if (key == Keys::IsFirstLaunch)
        value = ToLower(value) == "true" ? "true" : "false";
    else if ((key == Keys::ClickTime || key == Keys::InstallTime) && !ParseTime(value))
        value.clear();
    AppsFlyerBaseParameters::LoadKey(key, std::move(value));
}

std::optional<DateTime> AppsFlyerConversionData::ClickTime() const { return ParseTime(Get(Keys::ClickTime)); }

std::optional<DateTime> AppsFlyerConversionData::InstallTime() const { return ParseTime(Get(Keys::InstallTime)); }

AppsFlyerInviteLinkConfig::AppsFlyerInviteLinkConfig()
    : AppsFlyerBaseParameters({{Keys::Channel, ""},
                               {Keys::Campaign, ""},
                               {ReferrerCustomerIdKey, ""},
                               {ReferrerNameKey, ""},
                               {ReferrerImageUrlKey, ""},
                               {Keys::DeepLinkValue, ""},
                               {Keys::DeepLinkSub1, ""},
                               {Keys::SchemeFallback, ""},
                               {Keys::WebFallback, ""}}) {}

} // namespace Brindle::AppsFlyer
