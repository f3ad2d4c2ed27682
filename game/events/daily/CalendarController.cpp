/*
 * Runs the calendar screen from its opening to the start of a board. Each time it shows, it
 * rebuilds the view for today, and the grid supplies both today's puzzle and the taps on earlier
 * days. Puzzles that need paying for pass through a popup, which opens them in the player's model
 * before play. The screen's leaving flag ties the steps together: it is set when play begins and
 * cleared at the next show, and while it is set, a second start, closing, the redraw for a new day
 * and monthly claims are held back.
 */
#include "game/events/daily/CalendarController.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Offers.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/events/daily/CalendarViewFiller.h"
#include "game/events/daily/DailyEventModeHandlers.h"
#include "game/events/daily/DailyPuzzleBoardController.h"
#include "game/events/daily/MonthlyProgress.h"
#include "game/events/stickers/StickersScrollList.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/WallClock.h"
#include "game/model/levels/LevelModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/TimeComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/gestures/StaticBlurredImage.h"

#include "engine/animation/Tween.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {
namespace {

constexpr float kContentFade = 0.3f;

std::shared_ptr<Texture> BackgroundOf(const DateTime& date) {
    // The file numbers start at 1 while the week days start at 0, so Sunday loads daily_1 and
    // Saturday daily_7.
    const auto sprite =
        Resources::Load<Sprite>("DailyPuzzles/Backgrounds/daily_" + std::to_string(date.DayOfWeek() + 1));
    return sprite ? sprite->GetTexture() : nullptr;
}

bool IsToday(const DailyPuzzleModel& puzzle) { return puzzle.IsForDate(DateUtils::NowLocal()); }

int StarsOf(const DailyPuzzleModel& puzzle) {
    const auto* record = Service<PlayerDailyPuzzleModel>().GetFinishedDailyPuzzleModel(puzzle.DateId);
    return record ? record->AchievedRewards : 0;
}

} // namespace

// Showing it ----------------------------------------------------------------------------------------------------------

void CalendarController::OnCreate() {
    UIScreen& screen = *Get<UIScreen>();
    screen.Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
    screen.Shown.Add(Bind(this, [this](UIScreen&) { OnShown(); }));
    _grid->OnNewDaySelected.Add(Bind(this, [this](CalendarDayController& day) { PayOrWatchVideoAd(day.Puzzle()); }));
    _advertState =
        Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate.Subscribe([this](AdTypeState oldState, AdTypeState) {
            // Looking at the old state catches the end of an advert whatever state follows it.
            if (oldState == AdTypeState::Showing && !Get<UIScreen>()->IsLeaving()) // a board above does this itself
                Service<IOfferPopupSpotManager>().OnAfterInterstitial({});
        });
    Service<WallClock>().OnNewDay.Add(Bind<&CalendarController::OnNewDay>(this));
}

void CalendarController::Init(std::shared_ptr<Texture> background, bool play) {
    // This picture is the fallback: ShowToday replaces it whenever the landscape of the day can be
    // loaded.
    _puzzleBackground = std::move(background);
    _playsAtOnce = play;
}

void CalendarController::OnShow() {
    Get<UIScreen>()->SetLeaving(false); // the player is back from a puzzle
    // This has to follow the clearing of the flag, since ClaimMonthlyRewards drops any claim that
    // the bar raises while the screen is leaving.
    ShowToday();
    // Runs after ShowToday because it asks whether _active is on, which UpdateView has just
    // decided. It runs before OnAppear so that the finish action is in place when the top bar
    // starts to move.
    TryShowTutorial();
    TopBar().OnAppear();
    // PlayPuzzle faded the content out, and a first show hasn't faded it yet; setting 0 here makes
    // both start the fade from the same point.
    _content->SetAlpha(0);
    Tween::FadeTo(_content, 1, kContentFade);
}

// The end of the video asked for here comes back through the subscription made in OnCreate, which
// then tells the offer popups.
void CalendarController::OnShown() { Service<IInterstitialAdsManager>().PlayVideo(AdsSource::PushLevelEnd); }

void CalendarController::OnNewDay() {
    if (!Get<UIScreen>()->IsLeaving()) // else it is shown when the player comes back
        ShowToday();
}

void CalendarController::ShowToday() {
    // When no landscape loads, the former picture stays. OpenBoard later hands the same one to the
    // board, so the two match.
    if (auto landscape = TodaysLandscape::Picture())
        _puzzleBackground = std::move(landscape);
    _background->SetTexture(_puzzleBackground);
    _background->ApplyBlur();
    MonthlyProgress::SetUp(*_monthlyBar, Bind<&CalendarController::ClaimMonthlyRewards>(this));
    _monthlyBar->UpdateRewardsState();
    UpdateView();
}

