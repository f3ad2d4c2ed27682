/*
 * Checks when the manager asks the device for tracking consent and lets the waiting flow go on,
 * and which analytics events the steps around the question send. The first test binds a stub
 * device through a dependency container and sets the clock by hand. The second calls the tracking
 * functions directly and reads back the last event of each name.
 */
#include "game/adverts/consent/IdfaManager.h"
#include "tests/game/map/MenusTest.h"

#include "framework/dependency/DependencyContainer.h"

namespace Lexmoor {

TEST_F(MapTest, AdTrackingIsAskedAtItsPlaceAndTheFlowGoesOnOnce) {
    struct Device : Object, AdTracking::IAdTrackingConsent {
        AdTracking::StatusType Status() const override { return AdTracking::StatusType::NotDetermined; }
        // Each request stays pending until the test answers it, so the size of Answers tells how
        // often the device was asked.
        Task<> Request(CancellationToken) override { return Answers.emplace_back().GetTask(); }
        std::vector<TaskCompletion<>> Answers;
    } device;
    // Placements and minimum levels pair up by index: at level 30 the map, which needs 31, doesn't
    // ask, while the end of a level, which needs 30, does.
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
    // The map and the unlisted session start went on at once; the third flow waits for its answer.
    EXPECT_EQ(flows, 2);
    device.Answers.at(0).TrySetResult();
    // The request's result and the status update both arrive, yet the flow goes on once.
    manager.OnAdTrackingUpdated(AdTracking::StatusType::Denied);
    EXPECT_EQ(flows, 3);
    ask(IdfaPopupPlacement::END_LEVEL_POPUP);
    EXPECT_EQ(device.Answers.size(), 1u) << "not again so soon";
    SetDate("2027-03-02T12:00");
    // A stored time decades ahead of the clock must not block the question for good.
    manager.Parse(Json(R"({"idfa_data": {"last_time_displayed": 4000000000}})"));
    SetDate("2027-03-02T12:02");
    ask(IdfaPopupPlacement::END_LEVEL_POPUP);
    EXPECT_EQ(device.Answers.size(), 2u) << "though the clock was ahead";
}

TEST_F(MenusTest, PopupsBeforeTheQuestionForTrackingAreReported) {
    OpenMapAt(30);
    IdfaTrackingManager::TrackOpenPrePopup("saga_map", "Explanation");
    IdfaTrackingManager::TrackPrePopupDecision(true, "Explanation");
    IdfaTrackingManager::TrackOpenFakeNativePopup("saga_map");
    IdfaTrackingManager::TrackFakeUserAgreementDecision(false);

    const auto shown = [&](const char* name) { return analytics.Last(name).dump(); };
    EXPECT_EQ(shown("idfa_pre_popup.open"),
              R"({"idfa_pre_popup":{"source":"saga_map","level":30,"idfa_pre_popup.type":"Explanation"}})");
    EXPECT_EQ(shown("adtracking_consent.explanation_shown"), R"({"adtracking_status":"notapplicable"})");
    EXPECT_EQ(shown("idfa_pre_popup.decision"),
              R"({"idfa_pre_popup":{"user_decision":true,"level":30,"idfa_pre_popup.type":"Explanation"}})");
    EXPECT_EQ(shown("idfa_fake.open"), R"({"idfa_fake":{"source":"saga_map","level":30}})");
    EXPECT_EQ(shown("idfa_fake.decision"), R"({"idfa_fake":{"user_decision":false,"level":30}})");

    // This new manager has asked nothing, so a status reaching it must not be reported as an
    // answer.
    IdfaManager().OnAdTrackingUpdated(AdTracking::StatusType::NotApplicable); // as every start does
    EXPECT_EQ(shown("adtracking_consent.real_dismissed"), "null") << "nobody was asked";
}

} // namespace Lexmoor
