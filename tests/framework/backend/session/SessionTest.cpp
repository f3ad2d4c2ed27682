/*
 * Follows a session through lost connections, offline play, returns from the background and
 * restarts. The tests raise the app's events by hand, move a clock and answer or withhold the
 * backend's calls, then look at the connectivity status, the restarts asked for and the events
 * tracked. Each test that needs the services calls Install itself, after changing the settings or
 * bindings that the services are to start with. Several tests end one run and begin the next to
 * see what is carried over.
 */
#include "tests/framework/backend/BackendTest.h"

#include "framework/backend/channel/GRPCConnectionManager.h"
#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/backend/session/OfflineSessionTracker.h"

#include "BR/Rpc/Cindral/ping_service.pb.h"
#include "BR/Rpc/Cindral/test_service.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::Connectivity;
using namespace Brindle::GRPC;
using enum ConnectivityStatus;

class SessionTest : public Tests::BackendTest {
protected:
    void BindMore(Dependency::IBindingContainer& container) override {
        BindUncompressedGrpcClient<TestServiceClient>(container);
        if (lateTracker)
            container.Bind<ServerEvents::IEventTracker>().ToInstance(lateTracker);
    }
    // To be set before Install; null leaves the binding out.
    Tracker* lateTracker = nullptr;

    static ConnectivityService& Connectivity() { return Service<ConnectivityService>(); }

    /// One ping gets no answer, and the next one does.
    void LosePing() {
        // Without a network the ping's turn passes with no call sent. The next ten seconds bring a
        // real call, and the loop answers it along with any left from before.
        SystemInfo::Current().reachability = [] { return Reachability::NotReachable; };
        Pass(10);
        SystemInfo::Current().reachability = [] { return Reachability::LocalNetwork; };
        Pass(10);
        while (backend->Count("Ping") > 0)
            backend->Take("Ping")->Answer();
    }
};

TEST_F(SessionTest, OnlyAnAbsentBackendStartsAnOfflineSession) {
    // An empty `reported` means that the error was swallowed and an offline session began. The
    // first row is refused because offline play is off, the second because a lost session is no
    // absent backend. In the third the player has never registered and may not start offline, so
    // the error becomes "login_required". The fourth differs in having a registered player, for
    // whom `allowFirst` does not matter.
    const struct {
        bool allow, allowFirst, hasRegistered;
        PlatformError error;
        std::string reported;
    } cases[] = {
        {false, true, true, ErrorExtensions::CreateUnavailableError(""), "unavailable"},
        {true, true, true, ErrorExtensions::CreateSessionLostError(""), "session_lost"},
        {true, false, false, ErrorExtensions::CreateMaintenanceError("", "", "", ""), "login_required"},
        {true, false, true, ErrorExtensions::CreateTimeoutError(""), ""},
        {true, true, false, ErrorExtensions::CreateUnavailableError(""), ""},
    };
    Install();
    for (const auto& c : cases) {
        // The rows share one service, so the mode left by the row before must go first.
        Connectivity().Reset();
        Connectivity().AllowOfflineSession = c.allow;
        Connectivity().AllowFirstSessionOffline = c.allowFirst;
        user.hasRegistered = c.hasRegistered;
        const auto reported = Connectivity().ProcessError(c.error);
        EXPECT_EQ(reported ? reported->data().tracking_information().id() : "", c.reported);
        EXPECT_EQ(Connectivity().Session() == SessionMode::Offline, c.reported.empty()) << c.reported;
    }
}

TEST_F(SessionTest, CallsSayWhoCallsAndOnlyThePingPassesOffline) {
    Install();
    const auto online = Service<TestServiceClient>().TestAsync({});
    const auto call = backend->Take("Test");
    EXPECT_EQ(call->call.Options.Headers, (Metadata{{"x-user-id", "1"}, {"x-session-id", "7"}}));
    // The client was bound as uncompressed in BindMore; the ping further down was not.
    EXPECT_TRUE(call->call.Options.NoCompress);
    call->Answer();

    GoOffline();
    // Offline, the call fails before it reaches the backend, which therefore has nothing to count.
    try {
        Service<TestServiceClient>().TestAsync({}).Result();
        ADD_FAILURE() << "it passed";
    } catch (const RpcException& failure) {
        EXPECT_TRUE(RpcExceptionExtensions::GetError(failure).has_offline_mode_error());
    }
    EXPECT_EQ(backend->Count("Test"), 0);
    // Two calls were made and one is counted: the refused one leaves no trace in the statistics.
    EXPECT_EQ(Service<StatsGRPCInterceptor>().Stats().at("/br.rpc.cindral.TestService/Test").Amount, 1);

    // The session is still offline, yet the ping goes out.
    app->TriggerGameWasLoaded();
    const auto ping = backend->Take("Ping");
    EXPECT_EQ(ping->call.Options.Timeout, 5);
    EXPECT_FALSE(ping->call.Options.NoCompress);
    EXPECT_EQ(ping->RequestAs<br::rpc::cindral::Ping::Request>().context().security_token(), "token");

    app->TriggerApplicationQuit();
    EXPECT_TRUE(ping->IsCancelled());
}

