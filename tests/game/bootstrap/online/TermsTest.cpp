/*
 * Takes the player through the screens for terms, age and ad tracking, and checks that each answer
 * reaches the game's services, the server or the callback. Two kinds of agreement screen are
 * covered: the views made by the default factory, and the game's own popup, opened alone or put
 * into that factory. Extra bindings are added before the game is opened, while themes and
 * templates are changed on the running services just before a popup is shown. Popups started
 * through the delegate return a task, whose result is read once the popup has closed.
 */
#include "game/ui/popups/UserAgreementWords.h"
#include "tests/game/OnlineTest.h"

#include "framework/backend/services/BackendServicesInstaller.h"
#include "framework/login/services/legal/AdTrackingService.h"
#include "framework/login/services/legal/ConsentSources.h"
#include "framework/login/services/legal/UserAgreementDelegate.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"

#include <gmock/gmock.h>

using namespace Lexmoor;
using namespace Brindle::Login::UserAgreement;

namespace {

class TermsTest : public Tests::OnlineTest {
protected:
    void AskForAgreement() {
        BindToo([](Dependency::IBindingContainer& container) {
            // Only the agreement part of the parsed asset is used, so its numbers can be looked
            // for later in the running service.
            const auto services = std::dynamic_pointer_cast<Backend::BackendServicesInstaller>(
                ParseDataAsset("services", "BackendServicesInstaller { userAgreementService: { enable: true, "
                                           "offlinePopupConfig: { defaultAge: 30 }, offlineAnonymousAgeLimit: 13 } }"));
            const auto installer = std::make_shared<UserAgreementServiceInstaller>();
            installer->Settings = services->Settings.UserAgreementService;
            container.Install(installer);
            UserAgreementUrls pages;
            // The links in the text are built on this address, as the check for the adpartners
            // page shows.
            pages.LegalSite = "https://legal.lexmoor.invalid";
            container.Bind<UserAgreementUrls>().ToInstance(pages);
        });
    }

    // Gives the first match for the path, so the part must already be on the screen when it is
    // asked for.
    template <class T>
    static T& Part(const std::string& path) {
        return *FindByPath(path).at(0)->Get<T>();
    }
};

TEST_F(TermsTest, TheAgeIsAskedOnceAndDecidesThePlayersStanding) {
    AskForAgreement();
    Open();
    // The slider starts at 18 here. The 30 in the settings belongs to the offline popup.
    PlayUntilShowing(">18</color>");
    EXPECT_TRUE(Showing("<u><link=\"https://legal.lexmoor.invalid/adpartners\">"));
    Play("hidden agreement/close");

    // Age 0 stands for no answer, so the terms cannot be accepted with it.
    Part<Slider>("agreement/slider").SetValue(0);
    EXPECT_FALSE(Part<Button>("agreement/accept").Interactable());
    // Dragged far beyond its end, the slider stays at the highest step, which reads 100+.
    Play("drag agreement/handle 2000 0");
    EXPECT_TRUE(Showing(">100+<"));
    // This slider takes the age itself as its value. 15 can be accepted, and marks the player as
    // under the age of consent.
    Part<Slider>("agreement/slider").SetValue(15);
    Play("tap agreement/accept");
    PlayUntil([] { return Service<Login::IUserService>().User()->IsUnderAgeOfConsent; });

    // Nothing is answered in this start: the agreement given before is enough, and the player's
    // standing has been kept.
    Launch();
    EXPECT_TRUE(Service<Login::IUserService>().User()->IsAnonymous);
    EXPECT_EQ(Service<UserAgreementService>().OfflinePopupConfig.DefaultAge, 30);
    EXPECT_EQ(Service<UserAgreementService>().OfflineAnonymousAgeLimit, 13);

    // Now the server asks for the terms again and lets them be skipped, so the close button that
    // was hidden at first must be there and work.
    server.SetFaults(R"([{"method": "Login", "answer": {"genericData": {"termsOfService": {"config":
        {"display": true, "skippable": true}}}}}])");
    Open();
    Play("tap agreement/close\ngone agreement");
}

TEST_F(TermsTest, ViewsWithoutAnAgeAreChosenByWhatWasAcceptedBefore) {
    Launch();
    const auto ground = Resources::Load<Sprite>("keystone/ui/card");
    // The cast to a reference throws if another factory is bound, so the theme cannot be set on
    // the wrong one unnoticed.
    dynamic_cast<DefaultUserAgreementViewsFactory&>(Service<IUserAgreementViewsFactory>()).Theme.PopupBackground =
        ground;
    // The same popup has two titles: one for a player who has accepted nothing yet, and one for an
    // update of terms accepted earlier.
    for (const auto& [wasAccepted, title] :
         {std::pair{false, "legal_terms.title"}, {true, "legal_terms.update_title"}}) {
        const auto popup = Service<IUserAgreementDelegate>().ShowPopup({.UserAgreementAccepted = wasAccepted}, {});
        PlayUntilShowing(title);
        Play("hidden agreement/age");
        // Compares the sprite itself, so the theme given above has to be the one in use.
        EXPECT_EQ(Part<Image>("agreement/ground/ground").GetSprite(), ground);
        Play("tap agreement/accept\ngone agreement");
        EXPECT_TRUE(popup.Result().Accepted);
    }
}

