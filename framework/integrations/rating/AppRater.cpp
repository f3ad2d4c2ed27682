/*
 * Decides when to ask the player for a rating, asks, and leads to the review. Uses and events are
 * counted in a state that is saved after each change; a trigger that may prompt then checks this
 * state, the added conditions and the network. The answer goes into the state and to the
 * listeners, and acceptance opens either the native review or the store's page. `Init` must have
 * loaded the state before the first trigger, or the counts would start from zero and be saved over
 * the old ones.
 */
#include "framework/integrations/rating/AppRater.h"

#include "framework/core/logging/Log.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/rating/Prompts.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/runtime/device/INetworkInfo.h"

#include "engine/base/Fields.h"
#include "platform/services/ReviewClient.h"

#include <nlohmann/json.hpp>

namespace Brindle::Rating {

using Json::JsonToken;

std::string AppRaterConfig::ToString() const {
    return Format("UsesUntilPrompt={0} EventsUntilPrompt={1} ", UsesUntilPrompt, EventsUntilPrompt) +
           Format("DaysUntilPrompt={0} DaysBeforeReminding={1} ", DaysUntilPrompt, DaysBeforeReminding) +
           Format("MaxPromptsPerDay={0} PromptAfterBackground={1} ", MaxPromptsPerDay, TriggerUseAfterBackground);
}

void AppRaterConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("usesUntilPrompt", UsesUntilPrompt);
    fields.Field("eventsUntilPrompt", EventsUntilPrompt);
    fields.Field("daysUntilPrompt", DaysUntilPrompt);
    fields.Field("daysBeforeReminding", DaysBeforeReminding);
    fields.Field("maxPromptsPerDay", MaxPromptsPerDay);
    fields.Field("triggerUseAfterBackground", TriggerUseAfterBackground);
    fields.Field("anyVersionRateIsValid", AnyVersionRateIsValid);
}

// --- The state -------------------------------------------------------------------------------------------------------

void AppRaterState::Load(const JsonToken& stored) {
    // Reads one value. A missing key leaves the field as it is, and a value of the wrong type
    // resets that field alone, so one bad entry doesn't cost the others.
    const auto read = [&]<class T>(const char* key, T& value) {
        const auto found = stored.find(key);
        if (found == stored.end())
            return;
        try {
            found->get_to(value);
        } catch (const nlohmann::json::exception&) {
            value = T(); // of another kind
        }
    };
    if (!stored.is_object())
        return;
    read("CurrentVersion", _version);
    read("firstUseDate", _startTime);
    // The key sounds like a limit, but what is stored under it is the count so far; the limit is
    // in the config.
    read("usesUntilPrompt", _useCount);
    read("eventsUntilPrompt", _eventCount);
    read("ratedCurrentVersion", _isCurrentVersionRated);
    read("ratedAnyVersion", _isAnyVersionRated);
    read("declineToRate", _isDeclined);
    read("reminderRequestDate", _reminderTime);
    read("promptsLastDay", _promptsOfTheDay);
    read("dateStartLastDay", _dayStart);
}

// The keys must stay the same as in `Load`. One that differs counts as missing there, and the
// field falls back to its default on the next start.
JsonToken AppRaterState::ToJson() const {
    return {{"CurrentVersion", _version},
            {"firstUseDate", _startTime},
            {"usesUntilPrompt", _useCount},
            {"eventsUntilPrompt", _eventCount},
            {"ratedCurrentVersion", _isCurrentVersionRated},
            {"ratedAnyVersion", _isAnyVersionRated},
            {"declineToRate", _isDeclined},
            {"reminderRequestDate", _reminderTime},
            {"promptsLastDay", _promptsOfTheDay},
            {"dateStartLastDay", _dayStart}};
}

std::string AppRaterState::ToString() const { return ToJson().dump(); }

bool AppRaterState::Update(const std::string& version) {
    bool hasChanged = false;
    // The "day" is a span that begins at the reset, not a calendar day. With a start of 1,000,000
    // the count still holds at 1,086,400 and is cleared from 1,086,401 on.
    if (const std::int64_t now = TimeUtils::Timestamp(); now - _dayStart > DayInSeconds) {
        _promptsOfTheDay = 0;
        _dayStart = now;
        hasChanged = true;
    }
    if (_version != version) {
        _version = version;
        // Only the mark for this version is cleared. `_isAnyVersionRated` and `_isDeclined`
        // outlast an update, so a player who declined isn't asked again.
        _isCurrentVersionRated = false;
        hasChanged = true;
    }
    return hasChanged;
}

void AppRaterState::CountUse() {
    // Zero means never used. The first use starts the clock for `DaysUntilPrompt`; later ones
    // leave it alone.
    if (_startTime < 1)
        _startTime = TimeUtils::Timestamp();
    ++_useCount;
}

// Declining is final, a delay starts the reminder period, and any other result counts as rated.
// Each answer also uses up one of the day's prompts.
void AppRaterState::TakeAnswer(RatePromptResult result) {
    if (result == RatePromptResult::Decline)
        _isDeclined = true;
    else if (result == RatePromptResult::Delay)
        _reminderTime = TimeUtils::Timestamp();
    else
        _isCurrentVersionRated = _isAnyVersionRated = true;
    ++_promptsOfTheDay;
}

