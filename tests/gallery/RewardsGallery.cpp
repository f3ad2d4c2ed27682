// Boxes, achievements and daily goals.

#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/graphics/Sprite.h"

namespace Lexmoor {
namespace {

/// Services that outlive the game.
struct WithVideos {
    Tests::FakeRewardedAds Ads;
    Tests::FakeSession Session;
};

// WithVideos stands first so that the ads and the session are destroyed after the Gallery part
// that uses them.
class Rewards : protected WithVideos, public Gallery<MapTest> {
protected:
    // One object answers for all three ad interfaces, so a change made through Ads is seen by
    // whoever asks any of them. Call it before the map opens.
    void GiveVideos() {
        GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(Ads);
        GiveService<Connectivity::ISessionWatcher>(Session);
    }
    static RewardsAnimationConfig Box(const ResourcePool& reward, const std::string& look) {
        return {reward, look, "map", "chest", {}};
    }
    // Follows a box through its stages: the answers, if it has any; the closed box, unless it
    // opens by itself; then the contents. Each stage has its own picture, so "by-itself" gives
    // only by-itself-open, while "bonus-game" gives three. It returns when the collect button has
    // gone, and the next box can be given.
    void LookInto(const RewardsAnimationConfig& box, const std::string& name) {
        Service<IRewardsAnimationManager>().GiveReward(box);
        if (box.BonusGameAnswers)
            Look(name + "-answers", 1.5);
        if (!box.OpenBoxAutomatically) {
            Play("wait open");
            Look(name);
            Play("tap open");
        }
        Play("wait collect");
        Look(name + "-open");
        Play("tap collect\ngone collect");
    }

    const ResourcePool _plenty{{"gold", 1250}, {"hint_power_up", 2}, {"select_power_up", 1}, {"firefly_power_up", 12}};
};

TEST_F(Rewards, Boxes) {
    OpenMapAt(34);
    LookInto(Box(_plenty, "4"), "chest");

    auto world = Box({{"gold", 50}, {"hint_power_up", 1}}, "1");
    world.TidTitle = "reward_chapter_title";
    world.AddFakeReward("emblems/forest_noon", "world.forest_noon", false);
    LookInto(world, "new-world");

    auto portrait = Box({{"gold", 200}, {"hint_power_up", 1}}, "3");
    portrait.OpenBoxAutomatically = true;
    // Borrows the emblem added to the box of the new world, so that box has to be set up first.
    portrait.FakeRewards = {{"Avatars/owl", "tid_avatar_pack", false, true}, world.FakeRewards.at(0)};
    LookInto(portrait, "avatar");

    auto words = Box({{"gold", 25}}, "2");
    words.OpenBoxAutomatically = true;
    LookInto(words, "by-itself");
}

TEST_F(Rewards, BoxesOfEvents) {
    // Defines the wheel to which the pieces in the last box belong: that box gives 3 of the 5 that
    // unlock it.
    GiveConfig(
        R"({"vanity": {"wheels": [{"id": "wheel_oak", "unlock_type": "unlock_by_pieces", "unlock_value": 5,
        "image_thumbnail": "emblems/forest_noon"}]}})");
    GiveVideos();
    OpenMapAt(34);

    auto bonus = Box({{"gold", 50}}, "2");
    bonus.BonusGameAnswers = {{true, false, true, true}};
    bonus.BonusReward = 10;
    LookInto(bonus, "bonus-game");
    // The round brackets matter: they make nineteen answers that are all true. The rest of the box
    // stays as it was for four answers.
    bonus.BonusGameAnswers = std::vector<bool>(19, true);
    LookInto(bonus, "many-words");

    auto prize = Box({{"gold", 50}}, "3");
    prize.TournamentRankingData = {
        .UserData = {}, .Position = 1, .PositionIcon = Resources::Require<Sprite>("icons/trophy"), .PositionFrame = {}};
    LookInto(prize, "tournament");

    // Replaces the whole ranking, so the trophy icon of the first place doesn't stay behind for
    // place 17.
    prize.TournamentRankingData = {.UserData = {}, .Position = 17, .PositionIcon = {}, .PositionFrame = {}};
    prize.OpenBoxAutomatically = true;
    LookInto(prize, "tournament-place");

    auto doubled = Box({{"gold", 50}, {"wheel_oak_piece", 3}, {"timed_no_ads", 7200}}, "3");
    doubled.OpenBoxAutomatically = true;
    doubled.DoubleRewardConfig = {AdsSource::DoubleRewardDefault};
    // The video must be ready before the box is given, so that doubling is on offer when it opens.
    Ads.Become(PlacementState::Ready);
    LookInto(doubled, "piece-and-video");
}