TEST_F(SessionTest, ThePingTellsChangesAndNothingOnceStopped) {
    Install();
    std::vector<ConnectivityStatus> heard;
    Connectivity().ConnectivityChange().Add([&](ConnectivityStatus status) { heard.push_back(status); });
    Load();
    Pass(10.5);
    backend->Take("Ping")->Answer();

    SystemInfo::Current().reachability = [] { return Reachability::NotReachable; };
    Pass(10);
    EXPECT_EQ(backend->Count("Ping"), 0);

    SystemInfo::Current().reachability = [] { return Reachability::LocalNetwork; };
    // Reconnect sends its ping at once. The restart comes before the answer, so the answer belongs
    // to a run that is over: it gives false and changes no status.
    const auto again = Connectivity().Reconnect();
    app->TriggerGameWillRestart();
    backend->Take("Ping")->Answer();
    Pass(20);
    EXPECT_FALSE(again.Result()) << "it was an earlier run's";
    // Connected comes from the answered ping, Disconnected from the turn without a network and
    // Unknown from the restart.
    EXPECT_EQ(heard, (std::vector{Connected, Disconnected, Unknown}));
    EXPECT_EQ(backend->Count("Ping"), 0);
}

TEST_F(SessionTest, ALongOfflineSessionEndsOnReturnAndIsReportedOnce) {
    // A second has 10,000,000 ticks, so the clock stands at 1000 seconds.
    clock.SetUtcTicks(1000 * 10'000'000ll);
    Install();
    GoOffline();
    Load();
    // The absences add up: after 100 seconds no restart is due, after 130 one is. The session thus
    // ends at 1130 in the report.
    for (const int seconds : {100, 30}) {
        EXPECT_EQ(restarter.count, 0);
        app->TriggerWillGoBackground();
        clock.PassOutsideFrames(seconds);
        app->TriggerWasOnBackground();
        EXPECT_EQ(Service<OfflineSessionTracker>().CurrentSessionData()->EndTime, 1000) << "it goes on";
    }
    EXPECT_EQ(restarter.count, 1);

    // The first round sends the report, and the second shows that it is not sent again.
    for (int load = 0; load < 2; ++load) {
        app->TriggerGameWillRestart();
        Load();
    }
    EXPECT_EQ(Connectivity().Session(), SessionMode::Online);
    EXPECT_EQ(tracker.events,
              std::vector<std::string>{R"(game.offline_session {"reason":"timeout","session_begin":1000,)"
                                       R"("session_end":1130,"restart_suggested":true,"connectivity":true})"});
}

TEST_F(SessionTest, AnOfflineSessionIsReportedOnceAlsoWhenItsReportIsAnsweredLate) {
    struct : Tracker {
        Task<ErrorPtr> Track(const std::string& name, const nlohmann::ordered_json& data,
                             ServerEvents::TrackOptions options, CancellationToken cancellation) override {
            // The base class notes the event, but the caller gets a task that stays open until the
            // test completes it.
            Tracker::Track(name, data, options, cancellation);
            return answer.GetTask();
        }
        TaskCompletion<ErrorPtr> answer;
    } late;
    lateTracker = &late;
    Install();
    GoOffline();
    Load();
    // The second load comes while the first report is still unanswered, and must not send it
    // again.
    for (int load = 0; load < 2; ++load) {
        app->TriggerGameWillRestart();
        Load();
    }
    EXPECT_EQ(late.events.size(), 1u);
    late.answer.TrySetResult(nullptr);
}

TEST_F(SessionTest, APingWithoutAPeriodOrADeadlineHasASecondOfEach) {
    session->Settings.StandalonePing = {0, 0};
    Install();
    app->TriggerGameWasLoaded();
    EXPECT_EQ(backend->Take("Ping")->call.Options.Timeout, 1);
    // The first ping goes out on loading. After 0.75 seconds no other has come, after 1.25 one
    // has.
    Pass(0.75);
    EXPECT_EQ(backend->Count("Ping"), 0);
    Pass(0.5);
    EXPECT_EQ(backend->Count("Ping"), 1);
}

