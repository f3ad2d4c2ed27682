// A player, a video and what it pays, against the real server.

#include "game/contracts/adverts/Adverts.h"
#include "tests/game/OnlineTest.h"

#include "engine/base/Clock.h"

namespace {

using namespace Lexmoor;

class RewardedVideosTest : public Tests::OnlineTest {
protected:
    IRewardedAdsManager& Videos() { return Service<IRewardedAdsManager>(); }

    // Sets the reward callback before playing, then runs the steps between the video's appearing
    // and its going. The last half second lets a late reward arrive, so one paid by mistake is
    // counted too. Rewards adds up over calls.
    void Watch(AdsSource source, const std::string& steps) {
        Videos().LoadRewardedVideo(source);
        PlayUntil([&] { return Videos().IsVideoLoaded(source); });
        Videos().OnRewardApproved = [this] { ++Rewards; };
        Videos().PlayRewardedVideo(source);
        Play("wait DemoVideo\n" + steps + "\ngone DemoVideo");
        PlayFor(0.5);
    }

    int Rewards = 0;
};

TEST_F(RewardedVideosTest, WatchSkipWatchPaysTwice) {
    GivePlayerAtLevel(20);
    Launch();
    const int max = Videos().GetMaxAds(AdsSource::BoardButton);
    Watch(AdsSource::BoardButton, "wait DemoVideo/collect\ntap DemoVideo/collect");
    EXPECT_EQ(Rewards, 1);
    // Closed without waiting for the collect button: no reward, and the day's count stays as it
    // was.
    Watch(AdsSource::BoardButton, "tap DemoVideo/close");
    EXPECT_EQ(Rewards, 1);
    // Once the collect button is there, Escape pays as a tap on it does.
    Watch(AdsSource::StorePopup, "wait DemoVideo/collect\nkey Escape");
    EXPECT_EQ(Rewards, 2);
    EXPECT_EQ(Engine::Clock::Current().DeltaTime(), Engine::Clock::Current().UnscaledDeltaTime());
    // The limit is shared: two paid videos, from the board and the store, lower a third source's
    // count by 2.
    EXPECT_EQ(Videos().GetRemainingAds(AdsSource::DefinitionBooster), max - 2);

    // The day's limit outlives the program, and ends with the day.
    Launch();
    EXPECT_EQ(Videos().GetRemainingAds(AdsSource::BoardButton), max - 2);
    LetDaysPass(1);
    EXPECT_EQ(Videos().GetRemainingAds(AdsSource::BoardButton), max);
}

TEST_F(RewardedVideosTest, OfflineThereAreNone) {
    GivePlayerAtLevel(20);
    Launch(Network::Offline);
    EXPECT_TRUE(Videos().IsRewardedVideoCapped(AdsSource::BoardButton));
    Videos().LoadRewardedVideo(AdsSource::BoardButton);
    // A fixed second, because waiting for a load that never comes would not end.
    PlayFor(1);
    EXPECT_FALSE(Videos().IsVideoLoaded(AdsSource::BoardButton));
}

} // namespace
