#pragma once

#include "framework/core/utils/DateTime.h"
#include "framework/core/utils/TextDictionary.h"

namespace Brindle::AppsFlyer {

/// The names under which the attribution service knows its parameters.
namespace Keys {
inline constexpr const char* Channel = "channel";
inline constexpr const char* Campaign = "campaign";
inline constexpr const char* MediaSource = "media_source";
inline constexpr const char* ReferrerCustomerId = "af_referrer_customer_id";
inline constexpr const char* ReferrerName = "af_referrer_name";
inline constexpr const char* ReferrerImageUrl = "af_referrer_image_url";
inline constexpr const char* ReferrerUID = "af_referrer_uid";
inline constexpr const char* DeepLinkValue = "deep_link_value";
inline constexpr const char* DeepLinkSub1 = "deep_link_sub1";
inline constexpr const char* SchemeFallback = "af_dp";
inline constexpr const char* WebFallback = "af_web_dp";
inline constexpr const char* Status = "af_status";
inline constexpr const char* ClickTime = "click_time";
inline constexpr const char* InstallTime = "install_time";
inline constexpr const char* IsFirstLaunch = "is_first_launch";
inline constexpr const char* ClickEvent = "click_event";
} // namespace Keys

/// A set of parameters of which some are always there; what is not known is empty.
class AppsFlyerBaseParameters {
public:
    virtual ~AppsFlyerBaseParameters() = default;

    /// Raises a `KeyNotFoundException` for what is neither set nor always there.
    std::string Item(const std::string& key) const;
    virtual void LoadKey(const std::string& key, std::string value);
    /// Replaces everything by the members of a JSON object.
    void LoadJson(const std::string& text);
    void Clear();

    /// The parameters that are always there come last.
    TextDictionary ToData() const;
    std::string ToString() const;

protected:
    explicit AppsFlyerBaseParameters(TextDictionary fields) : _unset(std::move(fields)), _fields(_unset) {}

    std::string Get(const char* key) const { return _fields.Get(key); }

private:
    TextDictionary _unset;
    TextDictionary _fields;
    TextDictionary _extra;
};

/// Where an installation came from.
class AppsFlyerConversionData : public AppsFlyerBaseParameters {
public:
    AppsFlyerConversionData();
    void LoadKey(const std::string& key, std::string value) override;

    std::string Status() const { return Get(Keys::Status); }
    std::string Channel() const { return Get(Keys::Channel); }
    std::string Campaign() const { return Get(Keys::Campaign); }
    std::string MediaSource() const { return Get(Keys::MediaSource); }
    /// Of 1 to 5.
    std::string Sub(int number) const { return Get(("af_sub" + std::to_string(number)).c_str()); }
    std::string ReferrerCustomerId() const { return Get(Keys::ReferrerCustomerId); }
    std::string ReferrerName() const { return Get(Keys::ReferrerName); }
    std::string ReferrerImageUrl() const { return Get(Keys::ReferrerImageUrl); }
    std::string ReferrerUID() const { return Get(Keys::ReferrerUID); }
    /// None when the service names no such time.
    std::optional<DateTime> ClickTime() const;
    std::optional<DateTime> InstallTime() const;
    bool IsFirstLaunch() const { return Get(Keys::IsFirstLaunch) == "true"; }

    /// The player found the game without help.
    bool Organic() const { return Status() == "Organic"; }
    bool NonOrganic() const { return Status() == "Non-organic"; }
    bool Invited() const { return MediaSource() == "af_app_invites"; }
};

/// What an invitation shall say.
class AppsFlyerInviteLinkConfig : public AppsFlyerBaseParameters {
public:
    static constexpr const char* ReferrerCustomerIdKey = "customerID";
    static constexpr const char* ReferrerNameKey = "referrerName";
    static constexpr const char* ReferrerImageUrlKey = "referrerImageUrl";

    AppsFlyerInviteLinkConfig();
};

} // namespace Brindle::AppsFlyer
