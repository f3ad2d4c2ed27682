#include "tests/framework/serversync/ServerSyncTest.h"

#include "framework/runtime/device/IAppInfo.h"
#include "framework/serversync/events/AppEventsTracker.h"
#include "framework/serversync/events/EventStore.h"
#include "framework/serversync/events/EventTracker.h"
#include "framework/serversync/events/OfflineEventsService.h"
#include "framework/serversync/taxonomy/TaxonomyServices.h"

#include "engine/base/Files.h"

#include "BR/Rpc/Cindral/offline_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::ServerEvents;
using br::rpc::cindral::OfflineEvent;
using GRPC::StatusCode;
using Json::JsonToken;
using Texts = std::vector<std::string>;
using Batch = br::rpc::cindral::Track::AuthorizedRequest;
namespace fs = std::filesystem;

class EventTrackerTest : public Tests::ServerSyncTest {
protected:
    void SetUp() override { Install(); }
    void BindMore(Dependency::IBindingContainer& container) override {
        ServerSyncTest::BindMore(container);
        bindMore(container);
    }

    static EventTracker& Events() { return Service<EventTracker>(); }

    /// "name#number ..."
    std::string Next(const std::string& method) {
        call = backend->Take(method);
        batch = call->RequestAs<Batch>();
        std::string text;
        for (const auto& event : batch.events())
            text += (text.empty() ? "" : " ") + event.type() + "#" + std::to_string(event.num());
        return text;
    }

    JsonToken Data(int index) const { return GRPC::AnyExtensions::ToJsonObject(batch.events(index).data()); }

    /// Of the one event that waits in the queue.
    std::pair<std::string, JsonToken> SendCommand() {
        Service<ServerSync::ICommandQueue>().Flush();
        Service<ServerSync::ICommandQueue>().Send();
        call = backend->Take("Packet");
        call->Answer(Accepting(*call));
        const auto event = call->RequestAs<Wire::Request>().data().commands(0).event_command();
        return {event.type(), GRPC::AnyExtensions::ToJsonObject(event.data())};
    }

    static fs::path Folder(const std::string& kind, const std::string& userId = "1") {
        return Application::Current().persistentFolder / "Keystone" / userId / "Events" / kind;
    }

    /// Takes all that is uploaded; gives the sizes of the calls.
    std::vector<int> AcceptUploads(const std::string& method = "SendPacketEvents", size_t limit = 1000) {
        std::vector<int> sizes;
        while (backend->Count(method) > 0 && sizes.size() < limit) {
            call = backend->Take(method);
            sizes.push_back(method == "SendPacketEvents"
                                ? call->RequestAs<OfflineEvent::PacketEventsRequest>().events_size()
                                : call->RequestAs<OfflineEvent::TrackEventsRequest>().events_size());
            call->Answer();
        }
        return sizes;
    }

    void Relaunch() {
        End();
        Install();
    }

    std::function<void(Dependency::IBindingContainer&)> bindMore = [](auto&) {};
    std::shared_ptr<Tests::FakeCallInvoker::Waiting> call;
    Batch batch;
};

TEST_F(EventTrackerTest, EachEventTakesItsRoad) {
    Pass(2);
    EXPECT_EQ(backend->Count("UnauthorizedTrack"), 0) << "the backend has not answered yet";
    Load();
    Events().Track("ERRORS.any.thing");
    Events().Track("errors", nullptr, TrackOptions::System);
    Events().Track("game.started", nullptr, TrackOptions::System);
    const auto played =
        Events().Track("game.level_end", {{"is_valid", false}, {"game", {{"basic_level", 7}, {"x", 1}}}});
    Pass(1.25);
    EXPECT_EQ(Next("UnauthorizedTrack"), "game.start#-1 game.loading#-1 game.loaded#-1 ERRORS.any.thing#-1");
    EXPECT_EQ(Data(2)["time"], 1.5);
    EXPECT_EQ(Next("Track"), "errors#1 game.started#2");

    EXPECT_FALSE(played.IsOver());
    EXPECT_EQ(SendCommand().second.dump(),
              R"({"is_valid":false,"game":{"basic_level":7,"hard_currency_current_amount":0,)"
              R"("soft_currency_current_amount":0,"x":1},"foreground_time":2000})");
    EXPECT_TRUE(Error::IsNullOrEmpty(played.Result()));
}

TEST_F(EventTrackerTest, AClockThatIsSetBackHoldsNoEventUp) {
    Load();
    Pass(1.25);
    backend->Take("UnauthorizedTrack")->Answer();
    clock.SetUtcTicks(clock.UtcTicks() - 3600 * 10'000'000ll);
    Events().Track("game.started", nullptr, TrackOptions::System);
    Pass(2.5);
    EXPECT_EQ(Next("Track"), "game.started#1");
}