TEST_F(SessionTest, AStartThatIsTriedAgainOnlineIsNoOfflineSession) {
    Install();
    GoOffline();
    app->TriggerWillGoBackground(); // to switch the network on
    app->TriggerWasOnBackground();
    // The offline start is dropped here before any load, so the background and the restart below
    // find no session to report.
    Service<Login::ILoginErrorPreprocessor>().Reset(); // the next login
    Load();
    app->TriggerWillGoBackground();
    app->TriggerGameWillRestart();
    Load();
    EXPECT_EQ(tracker.events, std::vector<std::string>());
}

TEST_F(SessionTest, AStartThatIsLeftCostsNoEarlierSessionItsReport) {
    clock.SetUtcTicks(1000 * 10'000'000ll);
    Install();
    GoOffline();
    Load();
    // Going to the background is the last thing the first run does before it ends, so its session
    // is left for a later run to report.
    app->TriggerWillGoBackground();
    End();

    clock.PassOutsideFrames(60);
    Install();
    GoOffline();
    // The second run starts offline at 1060 and goes to the background before it has loaded. That
    // unfinished start must not take the place of the session kept from 1000, which is the one
    // reported.
    app->TriggerWillGoBackground();
    app->TriggerWasOnBackground();
    Load();
    ASSERT_EQ(tracker.events.size(), 1u);
    EXPECT_THAT(tracker.events[0], testing::HasSubstr(R"("session_begin":1000)"));
}

TEST_F(SessionTest, ALoginThatGotLostIsTriedOnceMoreAndThenOnceTheBackendHasBeenAway) {
    Install();
    const auto missTheLogin = [this] {
        app->TriggerGameWillRestart();
        GoOffline();
        Load();
    };
    missTheLogin();
    // The first restart comes between 119 and 122 seconds after the load.
    Pass(119);
    EXPECT_EQ(restarter.count, 0);
    Pass(3);
    EXPECT_EQ(restarter.count, 1);
    missTheLogin();
    // A second lost login brings no restart by waiting alone, however long the backend stays as it
    // is.
    Pass(300);
    EXPECT_EQ(restarter.count, 1);

    // A missed ping followed by an answered one shows that the backend was away and is back, which
    // allows one more attempt.
    LosePing();
    Pass(2);
    EXPECT_EQ(restarter.count, 2);
}

TEST_F(SessionTest, ARestartThatWasDueInAnEarlierSessionIsNotSuggestedInTheNext) {
    Install();
    GoOffline();
    Load();
    // Neither 60 nor 70 seconds is enough for a restart, but together they make 130. A wait
    // carried over from the first session would run out during the next one and mark its report.
    Pass(60);
    for (int run = 0; run < 2; ++run) {
        app->TriggerGameWillRestart();
        GoOffline();
        app->TriggerGameWasLoaded();
        Pass(70);
    }
    // Each restart reports the session before it: first the one of 60 seconds, then one of 70.
    ASSERT_EQ(tracker.events.size(), 2u);
    EXPECT_THAT(tracker.events[1], testing::HasSubstr(R"("restart_suggested":false)"));
}

TEST_F(SessionTest, ARestartThatCannotWaitComesOnlyWithAReturn) {
    restarter.canWait = false;
    Install();
    GoOffline();
    Load();
    // Long past the usual two minutes nothing happens while the player is in the game; the return
    // from the background brings the restart at once.
    Pass(300);
    EXPECT_EQ(restarter.count, 0);
    app->TriggerWasOnBackground();
    EXPECT_EQ(restarter.count, 1);
}

TEST_F(SessionTest, APlayerWhomTheBackendRefusesPlaysOnOfflineUntilALoginSucceeds) {
    Install();
    EXPECT_TRUE(Connectivity().ProcessError(ErrorExtensions::CreateInvalidSecurityTokenError("")));
    GoOffline(); // as the player wishes
    Load();
    // This would be enough to try a lost login again, but not after a refusal.
    LosePing();
    Pass(300);
    EXPECT_EQ(restarter.count, 0);

    backend->Clear();
    app->TriggerGameWillRestart();
    // This run does not go offline, so its login succeeds and lifts the refusal. The login lost
    // after it is tried again in the usual time.
    Load();
    app->TriggerGameWillRestart();
    GoOffline();
    Load();
    Pass(122);
    EXPECT_EQ(restarter.count, 1);
}

