#include "tests/framework/login/services/LoginTest.h"

#include "framework/login/services/Register.h"
#include "framework/login/services/legal/AdTrackingService.h"
#include "framework/login/services/legal/LegalConsentService.h"
#include "framework/login/services/legal/UserAgreementDelegate.h"
#include "framework/runtime/device/EngineDeviceInfo.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/canvas/Text.h"

#include "BR/Rpc/Cindral/legal_agreement_service.pb.h"

namespace Brindle::Login {
namespace {

using namespace AdTracking;
using namespace LegalConsent;
using namespace UserAgreement;
using testing::ElementsAre;

// Bound by pointer, so the fixture owns it and it has to live as long as the services that call
// it.
struct Popups : Object,
                IUserAgreementViewsFactory,
                ILegalConsentListener,
                IAdTrackingServiceDelegate,
                IAdTrackingConsent,
                IAdTrackingListener {
    explicit Popups(Lines& log) : log(log) {}

    Lines& log;
    // With false Create returns null, and the step then ends in an InvalidOperationException.
    bool hasViews = true;
    // The view made last. The next Create overwrites it, so a test that still needs the earlier
    // view copies the Ref first.
    Ref<BaseUserAgreementViewController> view;
    UserAgreement::PopupThemeConfig theme;
    bool goesOn = true;
    /// The device's question is answered at once without it.
    std::optional<TaskCompletion<>> answer;
    // Request moves this to Authorized and nothing here moves it back, so a test that wants the
    // question again has to reset it.
    StatusType status = StatusType::NotDetermined;

    // Logs the name before it looks at hasViews, so a view that isn't made leaves its line too.
    BaseUserAgreementViewController* Create(const char* name) {
        log.push_back(name);
        return view = hasViews ? &SceneObject::Create(name).Add<BaseUserAgreementViewController>() : nullptr;
    }
    BaseUserAgreementViewController* CreateConfirmationView() override { return Create("age view"); }
    BaseUserAgreementViewController* CreateConfirmationNoAgeView() override { return Create("plain view"); }
    BaseUserAgreementViewController* CreateUpdateView() override { return Create("update view"); }
    const UserAgreement::PopupThemeConfig& PopupThemeConfig() const override { return theme; }
    // Both flags are needed for "child"; one of them alone reads as "adult".
    void OnConsentUpdated(LegalConsentOptions options) override {
        log.push_back(options.UserIsUnderage && options.DoNotTrackUser ? "child" : "adult");
    }

    Task<bool> ShowExplanation(ExplanationData, CancellationToken) override { co_return goesOn; }
    StatusType Status() const override { return status; }
    // With an answer set, the coroutine stays suspended until the test completes it, and the
    // status changes after that. A test can thus act while the question is still open.
    Task<> Request(CancellationToken) override {
        if (answer)
            co_await answer->GetTask();
        status = StatusType::Authorized;
    }
    void OnAdTrackingUpdated(StatusType told) override { log.push_back(ToEventString(told)); }
};

class LegalTest : public LoginTest {
protected:
    // Start belongs in this constructor's body: world and popups exist by then, and the virtual
    // BindMore already resolves to the one below. In the base's constructor neither would hold.
    LegalTest() { Start(); }

    void BindMore(Container& container) override {
        container.Bind<Hardware::IDeviceInfo>().ToSingle<Hardware::EngineDeviceInfo>();
        container.Bind<IUserAgreementViewsFactory>().ToInstance(&popups);
        // The listener is found through the factory's binding, so both interfaces lead to the same
        // popups object and its log.
        container.Bind<ILegalConsentListener>().ToLookup<IUserAgreementViewsFactory>();
        container.Bind<IAdTrackingServiceDelegate>().ToInstance(&popups);
        container.Bind<IAdTrackingListener>().ToLookup<IAdTrackingServiceDelegate>();
        container.Bind<IAdTrackingConsent>({}, 2).ToInstance(&popups);
        container.Bind<IUserAgreementDelegate>().ToSingle<UserAgreementDelegate>();
        container.Install<LegalConsentServiceInstaller>();
        Enable<UserAgreementServiceInstaller>(container);
        Enable<AdTrackingServiceInstaller>(container);
    }
    template <class T>
    static void Enable(Container& container) {
        // Enable is set before the installer goes to the container, so that Install finds it
        // switched on.
        const auto installer = std::make_shared<T>();
        installer->Settings.Enable = true;
        container.Install(installer);
    }

