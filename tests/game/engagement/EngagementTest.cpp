// What the game asks of its players, and remembers of where they came from.

#include "game/model/player/PlayerModel.h"
#include "tests/game/map/MapTest.h"

#include "framework/dependency/Services.h"
#include "framework/integrations/attribution/BrindleAppsFlyer.h"

namespace Lexmoor {
namespace {

using EngagementTest = MapTest;

TEST_F(EngagementTest, WhoWantsRemindersIsRewardedAndNeverAskedAgain) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"notification_popup_enabled": true})");
    Load();
    const std::int64_t coins = Player().Resources().Get(ResourceType::GOLD);
    Play("wait ConfirmationImagePopup_NotificationsVariant\nframes 40\ntap one/confirm\n"
         "gone ConfirmationImagePopup_NotificationsVariant\nframes 60");
    EXPECT_EQ(Player().Resources().Get(ResourceType::GOLD), coins + 50);
}

TEST_F(EngagementTest, TheFirstCampaignStays) {
    OpenMapAt(12);
    const auto answer = [](const std::string& campaign, const std::string& isFirst) {
        AppsFlyer::AppsFlyerConversionData data;
        data.LoadKey("campaign", campaign);
        data.LoadKey("is_first_launch", isFirst);
        for (auto* listener : Dependency::Services::ResolveList<AppsFlyer::IAppsFlyerConversionListener>())
            listener->OnConversionSuccess(data);
    };
    answer("later", "false");
    EXPECT_EQ(Player().MarketingCampaign, "");
    answer("spring", "true");
    answer("summer", "true");
    EXPECT_EQ(Player().MarketingCampaign, "spring");
}

} // namespace
} // namespace Lexmoor