// All limits must be met at once. With 30 days until the prompt, 2,592,000 seconds must have
// passed since the first use. A player who never chose "later" has a reminder time of 0, so that
// check passes.
bool AppRaterState::IsPromptDue(const AppRaterConfig& config) const {
    const std::int64_t now = TimeUtils::Timestamp();
    const bool isRated = _isCurrentVersionRated || (config.AnyVersionRateIsValid && _isAnyVersionRated);
    return !_isDeclined && !isRated && now - _startTime >= config.DaysUntilPrompt * DayInSeconds &&
           _useCount >= config.UsesUntilPrompt && _eventCount >= config.EventsUntilPrompt &&
           now - _reminderTime >= config.DaysBeforeReminding * DayInSeconds &&
           (config.MaxPromptsPerDay < 0 || _promptsOfTheDay < config.MaxPromptsPerDay);
}

// --- The rater -------------------------------------------------------------------------------------------------------

void AppRater::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appInfo);
    injector.Required(_networkInfo);
    injector.Required(_storage, Storage::VolatileTag);
    injector.Required(_nativeUtils);
    injector.Required(_prompt);
    // May stay null; `UsesNativeReview` is then false and the store's page is opened instead.
    injector.Optional(_nativeAppReview);
    injector.OptionalList(_conditions);
    injector.Initializer<&AppRater::Init>(this);
}

void AppRater::Init() {
    // A load that throws leaves the state at its defaults. `Update` then finds a new day and a new
    // version, so a fresh record is saved.
    try {
        if (const auto stored = _storage->Load(StorageKey))
            _state.Load(*stored);
    } catch (const Exception& error) {
        Logging::Log::e("AppRater", std::string("What is known of ratings can't be read: ") + error.what());
    }
    if (_state.Update(_appInfo->Version()))
        Save();
}

// A failed write is logged and not passed on, so the game continues with the state in memory.
void AppRater::Save() {
    try {
        _storage->Save(StorageKey, _state.ToJson());
    } catch (const Exception& error) {
        Logging::Log::e("AppRater", std::string("What is known of ratings can't be written: ") + error.what());
    }
}

void AppRater::AddCondition(IAppRaterCondition* condition) {
    // Null and repeated conditions are ignored. The pointers aren't owned, so a condition must
    // live as long as the rater can prompt.
    if (condition && std::ranges::find(_conditions, condition) == _conditions.end())
        _conditions.push_back(condition);
}

void AppRater::TriggerUse(bool prompt) {
    _state.CountUse();
    // Saved before any prompt, so the use still counts if the game is closed over the question.
    Save();
    if (prompt)
        TryPrompt();
}

void AppRater::TriggerEvent(bool prompt) {
    _state.CountEvent();
    Save();
    if (prompt)
        TryPrompt();
}

void AppRater::TryPrompt() {
    using enum Hardware::INetworkInfoStatus;
    const auto agrees = [](const IAppRaterCondition* condition) { return condition->Result(); };
    const bool isAsking = _question && !_question->IsOver(); // the player may have left the game over it
    // The cheap checks come first, so conditions are asked only when a prompt is due. With no
    // conditions `all_of` is true and nothing stands in the way.
    if (isAsking || !_state.IsPromptDue(Config) || !std::ranges::all_of(_conditions, agrees))
        return;
    // A connection that is unknown counts as none. Nothing is lost by this: the counts remain, and
    // the next trigger checks again.
    if (const auto network = _networkInfo->Connectivity(); network != NotReachable && network != Unknown)
        Prompt();
}

// Asks without looking at limits, conditions or network; those are checked in `TryPrompt`. The
// task is kept so that `TryPrompt` can see whether the question is still open.
void AppRater::Prompt() {
    _question = AskPlayer();
    _question->Forget();
}

Task<> AppRater::AskPlayer() {
    RatePromptResult result = RatePromptResult::Accept;
    // The own question is skipped only when the native review is used and `MayNotShow` is true;
    // the result then stays `Accept`. The order matters, as the native review may be null when it
    // isn't used.
    if (!UsesNativeReview() || !_nativeAppReview->MayNotShow())
        result = co_await _prompt->Show(true, {});
    _state.TakeAnswer(result);
    _listeners.Tell(&IAppRaterListener::OnPromptResult, result);
    // Written before the review opens, because the player may leave the game there and not come
    // back.
    Save();
    if (result == RatePromptResult::Accept)
        TryShow();
}

void AppRater::TryShow() {
    if (UsesNativeReview())
        _nativeAppReview->TryShow();
    else
        _nativeUtils->OpenReview();
}

void AppRater::Reset() { _storage->Remove(StorageKey); }

// Counts the return as a use and may ask right away, if the config allows it.
void AppRater::OnWasOnBackground() {
    if (Config.TriggerUseAfterBackground)
        TriggerUse(true);
}

void RatingInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The installer's settings are copied into the rater when it is made. The lambda holds `this`,
    // so the installer must still exist then.
    container.Bind<AppRater>().ToSingle([this](auto&, AppRater& rater) {
        rater.Config = Config;
        rater.OpenStore = OpenStore;
    });
    // Both interfaces lead to the one rater. A second instance would keep its own counts and
    // overwrite the first under the same storage key.
    container.Bind<IAppRater>().ToLookup<AppRater>();
    container.Bind<AppEvents::IWasOnBackgroundListener>().ToLookup<AppRater>();
    container.BindDefault<IAppRaterPrompt>().ToSingle<DefaultAppRaterPrompt>();
    container.Listen<AppRater, IAppRaterListener>().Then(
        [](auto&, AppRater* rater, auto* listener) { rater->AddListener(listener); });
    container.BindDefault<IReviewClient>().ToSingle<LocalReview>();
    container.Bind<INativeAppReview>().ToSingle<AndroidNativeAppReview>();
}

// Creates the rater at the start, so the stored state is loaded and the version checked before
// anybody asks for it.
void RatingInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<AppRater>(); }

void RatingInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("config", Config);
    fields.Field("openStore", OpenStore);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Rating
