#pragma once

// How the piggy bank looks, wherever it is shown.

#include "game/extras/piggy/PiggyBankManager.h"
#include "game/ui/parts/SmallComponents.h"

#include "engine/animation/Tween.h"

namespace Engine {
class Figure;
}

namespace Lexmoor {

class ProgressBar;
class SkeletalAnimationController;

enum class PiggyBankVisualState { EMPTY, READY_TO_COLLECT, FULL };
ENUM_NAMES(PiggyBankVisualState, EMPTY, READY_TO_COLLECT, FULL)

/// Brings what shows the bank on a screen, or on a part of one, up to date.
void ShowPiggyBank(const SceneObject& view, const PiggyBank& bank = Bank().Now());

/// Shows its object in some of the bank's states.
class PiggyBankStateComponentController : public ActiveStateController<PiggyBankVisualState> {};

/// Amounts, each where the template has a place for it.
class PiggyBankProgressComponentController : public Component {
public:
    void UpdateProgress(std::int64_t maximum, std::int64_t minimum, std::int64_t current);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _currentText;
    Ref<Text> _maximumText;
    Ref<Text> _minimumText; // what the bank must hold to be emptied
    Ref<ProgressBar> _progressBar;
};

/// The piggy, in the costume that the player has chosen. With `autoLoad` it shows the bank by itself, in any template.
class PiggyBankMainAnimationController : public Component {
public:
    /// A coin has dropped in, or the bank has been opened.
    Event<> AnimationFinished;

    void Load();
    void Hide();
    PiggyBankVisualState State() const { return _state; }
    void UpdateState(PiggyBankVisualState state);

    void PlayContribution();
    void PlayContributionFull();
    /// Returns how many seconds it takes.
    float PlayOpenBank();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void Fade(float alpha, float seconds);
    void PlayIdle();
    void Play(const char* clip, const char* sound, float mixSeconds);

    Ref<SkeletalAnimationController> _animation;
    Ref<Figure> _shown;
    Tween _fade;
    bool _loadsByItself = false;
    float _appearFadeDuration = 1;
    bool _standsStill = false;
    PiggyBankVisualState _state = PiggyBankVisualState::EMPTY;
};

} // namespace Lexmoor
