#pragma once

// The home of the daily puzzles: the month's days with their stars, today's puzzle, the month's rewards, and the
// stickers that the stars open.

#include "game/contracts/Forward.h"
#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/map/page/MapNeighbours.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/popups/PayOrVideoPopupController.h"

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}
namespace Brindle::UIComponents {
class StaticBlurredImage;
}

namespace Lexmoor {

class CalendarViewFiller;
class ProgressBarWithSeparators;
class StickersScrollList;
class TopBarController;
class TopBarView;

class CalendarController : public Component, public ICalendarScreen, public ICloseScreen {
public:
    /// What the player can do with today's puzzle.
    enum class SelectedPuzzleState { None, Free, Replay, UnReplayable };

    void Init(std::shared_ptr<Texture> background, bool play) override;

    /// Today's.
    void PlayPuzzle();
    /// Opens today's puzzle anew.
    void PayOrWatchVideoAd();
    void Close();
    void CloseScreen() override { Close(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void OnShow();
    void OnShown();
    void OnNewDay();
    void ShowToday();
    void UpdateView();
    void ShowState(SelectedPuzzleState state);
    SelectedPuzzleState StateOf(const DailyPuzzleModel& puzzle) const;
    void TryShowTutorial();

    void PayOrWatchVideoAd(const std::shared_ptr<DailyPuzzleModel>& puzzle);
    void OnDecided(const std::shared_ptr<DailyPuzzleModel>& puzzle, PayOrVideoPopupController::Decision decision);
    void PlayPuzzle(const std::shared_ptr<DailyPuzzleModel>& puzzle);
    void OpenBoard(const std::shared_ptr<DailyPuzzleModel>& puzzle);
    void ClaimMonthlyRewards();
    TopBarView& TopBar() const;

    Ref<CalendarViewFiller> _grid;
    Ref<TopBarController> _topBar;
    Ref<CanvasGroup> _content;
    Ref<Locale::LocalizedTextBase> _monthLabel;
    Ref<ProgressBarWithSeparators> _monthlyBar;
    Ref<UIComponents::StaticBlurredImage> _background;
    Ref<StickersScrollList> _stickers;
    // One of these shows.
    Ref<SceneObject> _active;
    Ref<SceneObject> _inactive;
    Ref<SceneObject> _repeat;
    Ref<SceneObject> _noPuzzle;
    std::vector<Ref<SceneObject>> _stars;

    std::shared_ptr<Texture> _puzzleBackground;
    bool _playsAtOnce = false;
    Subscription _advertState;
};

/// Gives the raw image on its object the landscape of the day of the week. None of them lies in the dark.
class TodaysLandscape : public Component {
public:
    /// May be none.
    static std::shared_ptr<Texture> Picture();

    void OnCreate() override;
};

/// Of the template "Tutorials/PopupTutorialCalendarVariant".
class CalendarPopupTutorialController : public Component {
public:
    static constexpr const char* kId = "id_calendar_tutorial_popup";

    void Close();

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