TEST_F(EventTrackerTest, ARestartIsToldAndWhoeverAwaitsTheRestIsFreed) {
    Load();
    Pass(1.25);
    backend->Take("UnauthorizedTrack")->Answer();
    const auto played = Events().Track("game.level_end");
    const auto stats = Events().Track("client.stats", nullptr, TrackOptions::System);
    app->TriggerGameWillRestart();
    EXPECT_EQ(Next("UnauthorizedTrack"), "game.restart#-1");
    EXPECT_TRUE(played.IsCancelled() && stats.IsCancelled());
}

TEST_F(EventTrackerTest, OpeningsNameTheirSource) {
    using enum AppEvents::AppSourceOrigin;
    const std::pair<AppEvents::AppSource, const char*> cases[] = {
        {AppEvents::AppSource("https://example.org/?applink_data=x", true), "facebook"},
        {AppEvents::AppSource(LocalNotification, true), "local"},
        {AppEvents::AppSource(PushNotification, true), "push"},
        {AppEvents::AppSource(Shortcut, true), "appshortcut"},
        {AppEvents::AppSource(Unknown, true), "app"}};
    for (const auto& [source, name] : cases)
        EXPECT_EQ(EventTrackerAppSourceExtension::ToEventTrackerOriginData(source)["source"], name);
}

TEST_F(EventTrackerTest, AHitchCountsAsTheDeviceTookIt) {
    clock.SetLongestFrame(0.05);
    Pass(5);
    EXPECT_GT(Service<QualityStats::BrindleQualityStats>().GetStats()["client"]["performance"]["avg_frame"], 0.2);
}

TEST_F(EventTrackerTest, AGamesOwnTaxonomyIsMergedIntoEachEvent) {
    struct Provider : Object, IGameTaxonomyProvider {
        bool Ready() const override { return isReady; }
        std::unique_ptr<CoreGameTaxonomyModel> GameTaxonomyModel() const override {
            struct Model : CoreGameTaxonomyModel {
                JsonToken ToJson() const override {
                    return {{"level", 3}, {"boosts", {"hint"}}, {"wallet", {{"gold", 5}, {"gems", 1}}}};
                }
            };
            return std::make_unique<Model>();
        }
        bool isReady = false;
    } provider;
    End();
    bindMore = [&](Dependency::IBindingContainer& container) {
        container.Bind<IGameTaxonomyProvider>().ToInstance(&provider);
    };
    Install();
    const auto gameOf = [&](const JsonToken& own) {
        JsonToken data = {{"game", own}};
        for (IEventHydrater* hydrater : FindServices<IEventHydrater>())
            hydrater->Hydrate("any", data);
        return data["game"].dump();
    };
    EXPECT_EQ(gameOf({{"level", 4}}), R"({"level":4})");
    provider.isReady = true;
    EXPECT_EQ(gameOf({{"level", nullptr}, {"boosts", {"bomb"}}, {"wallet", {{"gold", 7}}}}),
              R"({"level":3,"boosts":["hint","bomb"],"wallet":{"gold":7,"gems":1}})");
    EXPECT_EQ(gameOf("chess"), R"({"level":3,"boosts":["hint"],"wallet":{"gold":5,"gems":1}})");
}

TEST_F(EventTrackerTest, ABatchGoesAgainOnlyWhenTheBackendWasAway) {
    int generalErrors = 0;
    Events().GeneralError().Add([&](const ErrorPtr&) { ++generalErrors; });
    Load();
    const auto first = Events().Track("a", nullptr, TrackOptions::System);
    Pass(1.25);
    Next("Track");
    const std::string id = batch.events(0).id();
    Events().Track("b", nullptr, TrackOptions::System);
    Pass(2);
    EXPECT_EQ(backend->Count("Track"), 0) << "one at a time";
    call->Fail(StatusCode::Unavailable);
    Pass(1);
    EXPECT_EQ(Next("Track"), "a#1 b#2");
    EXPECT_EQ(batch.events(0).id(), id);
    call->Fail(StatusCode::DeadlineExceeded);
    EXPECT_TRUE(GRPC::ErrorExtensions::RpcError(first.Result())->has_timeout_error());

    for (const std::uint64_t sessionAtTheAnswer : {8, 8}) {
        EXPECT_EQ(generalErrors, 0);
        Events().Track("c", nullptr, TrackOptions::System);
        Pass(1);
        Next("Track");
        EXPECT_EQ(batch.events_size(), 1);
        user.user->SessionId = sessionAtTheAnswer;
        call->Fail(GRPC::RpcExceptionExtensions::CreateSessionLostErrorRpcException(""));
    }
    EXPECT_EQ(generalErrors, 1);
}

