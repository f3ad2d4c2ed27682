#pragma once

#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Engine {
class GridLayout;
}

namespace Lexmoor {

class CardGlow;

enum class CalendarDayState { Selected, Selectable, UnSelectable };

/// One day of the month: today, one that has passed and can be opened, or one to come.
class CalendarDayController : public Component {
public:
    /// Raised when a day is tapped. Only days that have passed take taps.
    Event<CalendarDayController&> OnSelected;

    /// Without a puzzle it can't be chosen.
    void Setup(const DateTime& date, CalendarDayState state, std::shared_ptr<DailyPuzzleModel> puzzle);
    const std::shared_ptr<DailyPuzzleModel>& Puzzle() const { return _puzzle; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void Select();

    Ref<Text> _dayNumberLabel;
    Ref<SceneObject> _playedMark;
    Ref<SceneObject> _todayGround;
    Ref<SceneObject> _inMonthGround;
    Ref<CardGlow> _glow;
    std::vector<Ref<SceneObject>> _stars;
    Color _todayColor;
    Color _sameMonthColor;
    Color _unselectableColor;

    std::shared_ptr<DailyPuzzleModel> _puzzle;
};

/// The grid of a month's days, in weeks from Sunday.
class CalendarViewFiller : public Component {
public:
    Event<CalendarDayController&> OnNewDaySelected;

    /// The month of this date, which is today.
    void DisplayMonth(const DateTime& today);
    /// Today's; may be none.
    const std::shared_ptr<DailyPuzzleModel>& SelectedPuzzle() const { return _selectedPuzzle; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void AddWeekDays();

    Ref<GridLayout> _weekDays;
    Ref<GridLayout> _days;
    std::shared_ptr<Template> _weekDayTemplate;
    std::shared_ptr<Template> _dayTemplate;

    std::shared_ptr<DailyPuzzleModel> _selectedPuzzle;
};

} // namespace Lexmoor
