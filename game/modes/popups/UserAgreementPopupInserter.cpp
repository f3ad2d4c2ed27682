/*
 * Decides whether the game's own terms are due and, if so, shows the popup that asks for them. The
 * checker weighs the player's stored version and level against the configuration, and raises its
 * event once the game has loaded. The inserter asks it a single time, in its constructor, and
 * settles there both the terms to show and whether it was skipped. Its turn then either calls
 * onAccept at once or pushes the popup, where accepting stores the version, saves the game and
 * hands onAccept to the IDFA prompt.
 */
#include "game/modes/popups/UserAgreementPopupInserter.h"

#include "game/contracts/adverts/IIdfaManager.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/UserAgreementWords.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/login/IUserAgreementService.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/Screens.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

// --- When the terms are due ------------------------------------------------------------------------------------------

void UserAgreementDisplayChecker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_config);
    injector.Initializer<&UserAgreementDisplayChecker::OnInjected>(this);
}

void UserAgreementDisplayChecker::OnInjected() {
    auto& appEvents = Service<AppEvents::IAppEvents>();
    appEvents.GameWasLoaded().Add(0, [this] {
        // The flag is set before the event is raised, since the status worked out for the event
        // depends on it.
        _gameLoaded = true;
        SessionStartCheckReady.Raise(GetGdprStatusForCurrentSession());
    });
    appEvents.GameWillRestart().Add(0, [this] { _gameLoaded = false; });
}

GdprDisplayStatus UserAgreementDisplayChecker::GetGdprStatusForCurrentSessionAndLevel(int level) const {
    // This comes before the loading check, so with that service present the answer is
    // DisplayNotRequired even while the game still loads.
    if (FindService<Login::IUserAgreementService>()) // the start-up has asked for the platform's terms
        return GdprDisplayStatus::DisplayNotRequired;
    if (!_gameLoaded)
        return GdprDisplayStatus::Unknown;
    // One of the three conditions is enough. With gdpr_version at 9, a stored 8 makes the terms
    // due; a stored 9 does so only if a next version is announced or the level equals
    // gdpr_display_level.
    const bool isDue = _player->GDPRVersion < _config->GetGlobal<int>("gdpr_version") ||
                       _config->GetGlobal<bool>("gdpr_has_next_gdpr_version") ||
                       level == _config->GetGlobal<int>("gdpr_display_level");
    return isDue ? GdprDisplayStatus::DisplayRequired : GdprDisplayStatus::DisplayNotRequired;
}

GdprDisplayStatus UserAgreementDisplayChecker::GetGdprStatusForCurrentSession() const {
    return GetGdprStatusForCurrentSessionAndLevel(_player->LanguagesProgressionData.MaxLevel() - 1);
}

// --- The terms' popup ------------------------------------------------------------------------------------------------

UserAgreementPopupInserter::UserAgreementPopupInserter(Callback<> onAccept, int level, bool callOnAcceptIfNotShown)
    : _onAccept(std::move(onAccept)) {
    // Unknown counts as skipped too. The status isn't asked for again, so an inserter built before
    // the game has loaded will not show the terms later.
    _skipped = Service<UserAgreementDisplayChecker>().GetGdprStatusForCurrentSessionAndLevel(level) !=
               GdprDisplayStatus::DisplayRequired;
    _done = _skipped && !callOnAcceptIfNotShown;
    if (!_skipped)
        _terms = SetupGdprValues();
}

// Say gdpr_version is 9 and a next one is announced. Once gdpr_changing_at has passed, version 10
// must be accepted. Before that, a player with a stored version gets a notice about 10 that can be
// closed, while one with version 0 falls through and must accept 9.
UserAgreementPopupInserter::Terms UserAgreementPopupInserter::SetupGdprValues() {
    const ConfigModel& config = Service<ConfigModel>();
    const int version = config.GetGlobal<int>("gdpr_version");
    if (config.GetGlobal<bool>("gdpr_has_next_gdpr_version")) {
        if (config.GetGlobal<std::int64_t>("gdpr_changing_at") < DateUtils::NowServerTimestamp())
            return {"gdpr_main_text_after_change", true, version + 1};
        if (Service<PlayerModel>().GDPRVersion != 0)
            return {"gdpr_main_text_incoming", false, version + 1};
    }
    return {"gdpr_v9_main_text", true, version};
}

void UserAgreementPopupInserter::DisplayImpl() {
    _done = true;
    if (_skipped)
        return _onAccept();
    // The popup may outlive its inserter, and so takes what it needs.
    const auto onCreated = [self = Ref(this), terms = _terms, onAccept = _onAccept,
                            onDismissed = OnDismissed](UI::UIScreen& screen) {
        Service<TrackingManager>().TrackFunnelStep(FunnelStep::GDPR);
        auto& popup = *Ref(screen.Get<BaseUserAgreementViewControllerWords>());
        popup.SetSkippable(!terms.HasToAccept);
        Ref(screen.Get<UserAgreementTextModifier>())->SetTid(terms.TidToShow);
        Ref(screen.Get<UserAgreementCloseButtonHandler>())->SetNeedToBeDisplayed(terms.HasToAccept);

        // Kept under a name so that the accept callback can take the same handler off again.
        const Callback<UI::UIScreen&> dismiss = [onDismissed](UI::UIScreen&) { onDismissed(); };
        screen.Hide.Add(dismiss);
        popup.AcceptUserAgreementCallback = [=, &screen](int, Callback<bool> onStored) {
            // Removed first, or the hiding that follows an acceptance would also be reported
            // through OnDismissed.
            screen.Hide.Remove(dismiss);
            // The version has to be in the model before the save starts, or the save would miss
            // it.
            Service<PlayerModel>().GDPRVersion = terms.AcceptVersion;
            Service<IGameSaver>().SaveLocalGameInBackground();
            onStored(true);
            Service<IIdfaManager>().TryShowIDFAPermissionPopup(IdfaPopupPlacement::AFTER_GDPR, onAccept);
        };
        if (self)
            self->OnPopupCreated(screen);
    };
    UI::Screens().PushAndShow(BaseUserAgreementViewControllerWords::LoadTemplate(), true, onCreated);
}

void UserAgreementTextModifier::SetTid(const std::string& tid) { _text->SetTextKey(tid); }

void UserAgreementTextModifier::VisitFields(FieldVisitor& fields) { fields.Required("text", _text); }

void UserAgreementCloseButtonHandler::SetNeedToBeDisplayed(bool hasToAccept) { _closeButton->SetActive(!hasToAccept); }

void UserAgreementCloseButtonHandler::VisitFields(FieldVisitor& fields) {
    fields.Required("closeButton", _closeButton);
}

} // namespace Lexmoor
