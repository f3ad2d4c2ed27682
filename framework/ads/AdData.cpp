/*
 * Turns what is known about adverts into readable text and into JSON, and builds rewards. Amounts
 * of money go through one formatter with a fixed culture, so both forms write them alike.
 */
#include "framework/ads/AdData.h"

#include "framework/core/utils/Culture.h"
#include "framework/core/utils/NumberFormat.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads {
namespace {

/// The same on a device that writes decimals with a comma.
std::string ToText(double number) { return FormatNumber(number, "", Culture::Invariant()); }

} // namespace

// Only known parts appear: a placement of chest alone gives [ PlacementKey=chest], and an advert
// of which nothing is known gives [].
std::string AdData::ToString() const {
    std::string text = "[";
    if (!PlacementKey.empty())
        text += " PlacementKey=" + PlacementKey;
    if (!Provider.empty())
        text += " Provider=" + Provider;
    if (!AdNetwork.empty())
        text += " AdNetwork=" + AdNetwork;
    return text + "]";
}

std::string AdTypeData::ToString() const { return "[" + EnumName(Type) + " " + Data.ToString() + "]"; }

// The provider and the placement come from `ad`, since the revenue itself doesn't hold them.
// Unknown texts are written as empty members, not left out.
Json::JsonToken AdRevenueData::ToJson(const AdTypeData& ad) const {
    return {{"ad_platform", ad.Data.Provider},
            {"ad_source", Source},
            {"ad_unit_name", UnitName},
            {"ad_instance_name", InstanceName},
            {"ad_instance_id", InstanceId},
            {"revenue", ToText(Revenue)},
            {"currency", Currency},
            {"precision", Precision},
            {"ad_placement", ad.Data.PlacementKey},
            {"user_segment", UserSegment},
            {"user_lifetime_revenue", ToText(UserLifetimeRevenue)}};
}

std::string AdRevenueData::ToString() const {
    return "Source " + Source + "\nUnitName " + UnitName + "\nInstanceName " + InstanceName + "\nInstanceId " +
           InstanceId + "\nRevenue " + ToText(Revenue) + "\nCurrency " + Currency + "\nPrecision " + Precision +
           "\nUserSegment " + UserSegment + "\nUserLifetimeRevenue " + ToText(UserLifetimeRevenue);
}

// nlohmann reads a list of pairs that each begin with a text as an object. Unlike the revenue, the
// amount stays a number.
AdReward MakeAdReward(const std::string& name, int amount) {
    return std::make_shared<const Json::JsonToken>(Json::JsonToken{{"name", name}, {"amount", amount}});
}

} // namespace Brindle::Ads
