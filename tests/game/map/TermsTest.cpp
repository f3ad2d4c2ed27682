#include "tests/game/map/MapTest.h"

#include "game/map/consent/IdfaManager.h"
#include "game/model/dates/DateUtils.h"

#include "framework/dependency/DependencyContainer.h"

namespace Lexmoor {

TEST_F(MapTest, ANewPlayerAcceptsTheTermsOnceAndPlaysAtOnce) {
    GivePlayer(R"({"gdpr_version": 0})");
    Load();
    Play("wait UserAgreementPopup\nhidden UserAgreementPopup/close\nkey Escape\nframes 5\ntap accept_terms\nwait "
         "wheel\n"
         "gone UserAgreementPopup\nhidden SwipyMenu\nbackground 1");
    EXPECT_EQ(Player().GDPRVersion, 1);
    EXPECT_FALSE(Player().Name().empty());

    Load();
    Play("wait wheel");
    EXPECT_EQ(UI::Screens().StackSize(), 2u);
}

TEST_F(MapTest, TermsThatOnlyAnnounceAChangeCanBeClosedAndTheLevelFollows) {
    GiveGlobals(R"({"gdpr_has_next_gdpr_version": true, "gdpr_changing_at": )" +
                std::to_string(DateUtils::NowServerTimestamp() + 1000) + "}");
    for (const char* answer : {"tap panel/close", "key Escape"}) {
        Load();
        Play(std::string("wait UserAgreementPopup\nframes 5\n") + answer + "\nwait wheel\nframes 5");
        EXPECT_EQ(Player().GDPRVersion, 1);
        EXPECT_EQ(UI::Screens().StackSize(), 2u);
    }
    Load();
    Play("tap accept_terms\nwait wheel\nframes 10");
    EXPECT_EQ(Player().GDPRVersion, 2);
    EXPECT_EQ(UI::Screens().StackSize(), 2u) << "one board";
}

TEST_F(MapTest, NewTermsWaitOnTheMap) {
    GiveGlobals(R"({"gdpr_version": 2})");
    GivePlayerAtLevel(30);
    Load();
    Play("wait PlayerNode\ntap accept_terms\nwait wheel");
    EXPECT_EQ(Player().GDPRVersion, 2);
}

TEST_F(MapTest, AdTrackingIsAskedAtItsPlaceAndTheFlowGoesOnOnce) {
    struct Device : Object, AdTracking::IAdTrackingConsent {
        AdTracking::StatusType Status() const override { return AdTracking::StatusType::NotDetermined; }
        Task<> Request(CancellationToken) override { return Answers.emplace_back().GetTask(); }
        std::vector<TaskCompletion<>> Answers;
    } device;
    GiveConfig(R"({"idfa_popup_v2": {"globals": {"idfa_popup_active": true, "idfa_popup_time_before_show_again": 60,
                   "idfa_popup_placement": ["saga_map", "end_level_popup"], "idfa_popup_min_level": [31, 30]}}})");
    OpenMapAt(30);
    Dependency::DependencyContainer container;
    container.Bind<AdTracking::IAdTrackingConsent>().ToInstance(&device);
    container.Bind<IdfaPopupConfig>().ToInstance(&Service<IdfaPopupConfig>());
    IdfaManager manager;
    container.Inject(manager);

    int flows = 0;
    const auto ask = [&](IdfaPopupPlacement placement) {
        manager.TryShowIDFAPermissionPopup(placement, [&] { ++flows; });
    };
    ask(IdfaPopupPlacement::SAGA_MAP);
    ask(IdfaPopupPlacement::SESSION_START);
    ask(IdfaPopupPlacement::END_LEVEL_POPUP);
    EXPECT_EQ(flows, 2);
    device.Answers.at(0).TrySetResult();
    manager.OnAdTrackingUpdated(AdTracking::StatusType::Denied);
    EXPECT_EQ(flows, 3);
    ask(IdfaPopupPlacement::END_LEVEL_POPUP);
    EXPECT_EQ(device.Answers.size(), 1u) << "not again so soon";
}

} // namespace Lexmoor
