/*
 * Decides when to ask for a rating, shows the popup and remembers the outcome. RateInserter waits
 * for IsRateReady and then calls TryDisplayRate; when the popup is removed, the answer is tracked
 * and Record starts a new cooldown. OnLevelCompleted counts levels in between. The history is read
 * from storage on each game load and written after each change.
 */
#include "game/engagement/rating/GameAppRaterHelper.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/json/JsonValues.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

constexpr char kHistory[] = "rate_history";

const char* ReasonAfter(RateAction last) {
    switch (last) {
    case RateAction::None:
        return "first_time";
    case RateAction::Postponed_Cancel:
    case RateAction::Postponed_Support:
        return "reminder_short";
    case RateAction::Accepted:
        return "reminder_long";
    }
    Logging::Log::e(Format("Invalid rate start reason. Last action: {0}", static_cast<int>(last))); // a damaged history
    return "";
}

// Whatever is neither accepted nor sent to support is reported as a cancel, None included.
const char* NameOf(RateAction action) {
    return action == RateAction::Accepted            ? "store_rating"
           : action == RateAction::Postponed_Support ? "contact_support"
                                                     : "cancel";
}

class RateInserter : public PopupInserter {
protected:
    bool IsNotReady() override { return !Service<GameAppRaterHelper>().IsRateReady(); }
    void DisplayImpl() override {
        // The popup outlives this call, so the turn is held until EndTurn comes through `onDone`.
        HoldTurn();
        Service<GameAppRaterHelper>().TryDisplayRate(Bind<&RateInserter::OnPopupCreated>(this),
                                                     Bind<&RateInserter::EndTurn>(this));
    }
};

} // namespace

void GameAppRaterHelper::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_playerData);
    injector.Required(_storage, Storage::VolatileTag);
    injector.Required(_eventTracker);
    injector.Required(_appEvents);
    injector.Initializer<&GameAppRaterHelper::Init>(this);
}

void GameAppRaterHelper::Init() {
    // Tells a popup torn down by a restart from one the player closed; the next load clears it.
    _appEvents->GameWillRestart().Add([this] { _isRestarting = true; });
    _appEvents->GameWasLoaded().Add([this] {
        _isRestarting = false;
        const auto saved = _storage->Load(kHistory);
        if (!saved || !saved->is_object())
            return;
        // A missing key reads as 0, which for the time means that nobody has been asked yet.
        const auto read = [&](const char* key) { return Json::ReadInteger(saved->value(key, Json::JsonToken(0))); };
        // The action is cast without a check. A number outside the enum is logged by ReasonAfter
        // and counts as not accepted in IsRateReady.
        _history = {read("rate_last_time"), static_cast<RateAction>(read("rate_last_action")),
                    static_cast<int>(read("rate_levels_last_rate"))};
        // A later moment than now is a wrong clock's.
        _history.LastRateTimestamp = std::min(_history.LastRateTimestamp, DateUtils::NowServerTimestamp());
    });
}

/// A full disk must not keep the player in a won level.
void GameAppRaterHelper::Save() const {
    Guard([this] {
        _storage->Save(kHistory, {{"rate_last_time", _history.LastRateTimestamp},
                                  {"rate_last_action", static_cast<int>(_history.LastRateAction)},
                                  {"rate_levels_last_rate", _history.LevelsSinceLastRate}});
    });
}

bool GameAppRaterHelper::IsRateReady() const {
    if (_playerData->Level() < _config->GetGlobal<int>("rate_min_level"))
        return false;
    // Never asked before: the minimum level alone decides, with no cooldown.
    if (_history.LastRateTimestamp < 1)
        return true;
    // An accepted request has cooldowns of its own; the other outcomes share the second pair.
    const bool isRated = _history.LastRateAction == RateAction::Accepted;
    const int levels = isRated ? _config->GetGlobal<int>("rate_cooldown_levels_app_rated")
                               : _config->GetGlobal<int>("rate_cooldown_levels");
    const auto seconds = isRated ? _config->GetGlobal<std::int64_t>("rate_cooldown_time_app_rated")
                                 : _config->GetGlobal<std::int64_t>("rate_cooldown_time");
    // Both must have passed. With cooldowns of 10 levels and 86400 seconds, 12 levels after 50000
    // seconds are not enough yet.
    return _history.LevelsSinceLastRate >= levels &&
           DateUtils::NowServerTimestamp() - _history.LastRateTimestamp >= seconds;
}

void GameAppRaterHelper::OnLevelCompleted(bool firstTimeCompleted) {
    // Replayed levels do not count. Before the first request there is no cooldown to count for, so
    // nothing is saved either.
    if (!firstTimeCompleted || _history.LastRateTimestamp < 1)
        return;
    ++_history.LevelsSinceLastRate;
    Save();
}

bool GameAppRaterHelper::LeavesItToFramework() {
    if (!_config->GetGlobal<bool>("rate_use_old_system"))
        return false;
    // Recording restarts the cooldown. A request that is not yet due is left alone, or each call
    // would push it further away.
    if (IsRateReady())
        Record(RateAction::Postponed_Cancel);
    return true;
}

void GameAppRaterHelper::TryDisplayRate(ScreenCallback onCreated, Callback<> onDone) {
    // The reason comes from the previous answer, so this must run before Record replaces it.
    _eventTracker->Track("rate.start", {{"rate_data", {{"reason", ReasonAfter(_history.LastRateAction)}}}});
    ConfirmationImagePopupController::SpawnPopup([this, onCreated, onDone](ConfirmationImagePopupController& popup) {
        // Shared with the callbacks, which run after this function has returned. It starts as a
        // cancel, so closing the popup without the confirm button counts as put off.
        const auto action = std::make_shared<RateAction>(RateAction::Postponed_Cancel);
        popup.SetSprite("PopupIcons/popup_icon_feedback");
        popup.SetTitleAndDescription("rate_title", "rate_rating_desc")
            .SetConfirmationCallback([action] { *action = RateAction::Accepted; }, "rate_rating_title")
            .SetCancelCallback([] {})
            .SetCancelTid("rate_rating_no");
        auto& screen = *popup.Get<UIScreen>();
        // The answer is handled on removal and not in the buttons, so that confirming and
        // cancelling take the same path.
        screen.Remove.Add([this, action, onDone](UIScreen&) {
            // `onDone` must still run to end the turn, but nothing is tracked or recorded, so the
            // history stays as it was.
            if (_isRestarting) // nobody has answered
                return Callback<>{onDone}();
            if (*action == RateAction::Accepted)
                Service<Hardware::INativeUtils>().OpenReview();
            _eventTracker->Track("rate.end", {{"rate_data", {{"action", NameOf(*action)}}}});
            Record(*action);
            Callback<>{onDone}();
        });
        Callback<UIScreen&>{onCreated}(screen);
    });
}

void GameAppRaterHelper::Record(RateAction action) {
    _history = {DateUtils::NowServerTimestamp(), action, 0};
    Save();
}

std::shared_ptr<PopupInserter> RatePopups::CreateInserter(AutoPopup kind, bool) {
    // The kind is tested first because LeavesItToFramework can record a request as put off, which
    // must not happen for other popups.
    return kind == AutoPopup::Rate && !Service<GameAppRaterHelper>().LeavesItToFramework()
               ? std::make_shared<RateInserter>()
               : nullptr;
}

} // namespace Lexmoor