TEST_F(EventTrackerTest, TypedEventsHaveTheirLayouts) {
    Events().TrackResource(
        {.ResourceName = "gold",
         .Amount = -5,
         .Category = "hint",
         .LostAmount = 2,
         .TotalAmountAfter = 40,
         .AdditionalData = std::make_shared<JsonToken>(JsonToken{{"operation", {{"own", 1}}}, {"item", 3}})});
    const auto [name, data] = SendCommand();
    EXPECT_EQ(name, "economy.gold_spending");
    EXPECT_EQ(data["operation"].dump(),
              R"({"own":1,"category":"hint","subcategory":"","amount":5,"potential_amount":3,)"
              R"("lost_amount":2,"current_amount":40,"type":"gold"})");
    EXPECT_EQ(data["item"].dump(), R"({"reference":"","reference2":""})");

    Events().TrackLevelUp(4, nullptr);
    EXPECT_EQ(SendCommand().second["game"]["basic"]["level"], 4);
    EXPECT_THROW(Events().TrackLevelUp(4, {{"game", 1}}), ArgumentException);

    FeatureGlobalEvent({FeatureType::LiveOp, FeatureCategory::Admin, "race", "Spring", std::nullopt},
                       {ActionCategory::Complete, ActionSubcategory::Complete, ActionName::CompleteTutorial}, {nullptr})
        .Track(Events());
    const JsonToken feature = SendCommand().second;
    EXPECT_EQ(feature["action"].dump(), R"({"category":"complete","subcategory":"complete","name":"complete_tutorial",)"
                                        R"("item_name":null,"item_id":null})");
    EXPECT_EQ(feature["feature"]["type"], "live_op");
}

TEST(ResourceOperation, AClonesFurtherDataIsItsOwn) {
    const ResourceOperation first{.ResourceName = "gold",
                                  .AdditionalData = std::make_shared<JsonToken>(JsonToken{{"level", 1}})};
    const ResourceOperation second = first.Clone();
    (*second.AdditionalData)["level"] = 2;
    EXPECT_EQ((*first.AdditionalData)["level"], 1);
    EXPECT_EQ(second.ResourceName, "gold");
    EXPECT_FALSE(ResourceOperation().Clone().AdditionalData);
}

