/*
 * Checks how an install is attributed and how a link reaches the game, over launches that are
 * repeated on the same storage. Start relaunches with or without a link, Trigger asks for the
 * conversion data, and the app event for a loaded game releases the deep link. The Game fake
 * listens to both ends and keeps its lists over launches. Two things on disk decide the outcomes:
 * the services folder, and the game's own `local_user.json`.
 */
#include "tests/framework/integrations/IntegrationTest.h"
#include "tests/framework/login/FakeUserService.h"

#include "framework/integrations/attribution/AppsFlyerInstaller.h"
#include "framework/integrations/attribution/AppsFlyerLinks.h"
#include "framework/integrations/links/DeepLinkService.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/platform/AppSource.h"

#include "engine/base/Files.h"

namespace {

using namespace Brindle;
using namespace Brindle::AppsFlyer;
using Deeplink::DeepLinkData;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(AppsFlyerParameters, KnowTheirFields) {
    AppsFlyerConversionData data;
    // The text "None" counts as no campaign, "TRUE" is read whatever its case, and the number 5
    // becomes the text "5".
    data.LoadJson(R"({"campaign": "None", "is_first_launch": "TRUE", "own": 5, "click_time": "2024-03-15 13:45:10",
                         "install_time": "soon", "af_sub2": "b", "media_source": "af_app_invites"})");
    EXPECT_EQ(data.Campaign(), "");
    EXPECT_TRUE(data.IsFirstLaunch());
    EXPECT_EQ(data.Item("own"), "5");
    // A field that the type knows but the data lacks is empty; a name found in neither place
    // throws.
    EXPECT_EQ(data.Item("af_sub5"), "");
    EXPECT_THROW(data.Item("unknown"), KeyNotFoundException);
    EXPECT_EQ(data.ClickTime(), DateTime(2024, 3, 15, 13, 45, 10));
    // "soon" is no date, so the typed getter gives nothing and the raw item is emptied too.
    EXPECT_EQ(data.InstallTime(), std::nullopt);
    EXPECT_EQ(data.Item("install_time"), "");
    EXPECT_EQ(data.Sub(2), "b");
    EXPECT_TRUE(data.Invited());
    EXPECT_TRUE(data.ToString().starts_with("own = 5\naf_status = \nchannel = \n"));
    // Loading replaces the earlier data: the first launch flag from above must not linger.
    data.LoadJson("{}");
    EXPECT_FALSE(data.IsFirstLaunch());
}

class AttributionTest : public Tests::IntegrationTest {
protected:
    struct Game : Object, IAppsFlyerConversionListener, Deeplink::IDeepLinkHandler {
        void OnConversionSuccess(const AppsFlyerConversionData& data) override {
            // Status, first launch, campaign and referrer, parted by spaces. Empty fields leave
            // their spaces behind, so an organic install reads "Organic true  " with two at the
            // end.
            installs.push_back(data.Status() + " " + data.Item("is_first_launch") + " " + data.Campaign() + " " +
                               data.ReferrerCustomerId());
        }
        void OnConversionFailure(const std::string& error) override { installs.push_back("failed: " + error); }
        void HandleDeepLink(const DeepLinkData& data) override { links.push_back(data.ToString()); }

        std::vector<std::string> installs, links;
    };

    // Start gives its installer no settings, so the asset is registered before any launch.
    AttributionTest() { Registry::Current().Add<AppsFlyerSettings>("AppsFlyerSettings"); }
    // The launch link belongs to the application object and not to the fixture, so it would leak
    // into the next test.
    ~AttributionTest() override { Application::Current().launchUrl.clear(); }

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<Login::IUserService>().ToInstance(&user);
        container.Bind<Game>().ToInstance(&game);
        if (client)
            container.Bind<IAttributionClient>().ToInstance(client);
        // Both interfaces lead to the one bound Game, so installs and links end up in the same
        // object.
        container.Bind<IAppsFlyerConversionListener>().ToLookup<Game>();
        container.Bind<Deeplink::IDeepLinkHandler>().ToLookup<Game>();
    }

    /// Up to the login, through the link.
    void Start(const std::string& link = {}) {
        // Ends the previous launch first, which makes every call a restart on the same folder.
        End();
        // Set before the services are built, so that they find it there while starting.
        Application::Current().launchUrl = link;
        Install({std::make_shared<Deeplink::DeepLinkInstaller>(), std::make_shared<Marketing::MarketingInstaller>(),
                 std::make_shared<AppsFlyerInstaller>()});
        // Comes after Install, because Install replaces the app events and with them whoever
        // listens.
        if (!link.empty())
            app->TriggerAppSource(AppEvents::AppSource(link, true));
        Frame();
    }

    std::vector<std::string> Trigger() {
        Service<GameLoading::IAttributionService>().Trigger();
        // The answer to Trigger may need a frame to arrive.
        Frame();
        return std::exchange(game.installs, {});
    }

    std::string Invite() {
        const auto link = Service<Deeplink::IDeepLinkGenerator>().GenerateDeepLink(
            {.Action = "invite", .Parameters = {{"sender-id", "12"}}, .Campaign = "spring"}, {});
        // The link is ready a frame after it is asked for; Result is read after that.
        Frame();
        return link.Result();
    }

    Login::FakeUserService user;
    Game game;
    /// In place of the service that this computer plays.
    IAttributionClient* client = nullptr;
};

