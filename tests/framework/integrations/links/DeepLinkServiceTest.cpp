/*
 * Sends links and notifications through the app's events and checks what the bound handlers
 * receive, then asks for links to be written. Links that arrive before the game is loaded are held
 * back and handed out in order once it is, to both handlers. A partner service stands on both
 * sides: links to its host are left to it, what it recovers is passed on, and it is asked to write
 * links before the service's own forms are used. The user's profile supplies the referrer of
 * written links.
 */
#include "tests/framework/integrations/IntegrationTest.h"
#include "tests/framework/login/FakeUserService.h"

#include "framework/integrations/IUserProfile.h"
#include "framework/integrations/links/DeepLinkForms.h"
#include "framework/integrations/links/DeepLinkService.h"

namespace {

using namespace Brindle;
using namespace Brindle::Deeplink;
using AppEvents::AppSource;
using testing::ElementsAre;
using testing::IsEmpty;

class DeepLinkServiceTest : public Tests::IntegrationTest {
protected:
    struct Handler : Object, IDeepLinkHandler {
        void HandleDeepLink(const DeepLinkData& data) override {
            actions.push_back(data.Type + " " + data.Action);
            // The action is recorded before the throw, so the list shows that a handler was
            // reached even when it fails.
            if (data.Action == "broken")
                throw InvalidOperationException("A broken handler");
        }
        std::vector<std::string> actions;
    };

    /// An attribution service with a host of its own.
    struct Partner : Object, IDeepLinkInternalRecoverer, IDeepLinkInternalGenerator {
        const std::vector<std::string>& Hosts() const override { return hosts; }
        Event<const DeepLinkData&>& DeepLinkRecovered() override { return recovered; }
        int Priority() const override { return 0; }
        std::string Name() const override { return "partner"; }
        Task<std::string> GenerateDeepLink(const DeepLinkData& data, const CancellationToken&) override {
            asked = data;
            return answer;
        }
        // Links whose host is in this list belong to the partner and don't reach the handlers as
        // raw links.
        std::vector<std::string> hosts = {"af"};
        Event<const DeepLinkData&> recovered;
        // Keeps the data the partner was last asked with, so a test can see what had been filled
        // in by then.
        DeepLinkData asked;
        // Until a test puts another answer here, the partner writes no link and the service goes
        // on to its own forms.
        Task<std::string> answer = Task<std::string>::FromResult("");
    };

    struct Profile : Object, UserProfile::IUserProfileProvider, UserProfile::IUserProfile {
        IUserProfile* OwnUserProfile() override { return this; }
        void UpdateOwnUserProfile(const IUserProfile&) override {}
        // Created and updated share one event, as these tests raise neither.
        Event<>& OwnUserProfileCreated() override { return changed; }
        Event<>& OwnUserProfileUpdated() override { return changed; }

        std::uint64_t UserId() const override { return 1; }
        std::string Name() const override { return "Ann"; }
        void SetName(std::string) override {}
        std::string PortraitId() const override { return "fox"; }
        void SetPortraitId(std::string) override {}
        std::int64_t Trophies() const override { return 0; }
        void SetTrophies(std::int64_t) override {}
        UserProfile::ProfilePtr ToGrpc() const override { return nullptr; }

        Event<> changed;
    };

    // Install runs in the constructor's body, where the members already exist and virtual calls
    // reach this class's BindMore. The instances bound there are those members.
    DeepLinkServiceTest() { Install({std::make_shared<DeepLinkInstaller>()}); }

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<Login::IUserService>().ToInstance(&user);
        container.Bind<UserProfile::IUserProfileProvider>().ToInstance(&profile);
        // The same interface is bound twice on purpose: the service must serve both handlers, not
        // just one.
        container.Bind<IDeepLinkHandler>().ToInstance(&first);
        container.Bind<IDeepLinkHandler>().ToInstance(&second);
        container.Bind<Partner>().ToInstance(&partner);
        container.Bind<IDeepLinkInternalRecoverer>().ToLookup<Partner>();
        container.Bind<IDeepLinkInternalGenerator>().ToLookup<Partner>();
    }

