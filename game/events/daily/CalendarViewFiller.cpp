/*
 * Builds the month's grid of day cells and passes their taps on to the grid's listeners.
 * DisplayMonth discards the old cells, puts blanks before the first day, then makes a cell for
 * each date and hands it a state and a puzzle. The cell looks up its own record to choose its
 * stars, played mark and glow. Today's puzzle is noted on the way, so SelectedPuzzle is current
 * only once DisplayMonth has run.
 */
#include "game/events/daily/CalendarViewFiller.h"

#include "game/ui/parts/SmallComponents.h"
#include "game/ui/time/TimeComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/GridLayout.h"

namespace Lexmoor {
namespace {

constexpr int kDaysOfWeek = 7;
constexpr int kMostWeeks = 6;

} // namespace

// A day ---------------------------------------------------------------------------------------------------------------

void CalendarDayController::Setup(const DateTime& date, CalendarDayState state,
                                  std::shared_ptr<DailyPuzzleModel> puzzle) {
    _puzzle = std::move(puzzle);
    const auto* record =
        _puzzle ? Service<PlayerDailyPuzzleModel>().GetFinishedDailyPuzzleModel(_puzzle->DateId) : nullptr;
    // Answers false when there is no puzzle or no record, so the flags below need no null checks
    // of their own.
    const auto has = [record](bool FinishedDailyPuzzleModel::* fact) { return record && record->*fact; };
    const bool isPlayed = has(&FinishedDailyPuzzleModel::Played);

    _dayNumberLabel->SetText(std::to_string(date.Day()));
    _dayNumberLabel->SetColor(state == CalendarDayState::Selected     ? _todayColor
                              : state == CalendarDayState::Selectable ? _sameMonthColor
                                                                      : _unselectableColor);
    _dayNumberLabel->Object().SetActive(!isPlayed);
    _playedMark->SetActive(isPlayed);
    // The stars follow the record alone, so they also show on a day whose number is still visible.
    for (int i = 0; std::cmp_less(i, _stars.size()); ++i)
        _stars[i]->SetActive(record && record->AchievedRewards > i);

    _todayGround->SetActive(state == CalendarDayState::Selected);
    _inMonthGround->SetActive(state == CalendarDayState::Selectable);
    // Glows only on a past day that is paid for, which a tap then starts without asking for
    // payment again.
    _glow->SetGlow(state == CalendarDayState::Selectable && has(&FinishedDailyPuzzleModel::Payed));
    // The handler is added, not replaced, so a second Setup on the same cell would raise
    // OnSelected twice per tap. DisplayMonth makes new cells each time, which avoids this. Today's
    // cell takes no taps either.
    if (state == CalendarDayState::Selectable)
        Get<Button>()->clicked.Add(Bind<&CalendarDayController::Select>(this));
    else
        Get<Button>()->SetEnabled(false);
}

void CalendarDayController::Select() {
    Audio::Play("btn_close");
    OnSelected(*this);
}

void CalendarDayController::VisitFields(FieldVisitor& fields) {
    fields.Required("dayNumberLabel", _dayNumberLabel);
    fields.Required("playedMark", _playedMark);
    fields.Required("todayGround", _todayGround);
    fields.Required("inMonthGround", _inMonthGround);
    fields.Required("glow", _glow);
    fields.Required("stars", _stars);
    fields.Required("todayColor", _todayColor);
    fields.Required("sameMonthColor", _sameMonthColor);
    fields.Required("unselectableColor", _unselectableColor);
}

// The month -----------------------------------------------------------------------------------------------------------

void CalendarViewFiller::DisplayMonth(const DateTime& today) {
    // The week day labels are made once and kept, as they are the same in every month; the days
    // below are rebuilt on each call.
    if (_weekDays->Object().ChildCount() == 0)
        AddWeekDays();
    _days->Object().DestroyChildren();
    // Cleared first, so that yesterday's puzzle doesn't linger when today has none.
    _selectedPuzzle = nullptr;

    const DateTime first(today.Year(), today.Month(), 1);
    const DateTime next = first.AddMonths(1);
    // Sunday is 0, so a month that starts on a Wednesday gets 3 blanks. The count then grows with
    // the days and gives the number of rows.
    int cells = first.DayOfWeek();
    for (int blank = 0; blank < cells; ++blank)
        SceneObject::Create("blank", &_days->Object());
    DailyPuzzleCollection& puzzles = Service<DailyPuzzleCollection>();
    for (DateTime date = first; date < next; date = date + std::chrono::days(1), ++cells) {
        const auto puzzle = puzzles.GetPuzzleForDay(date);
        // Comparing day numbers is enough, because the loop stays within today's month.
        const bool isToday = date.Day() == today.Day();
        // Today is Selected even without a puzzle. If today is the 10th, the 9th is Selectable
        // when it has a puzzle, while the 11th is UnSelectable in either case.
        const auto state = isToday                               ? CalendarDayState::Selected
                           : date.Day() > today.Day() || !puzzle ? CalendarDayState::UnSelectable
                                                                 : CalendarDayState::Selectable;
        auto& day = *_dayTemplate->Instantiate(&_days->Object(), CopyName::Same).Get<CalendarDayController>();
        day.Setup(date, state, puzzle);
        day.OnSelected.Add(Bind(this, [this](CalendarDayController& selected) { OnNewDaySelected(selected); }));
        if (isToday)
            _selectedPuzzle = puzzle;
    }

    // The rows of a short month share the room of six.
    const int weeks = (cells + kDaysOfWeek - 1) / kDaysOfWeek;
    const float height = _days->GetTransform().Height();
    const float cell = _dayTemplate->Root().GetTransform().Height();
    // The height is divided by at least 5 rows, so a four-row month is spaced like a five-row one.
    // With a height of 600 and cells of 90, 5 rows leave gaps of 30 and 6 rows leave 10.
    _days->SetSpacing({_days->Spacing().x, height / static_cast<float>(std::max(weeks, kMostWeeks - 1)) - cell});
}

void CalendarViewFiller::AddWeekDays() {
    std::vector<Ref<Text>> labels;
    for (int weekDay = 0; weekDay < kDaysOfWeek; ++weekDay) {
        SceneObject& label = _weekDayTemplate->Instantiate(&_weekDays->Object());
        label.Get<Locale::LocalizedTextBase>()->SetTextKey(DateLocalizationUtils::GetWeekDayTid(weekDay) + "_short");
        labels.emplace_back(label.Get<Text>());
    }
    // Started after the loop, when every label has its text, because the routine needs all of them
    // to find a common size.
    StartRoutine(FontEqualizer::EqualizeFontSizesRoutine(std::move(labels)));
}

void CalendarViewFiller::VisitFields(FieldVisitor& fields) {
    fields.Required("weekDays", _weekDays);
    fields.Required("days", _days);
    fields.Required("weekDay", _weekDayTemplate);
    fields.Required("day", _dayTemplate);
}

} // namespace Lexmoor
