/*
 * Brings the piggy bank up outside its own popup: as a button on the map, as a widget after a
 * level, and as a popup that opens by itself. These places take their state from Bank() and the
 * schedule manager and hold little of their own. The widget after a level moves in steps: Play
 * slides the piggy in, Contribute starts its animation, and the end of that animation leads to
 * ShowTotal. _isPlaying marks the stretch from Play to Finish; outside it ShowTotal and
 * SkipAnimation do nothing.
 */
#include "game/extras/piggy/PiggyBankPlaces.h"

#include "game/extras/piggy/PiggyBankPopupController.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {
namespace {

constexpr float kAppear = 0.5f;
// Used both for the piggy's way in from the side and for the total's way up from below.
constexpr float kWay = 100;
constexpr float kRise = 0.4f;
constexpr float kCount = 0.4f;
constexpr float kAfterContribution = 0.2f;

bool IsWindowOpen() { return Service<PiggyBankScheduleManager>().IsScheduleRunning(); }

/// Opens the bank that is worth it, once in a while.
class PiggyBankPopupInserter : public PopupInserter {
public:
    // The decision is made once, here, and IsNotReady just reports it. A window that closes later
    // does not change this inserter.
    PiggyBankPopupInserter() {
        const auto& bank = Bank();
        _mustShow = bank.Active() && bank.CanEmptyBank() && IsWindowOpen() && bank.HasElapsedPopupDisplayTime() &&
                    bank.CurrentDaySession() >= Service<PiggyBankModel>().PopupMinDailySessionToDisplay;
    }

private:
    bool IsNotReady() override { return !_mustShow; }

    // Pushes the popup directly and not through PiggyBankPopupController::Open, so no explanation
    // is put in front of it on a first visit.
    void DisplayImpl() override {
        PushPopup(PiggyBankPopupController::kTemplate, Bind(this, [this](UIScreen& screen) {
                      screen.Get<PiggyBankPopupController>()->Init(TrackingOpenSource::PiggyBankPopup_AutoOpen);
                      OnPopupCreated(screen);
                  }));
    }

    bool _mustShow;
};

} // namespace

// --- Beside the map --------------------------------------------------------------------------------------------------

bool PiggyBankButtonController::IsGameTypeActive() const { return Bank().Active() && IsWindowOpen(); }
bool PiggyBankButtonController::IsGameTypeUnlocked() const { return Bank().PlayerIsEnoughLevel(); }

// The window, the bank's content and the player's level can each change what the button shows, so
// their events all lead to the same Refresh. The closing call sets the first state, since no event
// need come for that.
void PiggyBankButtonController::InitImpl() {
    _visualStateController->Button()->Object().SetName("piggy_button"); // tutorials point at it
    const auto refresh = Bind<&PiggyBankButtonController::Refresh>(this);
    auto& schedule = Service<PiggyBankScheduleManager>();
    _subscriptions.push_back(schedule.ScheduleStarted.Subscribe(refresh));
    _subscriptions.push_back(schedule.ScheduleFinished.Subscribe(refresh));
    _subscriptions.push_back(Bank().Modified.Subscribe(refresh));
    _subscriptions.push_back(Service<PlayerModel>().OnLevelChanged.Subscribe(refresh));
    _piggy->Load();
    Refresh();
}

// Picture and gift icon are brought up to date even if the button ends up hidden, so they are
// right when it appears.
void PiggyBankButtonController::Refresh() {
    ShowPiggyBank(Object());
    _freeIcon->SetActive(Bank().IsNextBankFree());
    Object().SetActive(IsGameTypeActive());
}

void PiggyBankButtonController::OnEnable() {
    GameTypeButtonImpl::OnEnable();
    // Asked after the base call, so the routine starts only if the button is still active by then.
    if (IsActiveAndEnabled())
        StartRoutine(PulseGift());
}

// Each round scales the icon from 1 to 1.25 and back in two loops. It is at its normal size again
// whenever the condition is checked, so waiting never leaves it enlarged.
Routine PiggyBankButtonController::PulseGift() {
    constexpr float kScale = 1.25f, kSeconds = 1;
    while (true) {
        co_await Until([this] { return _freeIcon->IsActive() && !Input::IsLeftAlone(); });
        co_await Tween::ScaleTo(*_freeIcon, kScale, kSeconds).From(Vector3{1, 1, 1}).SetLoops(2, Loop::BackAndForth);
    }
}

void PiggyBankButtonController::OnClickImpl() {
    PiggyBankPopupController::Open(TrackingOpenSource::PiggyBankPopup_ButtonSagaMap);
}

void PiggyBankButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("piggy", _piggy);
    fields.Required("freeIcon", _freeIcon);
}

// --- After a level ---------------------------------------------------------------------------------------------------

void PiggyBankContributionController::OnCreate() {
    // The level's coins are already in the bank, so the starting picture comes from the state
    // before the level. With 300 before and 20 collected, the widget opens with 300 and +20, and
    // ShowTotal later counts up to the current content.
    const PiggyBank& before = Bank().BeforeLevel();
    _collectedCoins = Bank().LevelBankFillAmount();
    _contentCoins = LXResourcesUtils::GetResourceAmount(before.Content());
    _wasFull = before.IsFull();
    ShowCollected();
    ShowContent();
    ShowPiggyBank(Object(), before);
    _piggy->AnimationFinished.Add(Bind<&PiggyBankContributionController::ShowTotal>(this));
}

