/*
 * Follows a session through time in the background, restarts, saving, backend calls and suggested
 * upgrades. The tests on the fixture load a game, act through its services or through `Play`
 * scripts, and then look at the player, the screen or the log. A restart is over when `Loads()`
 * has gone up to 2, so the tests wait for that before they check what came through. The login
 * error test needs no game and builds a small container of its own.
 */
#include "game/bootstrap/loading/GameLoadTimeTracker.h"
#include "game/bootstrap/session/LoginDecorators.h"
#include "game/model/config/DataValidate.h"
#include "game/model/player/GameErrors.h"
#include "game/model/player/PlayerNaturalDaysCountManager.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/startup/GameUpdateManager.h"
#include "tests/framework/backend/grpc/FakeCallInvoker.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/audio/Audio.h"
#include "engine/base/Preferences.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <gmock/gmock.h>

using namespace Lexmoor;

namespace {

class SessionTest : public Tests::LoadedGameTest {
protected:
    // The offset belongs to the whole process, so a clock moved by hours or a day would otherwise
    // reach the next test.
    ~SessionTest() override { TimeUtils::SetOffset({}); }
};

} // namespace

TEST_F(SessionTest, ALongStayInTheBackgroundRestartsOnceAndLosesNothing) {
    GivePlayerAtLevel(9); // the first levels know no map
    Load();
    Player().Resources().Add("gold", 7);
    Player().SetName("Ada");
    // 1799 seconds, one short of half an hour, must not restart the game, while the 90000 further
    // down, 25 hours, must.
    Play("background 1799\nframes 5");
    EXPECT_EQ(Loads(), 1);

    int restarts = 0;
    Service<AppEvents::IAppEvents>().GameWillRestart().Add(0, [&] { ++restarts; });
    Play("background 90000");
    // Stops between the restart event and the second load, the only stretch in which the music has
    // to be silent.
    PlayUntil([&] { return restarts > 0; });
    EXPECT_TRUE(Audio::ArePlaylistsMuted());
    PlayUntil([this] { return Loads() == 2; });
    // Gives a second restart time to show up before the count is checked.
    Play("frames 30");

    EXPECT_EQ(restarts, 1);
    EXPECT_EQ(Player().Name(), "Ada");
    // The 7 added above on top of the 200 held before.
    EXPECT_EQ(Owned("gold"), 207);
    EXPECT_FALSE(Audio::ArePlaylistsMuted());
    EXPECT_EQ(Player().Get<PlayerNaturalDaysCountManager>().NaturalDaysPlayed(), 1);
    // A start time kept from before the background would give 90000 seconds or more.
    EXPECT_LT(Service<GameLoadTimeTracker>().GameLoadTime(), 60) << "counted from the restart";
}

TEST_F(SessionTest, AdFreeTimeRunsDownOnlyWhileItIsHeld) {
    GivePlayer(R"({"settings": {"music_setting": false}, "time_resources_last_saved_timestamp": 5})");
    Load();
    EXPECT_TRUE(Audio::ArePlaylistsMuted());

    // Added after loading, so the long time since the saved timestamp isn't charged to it: 3600 -
    // 1000 - 100 leaves 2500. The 600 frames then take another 10 seconds.
    Player().Resources().Add("timed_no_ads", 3600);
    Play("background 1000\nbackground 100\nframes 1");
    EXPECT_NEAR(Owned("timed_no_ads"), 2500, 4);
    Play("frames 600");
    EXPECT_NEAR(Owned("timed_no_ads"), 2490, 4);

    // Time that seems to run backwards must neither add to the 2490 seconds nor take from them.
    TimeUtils::SetOffset(-std::chrono::hours(5));
    Play("background 1\nframes 1");
    EXPECT_NEAR(Owned("timed_no_ads"), 2490, 5) << "a clock that was set back gives nothing";

    // Together 3000 seconds, more than the 2490 left, so the rest stops at 0 instead of going
    // negative. Each half stays below the 1799 that are known not to restart the game.
    Play("background 1500\nbackground 1500\nframes 1");
    EXPECT_EQ(Owned("timed_no_ads"), 0);
}

