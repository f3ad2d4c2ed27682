#pragma once

// What is said about an advert. An empty text means that it is unknown.

#include "framework/Forward.h"
#include "framework/core/json/JsonToken.h"

#include "engine/base/Enum.h"

#include <compare>
#include <memory>
#include <string>

namespace Brindle::Ads {

enum class AdType { RewardedAd, Interstitial, OfferWall, Banner, SurveyWall, AudioAd, Unknown };
ENUM_NAMES(AdType, RewardedAd, Interstitial, OfferWall, Banner, SurveyWall, AudioAd, Unknown)

/// One advert of one network.
struct AdData {
    /// The `ProviderName` of the service that reports.
    std::string Provider;
    /// As it was asked for; empty for what the network loads by itself.
    std::string PlacementKey;
    /// Who served it, when the service knows.
    std::string AdNetwork;

    auto operator<=>(const AdData&) const = default;
    std::string ToString() const;
};

struct AdTypeData {
    AdData Data;
    AdType Type = AdType::Unknown;

    auto operator<=>(const AdTypeData&) const = default;
    std::string ToString() const;
};

/// What one impression has earned.
struct AdRevenueData {
    std::string Source;
    std::string UnitName;
    std::string InstanceName;
    std::string InstanceId;
    double Revenue = 0;
    std::string Currency;
    std::string Precision;
    std::string UserSegment;
    double UserLifetimeRevenue = 0;

    bool operator==(const AdRevenueData&) const = default;
    /// All members are texts, also the numbers.
    Json::JsonToken ToJson(const AdTypeData& ad) const;
    std::string ToString() const;
};

/// An object with the "name" and the "amount" of what an advert gives; none when it gives nothing.
using AdReward = std::shared_ptr<const Json::JsonToken>;
AdReward MakeAdReward(const std::string& name, int amount);

enum class AudioAdState { Playing, Paused, Stopped };
ENUM_NAMES(AudioAdState, Playing, Paused, Stopped)

struct AudioAdParams {
    bool Skippable = false;
    bool Visible = false;

    bool operator==(const AudioAdParams&) const = default;
};

enum class BannerAdPosition { Top, Bottom };
enum class BannerAdSize { Default, Large, Rectangle, Smart };

struct BannerAdParams {
    BannerAdSize Size = BannerAdSize::Default;
    BannerAdPosition Position = BannerAdPosition::Top;
    bool Adaptative = false;

    bool operator==(const BannerAdParams&) const = default;
};

} // namespace Brindle::Ads
