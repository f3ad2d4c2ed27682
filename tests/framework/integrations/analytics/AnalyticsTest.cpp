/*
 * Follows analytics events from the game, the adverts and the backend to a client that writes them
 * down as text. Start composes the real wrappers over fakes of the app, the client and the command
 * receiver. Events reach the client once the dependency check has been resolved as available, so
 * the tests settle `core.check` by hand to choose the moment and the outcome. The flags that shape
 * a launch have to be set before Install.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/Command.h"
#include "framework/integrations/analytics/AshcliffTracker.h"
#include "framework/integrations/analytics/FirebaseAnalytics.h"
#include "framework/integrations/analytics/FirebaseApp.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace {

using namespace Brindle;
using FirebaseAnalytics::ExternalAnalytics;
using FirebaseAnalytics::IFirebaseAnalytics;
using FirebaseApp::IFirebaseApp;
using Json::JsonToken;
using testing::ElementsAre;
using testing::IsEmpty;

class AnalyticsTest : public Tests::IntegrationTest {
protected:
    struct Core : Object, IAppCore {
        std::shared_ptr<Object> CreateApp() override {
            if (isBroken)
                throw InvalidOperationException("no app");
            return app;
        }
        std::shared_ptr<Object> DefaultApp() override { return app; }
        // Stays pending until a test sets the result, which is how the time before the service is
        // ready gets stretched.
        Task<DependencyStatus> CheckAndFixDependencies() override { return check.GetTask(); }

        bool isBroken = false;
        std::shared_ptr<Object> app = std::make_shared<Object>();
        TaskCompletion<DependencyStatus> check;
    };

    struct Client : Object, IAnalyticsClient {
        void LogEvent(const std::string& name, const std::vector<AnalyticsParameter>& parameters) override {
            std::string text = name;
            for (const auto& [key, value] : parameters)
                text += std::visit([&](const auto& plain) { return " " + key + "=" + JsonToken(plain).dump(); }, value);
            events.push_back(text);
        }
        std::vector<std::string> events;
    };

    struct Receiver : Object, ServerSync::ICommandReceiver {
        // Calls the listener straight away, so its effects are visible on return. The wrapper must
        // have registered its callback first, which happens during a launch.
        bool Receive(const br::rpc::cindral::Packet_PushCommand& command) override {
            // The callback takes a command object rather than the raw packet; this one exists to
            // carry the data, hence the empty Exec.
            struct Received : ServerSync::STCCommand {
                using STCCommand::STCCommand;
                void Exec() override {}
            };
            callback(Received(command));
            return true;
        }
        void RegisterCommand(const std::string&, std::shared_ptr<ServerSync::ISTCCommandFactory>) override {}
        void RegisterCommand(const std::string& name, CommandCallback registered) override {
            EXPECT_EQ(name, ExternalAnalytics::CommandName);
            callback = std::move(registered);
        }
        void UnregisterCommand(const std::string&) override {}
        CommandCallback callback;
    };

    void BindMore(Dependency::IBindingContainer& container) override {
        // Without the core, the empty app takes the place of what FirebaseAppInstaller would
        // otherwise bring, so such a test leaves that installer out.
        if (hasApp)
            container.Bind<IAppCore>().ToInstance(&core);
        else
            container.Bind<IFirebaseApp>().ToSingle<FirebaseApp::EmptyFirebaseApp>();
        container.Bind<IAnalyticsClient>().ToInstance(&client);
        container.Bind<ServerSync::ICommandReceiver>().ToInstance(&receiver);
    }

    void Start() {
        Install({std::make_shared<FirebaseApp::FirebaseAppInstaller>(),
                 std::make_shared<FirebaseAnalytics::FirebaseAnalyticsInstaller>()});
    }

    static void Log(const std::string& name, const JsonToken& parameters = JsonToken::object()) {
        Service<IFirebaseAnalytics>().LogEvent(name, parameters);
    }

    bool hasApp = true;
    Core core;
    Client client;
    Receiver receiver;
};

TEST_F(AnalyticsTest, EventsWaitForTheService) {
    Start();
    // Logged while the check is still pending: the event must be held back, not lost.
    Log("early", {{"text", "a"}, {"flag", true}, {"count", 7}, {"share", 1.5}});
    EXPECT_THAT(client.events, IsEmpty());
    core.check.TrySetResult(DependencyStatus::Available);
    // The boolean arrives as the text "True", while 7 and 1.5 stay numbers. No Frame is needed, as
    // settling the check releases the event at once.
    EXPECT_THAT(client.events, ElementsAre(R"(early text="a" flag="True" count=7 share=1.5)"));
    EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(AnalyticsTest, WithoutTheServiceNothingIsLogged) {
    const Tests::ExpectedLog created("Failed to Create Firebase App");
    const Tests::ExpectedLog failed("Firebase initialization failed with status: UnavailableUpdaterequired");
    // Two failures at once: creating the app throws, and the check then reports a status other
    // than available. Each has its own expected log line.
    core.isBroken = true;
    Start();
    Log("lost");
    core.check.TrySetResult(DependencyStatus::UnavailableUpdaterequired);
    EXPECT_THAT(client.events, IsEmpty());
    // The failed status is also tracked as an event, and it is the last one written.
    EXPECT_EQ(TakeEvents().back(),
              R"(firebase.init_failed {"firebase_dependency_status":"UnavailableUpdaterequired"})");
}

TEST_F(AnalyticsTest, AnEventThatBreaksTheRulesIsDroppedAlone) {
    Start();
    core.check.TrySetResult(DependencyStatus::Available);
    JsonToken many = JsonToken::object();
    for (int i = 0; i < 25; ++i)
        many["p" + std::to_string(i)] = i;
    // Sits right on the limits: 7 + 33 = 40 characters in the name, and 25 parameters. It also
    // shows that google_ is allowed at the start of an event's name, though not of a parameter's.
    Log("google_" + std::string(33, 'a'), many);
    // 99 letters and one "ü" make 100 characters but 101 bytes in UTF-8, so the limit must not be
    // counted in bytes.
    Log("long", {{"text", std::string(99, 'a') + "ü"}});
    EXPECT_EQ(std::exchange(client.events, {}).size(), 2);

    // The 26th parameter, one more than allowed.
    many["one_more"] = 1;
    const struct {
        std::string name;
        JsonToken parameters;
        const char* error;
    } cases[] = {
        {std::string(41, 'a'), {}, "must be a combination of letters"},
        {"_a", {}, "must be a combination of letters"},
        {"firebase_a", {}, "The firebase_ prefixes are reserved"},
        {"a", {{"ga_b", 1}}, "The firebase_, google_, ga_ prefixes are reserved"},
        {"a", many, "Maximum allowed is 25"},
        {"a", {{"b", std::string(101, 'a')}}, "cannot be bigger than 100"},
    };
    // Each case breaks a single rule and has to log its own message; the expected log lives for
    // one turn of the loop.
    for (const auto& [name, parameters, error] : cases) {
        const Tests::ExpectedLog log(error);
        Log(name, parameters);
    }
    EXPECT_THAT(client.events, IsEmpty());

    // A value of an unsupported type is milder than a broken rule: the event still goes out, with
    // a placeholder for that parameter.
    const Tests::ExpectedLog log("Unsupported type Object for parameter b in event a");
    Log("a", {{"b", JsonToken::object()}});
    EXPECT_THAT(client.events, ElementsAre(R"(a b="INVALID_PARAM_FOUND")"));
}

TEST_F(AnalyticsTest, AGameWithoutTheseServicesLogsNothing) {
    // Read by BindMore, so it is set before Install.
    hasApp = false;
    Install({std::make_shared<FirebaseAnalytics::FirebaseAnalyticsInstaller>()});
    Log("lost");
    EXPECT_THAT(client.events, IsEmpty());
}

TEST_F(AnalyticsTest, TheRevenueOfAdvertsIsForwarded) {
    Install({std::make_shared<FirebaseApp::FirebaseAppInstaller>(),
             std::make_shared<FirebaseAnalytics::FirebaseAnalyticsInstaller>(),
             std::make_shared<Ashcliff::AshcliffInstaller>()});
    core.check.TrySetResult(DependencyStatus::Available);
    Ads::AdTypeData ad;
    ad.Data.Provider = "demo";
    Ads::AdRevenueData revenue;
    revenue.Revenue = 2;
    Service<Ads::IAdRevenueListener>().OnAdRevenue(ad, revenue);
    // One advert gives two events with equal parameters. Fields that the test left empty come out
    // as a single space, the revenue 2 as the text "2", and the currency as USD.
    const std::string parameters = R"( ad_platform="demo" ad_unit_name=" " ad_source=" " ad_format=" " currency="USD")"
                                   R"( value="2" precision=" ")";
    EXPECT_THAT(client.events, ElementsAre("ad_impression" + parameters, "custom_ad_impression" + parameters));
}

TEST_F(AnalyticsTest, TheBackendsEventsAreForwarded) {
    Start();
    core.check.TrySetResult(DependencyStatus::Available);
    const auto receive = [&](const JsonToken& data) {
        br::rpc::cindral::Packet::PushCommand command;
        *command.mutable_data() = *GRPC::AnyExtensions::FromJsonText(data.dump());
        receiver.Receive(command);
        // Takes the events out, so each call shows the result of its own command.
        return std::exchange(client.events, {});
    };
    // Common parameters fill in what an event lacks: "first" keeps its own b=3 and gains a=1,
    // while "second" gets both. The entry with an empty name and the bare text are skipped without
    // stopping the ones after them.
    EXPECT_THAT(
        receive({{"common", {{"a", 1}, {"b", 2}}},
                 {"events",
                  {{{"name", "first"}, {"parameters", {{"b", 3}}}}, {{"name", ""}}, "text", {{"name", "second"}}}}}),
        ElementsAre("first b=3 a=1", "second a=1 b=2"));
    // Here "events" is an object and not a list, so nothing is logged.
    EXPECT_THAT(receive({{"events", {{"name", "no list"}}}}), IsEmpty());
    EXPECT_THAT(receive(JsonToken::object()), IsEmpty());

    // The payload breaks off after its opening brace; receiving it must neither throw nor log an
    // event.
    br::rpc::cindral::Packet::PushCommand unreadable;
    *unreadable.mutable_data() = *GRPC::AnyExtensions::FromJsonText("{");
    receiver.Receive(unreadable);
    EXPECT_THAT(client.events, IsEmpty());
}

} // namespace