void CalendarController::UpdateView() {
    const DateTime today = DateUtils::NowLocal();
    _monthLabel->SetTextKey(DateLocalizationUtils::GetMonthTid(today.Month()));
    _grid->DisplayMonth(today);
    // Read only after DisplayMonth, which clears the grid's puzzle and finds it again. It is a
    // reference into the grid, so another DisplayMonth would change it.
    const auto& puzzle = _grid->SelectedPuzzle();
    ShowState(puzzle ? StateOf(*puzzle) : SelectedPuzzleState::None);
    // Star i lights when more than i stars were won: 2 stars light numbers 0 and 1. Without a
    // puzzle they all go dark.
    for (int i = 0; std::cmp_less(i, _stars.size()); ++i)
        _stars[i]->SetActive(puzzle && StarsOf(*puzzle) > i);
    _stickers->UpdateView();
}

// An unfinished puzzle is Free whatever the settings say. A finished one with 2 of 3 stars is
// Replay if the config allows repeats; with 3 of 3, or with repeats turned off, it is
// UnReplayable.
CalendarController::SelectedPuzzleState CalendarController::StateOf(const DailyPuzzleModel& puzzle) const {
    if (!Service<PlayerDailyPuzzleModel>().IsDailyPuzzleFinished(puzzle.DateId))
        return SelectedPuzzleState::Free;
    const bool canRepeat = Service<ConfigModel>().GetGlobal<bool>("can_repeat_daily_puzzle");
    return canRepeat && StarsOf(puzzle) < puzzle.MostStars() ? SelectedPuzzleState::Replay
                                                             : SelectedPuzzleState::UnReplayable;
}

// All four objects are set from the one state, so exactly one is on and nothing remains from the
// state before.
void CalendarController::ShowState(SelectedPuzzleState state) {
    _active->SetActive(state == SelectedPuzzleState::Free);
    _repeat->SetActive(state == SelectedPuzzleState::Replay);
    _inactive->SetActive(state == SelectedPuzzleState::UnReplayable);
    _noPuzzle->SetActive(state == SelectedPuzzleState::None);
}

void CalendarController::TryShowTutorial() {
    auto& history = Service<ITutorialPopupsHistory>();
    if (history.HasVisitedPopup(CalendarPopupTutorialController::kId)) {
        // The exchange comes first in the condition, so the request to play at once is used up
        // even when today's puzzle isn't free. Otherwise coming back from a board could start a
        // puzzle unasked. While the tutorial is still unseen, the request is kept for a later
        // show.
        if (std::exchange(_playsAtOnce, false) && _active->IsActive())
            TopBar().SetOnCalendarAnimationFinishAction(Bind(this, [this] { PlayPuzzle(); }));
        return;
    }
    TopBar().SetOnCalendarAnimationFinishAction(Bind(this, [this, &history] {
        // The player may have started a puzzle before the animation ended. The popup is then not
        // marked as visited, so the next show tries again.
        if (Get<UIScreen>()->IsLeaving())
            return;
        history.VisitPopup(CalendarPopupTutorialController::kId);
        TopBar().OnCalendarStarsPressed();
    }));
}

TopBarView& CalendarController::TopBar() const { return _topBar->TopBarView(); }

void CalendarController::ClaimMonthlyRewards() {
    if (Get<UIScreen>()->IsLeaving())
        return; // it opens when the player is back, or at the puzzle's end
    // Claim may return nothing, in which case no reward is shown.
    if (const auto box = MonthlyProgress::Claim())
        Service<IRewardsAnimationManager>().ShowReward(*box);
}

void CalendarController::Close() {
    // Popping the screen now would take it away while its fade still has to open the board.
    if (Get<UIScreen>()->IsLeaving())
        return;
    Audio::Play("btn_close");
    PopScreen(*this);
}

// Playing -------------------------------------------------------------------------------------------------------------

void CalendarController::PlayPuzzle() { PlayPuzzle(_grid->SelectedPuzzle()); }

void CalendarController::PayOrWatchVideoAd() { PayOrWatchVideoAd(_grid->SelectedPuzzle()); }