TEST_F(Rewards, Feedback) {
    OpenMapAt(34);
    RewardInstantPopupController::SpawnPopup([this](auto& popup) { popup.Init(_plenty); });
    Look("lines", 0.8);
    // Nothing is tapped: this popup and the next leave by themselves and are only waited for. The
    // third, with true as its last argument, has a collect button and stays until it is closed.
    Play("gone RewardFeedbackPopup");
    RewardImagePopupController::SpawnPopup([this](auto& popup) { popup.Init(_plenty, {}, {}); });
    Look("picture", 1.8);
    Play("gone RewardFeedbackImagePopup");
    RewardImagePopupController::SpawnPopup([this](auto& popup) { popup.Init(_plenty, {}, {}, true); });
    Play("wait RewardFeedbackImagePopup/collect");
    LookAndClose("to-claim");
    FacebookRewardPopupController::SpawnPopup([](auto& popup) { popup.Init({{"gold", 100}}); });
    Look("account-connected");
}

TEST_F(Rewards, Achievements) {
    // The goals unlock at level 1, well below the 34 at which the map opens.
    GiveConfig(R"({"daily_goals": {"globals": [
        {"key": "enabled", "value": true}, {"key": "unlock_level", "value": 1},
        {"key": "start_time", "value": "00:00:00"}, {"key": "goals_per_day", "value": 12}]}})"); // all there are
    OpenMapAt(34);
    // Makes the day's goals before the screen opens, so that it has them to show.
    Service<DailyGoalManager>().Progress()->CheckNewDailyGoal();
    OpenAchievementsScreen("gallery");
    Look("daily-goals");
    Play("tap header/info\nwait ok");
    Look("explained");
    Play("tap ok\ngone ok");
    // Each pass scrolls the list further by the same step and looks again, four times in all.
    for (int page = 0; page < 4; ++page) {
        Play("scroll AchievementsScreen/list -45");
        Look("list", 0.3);
    }
}

TEST_F(Rewards, Lessons) {
    // The tutorials named here count as finished, so they don't come before the one on
    // achievements, which isn't among them.
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial",
        "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial", "piggy_bank_tutorial"]}})");
    GiveConfig(R"({"daily_goals": {"globals": [
        {"key": "enabled", "value": true}, {"key": "unlock_level", "value": 1},
        {"key": "start_time", "value": "00:00:00"}, {"key": "goals_per_day", "value": 12}]}})"); // all there are
    OpenMapAt(34);
    Service<DailyGoalManager>().Progress()->CheckNewDailyGoal();
    // Nine uses are enough to finish a goal, which the tutorial needs for its claim button.
    for (int uses = 0; uses < 9; ++uses)
        Service<DailyGoalManager>().Progress()->OnPowerUpUsed(ResourceType::POWER_UP_SELECT);
    OpenAchievementsScreen("gallery");
    Play("wait GUITutorial/claim");
    Look("claim", 0.7);
    Play("tap GUITutorial/claim\nwait got_it");
    Look("daily-goals", 0.7);
    Play("tap got_it\nframes 30");
    Look("achievements", 0.7);
}

TEST_F(Rewards, AchievementsOfAllKinds) {
    // Puts together one achievement as JSON. The type and other extras come in through the second
    // argument, which stands last after a comma and so must not be empty.
    const auto row = [](const std::string& id, const std::string& more) {
        return R"({"id": ")" + id + R"(", "enabled": true, "achievement_icon": "goals/flame", "goals": [5],
            "tid_title": "achievement_on_fire", "tid_decription": "goal_combos",
            "rewards": [{"gold": 750, "hint_power_up": 2}], )" +
               more + "}";
    };
    // The first row asks for 5 in the saga, which a player at level 34 has passed, so it can be
    // claimed below. The third allows one video in a row and then a pause of 600.
    GiveConfig(R"({"daily_goals": null, "achievements": {"achievements": [)" + row("done", R"("type": "game_saga")") +
               "," + row("daily", R"("type": "add_friend", "daily_reset": true)") + "," +
               row("videos", R"("type": "video_ads", "in_progress_cooldown": {"cooldown": 600, "max_consecutive": 1},
                                "call_to_action_button": {"icon": ""})") +
               "]}}");
    GiveVideos();
    OpenMapAt(34);
    Ads.Become(PlacementState::Ready);
    OpenAchievementsScreen("gallery");
    // Claims the finished row first and waits for the reward popup to leave, so that it doesn't
    // cover the rows.
    Play("tap ok\ngone ok\ntap right/claim\nwait RewardFeedbackPopup\ngone RewardFeedbackPopup");
    Look("rows");
    Play("tap guide");
    // Counts the video as watched. As only one in a row is allowed, the pause begins, and the next
    // tap on the same button brings an explanation instead of a video.
    Ads.Approve();
    Look("video-later", 1.2);
    Play("tap guide\nwait ConfirmationPopup");
    LookAndClose("why-later");
    Play("tap timer\nwait ConfirmationPopup");
    Look("why-a-timer");
}

} // namespace
} // namespace Lexmoor