TEST_F(TermsTest, TheGamesOwnPopupReportsOneAcceptanceAndClosesOnlyWhenSkippable) {
    Launch(Network::Offline);
    Play("frames 60");
    std::vector<int> ages;
    // isSkippable is captured as a copy, which stays valid even if the screen is set up after this
    // call has returned. The ages live in the test and may be captured by reference.
    const auto open = [&](bool isSkippable) {
        UI::OpenScreen<UserAgreementViewControllerWords>("UserAgreementPopup", [&, isSkippable](auto& popup) {
            popup.SetSkippable(isSkippable);
            popup.AcceptUserAgreementCallback = [&](int age, Callback<bool>) { ages.push_back(age); };
        });
        Play("wait accept_terms\nframes 5");
    };

    // Leaving by Escape is no acceptance, so this round must add nothing to the ages.
    open(true);
    Play("wait accept_terms\nkey Escape\ngone accept_terms");

    open(false);
    // Escape has no effect now: the button used next is still there.
    Play("key Escape\nframes 10");
    // Both clicks are raised directly, with no frame between them, as in a quick double tap. Only
    // the first may report, and it gives 0, since this popup asks for no age.
    Part<Button>("accept_terms").clicked();
    Part<Button>("accept_terms").clicked();
    EXPECT_THAT(ages, testing::ElementsAre(0));
}

TEST_F(TermsTest, TheGamesOwnPopupHasRoomForAnAgeAndThenNeedsOne) {
    Launch(Network::Offline);
    Play("frames 60");
    const auto terms =
        std::make_shared<Template>("terms", "use UserAgreementPopup \"login/UserAgreementPopup\" {\nasks_age: true\n}");
    std::string& site = Service<UserAgreementUrls>().LegalSite;
    // The list copies the address before the loop overwrites it. The first round therefore runs
    // without an address, and the second puts the old one back.
    for (const std::string& pages : {std::string(), site}) {
        site = pages;
        int age = 0;
        UI::Screens().PushAndShow(terms, true, UI::WithComponent<UserAgreementViewControllerWords>([&](auto& popup) {
                                      popup.AcceptUserAgreementCallback = [&](int answer, Callback<bool>) {
                                          age = answer;
                                      };
                                  }));
        Play("wait UserAgreementPopup/age\nframes 5");
        // No age has been chosen yet, so the button has to wait for one.
        EXPECT_FALSE(Part<Button>("accept_terms").Interactable());
        const auto area = [](const std::string& name) {
            return FindByPath("UserAgreementPopup/" + name).at(0)->GetTransform().WorldBounds();
        };
        // Without an address there is no part for the pages to compare with, so the button simply
        // takes its place and is checked twice.
        for (const char* other : {"main_text", "accept_terms", pages.empty() ? "accept_terms" : "pages"})
            EXPECT_FALSE(area("age").Overlaps(area(other))) << other << " " << pages;
        // This slider is set by a fraction of its way and not by the age as in the first test:
        // 0.375 has to be reported as 37.
        Part<Slider>("UserAgreementPopup/slider").SetValue(0.375f);
        Play("tap accept_terms\ngone accept_terms");
        EXPECT_EQ(age, 37);
    }
}

TEST_F(TermsTest, TheGamesOwnPopupCanServeTheAgreementStep) {
    GiveGlobals(R"({"idfa_gdpr_extra_info_active": true, "idfa_gdpr_extra_info_key": "ad_tracking.explanation.body",
                    "idfa_gdpr_main_info_key": "gdpr_main_text_incoming"})");
    Launch(Network::Offline);
    Play("frames 60");
    // Only the view for updated terms is replaced. The popups below therefore say that the
    // agreement was accepted before, which is what selects this view.
    dynamic_cast<DefaultUserAgreementViewsFactory&>(Service<IUserAgreementViewsFactory>()).UpdateViewTemplate =
        BaseUserAgreementViewControllerWords::LoadTemplate();
    // The first round leaves by Escape, which is possible because the popup is skippable and
    // counts as not accepted. The second one accepts.
    for (const bool accepts : {false, true}) {
        const auto popup =
            Service<IUserAgreementDelegate>().ShowPopup({.Skippable = true, .UserAgreementAccepted = true}, {});
        Play("frames 10");
        World::Current().FindComponent<UserAgreementViewControllerWords>()->ShowAdIdentifierExplanation();
        EXPECT_TRUE(Showing("ad_tracking.explanation.body") && Showing("gdpr_main_text_incoming"));
        Play(accepts ? "tap accept_terms\ngone accept_terms" : "wait accept_terms\nkey Escape\ngone accept_terms");
        EXPECT_EQ(popup.Result().Accepted, accepts);
    }
    // The login is cancelled at two stages of the popup, the later one with the popup on the
    // screen for some frames. Either way it has to close, and its task ends as cancelled and not
    // with an answer.
    for (const char* meanwhile : {"", "wait accept_terms\nframes 10"}) {
        const CancellationSource login;
        const auto popup = Service<IUserAgreementDelegate>().ShowPopup({.UserAgreementAccepted = true}, login.Token());
        Play(meanwhile);
        login.Cancel();
        Play("frames 10\ngone accept_terms");
        EXPECT_TRUE(popup.IsCancelled());
    }
}

