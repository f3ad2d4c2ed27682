#pragma once

// How much is left of a time without adverts.

#include "game/ui/buttons/GameTypeButton.h"

#include "engine/base/Event.h"

namespace Lexmoor {

class CounterComponent;

/// Hides itself while there is no such time.
class NoAdsTimerWidget : public Component {
public:
    void OnAppear();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override { OnAppear(); }

private:
    void UpdateTimer();

    Ref<Text> _timer;
    Subscription _resourcesModified;
};

/// Leads to the offer that ends the adverts for good.
class TimedNoAdsButtonController : public GameTypeButtonImpl {
public:
    bool IsGameTypeActive() const override;
    bool IsGameTypeUnlocked() const override { return true; }
    bool MustDisplayUnlockAnimation() const override { return false; }
    void SetMustDisplayUnlockAnimation(bool) override {}
    bool MustDisplayAlertIcon() const override { return false; }
    int MustDisplayAlertNumber() const override { return 0; }

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;

private:
    void InitImpl() override;
    void OnClickImpl() override;
    void RestartCountdown();
    void OnTimeEnded();
    void OnResourcesModified();

    Ref<CounterComponent> _timeLeftCounter;
    bool _outOfTime = false;
    std::int64_t _secondsLeft = 0; // as the player's resources last said
    Subscription _resourcesModified;
};

} // namespace Lexmoor