TEST_F(AttributionTest, AnInvitationBringsANewPlayerAndItsAction) {
    // The inviting player's id, which the link carries as `af_referrer_customer_id=12`.
    user.userId = 12;
    Start();
    const std::string link = Invite();
    // The action and its parameters travel as one escaped value: %3F, %3D and %26 stand for "?",
    // "=" and "&", which gives `invite?sender-id=12&campaign=spring`.
    EXPECT_EQ(link, "lexmoor://af?deep_link_value=invite%3Fsender-id%3D12%26campaign%3Dspring&campaign=spring"
                    "&af_referrer_customer_id=12");
    // Forgets what was kept there, so the next launch counts as that of a newly invited player.
    std::filesystem::remove_all(Folder() + "/services");

    // This launch ends before Trigger, and the next one has no link. The invitation must survive
    // in between.
    Start(link); // and leaves at the agreement
    Start();
    EXPECT_THAT(Trigger(), ElementsAre("Non-organic true spring 12"));
    // With no saved game the player still counts as new, so the answer is "true" again.
    Start(); // after a kill, before the game had saved anything
    EXPECT_THAT(Trigger(), ElementsAre("Non-organic true spring 12"));
    // From here on there is a saved game, which turns the first launch flag to "false" although
    // the link is the same.
    WriteWholeFile(Folder() + "/local_user.json", "{}");
    EXPECT_EQ(TakeEvents().back().find("lexmoor:"), std::string::npos) << "the link itself is nobody's business";

    Start(link);
    EXPECT_THAT(Trigger(), ElementsAre("Non-organic false spring 12"));
    // The link is handed over when the game has loaded. The second Trigger and the earlier
    // launches add nothing, so the list holds a single entry.
    app->TriggerGameWasLoaded();
    Trigger(); // a restart
    EXPECT_THAT(game.links, ElementsAre("[DeepLinkData Action=invite sender-id=12 Type=appsflyer "
                                        "Referer=[DeepLinkReferrerData Id=12] Campaign=spring]"));
}

TEST_F(AttributionTest, AnInvitationKeepsThePageAndTheGamesOwnParameters) {
    Start();
    // On the way back `br_level` loses its prefix and becomes "level", `af_web_dp` becomes the web
    // fallback, and `af_dp` does not show up in the data.
    const auto invitation = Service<AppsFlyerInviteLinkGenerator>().GenerateUserInviteLink(
        {{"deep_link_value", "play"}, {"af_dp", "lexmoor://"}, {"af_web_dp", "https://a.example"}, {"br_level", "12"}},
        {});
    Frame();
    Start(invitation.Result());
    Trigger();
    app->TriggerGameWasLoaded();
    EXPECT_THAT(game.links,
                ElementsAre("[DeepLinkData Action=play level=12 Type=appsflyer WebFallback=https://a.example]"));
}

TEST_F(AttributionTest, OnlyTheFirstLaunchOfANewPlayerCounts) {
    Start();
    EXPECT_THAT(Trigger(), ElementsAre("Organic true  "));
    // Asked again within the same launch, the install is no longer a first one.
    EXPECT_THAT(Trigger(), ElementsAre("Organic false  "));

    // The services folder is gone but the saved game exists, so even a link with a campaign leaves
    // the player organic.
    std::filesystem::remove_all(Folder() + "/services");
    WriteWholeFile(Folder() + "/local_user.json", "{}");
    Start("lexmoor://af?deep_link_value=invite&campaign=spring");
    EXPECT_THAT(Trigger(), ElementsAre("Organic false  ")) << "has played before";
}