// The total stays invisible until ShowTotal fades it in. Contribute runs only once the piggy has
// arrived.
void PiggyBankContributionController::Play() {
    _isPlaying = true;
    _piggy->Load();
    _totalGroup->SetAlpha(0);
    _motion = Sequence(this)
                  .Append(Tween::FadeTo(_collectedGroup, 1, kAppear).From(0.f))
                  .Join(Tween::MoveAnchoredXTo(_piggy, 0, kAppear).From(kWay).SetEase(Ease::OutExpo))
                  .Call([this] { Contribute(); });
}

// A bank that was full before the level takes nothing in, so it gets another animation and the
// collected number does not run down. The next step hangs on the piggy's AnimationFinished in both
// cases.
void PiggyBankContributionController::Contribute() {
    if (_wasFull)
        return _piggy->PlayContributionFull();
    _piggy->PlayContribution();
    CountTo(_collectedCoins, 0, &PiggyBankContributionController::ShowCollected);
}

// The piggy's animation can end after SkipAnimation has already set the final picture; the check
// keeps that late event from starting the motion again.
void PiggyBankContributionController::ShowTotal() {
    if (!_isPlaying)
        return;
    ShowPiggyBank(Object());
    // Read before the tween is built, because From places the group 100 lower and the resting
    // height has to be known for the way back.
    const float y = _totalGroup->GetTransform().AnchoredPosition().y;
    _motion = Sequence(this)
                  .Wait(kAfterContribution)
                  .Append(Tween::FadeTo(_collectedGroup, 0, 0.15f))
                  .Append(Tween::MoveAnchoredYTo(_totalGroup, y, kRise).From(y - kWay).SetEase(Ease::OutElastic))
                  .Join(Tween::FadeTo(_totalGroup, 1, 0.25f))
                  .Call([this] {
                      CountTo(_contentCoins, LXResourcesUtils::GetResourceAmount(Bank().CurrentContent()),
                              &PiggyBankContributionController::ShowContent);
                  });
    // Called while the total is only starting to rise. Listeners hear of the end at this point,
    // and from here SkipAnimation leaves the remaining motion alone.
    Finish();
}

// The tween reads and writes value through the reference for as long as it runs, so pass a member
// of this component and never a local. The tween is kept in _counts so that SkipAnimation can stop
// it.
void PiggyBankContributionController::CountTo(std::int64_t& value, std::int64_t end,
                                              void (PiggyBankContributionController::*show)()) {
    _counts.push_back(Tween::Value([&value] { return value; },
                                   [this, &value, show](std::int64_t now) {
                                       value = now;
                                       (this->*show)();
                                   },
                                   end, kCount)
                          .SetOwner(this));
}

void PiggyBankContributionController::ShowCollected() {
    _collectedText->SetText("+" + std::to_string(_collectedCoins));
}

// _wasFull still describes the bank before the level, so a bank that this level has filled shows
// its number. Only closing the popup opened from the icon updates it.
void PiggyBankContributionController::ShowContent() {
    _contentText->SetText(std::to_string(_contentCoins));
    _content->SetActive(!_wasFull);
    _fullText->SetActive(_wasFull);
}

void PiggyBankContributionController::SkipAnimation() {
    if (!_isPlaying)
        return;
    // Completing comes before the killing: should it run the motion's closing call, that call may
    // start a count, and the loop below catches it. A surviving count would write over the numbers
    // set afterwards.
    _motion.Complete();
    for (const Tween& count : std::exchange(_counts, {}))
        count.Kill();
    _collectedGroup->SetAlpha(0);
    _totalGroup->SetAlpha(1);
    _contentCoins = LXResourcesUtils::GetResourceAmount(Bank().CurrentContent());
    ShowContent();
    ShowPiggyBank(Object());
    Finish();
}

void PiggyBankContributionController::Finish() {
    // The exchange lets the sound and the event through once for each Play.
    if (!std::exchange(_isPlaying, false))
        return;
    Audio::Play("btn_close");
    ContributionAnimationFinished();
}

void PiggyBankContributionController::OnIconPressed() {
    if (!IsWindowOpen() || !Bank().Active())
        return;
    // The bank may have been emptied in the popup, so number, full state and picture are all read
    // again when it closes.
    PiggyBankPopupController::Open(TrackingOpenSource::PiggyBankPopup_ButtonEndLevel, Bind(this, [this] {
                                       _contentCoins = LXResourcesUtils::GetResourceAmount(Bank().CurrentContent());
                                       _wasFull = Bank().IsFull();
                                       ShowContent();
                                       ShowPiggyBank(Object());
                                   }));
}

void PiggyBankContributionController::VisitFields(FieldVisitor& fields) {
    fields.Required("piggy", _piggy);
    fields.Required("collectedGroup", _collectedGroup);
    fields.Required("collectedText", _collectedText);
    fields.Required("totalGroup", _totalGroup);
    fields.Required("content", _content);
    fields.Required("contentText", _contentText);
    fields.Required("fullText", _fullText);
    fields.Operation<&PiggyBankContributionController::OnIconPressed>("OnIconPressed", this);
}

// --- Places ----------------------------------------------------------------------------------------------------------

std::shared_ptr<Template> PiggyBankButtonOnMap::MapWidget() const {
    return Resources::Require<Template>("PiggyBank/map-button");
}

std::shared_ptr<Template> PiggyBankAfterLevel::EndLevelWidget(const BaseBoardController&) const {
    return Bank().LevelBankFillAmount() > 0 ? Resources::Require<Template>("PiggyBank/contribution") : nullptr;
}

std::shared_ptr<PopupInserter> PiggyBankPopups::CreateInserter(AutoPopup kind, bool) {
    // A new inserter for each request means its conditions are weighed afresh each time.
    return kind == AutoPopup::PiggyBank ? std::make_shared<PiggyBankPopupInserter>() : nullptr;
}

} // namespace Lexmoor
