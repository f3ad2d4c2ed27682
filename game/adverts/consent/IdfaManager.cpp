/*
 * Decides when the player may be asked for permission to track adverts, asks, and reports what
 * came of it. A request enters through TryShowIDFAPermissionPopup, passes the consent platform
 * first where there is one and the placement is AFTER_GDPR, and goes on to AskForTracking. The
 * answer comes back through OnAdTrackingUpdated, called as a listener or at the end of the
 * request; _isAsking and _onFlowDone tie the two ends together. The time of the last question and
 * the consent platform's user id are kept in the player's document.
 */
#include "game/adverts/consent/IdfaManager.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/dates/SavedTimestamp.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/Services.h"
#include "framework/integrations/IConsentManagementPlatform.h"
#include "framework/login/IUserAgreementService.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

using AdTracking::StatusType;
using Dependency::Services;
using Data = nlohmann::ordered_json;

void Track(const char* name, const Data& data, ServerEvents::TrackOptions options = ServerEvents::TrackOptions::None) {
    Service<ServerEvents::IEventTracker>().Track(name, data, options).Forget();
}

std::string Status() { return ToEventString(Service<AdTracking::IAdTrackingConsent>().Status()); }

int Level() { return Service<PlayerModel>().HighestLevelNotCompleted(); }

} // namespace

// --- When to ask -----------------------------------------------------------------------------------------------------

void IdfaPopupConfig::Parse(const AttrDic& config) {
    const AttrDic globals = ConfigParser::ParseGlobalJson(config["idfa_popup_v2"].AsDic()["globals"]);
    IsActive = globals.GetValue("idfa_popup_active").ToBool();
    TextOne = globals.GetValue("idfa_popup_text_1_key").ToString();
    TextTwo = globals.GetValue("idfa_popup_text_2_key").ToString();
    ButtonYes = globals.GetValue("idfa_popup_button_yes_key").ToString();
    ButtonNo = globals.GetValue("idfa_popup_button_no_key").ToString();
    TimeBeforeShowAgain = globals.GetValue("idfa_popup_time_before_show_again").ToLong();
    // Levels belong to the placements by index, so both lists must keep the same order.
    PlacementsMinLevels = globals["idfa_popup_min_level"].AsList().ToList<int>();
    ActivePopupPlacements.clear();
    for (const std::string& name : globals["idfa_popup_placement"].AsList().ToList<std::string>()) {
        const auto known = EnumEntries<IdfaPopupPlacement>();
        const auto entry = std::ranges::find(known, name, &EnumEntry<IdfaPopupPlacement>::description);
        // A name that isn't known still takes a place in the list, or all later placements would
        // slip onto the level of their neighbour. With an unknown name first and levels [5, 12],
        // the second placement keeps 12.
        ActivePopupPlacements.push_back(entry == known.end() ? IdfaPopupPlacement::AFTER_GDPR : entry->value);
    }
}

// With two active placements and levels [10], the first needs level 10, the second 0, and one that
// isn't listed the highest int there is. A placement listed twice goes by its first place.
int IdfaPopupConfig::MinLevelOfPlacement(IdfaPopupPlacement placement) const {
    const size_t place = std::ranges::find(ActivePopupPlacements, placement) - ActivePopupPlacements.begin();
    if (place == ActivePopupPlacements.size())
        return std::numeric_limits<int>::max();
    return place < PlacementsMinLevels.size() ? PlacementsMinLevels[place] : 0;
}

bool IdfaManager::IsInCooldown() const {
    // The last moment still counts: asked at 1000 with a wait of 600, the player is in cooldown at
    // 1600 and free at 1601.
    return _lastTimeDisplayed + _config->TimeBeforeShowAgain >= DateUtils::NowServerTimestamp();
}

bool IdfaManager::CanShowPopup(IdfaPopupPlacement placement) const {
    return _config->IsActive && !IsInCooldown() && Level() >= _config->MinLevelOfPlacement(placement) &&
           _consent->Status() == StatusType::NotDetermined;
}

// --- Asking ----------------------------------------------------------------------------------------------------------

void IdfaManager::TryShowIDFAPermissionPopup(IdfaPopupPlacement placement, Callback<> onFlowDone) {
    if (placement == IdfaPopupPlacement::AFTER_GDPR && _consentPlatform)
        AskForConsent(std::move(onFlowDone)).Forget();
    else
        AskForTracking(placement, std::move(onFlowDone));
}

// The callback is taken by value, so that it lives in the coroutine while the platform is awaited.
// Whatever the player chooses there, tracking is asked for next.
Task<> IdfaManager::AskForConsent(Callback<> onFlowDone) {
    // Set anew without a look at the terms, since AfterInit may have left it off for want of them.
    _consentPlatform->Enabled = Service<ConfigModel>().GetGlobal<bool>("cmp_enabled");
    co_await _consentPlatform->CollectConsent(false);
    AskForTracking(IdfaPopupPlacement::AFTER_GDPR, std::move(onFlowDone));
}

