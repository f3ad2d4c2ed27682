/*
 * Decides when a stuck player gets help and which kind. A wait runs down in Update, or wrong words
 * add up, until ActivateHint tries a bubble first and then the first letters or the arrow.
 * Progress, a lock, a lost button or the end of the showing time leads through DeactivateHint back
 * to SetActivating and a new wait. `_timer` serves both phases, so its meaning depends on
 * `_state`. With the feature off the state stays FEATURE_DEACTIVATE, and neither wait nor wrong
 * words are counted.
 */
#include "game/board/hints/HintManager.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/powerups/PowerUpButtonController.h"
#include "game/board/preview/WordPreview.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/features/Features.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"

#include "engine/base/Clock.h"

namespace Lexmoor {

HintManager::HintManager(PowerUpButtonController& hintPowerUp, PowerUpButtonController& selectPowerUp,
                         PowerUpButtonController& superHintPowerUp, std::shared_ptr<Template> arrowTemplate,
                         BoardSceneController& scene, SceneObject& hintLayer)
    : _scene(scene), _globals(Service<ConfigModel>()), _buttons{{ResourceType::POWER_UP_HINT, &hintPowerUp},
                                                                {ResourceType::POWER_UP_SELECT, &selectPowerUp},
                                                                {ResourceType::POWER_UP_SUPER_HINT, &superHintPowerUp}},
      _pointer(std::move(arrowTemplate), hintLayer) {
    // Locks and bubbles are followed even when the feature is off, since these listeners are added
    // before the check.
    ListenToScreens();
    Service<IHintBubbleSpawnController>().BubbleSpawn.Add(Bind<&HintManager::OnBubbleSpawn>(this));
    if (!_globals.GetGlobal<bool>("hints_active"))
        return;

    scene.LevelStart.Add(Bind(this, [this] { _bubbleSpawnedInLevel = false; }));
    scene.OnPowerUpUsed.Add(Bind(this, [this](ResourceType) { OnProgress(); }));
    // The durations must be read before SetActivating, which takes its first wait from
    // `_nextActivationDuration`.
    _failsBeforeHint = _globals.GetGlobal<int>("fail_count_before_hint");
    _hintActiveDuration = _globals.GetGlobal<float>("hint_duration");
    _nextActivationDuration = _globals.GetGlobal<float>("hint_activation_timer");
    SetActivating();
}

void HintManager::SetBaseBoardController(BaseBoardController& board) {
    // The state is settled in the constructor, so a board handed over while the feature is off
    // adds no listener.
    if (_state != State::FEATURE_DEACTIVATE)
        board.WordValidation().OnWordValidated.Add(Bind<&HintManager::OnWordValidated>(this));
}

PowerUpButtonController& HintManager::HintButton() const { return *_buttons.at(ResourceType::POWER_UP_HINT); }

PowerUpButtonController& HintManager::SuperHintButton() const {
    return *_buttons.at(ResourceType::POWER_UP_SUPER_HINT);
}

// What holds the hints up.

void HintManager::ListenToScreens() {
    UI::Screens().ShowScreen().Add(Bind(this, [this](UI::UIScreen& screen) {
        if (!screen.Get<BoardSceneController>())
            AddLock(screen.Name(), DeactivationType::IMMEDIATE);
    }));
    for (auto* gone : {&UI::Screens().HiddenScreen(), &UI::Screens().RemovedScreen()})
        gone->Add(Bind(this, [this](UI::UIScreen& screen) { RemoveLock(screen.Name()); }));
}

void HintManager::AddLock(const std::string& locker, DeactivationType deactivationType) {
    // Locks are a set of names: the same name added twice is held once, and a single RemoveLock
    // frees it.
    if (_locks.empty()) {
        DeactivateHint(deactivationType);
        StopFirstLetters();
    }
    _locks.insert(locker);
}

// Progress and failure.

void HintManager::OnWordValidated(WordValidationResult result, bool, const std::string&) {
    // Every other result counts as a failure, whatever its reason.
    if (result == WordValidationResult::InBoard || result == WordValidationResult::InBonus)
        OnProgress();
    else
        SetFailCount(_failCount + 1);
}

void HintManager::OnProgress() {
    _bubblePreloaded = false;
    // Restored before the state is looked at, because the next SetActivating uses it up. When the
    // arrow is already shrinking, DeactivateHint does nothing, and the wait that follows the
    // shrinking still gets this longer or shorter first duration.
    _nextActivationDuration = _globals.GetGlobal<float>("hint_activation_timer");
    StopFirstLetters();
    if (_state == State::ACTIVATING)
        SetActivating();
    else
        DeactivateHint(DeactivationType::STANDARD);
    SetFailCount(0);
}

void HintManager::SetFailCount(int count) {
    _failCount = count;
    CheckPreloadBubble();
    if (count >= _failsBeforeHint)
        ActivateHint();
}

// Waiting and showing.

void HintManager::Update() {
    // HintFirstLetters found the wheel in use and left this flag; it is tried again here until the
    // finger is gone.
    if (_firstLettersWait && !_scene.LetterSelector().IsListening())
        HintFirstLetters();
    if (_state == State::ACTIVATING)
        UpdateActivating();
    else if (_state == State::ACTIVE)
        UpdateActive();
}

void HintManager::SetActivating() {
    _pointer.Stop();
    _state = State::ACTIVATING;
    // The first wait after progress differs from the repeated ones. With 20 and 40 seconds
    // configured, a player without progress waits 20, then 40 after each hint, until OnProgress
    // sets 20 again.
    _timer = std::exchange(_nextActivationDuration, _globals.GetGlobal<float>("hint_repeat_activation_timer"));
    _timerHalfway = _timer / 2;
}

void HintManager::UpdateActivating() {
    if (!_locks.empty())
        return;
    _timer -= Clock::Current().DeltaTime();
    CheckPreloadBubble();
    if (_timer < 0)
        ActivateHint();
}

void HintManager::UpdateActive() {
    _pointer.FollowButton();
    _timer += Clock::Current().DeltaTime();
    // A negative duration lets the hint stay until progress or a lock ends it. Without a button,
    // as with a bubble or letters, just the time counts.
    const bool hasLostButton = _pointer.Button() && !_pointer.Button()->Object().IsActiveInHierarchy();
    if (hasLostButton || (_hintActiveDuration >= 0 && _timer > _hintActiveDuration))
        DeactivateHint(DeactivationType::STANDARD);
}

void HintManager::ActivateHint() {
    _pointer.Stop();
    _timer = 0;
    // Wrong words start from zero again, so the next hint by failure needs the full number once
    // more.
    _failCount = 0;
    _state = State::ACTIVE;
    HintActivated(); // it may be withdrawn at once
    // OnBubbleSpawn marks the level, so no second bubble is asked for before the next LevelStart.
    // A bubble takes the place of arrow and letters.
    const bool hasBubble =
        _bubbleIsVisible || (!_bubbleSpawnedInLevel && Service<IHintBubbleSpawnController>().TrySpawnBubble(_scene));
    if (!hasBubble && _scene.Board().CanShowHintArrow())
        ShowGuidance();
}

void HintManager::ShowGuidance() {
    const bool mayPoint =
        _globals.GetGlobal<bool>("hint_arrow_animation") || _globals.GetGlobal<bool>("hint_icon_animation");
    bool showsLetters = _globals.GetGlobal<bool>("hint_first_letters_active") &&
                        _scene.Board().Player().Settings.HintFirstLettersEnabled;
    // The flag flips just when both kinds are possible, and starts false. With
    // "hint_animation_first" true, the first comparison is true == false, so the arrow or icon
    // comes first and the letters next; with false it is the other way round.
    if (mayPoint && showsLetters) // they take turns
        showsLetters =
            _globals.GetGlobal<bool>("hint_animation_first") == std::exchange(_hintFirstShown, !_hintFirstShown);
    // When no word is open, the letters' turn falls to the arrow.
    if (!(showsLetters && HintFirstLetters()) && mayPoint)
        SpawnArrow();
}

void HintManager::DeactivateHint(DeactivationType type) {
    if (_state != State::ACTIVE)
        return;
    _state = State::DEACTIVATING;
    // An immediate end, or a pointer with no arrow to shrink, has no tween to wait for and goes
    // straight to the next wait. Otherwise the state stays DEACTIVATING until the arrow has
    // shrunk, which keeps a second call from starting over.
    if (Tween leaving = type == DeactivationType::STANDARD ? _pointer.Withdraw() : Tween(); leaving.IsActive())
        leaving.SetOwner(this).OnComplete([this] { SetActivating(); });
    else
        SetActivating();
    HintDeactivated();
}

// The arrow.

PowerUpButtonController* HintManager::ChoseHintToShow() const {
    const auto buttonOf = [this](const Attr& name) -> PowerUpButtonController* {
        // An unknown name becomes NONE, which has no button, so the loop passes over it.
        const auto found = _buttons.find(ParseEnum<ResourceType>(name.ToString()).value_or(ResourceType::NONE));
        return found == _buttons.end() ? nullptr : found->second.Get();
    };
    for (const Attr& name : _globals.GetGlobal<AttrList>("hint_priority_order")) {
        PowerUpButtonController* button = buttonOf(name);
        if (button && _scene.Board().Player().Resources().Get(button->ResourceType()) > 0 &&
            button->Object().IsActiveInHierarchy() && button->Unlocked())
            return button;
    }
    // The fallback is not asked for stock or unlocking; SpawnArrow still checks that it is
    // visible.
    return buttonOf(_globals.GetGlobal("default_hint_to_show"));
}

void HintManager::SpawnArrow() {
    PowerUpButtonController* button = ChoseHintToShow();
    // With nothing to point at, the hint ends at once and the repeated wait begins.
    if (!button || !button->Object().IsActiveInHierarchy())
        return DeactivateHint(DeactivationType::STANDARD);
    // The arrow comes from the side where the scene lies: a button left of it gets 1, one to the
    // right -1.
    const bool isOnTheLeft = button->GetTransform().Position().x < _scene.GetTransform().Position().x;
    _pointer.PointAt(*button, isOnTheLeft ? 1 : -1, _globals.GetGlobal<bool>("hint_arrow_animation"),
                     _globals.GetGlobal<bool>("hint_icon_animation"));
}

// The first letters.

bool HintManager::HintFirstLetters() {
    const auto open = _scene.Board().OpenWords();
    LetterSelector& wheel = _scene.LetterSelector();
    // Postponed letters still return true, so ShowGuidance doesn't send an arrow as well.
    _firstLettersWait = !open.empty() && wheel.IsListening();
    // The maximum needs a list that isn't empty. Of equally long words the first is taken.
    if (!open.empty() && !_firstLettersWait)
        wheel.Preview().DoHintAnimation(wheel, *std::ranges::max(open, {}, &WordData::Length));
    return !open.empty();
}

void HintManager::StopFirstLetters() {
    // Without this, Update would still start letters that were waiting for the finger.
    _firstLettersWait = false;
    _scene.LetterSelector().Preview().ResetHint();
}

// The bubble.

void HintManager::CheckPreloadBubble() {
    // Half is rounded down: with 5 failures needed, the bubble is loaded at the second. A failed
    // load is tried again at the next check.
    const bool isHalfway = (_timer > 0 && _timer < _timerHalfway) || _failCount == _failsBeforeHint / 2;
    if (isHalfway && !_bubblePreloaded && !_bubbleSpawnedInLevel)
        _bubblePreloaded = Service<IHintBubbleSpawnController>().TryPreload();
}

void HintManager::OnBubbleSpawn(HintBubbleEvents& bubble) {
    _bubbleSpawnedInLevel = _bubbleIsVisible = true;
    for (auto* gone : {&bubble.Popped, &bubble.TravelEnd, &bubble.ObjectDestroyed})
        gone->Add(Bind(this, [this] { _bubbleIsVisible = false; }));
}

TimedHintManager::TimedHintManager(Callback<> giveHint, Event<>& everyFrame, const AttrDic& intervals,
                                   LevelType levelType, bool isAllowedGameMode)
    : _giveHint(std::move(giveHint)), _everyFrame(everyFrame),
      _interval(isAllowedGameMode ? ParseInterval(intervals, levelType) : 0), _timer(_interval) {
    ScheduleUpdate();
}

float TimedHintManager::ParseInterval(const AttrDic& intervals, LevelType levelType) {
    // The configuration's keys must be the level type's name in lower case.
    const auto interval = intervals.TryGet(ToLower(EnumName(levelType)));
    return interval ? interval->AsValue().ToFloat() : -1;
}

void TimedHintManager::ScheduleUpdate() {
    if (_interval > 0)
        _frames = _everyFrame.Subscribe([this] { Update(); });
}

void TimedHintManager::Update() {
    _timer -= Clock::Current().DeltaTime();
    if (_timer > 0)
        return;
    // The overshoot is dropped: with an interval of 10, a timer at -0.04 goes back to 10, not
    // 9.96. One frame gives one letter at most.
    _timer = _interval;
    _giveHint();
}

} // namespace Lexmoor