// Serves both the repeat of today's puzzle and a tap on an earlier day. A paid puzzle plays at
// once, one with all its stars does nothing, and the others bring up the popup, including those
// with no record at all.
void CalendarController::PayOrWatchVideoAd(const std::shared_ptr<DailyPuzzleModel>& puzzle) {
    if (!puzzle)
        return;
    const auto* record = Service<PlayerDailyPuzzleModel>().GetFinishedDailyPuzzleModel(puzzle->DateId);
    // Checked before the stars, so a puzzle that was already paid for can be played even if its
    // record holds the most stars.
    if (record && record->Payed)
        return PlayPuzzle(puzzle);
    if (record && record->AchievedRewards >= puzzle->MostStars())
        return;

    const bool isToday = IsToday(*puzzle);
    const ConfigModel& globals = Service<ConfigModel>();
    PayOrVideoPopupController::Config config;
    // Today's puzzle and an older one have separate prices, and separate tracking categories
    // below.
    config.ResourceCost = isToday ? globals.GetEconomyGlobal<ResourcePool>("daily_puzzle_repeat_cost")
                                  : globals.GetEconomyGlobal<ResourcePool>("daily_puzzle_old_repeat_cost");
    config.TitleTid = "daily_puzzle_title";
    config.DescriptionTid = "daily_puzzle_pay_or_watch_desc";
    config.TrackSubcategory = isToday ? Tracking::CategoryRepeatDailyPuzzle : Tracking::CategoryRepeatOldDailyPuzzle;
    config.AdsSource = AdsSource::DailyPuzzle;
    // The callback holds its own share of the puzzle, so the decision still applies to it if a new
    // day rebuilds the grid while the popup is open.
    config.DecisionCallback =
        Bind(this, [this, puzzle](PayOrVideoPopupController::Decision decision) { OnDecided(puzzle, decision); });
    PushPopup<PayOrVideoPopupController>("DailyPuzzlePayOrVideoPopup", [config](PayOrVideoPopupController& popup) {
        popup.Init(config);
        Audio::Play("sfx_negative");
    });
}

void CalendarController::OnDecided(const std::shared_ptr<DailyPuzzleModel>& puzzle,
                                   PayOrVideoPopupController::Decision decision) {
    using Decision = PayOrVideoPopupController::Decision;
    // Paying and watching both go on to open the puzzle; closing the popup leaves the player's
    // model as it was.
    if (decision == Decision::Close)
        return;
    if (decision == Decision::WatchVideo)
        Audio::Play("sfx_stinger_game_lost");
    Service<PlayerDailyPuzzleModel>().OpenPaidPuzzle(*puzzle);
    PlayPuzzle(puzzle);
}

void CalendarController::PlayPuzzle(const std::shared_ptr<DailyPuzzleModel>& puzzle) {
    if (!puzzle || Get<UIScreen>()->IsLeaving())
        return;
    // Set before the fade starts, so a second tap during its 0.3 seconds is turned away by the
    // check above.
    Get<UIScreen>()->SetLeaving(true);
    Audio::Play("btn_main");
    TopBar().OnDisappear();
    // The board is pushed only when the content has faded out. The capture keeps the puzzle alive
    // until then.
    Tween::FadeTo(_content, 0, kContentFade).OnComplete([this, puzzle] { OpenBoard(puzzle); });
}

// Pushes the board scene and sets it up for this puzzle. The puzzle and the background are
// captured by value, so the set-up doesn't depend on what this screen shows by then.
void CalendarController::OpenBoard(const std::shared_ptr<DailyPuzzleModel>& puzzle) {
    PushAlone(
        BoardSceneController::kTemplate,
        UI::WithComponent<BoardSceneController>([puzzle, background = _puzzleBackground](BoardSceneController& board) {
            const auto makeController = [puzzle](HintManager& hints, BoardSceneController& scene) {
                return std::make_unique<DailyPuzzleBoardController>(hints, scene, puzzle);
            };
            // The controller and the handlers must come as a pair for the same puzzle:
            // DailyEndLevelPopupHandler casts the board to DailyPuzzleBoardController when the
            // puzzle is won.
            board.Init(makeController, LevelModel::kDailyPuzzleLevelNumber, background,
                       std::make_shared<DailyEventModeHandlers>(puzzle));
        }));
}

// Fields --------------------------------------------------------------------------------------------------------------

void CalendarController::VisitFields(FieldVisitor& fields) {
    fields.Required("grid", _grid);
    fields.Required("topBar", _topBar);
    fields.Required("content", _content);
    fields.Required("monthLabel", _monthLabel);
    fields.Required("monthlyBar", _monthlyBar);
    fields.Required("background", _background);
    fields.Required("stickers", _stickers);
    fields.Required("active", _active);
    fields.Required("inactive", _inactive);
    fields.Required("repeat", _repeat);
    fields.Required("noPuzzle", _noPuzzle);
    fields.Required("stars", _stars);
    // The cast picks the overload without arguments, which plays the grid's selected puzzle; the
    // bare name would be ambiguous. The same goes for PayOrWatchVideoAd.
    fields.Operation<static_cast<void (CalendarController::*)()>(&CalendarController::PlayPuzzle)>("PlayPuzzle", this);
    fields.Operation<static_cast<void (CalendarController::*)()>(&CalendarController::PayOrWatchVideoAd)>(
        "PayOrWatchVideoAd", this);
    fields.Operation<&CalendarController::Close>("Close", this);
}

std::shared_ptr<Texture> TodaysLandscape::Picture() { return BackgroundOf(DateUtils::NowLocal()); }

void TodaysLandscape::OnCreate() { Get<RawImage>()->SetTexture(Picture()); }

void CalendarPopupTutorialController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void CalendarPopupTutorialController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&CalendarPopupTutorialController::Close>("Close", this);
}

} // namespace Lexmoor
