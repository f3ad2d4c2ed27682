#include "server/base/Basics.h"
#include "server/services/Accounts.h"

#include <google/protobuf/util/json_util.h>
#include <nlohmann/json.hpp>

namespace Server {

std::optional<cindral::CrossPromotion> CampaignFor(Backend& backend, std::uint64_t userId) {
    const auto file = ReadFile(backend.Settings.Assets / "promotion/campaign.json");
    const auto content = nlohmann::json::parse(file.value_or(""), nullptr, false);
    if (!content.is_object() || LevelIn(ReadDocument(backend, userId)) < NumberAt(content, "min_level") ||
        TermsOf(backend, userId).data().is_under_age_of_consent())
        return std::nullopt;
    cindral::CrossPromotion campaign;
    const auto status =
        google::protobuf::util::JsonStringToMessage(content.value("campaign", nlohmann::json()).dump(), &campaign);
    if (!status.ok())
        throw std::runtime_error("The campaign is malformed: " + status.ToString());
    return campaign;
}

} // namespace Server
