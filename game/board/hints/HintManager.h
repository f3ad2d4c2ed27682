#pragma once

// Help for a player who is stuck: after a while without progress, or after some wrong words, a bubble comes, an arrow
// points at a power-up, or the first letters of a word light up.

#include "game/board/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

#include <map>
#include <set>
#include <string>

namespace Lexmoor {

struct HintBubbleEvents;

/// The arrow over a power-up button, and the wiggle of its icon.
class HintPointer {
public:
    HintPointer(std::shared_ptr<Template> arrowTemplate, SceneObject& layer)
        : _arrowTemplate(std::move(arrowTemplate)), _layer(&layer) {}

    /// `side` is 1 when the arrow comes from the right, -1 from the left.
    void PointAt(PowerUpButtonController& button, float side, bool showsArrow, bool wigglesIcon);
    /// None while it points at nothing.
    PowerUpButtonController* Button() const;
    /// Each frame: the button moves with the window, and with banners.
    void FollowButton();
    /// The arrow shrinks away.
    Tween Withdraw();
    void Stop();

private:
    void Wiggle(SceneObject& part);
    void ShowArrow(float side);

    std::shared_ptr<Template> _arrowTemplate;
    Ref<SceneObject> _layer; // lies on the button
    Ref<HintArrowController> _arrow;
    Subscription _arrowDestroyed;
    Ref<PowerUpButtonController> _button;
    std::vector<Tween> _wiggles;
    Tween _appearing;
    Tween _bouncing;
};

class HintManager : public EngineObject {
public:
    enum class State { FEATURE_DEACTIVATE, ACTIVATING, ACTIVE, DEACTIVATING };
    /// The arrow shrinks away, or is gone at once.
    enum class DeactivationType { STANDARD, IMMEDIATE };

    HintManager(PowerUpButtonController& hintPowerUp, PowerUpButtonController& selectPowerUp,
                PowerUpButtonController& superHintPowerUp, std::shared_ptr<Template> arrowTemplate,
                BoardSceneController& scene, SceneObject& hintLayer);

    Event<> HintActivated;
    Event<> HintDeactivated;

    void SetBaseBoardController(BaseBoardController& board);
    void Update();

    /// The first lock withdraws what is shown; while any is held, the wait stands still.
    void AddLock(const std::string& locker, DeactivationType deactivationType = DeactivationType::STANDARD);
    void RemoveLock(const std::string& locker) { _locks.erase(locker); }
    /// Of the longest open word; false when there is none.
    bool HintFirstLetters();

    State CurrentState() const { return _state; }
    int CurrentFailCount() const { return _failCount; }
    size_t LockCount() const { return _locks.size(); }
    PowerUpButtonController& HintButton() const;
    PowerUpButtonController& SuperHintButton() const;

private:
    void ListenToScreens();
    void OnBubbleSpawn(HintBubbleEvents& bubble);
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word);
    void OnProgress();
    void SetFailCount(int count);
    void CheckPreloadBubble();

    void SetActivating();
    void UpdateActivating();
    void UpdateActive();
    void ActivateHint();
    void ShowGuidance();
    void DeactivateHint(DeactivationType type);
    void StopFirstLetters();
    PowerUpButtonController* ChoseHintToShow() const;
    void SpawnArrow();

    BoardSceneController& _scene;
    const ConfigModel& _globals;
    std::map<ResourceType, Ref<PowerUpButtonController>> _buttons;
    HintPointer _pointer;
    std::set<std::string> _locks;

    State _state = State::FEATURE_DEACTIVATE;
    float _timer = 0; // down while it waits, up while it shows
    float _timerHalfway = 0;
    float _nextActivationDuration = 0;
    float _hintActiveDuration = 0;
    int _failsBeforeHint = 0;
    int _failCount = 0;
    bool _hintFirstShown = false;
    bool _firstLettersWait = false; // for the finger to leave the wheel
    bool _bubbleSpawnedInLevel = false;
    bool _bubbleIsVisible = false;
    bool _bubblePreloaded = false;
};

/// Gives a letter every so many seconds, in the kinds of level for which the configuration says so.
class TimedHintManager {
public:
    TimedHintManager(Callback<> giveHint, Event<>& everyFrame, const AttrDic& intervals, LevelType levelType,
                     bool isAllowedGameMode);

    /// -1 when there is none.
    static float ParseInterval(const AttrDic& intervals, LevelType levelType);

    // A pause keeps the time that was counted.
    void ScheduleUpdate();
    void UnscheduleUpdate() { _frames.Reset(); }

private:
    void Update();

    Callback<> _giveHint;
    Event<>& _everyFrame;
    float _interval;
    float _timer;
    Subscription _frames;
};

} // namespace Lexmoor