    /// After a login that brought these terms.
    template <class T = UserAgreementService>
    static Task<> Trigger(const std::string& terms = "config { display: true }") {
        GenericData data;
        // A slip in the terms' text is reported here; otherwise the test would go on with
        // incomplete data.
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(terms, data.mutable_terms_of_service()));
        // The data has to arrive before Trigger, which goes by it: with empty terms there is no
        // popup and the step ends at once. The task returned for a popup stays open until its view
        // is answered, replaced or destroyed.
        Service<T>().OnNewGenericData(data);
        return Service<T>().Trigger();
    }
    // Speaks to the view made last, so a popup must have been shown before.
    void Answer(bool accepted, int age) { popups.view->Delegate->OnResult(accepted, age); }
    // Leaves out user_id, so that expectations don't depend on the fixture's user. Without a
    // record the result is the JSON string, quotes included, which is why tests compare with
    // R"("none")". Erasing by key needs an object, hence the check.
    std::string Record() {
        auto record = storage.Load("user_aggreement").value_or("none");
        if (record.is_object())
            record.erase("user_id");
        return record.dump();
    }

    // Members are destroyed in reverse order, so popups lets go of its last view before the world
    // ends.
    World world;
    Popups popups{neighbours.log};
};

TEST_F(LegalTest, AnAcceptanceIsSentAndTheBackendsFlagsCount) {
    // Empty terms ask for no popup, but the listener is still told about the consent.
    EXPECT_TRUE(Trigger("").IsCompleted());
    EXPECT_THAT(Log(), ElementsAre("adult"));

    const Task<> step = Trigger("config { display: true display_age: true default_age: 16 }");
    EXPECT_EQ(popups.view->DefaultAge, 16);
    Answer(true, 15);
    EXPECT_EQ(backend.Request<cindral::LegalAgreement::Request>().age(), 15);
    // The consent follows this answer: its flags turn the "adult" from above into "child".
    backend.Answer("terms_of_service_data { is_anonymous: true is_under_age_of_consent: true }");
    EXPECT_TRUE(step.IsCompleted());
    EXPECT_THAT(Log(), ElementsAre("terms_of_service.popup_shown", "age view", "child"));
    EXPECT_EQ(Record(), R"({"state":"Sent","age":15})");

    // This user's acceptance is on record by now, so the terms come in the update view instead of
    // the age view.
    Trigger();
    Answer(true, 15);
    backend.Answer();
    EXPECT_THAT(Log(), ElementsAre("terms_of_service.popup_shown", "update view", "child")) << "no data, no change";
    Users().ClearStoredUser();
    EXPECT_EQ(Record(), R"("none")");
}

// An unavailable backend doesn't hold up the login. The record stays at Accepted instead of Sent,
// which marks the acceptance as still to be delivered.
TEST_F(LegalTest, AnAcceptanceThatDoesNotArriveIsSentAtTheNextLoad) {
    const Task<> step = Trigger();
    Answer(true, 30);
    backend.Fail(Failures::CreateUnavailableErrorRpcException(""));
    EXPECT_TRUE(step.IsCompleted());
    EXPECT_EQ(Record(), R"({"state":"Accepted","age":30})");

    // The load itself sends the stored acceptance again, without a popup. The answer below then
    // moves the record from Accepted to Sent.
    Service<UserAgreementService>().LoadRemote(nullptr, {});
    EXPECT_FALSE(Service<UserAgreementService>().DisplayPopup());
    backend.Answer();
    EXPECT_EQ(Record(), R"({"state":"Sent","age":30})");
}

// The failed save is logged and the step ends as usual. As nothing was stored, the acceptance
// holds for this run alone.
TEST_F(LegalTest, AFullDiskKeepsNobodyOut) {
    storage.isFull = true;
    const Tests::ExpectedLog log("No space left");
    const Task<> step = Trigger();
    Answer(true, 30);
    backend.Answer();
    EXPECT_TRUE(step.IsCompleted());
    EXPECT_EQ(Record(), R"("none")") << "the player is asked again at a later start";
}

// The limit lies between the two ages: 17 gives "child" and switches Facebook off, 18 gives
// "adult" and leaves it on. No backend answer is needed for either.
TEST_F(LegalTest, OfflineTheAgeDecidesOnTheDevice) {
    neighbours.session = Connectivity::SessionMode::Offline;
    for (const auto& [age, consent] : {std::pair{17, "child"}, {18, "adult"}}) {
        // Written anew in each pass, so that the age given in the first one isn't remembered in
        // the second. The record names no user, and the popup is shown all the same.
        storage.Save("user_aggreement", {{"state", "accepted"}});
        Service<UserAgreementService>().LoadLocal(nullptr, {});
        const Task<> step = Service<UserAgreementService>().Trigger();
        Answer(true, age);
        EXPECT_TRUE(step.IsCompleted());
        EXPECT_THAT(Log(), ElementsAre("terms_of_service.popup_shown", "plain view", consent));
        EXPECT_EQ(Users().User()->IsFacebookEnabled, age == 18);
    }
}

TEST_F(LegalTest, AnOfflineRestartAsksNobodyWhoHasAccepted) {
    Trigger();
    Answer(true, 30);
    backend.Answer();
    // Drops the lines of the first popup, so that the check below would notice a second one.
    Log();
    neighbours.session = Connectivity::SessionMode::Offline;
    Service<UserAgreementService>().LoadLocal(nullptr, {});
    EXPECT_TRUE(Service<UserAgreementService>().Trigger().IsCompleted());
    EXPECT_THAT(Log(), ElementsAre("adult"));
}

// The first user's acceptance is still unsent when the account changes. It must not go out for the
// second user, who has to be asked as well.
TEST_F(LegalTest, AnAcceptanceIsSentInNobodyElsesName) {
    Trigger();
    Answer(true, 30);
    backend.Fail(Failures::CreateUnavailableErrorRpcException(""));
    Log();
    Users().SetUserId(Users().UserId() + 1); // another account
    Trigger();
    Service<UserAgreementService>().LoadRemote(nullptr, {});
    EXPECT_EQ(backend.Waiting(), "");
    EXPECT_TRUE(Service<UserAgreementService>().DisplayPopup());
    // The plain view and not the update view, because the acceptance on record belongs to someone
    // else.
    EXPECT_THAT(Log(), ElementsAre("terms_of_service.popup_shown", "plain view"));
}

// Terms without a popup mean that the backend has the acceptance already. The remote load has to
// keep that for the local load after it: when isKnown is true the next start doesn't ask, when it
// is false it does.
TEST_F(LegalTest, WhoHasAcceptedOnAnotherDeviceIsNotAskedOffline) {
    for (const bool isKnown : {false, true}) {
        Trigger(isKnown ? "" : "config { display: true }");
        Service<UserAgreementService>().LoadRemote(nullptr, {});
        Service<UserAgreementService>().LoadLocal(nullptr, {}); // the next start
        EXPECT_EQ(Service<UserAgreementService>().DisplayPopup(), !isKnown);
    }
}

TEST_F(LegalTest, TheStepEndsHoweverItsViewDoes) {
    popups.hasViews = false;
    // Without a view the error travels in the task and comes out at Result.
    EXPECT_THROW(Trigger().Result(), InvalidOperationException);
    popups.hasViews = true;

    const Task<> replaced = Trigger();
    const Ref<BaseUserAgreementViewController> first = popups.view;
    // A second Trigger takes the place of the first: the earlier task completes and its view is
    // destroyed, so nobody is left waiting for an answer that can't come.
    const Task<> destroyed = Trigger();
    EXPECT_TRUE(replaced.IsCompleted());
    EXPECT_TRUE(first->IsDying());
    // Goes straight to the delegate while the second popup is open, and fails instead of replacing
    // it.
    EXPECT_THROW(Service<IUserAgreementDelegate>().ShowPopup({}, {}).Result(), InvalidOperationException);

    popups.view->Object().Destroy();
    // Destroy just marks the object; the end of the frame carries it out, and with it the waiting
    // step ends.
    world.EndFrame();
    EXPECT_TRUE(destroyed.IsCompleted());
    EXPECT_EQ(Record(), R"("none")");

    // Declining is an answer and leaves a record, unlike the destroyed view above, which left
    // none.
    const Task<> declined = Trigger();
    Answer(false, 20);
    EXPECT_TRUE(declined.IsCompleted());
    EXPECT_EQ(Record(), R"({"state":"NotDetermined"})");
}

TEST_F(LegalTest, TermsWithASlipInTheirPlaceholdersAreShownAsTheyAre) {
    // Templates name their types in text, so these have to be registered before the template is
    // made.
    RegisterUi(Registry::Current());
    RegisterLogin(Registry::Current());
    Template terms("terms", R"(object terms {
        UserAgreementConfirmationViewController { description: label, confirmButton: accept.Button }
        object accept { Button }
        object label { Text { text: "Our {0}terms{10}" } }
    })");
    EXPECT_EQ(terms.Instantiate().GetInChildren<Text>()->GetText(), "Our {0}terms{10}");
}