TEST_F(EventTrackerTest, TheWayToTheBackgroundIsReportedAtOnceWithoutSecrets) {
    setenv("http_proxy", "http://me:secret@proxy.example.org:3128/", 1);
    Relaunch();
    Load();
    const AppEvents::AppSource link("lexmoor://load-external-user?privilegedToken=secret&userId=5", true);
    EXPECT_EQ(link.ToString().find("secret"), std::string::npos);
    app->TriggerAppSource(link);
    app->TriggerWillGoBackground();
    unsetenv("http_proxy");

    EXPECT_EQ(Next("UnauthorizedTrack"), "game.loaded#-1 game.open#-1 game.background#-1");
    EXPECT_EQ(Data(1)["origin"].dump(),
              R"({"source":"url","detail":"lexmoor://load-external-user?privilegedToken=***&userId=5"})");
    EXPECT_EQ(Next("Track"), "client_performance.stats#1");
    const JsonToken client = Data(0)["client"];
    EXPECT_EQ(client.dump().find("secret"), std::string::npos);
    EXPECT_EQ(client["network_stats"]["proxy_host"], "proxy.example.org");
    EXPECT_EQ(client["network_stats"]["port_proxy"], 3128);
    EXPECT_EQ(client["app_info"]["stored_id"], Service<Hardware::IAppInfo>().StoreId());
    EXPECT_EQ(client["performance"]["time_to_map"], 1.5);
    EXPECT_FALSE(
        Service<QualityStats::BrindleQualityStats>().GetStats()["client"]["performance"].contains("time_to_map"));
}

TEST_F(EventTrackerTest, UndeliveredEventsGoUpInTensAtTheNextOnlineLoad) {
    Events().Track("delivered");
    SendCommand();
    for (int i = 0; i < 25; ++i)
        Events().Track("left");

    Relaunch();
    GoOffline();
    Load();
    EXPECT_EQ(backend->Count("SendPacketEvents"), 0);

    Relaunch();
    WriteWholeFile(Folder("Packet") / "1.bin", "\xff damaged");
    Load();
    EXPECT_EQ(AcceptUploads("SendPacketEvents", 1), std::vector{10});
    backend->Take("SendPacketEvents")->Fail(StatusCode::Unavailable);

    Relaunch();
    Load();
    EXPECT_EQ(AcceptUploads(), (std::vector{10, 5}));
    End();
    EXPECT_TRUE(fs::is_empty(Folder("Packet")));
}

TEST_F(EventTrackerTest, AfterAChangeOfAccountEachHasItsOwnCopies) {
    Events().Track("of the first");
    app->TriggerGameWillRestart();
    user.userId = 2;
    Service<Login::ILoginUserListener>().OnNewLocalUser(*user.user);
    Load();
    EXPECT_EQ(AcceptUploads(), std::vector<int>());
    EXPECT_EQ(AcceptUploads("SendTrackEvents"), std::vector<int>());
    Events().Track("of the second");
    End();
    EXPECT_FALSE(fs::is_empty(Folder("Packet", "1")));
    EXPECT_FALSE(fs::is_empty(Folder("Packet", "2")));
}

TEST_F(EventTrackerTest, OfARefusedBatchOnlyTheRefusedEventIsDropped) {
    for (int i = 0; i < 12; ++i)
        Events().Track("event" + std::to_string(i));
    Relaunch();
    Load();
    Texts accepted;
    std::vector<int> sizes;
    while (backend->Count("SendPacketEvents") > 0) {
        call = backend->Take("SendPacketEvents");
        const auto request = call->RequestAs<OfflineEvent::PacketEventsRequest>();
        Texts names;
        for (const auto& copy : request.events())
            names.push_back(copy.event().type());
        sizes.push_back(static_cast<int>(names.size()));
        if (std::ranges::find(names, "event1") != names.end()) {
            call->Fail(StatusCode::InvalidArgument);
            continue;
        }
        accepted.insert(accepted.end(), names.begin(), names.end());
        call->Answer();
    }
    EXPECT_EQ(sizes, (std::vector{10, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2}));
    EXPECT_EQ(accepted.size(), 11);
    End();
    EXPECT_TRUE(fs::is_empty(Folder("Packet")));
}

TEST_F(EventTrackerTest, RestartsWithinOneSecondKeepAllTheirEvents) {
    for (int restart = 0; restart < 3; ++restart) {
        Events().Track("left");
        app->TriggerGameWillRestart();
    }
    Load();
    EXPECT_EQ(AcceptUploads(), (std::vector{1, 1, 1}));
    EXPECT_EQ(AcceptUploads("SendTrackEvents"), (std::vector{1, 1, 1})) << "game.restart";
}

TEST_F(EventTrackerTest, TheStoreGathersItsWritesAndHasACeiling) {
    constexpr int kMax = EventStore<OfflineEvent::PacketEventsRequest>::kMaxEvents;
    for (int i = 0; i < kMax + 5; ++i)
        Events().Track("many");
    EXPECT_TRUE(fs::is_empty(Folder("Packet")));
    End();
    WriteWholeFile(Folder("Packet") / "1.bin", std::string(EventFolder::kMaxBytes, 'x'));
    Install();
    EXPECT_FALSE(fs::exists(Folder("Packet") / "1.bin"));
    Load();
    EXPECT_EQ(AcceptUploads().size(), kMax / 10);
}

TEST_F(EventTrackerTest, CopiesOfOneKindCanBeSwitchedOff) {
    End();
    WriteWholeFile(Folder("Track") / "1.bin", "old");
    events->Settings.OfflineEvents.AllowTracks = false;
    Install();
    EXPECT_FALSE(fs::exists(Folder("Track")));
    Events().Track("by command");
    Events().Track("by request", nullptr, TrackOptions::System);
    const auto& copies = Service<OfflineEventsService>();
    EXPECT_EQ(copies.GetCurrentPacketEvents().events_size(), 1);
    EXPECT_EQ(copies.GetCurrentTrackEvents().events_size(), 0);
    End();
    EXPECT_FALSE(fs::exists(Folder("Track")));
    EXPECT_FALSE(fs::is_empty(Folder("Packet")));
}

TEST_F(EventTrackerTest, WithoutAnalyticsNothingIsKeptOrSent) {
    End();
    events->Settings.UseEmpty = true;
    Install();
    auto& copies = Service<IOfflineEventsService>();
    EXPECT_FALSE(copies.AllowPackets() || copies.AllowTracks());
    const ServerSync::EventCommand command("any", nullptr);
    copies.Add(command);
    copies.Remove(command);
    copies.Add(br::rpc::cindral::Track::Event());
    copies.Remove(br::rpc::cindral::Track::Event());
    Service<IGameEventTracker>().TrackResource({.ResourceName = "gold"});
    Load();
    Pass(30);
    EXPECT_EQ(backend->Count("Track") + backend->Count("SendTrackEvents") + backend->Count("SendPacketEvents"), 0);
}

TEST_F(EventTrackerTest, ALoadTellsTheGamesItemsAndFeatures) {
    struct Providers : Object, ITaxonomyStartupItemsProvider, ITaxonomyActiveFeaturesProvider {
        std::vector<ItemTaxonomyModel> Items() const override {
            return {{true, ItemCategory::Custom, "board", "hint", "1"}, {true, ItemCategory::Iap, "shop", "pack", "2"}};
        }
        std::vector<FeatureTaxonomyModel> Features() const override {
            return {{FeatureType::Permanent, FeatureCategory::Core, "race", "Spring", "3"}};
        }
    } providers;
    End();
    bindMore = [&](Dependency::IBindingContainer& container) {
        container.Bind<ITaxonomyStartupItemsProvider>().ToInstance(&providers);
        container.Bind<ITaxonomyActiveFeaturesProvider>().ToInstance(&providers);
    };
    Install();
    Load();
    SendCommand();
    const auto packet = call->RequestAs<Wire::Request>();
    Texts told;
    for (const auto& command : packet.data().commands()) {
        const auto& event = command.event_command();
        const JsonToken data = GRPC::AnyExtensions::ToJsonObject(event.data());
        told.push_back(event.type() + " " +
                       (data.contains("item") ? data["item"]["category"] : data["action"]["name"]).dump());
    }
    EXPECT_EQ(told,
              (Texts{R"(item_wallet.global "Custom")", R"(item_wallet.global "iap")", R"(feature.global "active")"}));

    TechTaxonomyModel tech(TechCategory::Warning, "memory", "low", std::nullopt);
    tech.OutputType = TechOutputType::Value;
    tech.OutputValue = 0.1f;
    TechGlobalEvent(tech, nullptr).Track(Events());
    Pass(1.25);
    EXPECT_EQ(Next("Track"), "tech_events.global#1");
    EXPECT_EQ(Data(0)["tech_event"]["output_value"], 0.1);
}

TEST_F(EventTrackerTest, OnlyTheLatestEventsWaitInTheQueue) {
    Load();
    for (size_t i = 0; i < EventTracker::kMaxPendingEvents + 5; ++i)
        Events().Track("event" + std::to_string(i));
    EXPECT_EQ(SendCommand().first, "event5");
    Relaunch();
    Load();
    EXPECT_EQ(AcceptUploads(), std::vector{5}) << "the older ones are left to their copies";
}

TEST_F(EventTrackerTest, NoCopiesStayOfADeletedOrAForeignAccount) {
    Events().Track("left");
    fs::remove_all(Folder("").parent_path().parent_path());
    End();
    EXPECT_FALSE(fs::exists(Folder("")));

    user.privilegedToken = "support";
    Install();
    Events().Track("foreign");
    End();
    EXPECT_TRUE(fs::is_empty(Folder("Packet")));
}

TEST_F(EventTrackerTest, CrashReportsLearnOfTheUserAndTheBackend) {
    struct Keys : Crash::ICrashReporterKeysHandler, std::map<std::string, std::string> {
        void SetUserId(const std::string& id) override { SetKey("user", id); }
        void SetKey(const std::string& key, const std::string& value) override { (*this)[key] = value; }
    } keys;
    Service<Crash::ICrashReporterKeysConfigurer>().Configure(keys);
    user.user->Id = 1;
    user.user->AdsCategory = "spender";
    user.user->RegistrationTime = DateTime(2024, 3, 15, 13, 45, 10);
    app->TriggerGameWasLoaded();
    backend->Take("Ping")->Fail(StatusCode::Unavailable);
    EXPECT_EQ(JsonToken(std::map<std::string, std::string>(keys)).dump(),
              R"({"backend_env":"backend.invalid","connectivity_status":"Disconnected",)"
              R"("initialization_error":"False","user":"1","user_ads_category":"spender","user_cheater":"False",)"
              R"("user_importance":"Plankton",)"
              R"("user_registration_time":"03/15/2024 13:45:10"})");
    user.user->AdsCategory.clear();
    app->TriggerGameWasLoaded();
    EXPECT_EQ(keys["user_ads_category"], "") << "it was another player's";
    End();
}

} // namespace