TEST_F(TermsTest, AdTrackingIsExplainedThenAskedThenReported) {
    BindToo([](Dependency::IBindingContainer& container) {
        // One object is bound, and both interfaces look it up. The consent that is asked and the
        // listener that hears of user changes thus share one state.
        container.Bind<AdTracking::EngineAdTrackingConsent>().ToSingle();
        container.Bind<AdTracking::IAdTrackingConsent>().ToLookup<AdTracking::EngineAdTrackingConsent>();
        container.Bind<Login::IUserServiceListener>().ToLookup<AdTracking::EngineAdTrackingConsent>();
    });
    Open();
    // The explanation comes first, and only its positive button leads on to the prompt itself.
    PlayUntilShowing("ad_tracking.explanation.negative");
    Tap("ad_tracking.explanation.positive");
    PlayUntilShowing("Ad Tracking Consent");
    Tap("Deny");
    PlayUntil([this] { return server.Value("SELECT status FROM ad_tracking") == "denied"; });
    Launch();

    auto& consent = Service<AdTracking::IAdTrackingConsent>();
    // Asks anew and taps one button of the alert by its number. The status is read after the task
    // is over, so it belongs to this answer.
    const auto answer = [&](const std::string& button) {
        const Task<> asked = consent.Request({});
        Play("wait alert\nframes 20\ntap alert/buttons/" + button + "\ngone alert");
        EXPECT_TRUE(asked.IsOver());
        return consent.Status();
    };
    // Button 3 leaves the question open, so the next request may ask again.
    EXPECT_EQ(answer("3"), AdTracking::StatusType::NotDetermined);
    EXPECT_EQ(answer("2"), AdTracking::StatusType::Authorized);
    // Forgetting the user must also forget the answer, which was given for that player.
    Service<Login::IUserService>().ClearStoredUser();
    EXPECT_EQ(consent.Status(), AdTracking::StatusType::NotDetermined) << "the next player is asked anew";
}

TEST_F(TermsTest, APhoneAsksOnceAndThenOffersItsSettings) {
    // Plays the phone's own tracking service. It denies when asked and notes whether its settings
    // were opened, which is all the test needs to tell asking from sending the player to the
    // settings.
    struct Phone : Object, AdTracking::INativeAdTracking {
        AdTracking::StatusType Status() const override { return Answer; }
        Task<> Request(CancellationToken) override { co_return void(Answer = AdTracking::StatusType::Denied); }
        void OpenSettings() override { HasOpenedSettings = true; }

        AdTracking::StatusType Answer = AdTracking::StatusType::NotDetermined;
        bool HasOpenedSettings = false;
    } phone;
    BindToo([&](Dependency::IBindingContainer& container) {
        container.Bind<AdTracking::INativeAdTracking>().ToInstance(&phone);
        container.Bind<AdTracking::IAdTrackingConsent>().ToSingle<AdTracking::AppleAdTrackingConsent>();
    });
    Open();
    PlayUntilShowing("ad_tracking.explanation.negative");
    Tap("ad_tracking.explanation.positive");
    PlayUntil([this] { return server.Value("SELECT status FROM ad_tracking") == "denied"; });

    // The phone has already answered, so a further request shows the game's own popup, which leads
    // to the settings.
    auto& consent = Service<AdTracking::IAdTrackingConsent>();
    const Task<> asked = consent.Request({});
    // The first request is still waiting for its popup. A second one meanwhile is refused at once
    // with an exception and must not disturb the first.
    EXPECT_THROW(consent.Request({}), InvalidOperationException);
    PlayUntilShowing("ad_tracking.title");
    Play("frames 20");
    Tap("ad_tracking.positive");
    PlayUntil([&] { return asked.IsOver(); });
    EXPECT_TRUE(phone.HasOpenedSettings);
    Launch();
}

} // namespace