    void Open(const std::string& url) { app->TriggerAppSource(AppSource(url, true)); }
    static Task<std::string> Generate(DeepLinkData data) {
        return Service<IDeepLinkGenerator>().GenerateDeepLink(data, {});
    }

    Login::FakeUserService user;
    Profile profile;
    Handler first, second;
    Partner partner;
};

TEST_F(DeepLinkServiceTest, LinksWaitForTheGameAndReachEveryHandler) {
    Open("lexmoor://invite?sender-id=12");
    // A notification carries its link in its data, without a scheme. It is read in the query form
    // and gets the type "param", while an opened URL gets "raw".
    app->TriggerAppSource(
        AppSource(AppEvents::AppSourceOrigin::LocalNotification, {{"br_deeplink", "reward?spot-id=1"}}, true));
    EXPECT_THAT(first.actions, IsEmpty());
    app->TriggerGameWasLoaded();
    EXPECT_THAT(first.actions, ElementsAre("raw invite", "param reward"));
    EXPECT_EQ(second.actions, first.actions);

    // A restart closes the gate again: "later" has to wait for the next load, while "now", opened
    // after it, passes at once.
    app->TriggerGameWillRestart();
    Open("lexmoor://later");
    EXPECT_EQ(first.actions.size(), 2);
    app->TriggerGameWasLoaded();
    Open("lexmoor://now");
    EXPECT_THAT(std::vector(first.actions.begin() + 2, first.actions.end()), ElementsAre("raw later", "raw now"));
}

TEST_F(DeepLinkServiceTest, OneBrokenHandlerCostsNobodyALink) {
    // Both handlers throw on "broken". The second must still get that link after the first has
    // failed, and both must get the next one.
    const Tests::ExpectedLog error("A broken handler");
    Open("lexmoor://broken");
    Open("lexmoor://next");
    app->TriggerGameWasLoaded();
    EXPECT_THAT(second.actions, ElementsAre("raw broken", "raw next"));
}

TEST_F(DeepLinkServiceTest, SomeLinksAreNotReadHere) {
    // The game is loaded first, so an empty list below means the links were refused and aren't
    // merely waiting.
    app->TriggerGameWasLoaded();
    Open("lexmoor://af?deep_link_value=invite"); // the partner's
    Open("https://example.org/");
    // The byte FF can't occur in UTF-8, so the decoded parameter would be no valid text.
    Open("lexmoor://bytes?a=%FF");
    // The parameter alone fills MaxLinkLength, so the whole link is longer than allowed.
    Open("lexmoor://long?a=" + std::string(DeepLinkService::MaxLinkLength, 'a'));
    app->TriggerAppSource(AppSource(AppEvents::AppSourceOrigin::Shortcut, true));
    EXPECT_THAT(first.actions, IsEmpty());
    partner.recovered.Raise({.Type = "partner", .Action = "invite"});
    EXPECT_THAT(first.actions, ElementsAre("partner invite"));
}

TEST_F(DeepLinkServiceTest, TheFirstGeneratorThatCanWritesTheLink) {
    const DeepLinkData invite{.Action = "invite"};
    EXPECT_EQ(Generate(invite).Result(), "lexmoor://invite?referrer_id=1&referrer_name=Ann&referrer_image=fox");
    // The partner already sees the user's id, name and portrait, so the referrer is filled in
    // before any generator is asked.
    EXPECT_EQ(partner.asked.Referrer, (DeepLinkReferrerData{"1", "Ann", "fox"}));

    partner.answer = Task<std::string>::FromResult("theirs");
    EXPECT_EQ(Generate(invite).Result(), "theirs");
    // A given type chooses the form: the partner would still answer "theirs" but is passed over. A
    // referrer that is already set is kept.
    EXPECT_EQ(Generate({.Type = "raw", .Action = "a", .Referrer = DeepLinkReferrerData{"2", "Bo", "cat"}}).Result(),
              "lexmoor://a?referrer_id=2&referrer_name=Bo&referrer_image=cat");
    // A type that no generator knows ends in a failed task, not in an empty link.
    EXPECT_EQ(MessageOf(Generate({.Type = "unknown"}).Error()), "could not generate deep link");

    partner.answer = Task<std::string>::FromCancelled();
    EXPECT_EQ(Generate(invite).Result(), "") << "nobody else is asked";
}

} // namespace
