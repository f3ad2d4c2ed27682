/*
 * Shows level events in the events page's card and popup, along with the shelf of trophies won.
 * LevelEventCardProvider picks the event and builds the card, and a click on the card pushes the
 * popup, which asks EventsModel for itself. Card and popup both work out the moment at which the
 * event starts or ends and read the models anew once it has come. Pictures stay hidden until their
 * load succeeds, then fade in.
 */
#include "game/events/levels/EventsPopupController.h"

#include "game/events/levels/EventLaunchManager.h"
#include "game/events/model/EventsModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Tween.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

/// The end of a running event, or its beginning.
std::int64_t NextChangeOf(const EventModel& event) {
    return event.IsRunning() ? event.EndTimestamp : event.StartTimestamp;
}

std::string DescriptionOf(const EventModel& event) {
    // The cast gives null for an event that has no levels, so such an event keeps its own
    // description and the records are not asked about it.
    const auto* excursion = dynamic_cast<const LevelEventModel*>(&event);
    return excursion && Service<PlayerEventsModel>().HasWon(*excursion) ? "event_trophy_description"
                                                                        : event.DescriptionTid;
}

} // namespace

// --- The trophies ----------------------------------------------------------------------------------------------------

void EventsTrophiesListController::SetData(const std::vector<std::string>& trophies) {
    _trophies = trophies;
    // Rounds up to whole rows: with three columns, seven trophies give (7 + 3 - 1) / 3 = 3 rows,
    // so the list grows to nine places, the last two empty. With no trophies the minimum of two
    // rows still gives six empty places.
    const int rows = (static_cast<int>(_trophies.size()) + Columns() - 1) / Columns();
    _trophies.resize(static_cast<size_t>(std::max(rows, _minimumRowCount) * Columns()));
    Reset(static_cast<int>(_trophies.size()));
}

void EventsTrophiesListController::Fill(SceneObject& row, int index) {
    // The index needs no check, because Reset was given the size of the padded list.
    row.Get<TrophyListCell>()->SetData(_trophies[static_cast<size_t>(index)]);
}

void EventsTrophiesListController::VisitFields(FieldVisitor& fields) {
    RecyclingList::VisitFields(fields);
    fields.Field("minimumRowCount", _minimumRowCount);
}

void TrophyListCell::SetData(const std::string& trophy) {
    constexpr float kFadeSeconds = 0.3f;
    // A recycled cell may still be waiting for the picture of its former trophy. Without the
    // cancel that picture could arrive late and appear in the wrong place.
    TextureLoadManager::CancelLoad(*_image);
    _image->SetEnabled(false);
    if (!trophy.empty())
        TextureLoadManager::LoadTexture(trophy, *_image, {.OnSuccess = Bind(this, [this] {
                                                              _image->SetEnabled(true);
                                                              Tween::FadeTo(_image, 1, kFadeSeconds).From(0);
                                                          })});
}

void TrophyListCell::VisitFields(FieldVisitor& fields) { fields.Required("image", _image); }

// --- The popup -------------------------------------------------------------------------------------------------------

void EventsPopupController::OnStart() {
    // The trophies are read once here, while the event part is filled again whenever its time runs
    // out.
    _trophies->SetData(Service<PlayerEventsModel>().Trophies());
    ShowCurrentEvent();
}

void EventsPopupController::OnUpdate() {
    // No time is set when no event is known, and then nothing is polled. Otherwise
    // ShowCurrentEvent replaces the time as soon as it is reached.
    if (_nextChange && DateUtils::NowServerTimestamp() >= *_nextChange)
        ShowCurrentEvent();
}

void EventsPopupController::ShowCurrentEvent() {
    const auto& events = Service<EventsModel>();
    auto event = events.RunningEvent<EventModel>();
    const bool isRunning = event != nullptr;
    // NextEvent does not look at the player's level, so it is checked here. A player below the
    // minimum sees the "coming soon" state instead of an event that can't be entered.
    if (!event && events.CheckPlayerLevel())
        event = events.NextEvent();
    _playButton->SetActive(isRunning);
    _status->SetTextKey(isRunning ? "event_available" : "event_next");
    for (const LocalizedTextBase* label : {_bannerText.Get(), _description.Get(), _timeText.Get()})
        label->Object().SetActive(event != nullptr);
    _countdown->Object().SetActive(event != nullptr);
    _eventImage->Object().SetActive(event != nullptr);
    _comingSoon->SetActive(!event);
    // Set before the early return, so that a lost event also clears the old time and OnUpdate
    // stops asking.
    _nextChange = event ? std::optional(NextChangeOf(*event)) : std::nullopt;
    if (!event)
        return;
    _bannerText->SetTextKey(event->EventBannerText);
    _description->SetTextKey(DescriptionOf(*event));
    _timeText->SetTextKey(isRunning ? "event_time_left" : "event_next_in");
    // The time has a value here, since the case without an event has already returned.
    _countdown->SetUp(static_cast<double>(*_nextChange), true, CounterComponent::DisplayType::SHORT);
    ShowPicture(event->EventBanner);
}