TEST_F(LegalTest, TheDeviceAsksAboutAdvertsOnlyWhenThePlayerGoesOn) {
    // Collects in one list what the listener was told and then the status reported to the backend.
    // The report may be missing, so it is looked for first. It is made to fail, and the step has
    // to end regardless.
    const auto ask = [this](const std::string& terms) {
        const Task<> step = Trigger<AdTrackingService>(terms);
        if (!backend.Waiting().empty()) {
            neighbours.log.push_back(
                backend.Request<cindral::TermsOfService::AdTracking::Request>().ad_tracking_status());
            backend.Fail(Failures::CreateUnavailableErrorRpcException(""));
        }
        EXPECT_TRUE(step.IsCompleted());
        return Log();
    };
    const std::string shown = R"(adtracking_consent.real_shown {"adtracking_status":"notdetermined"})";
    const std::string dismissed =
        R"(adtracking_consent.real_dismissed {"adtracking_status":"authorized","result":true})";
    EXPECT_THAT(ask(""), ElementsAre(shown, dismissed, "authorized", "authorized"));
    // The status is settled now, so the device doesn't ask a second time.
    EXPECT_THAT(ask(""), ElementsAre("authorized"));

    popups.status = StatusType::NotDetermined;
    popups.goesOn = false;
    // The player stops at the explanation, so Request is never reached and the status is told and
    // reported as undetermined.
    EXPECT_THAT(ask("data { ad_tracking_consent { explanation: 'why' } }"),
                ElementsAre(testing::HasSubstr("explanation_shown"), testing::HasSubstr(R"("result":false)"),
                            "notdetermined", "notdetermined"));
    popups.goesOn = true;
    // These terms are empty, yet the explanation from the call before is shown again. This time
    // the player goes on and the device's question follows.
    EXPECT_THAT(ask(""), ElementsAre(testing::HasSubstr("explanation_shown"), testing::HasSubstr(R"("result":true)"),
                                     shown, dismissed, "authorized", "authorized"));
}