TEST_F(AttributionTest, AForgedInvitationDoesLittle) {
    // The referrer "1;2" is dropped, leaving the last field empty, and the campaign of 100 letters
    // is cut to 64.
    Start("lexmoor://af?deep_link_value=a&af_referrer_customer_id=1;2&campaign=" + std::string(100, 'c'));
    EXPECT_THAT(Trigger(), ElementsAre("Non-organic true " + std::string(64, 'c') + " "));
    app->TriggerGameWasLoaded();
    EXPECT_EQ(std::exchange(game.links, {}).size(), 1);
    // Neither link gets through: %FF is not valid UTF-8, and the second has a host that the
    // settings do not name.
    for (const std::string& link : {"lexmoor://af?deep_link_value=%FF", "https://af.example/?deep_link_value=a"}) {
        Start(link);
        Trigger();
        app->TriggerGameWasLoaded();
        EXPECT_THAT(game.links, IsEmpty()) << link;
    }
}

TEST_F(AttributionTest, AProgramHasDomainsOfItsOwn) {
    const auto own = std::make_shared<AppsFlyerInstaller>();
    // Settings given to the installer itself, which is why this test repeats the steps of Start by
    // hand.
    own->Settings = std::make_shared<AppsFlyerSettings>();
    own->Settings->Active = true;
    own->Settings->OneLinkDomain = "links.example";
    own->Settings->OneLinkSubdomain = "pairs";
    own->Settings->InstallLinks = "https://install.example/";
    // The host is the subdomain and the domain joined: "pairs" and "links.example".
    const std::string link = "https://pairs.links.example/?deep_link_value=play";
    Application::Current().launchUrl = link;
    Install({std::make_shared<Deeplink::DeepLinkInstaller>(), std::make_shared<Marketing::MarketingInstaller>(), own});
    app->TriggerAppSource(AppEvents::AppSource(link, true));
    Trigger();
    app->TriggerGameWasLoaded();
    EXPECT_THAT(game.links, ElementsAre("[DeepLinkData Action=play Type=appsflyer]"));
    // The store id follows the base address and the first argument becomes `pid`; the empty second
    // one adds nothing.
    EXPECT_EQ(Service<AppsFlyerInstallLinkGenerator>().GenerateInstallLink("page", ""),
              "https://install.example/" + Service<Hardware::IAppInfo>().StoreId() + "?pid=page");
}

TEST_F(AttributionTest, AProgramMayDoWithoutTheService) {
    struct Nobody : Dependency::Installer {
        void InstallBindings(Dependency::IBindingContainer& container) override {
            // One object answers for both interfaces, so callers need no check for a missing
            // service.
            container.Bind<EmptyAppsFlyer>().ToSingle();
            container.Bind<IAppsFlyer>().ToLookup<EmptyAppsFlyer>();
            container.Bind<Marketing::IMarketingTracker>().ToLookup<EmptyAppsFlyer>();
        }
    };
    // The settings stay at their defaults, with Active not switched on, so the installer leaves
    // the interfaces to Nobody and no client is bound.
    const auto off = std::make_shared<AppsFlyerInstaller>();
    off->Settings = std::make_shared<AppsFlyerSettings>();
    Install({std::make_shared<Marketing::MarketingInstaller>(), off, std::make_shared<Nobody>()});
    EXPECT_EQ(Service<IAppsFlyer>().AppId(), "");
    EXPECT_THAT(Trigger(), IsEmpty());
    EXPECT_FALSE(FindService<IAttributionClient>());
}