// The saved timestamp lies so far back that charging the time since then would use up the whole
// gift. Only the 10 seconds that were held before may be lost to it.
TEST_F(SessionTest, AdFreeTimeThatALoginBringsBeginsNow) {
    struct LoginGift : Object, AppEvents::IGameWasLoadedListener {
        int GameWasLoadedPriority() const override { return 1; }
        void OnGameWasLoaded() override { Player().Resources().Add("timed_no_ads", 86400); }
    } gift;
    GiveService<AppEvents::IGameWasLoadedListener>(gift);
    GivePlayer(R"({"resources": {"timed_no_ads": 10}, "time_resources_last_saved_timestamp": 5})");
    Load();
    EXPECT_NEAR(Owned("timed_no_ads"), 86400, 30);
}

TEST_F(SessionTest, DevelopersCanMakeTheBackendRefuseTheSession) {
    Load();
    auto& users = Service<LMUserService>();
    // The login has to see the same object, or the switches below would have no effect on it.
    EXPECT_EQ(&users, &Service<Login::IUserService>());
    const std::uint64_t session = users.SessionId();
    const std::string token = users.SecurityToken();

    users.SetUseDummySessionId(true);
    EXPECT_EQ(users.SessionId(), 8305729461);
    // The two session switches exclude each other: turning on zero turns off the dummy. The token
    // has a switch of its own.
    users.SetUseZeroSessionId(true);
    EXPECT_FALSE(users.UseDummySessionId());
    EXPECT_EQ(users.SessionId(), 0);
    users.UseDummySecurityToken = true;
    EXPECT_EQ(users.SecurityToken(), "plain_session_marker");

    // The switches only cover the real values, which must come back unchanged once they are off.
    users.SetUseZeroSessionId(false);
    users.UseDummySecurityToken = false;
    EXPECT_EQ(users.SessionId(), session);
    EXPECT_EQ(users.SecurityToken(), token);
}

TEST_F(SessionTest, CallsWaitForTheSessionOrForTheGame) {
    Load();
    const auto channel = std::make_shared<Tests::FakeCallInvoker>();
    auto& guard = Service<GameRestartGRPCInterceptor>();
    const auto invoker = GRPC::GRPCInterceptor::Intercept(channel, {&guard});
    // Tells whether a call got through the guard to the channel. The channel counts until it is
    // cleared, so a method that has passed once keeps passing here.
    const auto passes = [&](const char* method) {
        GRPC::Call call;
        call.Method = method;
        // Nobody waits for the result; a refused call shows up only in the expected log and in the
        // missing count.
        invoker->Start(std::move(call)).Forget();
        return channel->Count(method) > 0;
    };
    const Tests::ExpectedLog refusals("RpcException: Cancelled");
    // The guard must be closed by the time this handler runs. New generic data lets Ranking and
    // Login through, but SavePlayer has to wait until the game has loaded again.
    Service<AppEvents::IAppEvents>().GameWillRestart().Add(0, [&] {
        channel->Clear();
        EXPECT_FALSE(passes("Ranking") || passes("SavePlayer"));
        guard.OnNewGenericData({});
        EXPECT_TRUE(passes("Ranking") && passes("Login"));
        EXPECT_FALSE(passes("SavePlayer"));
    });
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_TRUE(passes("SavePlayer"));
}

TEST_F(SessionTest, TheLastTenSyncErrorsTravelWithThePlayer) {
    Load();
    Service<IGameSaver>().SaveLocalGame();
    // Without errors the key is left out altogether.
    EXPECT_FALSE(SavedPlayer().ContainsKey("errors_info"));

    // Message i is its number followed by 30 × i dots. Eleven messages push out number 0, so the
    // list starts with 1, and number 10 with its 302 characters is long enough to be cut.
    for (int i = 0; i < 11; ++i)
        Service<GameErrorEvents>().SyncErrorHandled(Error::FromContext(std::to_string(i) + std::string(i * 30, '.')),
                                                    SyncErrorResponse::Ignored);
    // Saving, loading and saving again shows that the list is read back and not just written.
    Service<IGameSaver>().SaveLocalGame();
    Load();
    Service<IGameSaver>().SaveLocalGame();
    const AttrList errors = SavedPlayer()["errors_info"].AsDic()["sync_errors"].AsDic()["errors_list"].AsList();
    ASSERT_EQ(errors.Count(), 10);
    EXPECT_THAT(errors[0].ToString(), testing::HasSubstr(" Action: Ignored - Error: 1..."));
    EXPECT_EQ(errors[9].ToString().size(), 256u);
}

