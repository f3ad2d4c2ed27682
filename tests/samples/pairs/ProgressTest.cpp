/*
 * Checks the player's progress in the pairs sample: what is saved, what is paid and which of two
 * saved copies wins. The fixture installs the services and loads the local game data, and calling
 * End and then Start plays a restart of the game.
 */
#include "samples/pairs/Progress.h"
#include "samples/pairs/Register.h"
#include "samples/pairs/Shop.h"
#include "tests/framework/backend/BackendTest.h"

#include "framework/config/gamedata/GameDataLoader.h"
#include "framework/config/gamedata/GameDataLoaderInstaller.h"
#include "framework/config/service/ConfigServiceInstaller.h"
#include "framework/core/json/setup/JsonInstaller.h"
#include "framework/serversync/commands/ServerSyncInstaller.h"

#include "engine/assets/DataAssets.h"

using namespace Pairs;

namespace {

class ProgressTest : public Tests::BackendTest {
protected:
    ProgressTest() {
        // The folder and the registrations must be in place before Start loads the game data.
        Engine::Application::Current().packagedFolder = "samples/pairs/assets";
        RegisterPairs();
        Start();
    }

    void Start() {
        Install();
        Service<GameData::GameDataLoader>().LoadLocalGameData();
    }
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Install<Json::JsonInstaller>();
        container.Install<ServerSync::ServerSyncInstaller>();
        container.Install<Config::ConfigServiceInstaller>();
        container.Install<GameData::GameDataLoaderInstaller>();
        container.Bind<Progress>().ToSingle();
        container.Bind<VideoCoins>().ToSingle();
    }
};

} // namespace

TEST_F(ProgressTest, IsKeptWithoutAServerAndPaysEachOrderOnce) {
    Service<Progress>().WinLevel(10);
    EXPECT_TRUE(Service<Progress>().GrantOrder("order", 100));
    End();
    Start();
    EXPECT_EQ(Service<Progress>().Level(), 2);
    EXPECT_FALSE(Service<Progress>().GrantOrder("order", 100));
    // The level paid 10 and the order 100. The second grant adds nothing, because the order was
    // saved with the progress.
    EXPECT_EQ(Service<Progress>().Coins(), 110);
}

TEST_F(ProgressTest, AVideoPaysAlsoWhenTheGameRestartsUnderIt) {
    auto& videos = Service<VideoCoins>();
    const auto watch = [&](const Ads::AdReward& reward) {
        videos.OnAdRewarded({{}, Ads::AdType::RewardedAd}, reward, nullptr);
    };
    videos.OnGameWasLoaded();
    // A null reward stands for a video that paid nothing.
    watch(nullptr);
    EXPECT_EQ(Service<Progress>().Coins(), 0) << "it was closed before its end";
    app->TriggerGameWillRestart();
    videos.OnGameWillRestart();
    // The reward arrives while no game is loaded, so it waits for OnGameWasLoaded. It pays 20
    // coins although the reward names 1.
    watch(Ads::MakeAdReward("coins", 1));
    Service<GameData::GameDataLoader>().LoadLocalGameData();
    videos.OnGameWasLoaded();
    EXPECT_EQ(Service<Progress>().Coins(), 20);
}

TEST_F(ProgressTest, ThePaidCopyCountsThenTheOneWithMoreLevels) {
    PairsModel bought, won;
    bought.Orders = {"order"};
    won.Level = 5;
    // An order outweighs levels, so the copy with a purchase wins against level 5.
    EXPECT_TRUE(bought.IsBetterThan(won));
    EXPECT_FALSE(won.IsBetterThan(bought));
    EXPECT_TRUE(won.IsBetterThan(PairsModel()));
    PairsModel rich;
    rich.Coins = 10;
    EXPECT_TRUE(rich.IsBetterThan(PairsModel())) << "an earlier version counted no saves";

    auto& progress = Service<Progress>();
    progress.AddCoins(50);
    const auto& model = *As<PairsModel>(Service<GameData::GameDataLoader>().GameModel());
    // The model is a live reference, so the earlier state needs a copy. After the spending it
    // holds 20 coins against 50 and must still win.
    const auto earlier = CopyOf(model);
    progress.AddCoins(-30);
    EXPECT_TRUE(model.IsBetterThan(*earlier)) << "one day coins may buy something";
}