TEST_F(LegalTest, ARestartEndsTheQuestionForAdTracking) {
    // An empty completion keeps the device's question open until the test answers it below.
    popups.answer.emplace();
    const Task<> step = Trigger<AdTrackingService>("");
    EXPECT_THAT(Log(), ElementsAre(testing::HasSubstr("real_shown")));
    appEvents.TriggerGameWillRestart();
    // The answer comes after the restart, so it lets the step end but is neither logged as
    // dismissed nor reported.
    popups.answer->TrySetResult();
    EXPECT_TRUE(step.IsCompleted());
    EXPECT_EQ(backend.Waiting(), "") << "the next start reports it";
    EXPECT_THAT(Log(), testing::IsEmpty());
}

// The pages are made from the two configured sites: the legal one gets /ccpa and the main one
// /support. The default factory is switched off because it would ask for templates.
TEST(AgreementPopupsTest, KnowThePublishersPages) {
    RegisterLogin(Registry::Current());
    const Tests::TestServices services([](auto& container) {
        container.Install(std::dynamic_pointer_cast<Dependency::Installer>(
            ParseDataAsset("popups", R"(UserAgreementPopupInstaller { useDefaultUserAgreementViewsFactory: false,
                                        legalSite: "https://legal.example", mainSite: "https://example.org" })")));
    });
    EXPECT_EQ(Service<UserAgreementUrls>().DoNotSellMyInfo(), "https://legal.example/ccpa");
    EXPECT_EQ(Service<UserAgreementUrls>().Support(), "https://example.org/support");
}

TEST(AgreementPopupsTest, NeedTemplatesUnlessTheGameMakesTheirViews) {
    RegisterLogin(Registry::Current());
    // The services live as long as one call, so the second case starts without the bindings of the
    // first.
    const auto hasFactory = [](const std::string& settings) {
        const auto installer = std::dynamic_pointer_cast<Dependency::Installer>(
            ParseDataAsset("popups", "UserAgreementPopupInstaller { " + settings + " }"));
        const Tests::TestServices services([&](auto& container) { container.Install(installer); });
        return FindService<IUserAgreementViewsFactory>() != nullptr;
    };
    EXPECT_FALSE(hasFactory("useDefaultUserAgreementViewsFactory: false"));
    const Tests::ExpectedLog log("templates must be set");
    // With the default settings the missing templates are logged as an error, but the factory is
    // bound nevertheless.
    EXPECT_TRUE(hasFactory(""));
}

} // namespace
} // namespace Brindle::Login