void IdfaManager::AskForTracking(IdfaPopupPlacement placement, Callback<> onFlowDone) {
    // A caller that can't be served is called back at once, so its flow goes on in any case. While
    // a question is open, a second caller leaves the first one's callback alone.
    if (_isAsking || !CanShowPopup(placement))
        return onFlowDone();
    _isAsking = true;
    _onFlowDone = std::move(onFlowDone);
    _lastTimeDisplayed = DateUtils::NowServerTimestamp();
    IdfaTrackingManager::TrackOpenNativePopup();
    // A reply that comes under another generation of services touches neither this object nor
    // _consent.
    _consent->Request({}).Then([this, generation = Services::Generation()](const Task<>&) {
        if (generation == Services::Generation())
            OnAdTrackingUpdated(_consent->Status());
    });
}

void IdfaManager::OnAdTrackingUpdated(StatusType status) {
    // Taking the flag down here lets only the first of the two reports through.
    if (!std::exchange(_isAsking, false))
        return; // the start's own question, which tells its events itself, or none at all
    IdfaTrackingManager::TrackUserAgreementDecision(status == StatusType::Authorized);
    // The member is emptied before the call, so a callback that starts a new question can store
    // its own without losing it.
    std::exchange(_onFlowDone, {})();
}

// --- What is kept ----------------------------------------------------------------------------------------------------

void IdfaManager::Parse(const AttrDic& document) {
    _lastTimeDisplayed = SavedServerTimestamp(document["idfa_data"].AsDic(), "last_time_displayed");
    _consentPlatformUserId = document.GetValue("consent_management_platform_user_id").ToString();
}

void IdfaManager::Serialize(AttrDic& document) const {
    document.Set("idfa_data", Documents::Wrap("last_time_displayed", Attributes::AttrValue(_lastTimeDisplayed)));
    // The platform's present id wins over the one that was read. Without a platform the read id is
    // written back, so it isn't lost, and an empty one writes nothing.
    const std::string current = _consentPlatform ? _consentPlatform->PlatformUserId() : "";
    if (const std::string& userId = current.empty() ? _consentPlatformUserId : current; !userId.empty())
        document.SetValue("consent_management_platform_user_id", userId);
}

void IdfaManager::AfterInit(PlayerModel& player) {
    if (!_consentPlatform)
        return;
    const ConfigModel& config = Service<ConfigModel>();
    const bool hasTerms = player.GDPRVersion > 0 || FindService<Login::IUserAgreementService>();
    _consentPlatform->Enabled = hasTerms && config.GetGlobal<bool>("cmp_enabled");
    if (const auto settingsId = config.GetGlobal<std::string>("cmp_settings_id"); !settingsId.empty())
        _consentPlatform->SettingsID = settingsId;
    _consentPlatform->SetPlatformUserId(_consentPlatformUserId); // also none: the last one may be of another account
}

void IdfaManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_consent);
    // Null where no platform is bound, hence the checks before its use; AskForConsent relies on
    // its caller for that.
    injector.Optional(_consentPlatform);
}

// --- Events ----------------------------------------------------------------------------------------------------------

void IdfaTrackingManager::TrackOpenNativePopup() {
    Track("adtracking_consent.real_shown", Data::object(), ServerEvents::TrackOptions::System);
}

void IdfaTrackingManager::TrackUserAgreementDecision(bool result) {
    Track("adtracking_consent.real_dismissed", {{"adtracking_status", Status()}, {"result", result}},
          ServerEvents::TrackOptions::System);
}

void IdfaTrackingManager::TrackOpenPrePopup(const std::string& source, const std::string& prePopup) {
    // nlohmann turns a list of pairs that start with a string into an object, so the level ends up
    // inside "idfa_pre_popup", not beside it.
    Track("idfa_pre_popup.open",
          {{"idfa_pre_popup", {{"source", source}, {"level", Level()}, {"idfa_pre_popup.type", prePopup}}}});
    Track("adtracking_consent.explanation_shown", {{"adtracking_status", Status()}});
}

void IdfaTrackingManager::TrackPrePopupDecision(bool result, const std::string& prePopup) {
    Track("idfa_pre_popup.decision",
          {{"idfa_pre_popup", {{"user_decision", result}, {"level", Level()}, {"idfa_pre_popup.type", prePopup}}}});
    Track("adtracking_consent.explanation_dismissed", {{"adtracking_status", Status()}, {"result", result}});
}

void IdfaTrackingManager::TrackOpenFakeNativePopup(const std::string& source) {
    Track("idfa_fake.open", {{"idfa_fake", {{"source", source}, {"level", Level()}}}});
}

void IdfaTrackingManager::TrackFakeUserAgreementDecision(bool result) {
    Track("idfa_fake.decision", {{"idfa_fake", {{"user_decision", result}, {"level", Level()}}}});
}

} // namespace Lexmoor