/// Over the picture that stands there until then.
void EventsPopupController::ShowPicture(const std::string& name) {
    constexpr float kFadeSeconds = 0.5f;
    // Only the image component is switched off; its object was made active by ShowCurrentEvent. If
    // the load fails, the image stays off.
    _eventImage->SetEnabled(false);
    TextureLoadManager::LoadTexture(name, *_eventImage, {.OnSuccess = Bind(this, [this] {
                                                             _eventImage->SetEnabled(true);
                                                             Tween::FadeTo(_eventImage, 1, kFadeSeconds).From(0);
                                                         })});
}

void EventsPopupController::LaunchEvent() {
    Audio::Play("btn_main");
    PopPopup(*this);
    EventLaunchManager::LaunchEvent();
}

void EventsPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void EventsPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("bannerText", _bannerText);
    fields.Required("comingSoon", _comingSoon);
    fields.Required("description", _description);
    fields.Required("status", _status);
    fields.Required("timeText", _timeText);
    fields.Required("eventImage", _eventImage);
    fields.Required("playButton", _playButton);
    fields.Required("countdown", _countdown);
    fields.Required("trophies", _trophies);
    fields.Operation<&EventsPopupController::LaunchEvent>("LaunchEvent", this);
    fields.Operation<&EventsPopupController::Close>("Close", this);
}

// --- The notice ------------------------------------------------------------------------------------------------------

void LevelEndEventPopup::Init() {
    // Clears the button first, so that a repeated Init leaves one handler and a click closes the
    // popup once. Handlers that others put on this button are dropped too.
    _gotItButton->clicked.RemoveAll();
    _gotItButton->clicked.Add(Bind<&LevelEndEventPopup::Close>(this));
}

void LevelEndEventPopup::Close() { PopPopup(*this); }

void LevelEndEventPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("gotItButton", _gotItButton);
    fields.Operation<&LevelEndEventPopup::Init>("Init", this);
    fields.Operation<&LevelEndEventPopup::Close>("Close", this);
}

// --- The card --------------------------------------------------------------------------------------------------------

void LevelEventCardController::Show(const LevelEventCardProvider& provider) {
    // Only the address is kept, so the provider has to outlive the card.
    _provider = &provider;
    _countdown->OnTimeEnded.Add(Bind<&LevelEventCardController::Refresh>(this));
    Refresh();
}

/// The player may come back from the event's map, with its trophy.
void LevelEventCardController::OnEnable() {
    // The card can be enabled before Show has given it a provider, and Refresh would then go
    // through a null pointer.
    if (_provider)
        Refresh();
}

void LevelEventCardController::Refresh() {
    _event = _provider->CurrentEvent();
    _isNew = _provider->HasEventCardAlert();
    Object().SetActive(_event != nullptr);
    if (!_event)
        return;
    // An event still to come shows its card without the button, and so does a running one for a
    // player below the minimum level.
    _openButton->SetActive(_event->IsRunning() && IsEventUnlocked());
    _status->SetTextKey(_event->IsRunning() ? DescriptionOf(*_event) : "event_next");
    EventCard card;
    card.EndTimestamp = NextChangeOf(*_event);
    card.CardAsset = _event->EventBanner;
    card.Title = _event->EventBannerText;
    Init(card);
}

bool LevelEventCardController::IsEventUnlocked() const { return Service<EventsModel>().CheckPlayerLevel(); }

std::int64_t LevelEventCardController::TimeLeft() const {
    // In seconds, and negative once the moment has passed: an end at 5000 seen at 4940 leaves 60.
    // It needs an event, so it must not be called after a Refresh that found none.
    return NextChangeOf(*_event) - DateUtils::NowServerTimestamp();
}

void LevelEventCardController::ClickCardAction() {
    Audio::Play("btn_main");
    PushPopup(EventsPopupController::kTemplate);
}

void LevelEventCardController::VisitFields(FieldVisitor& fields) {
    BaseEventCardController::VisitFields(fields);
    fields.Required("status", _status);
    fields.Required("openButton", _openButton);
}

void LevelEventCardProvider::InjectMembers(Dependency::Injector& injector) {
    // Both pointers are used without a check, so the injection must come before any question to
    // the provider.
    injector.Required(_events);
    injector.Required(_records);
}

std::shared_ptr<const EventModel> LevelEventCardProvider::CurrentEvent() const {
    const auto running = _events->RunningEvent<EventModel>(false);
    const auto current = running ? running : _events->NextEvent();
    // A tournament hides the card whether it is running or next; no level event behind it is
    // looked for.
    return current && current->EventType == EventModel::Type::TOURNAMENT ? nullptr : current;
}

bool LevelEventCardProvider::HasEventCardAlert() const {
    // Only a running level event can raise the alert, so a card that announces the next event has
    // none.
    const auto running = _events->RunningEvent<LevelEventModel>();
    return running && !_records->HasBegun(*running);
}

int LevelEventCardProvider::EventCardUnlockLevel() const { return _events->MinimumLevelForEvents(); }

BaseEventCardController* LevelEventCardProvider::InstantiateEventCard(SceneObject& parent) {
    auto* card = Resources::Require<Template>(LevelEventCardController::kTemplate)
                     ->Instantiate(&parent)
                     .Get<LevelEventCardController>();
    card->Show(*this);
    return card;
}

} // namespace Lexmoor
