#pragma once

// What ends a run of trivia, and the event's button on the map.

#include "game/ui/popups/PayOrVideoPopupController.h"

namespace Lexmoor {

class CounterComponent;
class ProgressBarWithSeparators;
class TriviaBoardController;

/// Every question was answered.
class TriviaEndLevelPopupController : public Component, public ICloseScreen {
public:
    static void SpawnPopup(TriviaBoardController& board);

    /// Counts the run.
    void Init(TriviaBoardController& board);
    void Close();

    void CloseScreen() override { Close(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<ProgressBarWithSeparators> _progress;
    Ref<TriviaBoardController> _board;
};

/// The time is up: another question for a price or a video.
class TriviaPayOrVideoPopupController : public PayOrVideoPopupController {
public:
    struct TriviaConfig : Config {
        int QuestionPassed = 0;
        int TotalQuestions = 0;
    };

    static void SpawnPopup(const TriviaConfig& config);

    void Init(const TriviaConfig& config);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<ProgressBarWithSeparators> _progress;
};

/// Shows while the event runs.
class TriviaWidgetController : public Component {
public:
    void OpenEventScreen();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Refresh();

    Ref<LocalizedTextBase> _title;
    Ref<CounterComponent> _counter;
    std::vector<Subscription> _subscriptions;
};

} // namespace Lexmoor
