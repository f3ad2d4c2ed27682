#pragma once

#include "game/board/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

class CounterComponent;

/// The countdown of a timed level. It stands still while the board is hidden or covered.
class TimeLeftController : public Component {
public:
    /// Starts it, or hides it in a level without a time.
    void OnLevelLoaded(BaseBoardController& board);
    /// One countdown for several levels.
    void OnBucketLoaded(BaseBoardController& board, int time);
    void LevelSuccess();

    void VisitFields(FieldVisitor& fields) override;

private:
    void Attach(BaseBoardController& board);
    void ResetTo(std::int64_t seconds);
    void OnTimeUpdated(std::int64_t secondsLeft);
    void OnTimeUpdatedContinuous(double secondsLeft);
    void OnTimeEnded();

    Ref<CounterComponent> _counter;
    Ref<Image> _fillerImage;
    Color _fillerNormalColor;
    Color _fillerLastCallColor;

    Ref<BaseBoardController> _board;
    float _levelTime = 0;
    int _lastSecondUpdate = 0;
    std::vector<Subscription> _subscriptions;
};

} // namespace Lexmoor