TEST_F(AttributionTest, TheServicesFailuresReachWhoeverWaits) {
    struct Client : Object, IAttributionClient {
        void Init(const std::string&, const std::string& appId, IAttributionReceiver& asks) override {
            calls += appId + " ";
            receiver = &asks;
        }
        // Fails from inside the call, before Start returns. Init must have come first, as it
        // stores the receiver.
        void Start() override { receiver->OnConversionDataFail("no network"); }
        void Stop() override {}
        std::string DeviceId() override { return {}; }
        void SetDebug(bool isDebug) override { calls += isDebug ? "debug " : "quiet "; }
        void SetCustomerUserId(const std::string&) override {}
        void AnonymizeUser(bool) override {}
        void SetInviteOneLinkId(const std::string& id) override { calls += id + " "; }
        void SetOneLinkCustomDomains(const std::vector<std::string>& domains) override { calls += domains[0] + " "; }
        void UseUninstallSandbox() override {}
        void UpdateUninstallToken(const std::string&) override {}
        void GenerateInviteLink(const TextDictionary&) override { receiver->OnInviteLinkGeneratedFailure("full"); }
        void SendEvent(const std::string&, const TextDictionary&) override {}
        std::string calls;
        IAttributionReceiver* receiver = nullptr;
    } faulty;
    // BindMore binds the client if there is one, so it is set before Install.
    client = &faulty;
    const auto own = std::make_shared<AppsFlyerInstaller>();
    own->Settings = std::make_shared<AppsFlyerSettings>();
    own->Settings->Active = own->Settings->DebugMode = true;
    own->Settings->OneLinkId = "link";
    // The middle entry is empty and the last has capitals, to see how the list is tidied.
    own->Settings->OneLinkCustomDomains = {"own.example", "", "Links.Example"};
    own->Settings->OverrideApplicationId = "app";
    Install({std::make_shared<Deeplink::DeepLinkInstaller>(), std::make_shared<Marketing::MarketingInstaller>(), own});
    Service<IAppsFlyer>().SetDebugMode(false);
    // The order of the calls: debug mode before Init with the app id, then the link id and the
    // domains, and "quiet" from the call just above.
    EXPECT_EQ(faulty.calls, "debug app link own.example quiet ");
    // The empty domain is gone and "Links.Example" is in lower case. The first host comes from
    // elsewhere in the settings and is not checked here.
    EXPECT_THAT(Service<AppsFlyerDeepLinkRecoverer>().Hosts(), ElementsAre(testing::_, "own.example", "links.example"));
    EXPECT_THAT(Trigger(), ElementsAre("failed: no network"));
    const auto link = Service<AppsFlyerInviteLinkGenerator>().GenerateUserInviteLink({}, {});
    EXPECT_EQ(MessageOf(link.Error()), "Failed to generate the invite link: full");
    // The services hold a pointer to the local client, so they have to go before it does; the
    // fixture's destructor would come too late.
    End();
}

TEST_F(AttributionTest, OneInvitationIsWrittenAtATime) {
    Start();
    auto& generator = Service<AppsFlyerInviteLinkGenerator>();
    const CancellationSource cancellation;
    const auto first = generator.GenerateUserInviteLink({}, cancellation.Token());
    // Refused at once, with the first request left as it was.
    EXPECT_EQ(MessageOf(generator.GenerateUserInviteLink({}, {}).Error()), "Another request is in progress");
    cancellation.Cancel();
    EXPECT_TRUE(first.IsCancelled());
    // Uses up the late answer, which belongs to no one now, before the second request begins.
    Frame(); // the answer to the cancelled one
    const auto second = generator.GenerateUserInviteLink({}, {});
    Service<IAppsFlyer>();
    // Reported to the generator directly, so the second request ends without another frame.
    generator.OnInviteLinkFailure("no network");
    EXPECT_EQ(MessageOf(second.Error()), "Failed to generate the invite link: no network");
}

TEST_F(AttributionTest, TheLinksOwnParametersWin) {
    AppsFlyerDeepLinkRecoverer recoverer;
    DeepLinkData found;
    recoverer.DeepLinkRecovered().Add([&](const DeepLinkData& data) { found = data; });
    // Level 12 from `br_level` wins over the link's 1. The campaign is named three times, and the
    // "c" inside `click_event` beats both "b" and "a"; the null entry is left out.
    recoverer.OnDeepLink({AttributionLink::Status::Found, "play?level=1&campaign=a",
                          R"({"br_level": 12, "campaign": "b", "click_event": {"campaign": "c", "x": null}})"});
    EXPECT_EQ(found.ToString(), "[DeepLinkData Action=play level=12 Type=appsflyer Campaign=c]");
}

TEST_F(AttributionTest, OnlyTheFirstRunOnADeviceIsAnInstallation) {
    struct Partner : Marketing::IMarketingTracker {
        std::string Name() const override { return "partner"; }
        void TrackInstall(bool isNew) override { news.push_back(isNew); }
        std::vector<bool> news;
    } partner;
    const auto start = [&] {
        Start();
        auto& manager = Service<Marketing::MarketingAttributionManager>();
        manager.AddTracker(&partner);
        // Added twice on purpose: four launches must still bring four entries and not eight.
        manager.AddTracker(&partner);
        manager.Trigger();
    };
    const auto store = [](const Json::JsonToken& value) {
        // Written to the persistent storage of the running launch, for the next one to read.
        Service<IJsonStorage>(Storage::PersistentTag).Save(Marketing::MarketingAttributionManager::StorageKey, value);
    };
    start();
    start();
    store(false);
    start();
    store({{"a", 1}});
    start();
    // Nothing stored gives true, and the second launch false. A stored `false` counts as not yet
    // tracked, so true again; an object where a boolean belongs counts as tracked.
    EXPECT_THAT(partner.news, ElementsAre(true, false, true, false));
}

} // namespace