TEST(LoginErrorTest, AfterTheSupportWasOfferedOneErrorIsATimeout) {
    // Hands the error back as it came, so a timeout in the result can only stem from the decorator
    // around it.
    struct Unchanged : Object, Login::ILoginErrorPreprocessor {
        void Reset() override {}
        std::shared_ptr<const GRPC::PlatformError> ProcessError(const GRPC::PlatformError& error) override {
            return std::make_shared<GRPC::PlatformError>(error);
        }
    };
    const Tests::TestServices services([](Tests::TestServices::Container& container) {
        container.Bind<GameErrorEvents>().ToSingle();
        container.Bind<Login::ILoginErrorPreprocessor>().ToSingle<Unchanged>();
        container.Decorate<Login::ILoginErrorPreprocessor>().WithMethod(
            [](Login::ILoginErrorPreprocessor* inner) { return std::make_unique<GameLoginErrorPreprocessor>(*inner); });
    });
    // Fetched before the event is raised, because a preprocessor created later couldn't have heard
    // it. The first error uses up the offer and the second passes unchanged.
    auto& preprocessor = Service<Login::ILoginErrorPreprocessor>();

    Service<GameErrorEvents>().OnShowSupportButton();
    EXPECT_TRUE(preprocessor.ProcessError({})->has_timeout_error());
    EXPECT_FALSE(preprocessor.ProcessError({})->has_timeout_error());
}

TEST_F(SessionTest, DataIsValidatedAtEachLoadWhileItLives) {
    struct Item : DataValidate {
        void Validate() override { ++validations; }
        int validations = 0;
    };
    Load();
    // Created after the first load, so the restart brings its only validation.
    Item item;
    {
        // Destroyed before the restart; if it were still listed, the next validation would call a
        // dead object.
        const Item gone;
    }
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(item.validations, 1);
}

TEST_F(SessionTest, AnUpgradeIsSuggestedOnceADay) {
    Load();
    std::vector<bool> answers;
    const auto suggest = [&] {
        Service<GameUpdateManager>().ShowSuggestedUpgrade({}, [&](bool goesToShop) { answers.push_back(goesToShop); });
    };
    suggest();
    Play("wait upgrade\ntap upgrade\ngone upgrade");
    // Nothing taps a button here, so the second answer of the day has to be false without a popup.
    suggest();
    // A day later the popup appears again, and leaving it with Escape also counts as false.
    TimeUtils::SetOffset(std::chrono::days(1));
    // While the game loads, nobody else hears the key.
    Service<Scheduler::IUpdateScheduler>().Remove(&Service<BackButtonManager>());
    suggest();
    Play("wait upgrade\nframes 5\nkey Escape\ngone upgrade");
    EXPECT_THAT(answers, testing::ElementsAre(true, false, false));
}

TEST_F(SessionTest, NeitherDamageNorAFullDiskKeepsAnybodyFromAnsweringASuggestedUpgrade) {
    Load();
    // An unfinished JSON text, so reading the last date fails.
    Preferences::SetText("suggested_update_last_shown", "{");
    const auto file = Application::Current().persistentFolder / "preferences.json";
    // A directory under the file's name makes writing the preferences fail. The file has to go
    // first, since the directory can't be created over it.
    std::filesystem::remove(file);
    std::filesystem::create_directory(file);
    std::vector<bool> answers;
    {
        const Tests::ExpectedLog log("preferences.json"), damage("JsonException");
        Service<GameUpdateManager>().ShowSuggestedUpgrade({}, [&](bool goesToShop) { answers.push_back(goesToShop); });
    }
    // The directory is empty, so `remove` is enough, and preferences can be written again before
    // the popup is answered.
    std::filesystem::remove(file);
    Play("wait upgrade\ntap upgrade\ngone upgrade");
    EXPECT_THAT(answers, testing::ElementsAre(true));
}