TEST_F(SessionTest, ChangesOfTheConnectionAreTrackedWhenAsked) {
    session->Settings.ConnectivityChangeTrackEnabled = true;
    Install();
    Load();
    app->TriggerGameWillRestart();
    // The restart's change is tracked as not connected.
    EXPECT_EQ(tracker.events, (std::vector<std::string>{R"(game.connectivity_changed {"connected":true})",
                                                        R"(game.connectivity_changed {"connected":false})"}));
}

TEST_F(SessionTest, AFaultyCancellationLeavesTheOtherCallsToTheNext) {
    Install();
    const CancellationSource source;
    const auto first = Service<TestServiceClient>().TestAsync({});
    const auto second = Service<TestServiceClient>().TestAsync({});
    const auto calls = {backend->Take("Test"), backend->Take("Test")};
    std::vector<Subscription> faults;
    for (const auto& call : calls)
        faults.push_back(call->call.Options.Cancellation.Register([] { throw InvalidOperationException("no"); }));
    auto& interceptor = Service<CancellationTokenGRPCInterceptor>();
    // The first fault ends the round, so one call is left over. The second round reaches that call
    // and meets its fault, and by then both are cancelled.
    EXPECT_THROW(interceptor.CancelAll(), InvalidOperationException);
    EXPECT_THROW(interceptor.CancelAll(), InvalidOperationException);
    for (const auto& call : calls)
        EXPECT_TRUE(call->IsCancelled());
}

TEST_F(SessionTest, WithoutTheRightRootCertificateThereIsNoChannel) {
    for (const auto& certificate :
         {std::shared_ptr<TextAsset>(), std::make_shared<TextAsset>(""), std::make_shared<TextAsset>("another")}) {
        const Tests::ExpectedLog log("GRPC root certificate is not valid!");
        grpc->Settings.RootCertificate = certificate;
        grpc->Settings.RootCertificateSHA256 = CryptographyUtils::SHA256("");
        Install();
        EXPECT_FALSE(Service<IGRPCConnectionManager>().Ready());
        // A bad certificate also makes the app quit. The exchange puts the flag back, so each
        // round checks its own request to quit.
        EXPECT_TRUE(std::exchange(Application::Current().isQuitting, false));
        End();
    }
    // The hash is that of the text with plain "\n" endings, so the line endings are evened out
    // before the comparison.
    grpc->Settings = {std::make_shared<TextAsset>("a\r\nb\r\n"), CryptographyUtils::SHA256("a\nb\n"), ".example.org"};
    Install();
    EXPECT_TRUE(Service<IGRPCConnectionManager>().Ready());
    EXPECT_TRUE(grpc->VerifyPeer("api.example.org"));
    // A name must end with ".example.org", dot included: the first lacks the dot, the second goes
    // on after it and the third has another letter in its place.
    for (const char* name : {"example.org", "api.example.org.test", "badexample.org"})
        EXPECT_FALSE(grpc->VerifyPeer(name)) << name;
}

TEST_F(SessionTest, TheLoginsChannelOptionsReplaceTheDefaults) {
    GRPCChannelSettingsProvider settings;
    Login::GenericData data;
    auto* option = data.mutable_channel_settings()->add_options();
    option->set_name("grpc.keepalive_time_ms");
    // The value is 4294967297, of which the low 32 bits are kept, hence the 1 expected below.
    option->set_int_value((1ll << 32) + 1);
    settings.OnNewGenericData(data);
    const std::vector<ChannelOption> sent{{"grpc.keepalive_time_ms", 1}};
    EXPECT_EQ(settings.Options(), sent);

    // Having no network says nothing against the options, so they stay; the message about size
    // drops them.
    settings.OnLoginError(Error::FromContext(ErrorExtensions::CreateUnavailableError("No network")));
    EXPECT_EQ(settings.Options(), sent);
    settings.OnLoginError(Error::FromContext(ErrorExtensions::CreateRPCError("Received message larger than max")));
    EXPECT_EQ(settings.Options(), settings.DefaultChannelOptions());

    // Puts the options back, so that the empty data has something to clear.
    settings.OnNewGenericData(data);
    settings.OnNewGenericData({});
    EXPECT_EQ(settings.Options(), settings.DefaultChannelOptions());

    // One option without a value spoils the whole set, the good one included. The complaint is
    // awaited when the options are read, and afterwards the stored set is gone too.
    data.mutable_channel_settings()->add_options()->set_name("empty");
    settings.OnNewGenericData(data);
    const Tests::ExpectedLog log("has no value");
    EXPECT_EQ(settings.Options(), settings.DefaultChannelOptions());
    EXPECT_FALSE(Preferences::Has(settings.ChannelSettingsStorageKey));
}

} // namespace
