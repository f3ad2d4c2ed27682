// Boxes, achievements and daily goals.

#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/screen/AchievementsEntries.h"

#include "engine/graphics/Sprite.h"

namespace Lexmoor {
namespace {

class Rewards : public Gallery<MapTest> {
protected:
    void SetUp() override {
        GiveConfig(R"({"daily_goals": {"globals": [
            {"key": "enabled", "value": true}, {"key": "unlock_level", "value": 1},
            {"key": "start_time", "value": "00:00:00"}, {"key": "goals_per_day", "value": 12}]}})"); // all there are
        OpenMapAt(34);
    }

    const ResourcePool _plenty{{"gold", 1250}, {"hint_power_up", 2}, {"select_power_up", 1}, {"firefly_power_up", 12}};
};

TEST_F(Rewards, Boxes) {
    const auto open = [this](const RewardsAnimationConfig& box, const std::string& name) {
        Service<IRewardsAnimationManager>().GiveReward(box);
        Play("wait open");
        Look(name);
        Play("tap open\nwait collect");
        Look(name + "-open");
        Play("tap collect\ngone collect");
    };
    open({_plenty, "4", "map", "chest", {}}, "chest");

    RewardsAnimationConfig bonus{ResourcePool{{"gold", 50}}, "2", "map", "chest", {}};
    bonus.BonusGameAnswers = {{true, false, true, true}};
    bonus.BonusReward = 10;
    open(bonus, "bonus-game");

    RewardsAnimationConfig prize{ResourcePool{{"gold", 50}}, "3", "map", "chest", {}};
    prize.TournamentRankingData = {
        .UserData = {}, .Position = 1, .PositionIcon = Resources::Require<Sprite>("icons/trophy"), .PositionFrame = {}};
    open(prize, "tournament");
}

TEST_F(Rewards, Feedback) {
    RewardInstantPopupController::SpawnPopup([this](auto& popup) { popup.Init(_plenty); });
    Look("lines", 0.8);
    Play("gone RewardFeedbackPopup");
    RewardImagePopupController::SpawnPopup([this](auto& popup) { popup.Init(_plenty, {}, {}); });
    Look("picture", 1.8);
    Play("gone RewardFeedbackImagePopup");
    FacebookRewardPopupController::SpawnPopup([](auto& popup) { popup.Init({{"gold", 100}}); });
    Look("account-connected");
}

TEST_F(Rewards, Achievements) {
    Service<DailyGoalManager>().Progress()->CheckNewDailyGoal();
    OpenAchievementsScreen("gallery");
    Look("daily-goals");
    Play("tap header/info\nwait ok");
    Look("explained");
    Play("tap ok\ngone ok");
    for (int page = 0; page < 4; ++page) {
        Play("scroll AchievementsScreen/list -45");
        Look("list", 0.3);
    }
}

} // namespace
} // namespace Lexmoor
