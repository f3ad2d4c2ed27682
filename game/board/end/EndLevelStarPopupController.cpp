/*
 * Turns the level's points into stars and moves the player towards the next star reward before
 * showing the way through the chapter. The base popup drives it: OnScoreCounted fixes the number
 * of stars and fills the star bar, OnScoreShown lights them, OnScorePaid adds them to the player,
 * and PlayBars runs the bars. The star bar has to be filled before the stars are paid, as it
 * starts from the player's old total.
 */
#include "game/board/end/EndLevelStarPopupController.h"

#include "game/board/end/EndLevelProgressBarWidget.h"
#include "game/board/end/EndLevelWidgets.h"
#include "game/board/level/BaseBoardController.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/model/config/GameModel.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/granting/LevelRewardProvider.h"
#include "game/tracking/Categories.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

constexpr float kSecondsBetweenStars = 0.3f;

/// After the last world comes the endless run, whose picture is the template's own.
void ShowChapterPicture(Image& image, int level) {
    const MapModel& map = Service<MapModel>();
    const MapCellData* cell = map.GetCellData(map.GetCellDataIndexForLevel(level));
    // With a cell, the image stays hidden until its texture has loaded, so the template's picture
    // does not show in its place. Without one, that picture is what should be seen.
    image.SetEnabled(!cell);
    if (cell)
        TextureLoadManager::LoadTexture(cell->NodeImage, image,
                                        {.OnSuccess = Bind(&image, [&image] { image.SetEnabled(true); })});
}

} // namespace

void EndLevelStarPopupController::Show(BaseBoardController& board) {
    PushPopup<IWonLevelPopup>(kTemplate, Bind<&BaseBoardController::ConfigureEndLevelPopup>(&board));
}

bool EndLevelStarPopupController::HasChapters() const { return Board().CurrentGameType != GameType::SAGA_MAP_INFINITE; }

void EndLevelStarPopupController::SetUpBars() {
    const bool hasPoints =
        LXResourcesUtils::GetResource(Board().Player(), ResourceType::CURRENT_LEVEL_TRAVEL_POINTS) > 0;
    _medal->SetActive(!hasPoints);
    // The stars are created unlit here; OnScoreShown calls Init again with the number achieved.
    if (hasPoints)
        _starWidget->Init(0);
    // The base does not know this bar, so it is hidden here. Appear needs it inactive.
    _starProgressBar->Object().SetActive(false);
    if (!HasChapters())
        return;
    const Chapter chapter = CurrentChapter();
    // No rewards are passed, so this bar shows levels alone; in this popup the rewards hang on the
    // stars.
    _chapterProgressBar->Init({.Base = chapter.First - 1, .Current = chapter.Level - 1, .Target = chapter.Last});
    ShowChapterPicture(*_currentChapterThumbnail, chapter.First);
    // The level after the chapter's last one belongs to the next chapter, or to no cell at all
    // after the last world.
    ShowChapterPicture(*_nextChapterThumbnail, chapter.Last + 1);
}

// Points become stars.

int EndLevelStarPopupController::ScoreToStars(std::int64_t score) const { return Board().StarsFor(score); }

void EndLevelStarPopupController::OnScoreCounted(std::int64_t total) {
    // A level without points gets no stars, whatever the board would answer for zero.
    _stars = total < 1 ? 0 : ScoreToStars(total);
    SetStarRewardMilestoneWidget();
}

void EndLevelStarPopupController::OnScoreShown() {
    _medal->SetActive(false);
    _starWidget->Init(_stars);
    _starWidget->StartAnimation();
}

void EndLevelStarPopupController::OnScorePaid() {
    LXResourcesUtils::ModifyResourceTracked(Board().Player(), ResourceType::STAR_POINTS, _stars, &Board(),
                                            Tracking::CategoryMap);
}

void EndLevelStarPopupController::SkipCurrentAnimation() {
    EndLevelPopupBase::SkipCurrentAnimation();
    _starWidget->SkipAnimation();
}

// Stars lead to rewards.

void EndLevelStarPopupController::SetStarRewardMilestoneWidget() {
    // If the last reward was at 20 stars, the next is at 30 and the player has 27, the bar starts
    // at 7 of 10. Three stars reach the reward and two do not.
    const std::int64_t before = LXResourcesUtils::GetResource(Board().Player(), ResourceType::STAR_POINTS);
    const auto next = NextStarReward(*Board().Handlers().LevelRewardProvider, static_cast<int>(before));
    // Without a next reward the bar stays unfilled: PlayBars leaves it out, and SettleRewards
    // finds nothing to grant.
    _hasRewardAhead = next.has_value();
    if (next)
        _starProgressBar->Init({.Base = next->PassedStars,
                                .Current = before,
                                .Target = next->Stars,
                                .Increase = _stars,
                                .UseStars = true,
                                .Rewards = {next->Model}});
}

void EndLevelStarPopupController::SettleRewards() { _starProgressBar->GrantReachedRewards(); }

Routine EndLevelStarPopupController::PlayBars() {
    // The flying stars set out from the lit ones, so the lighting has to be over first.
    co_await Until([this] { return !_starWidget->IsAnimating(); });
    if (_hasRewardAhead)
        co_await StarRewardAnimation();
    if (HasChapters())
        co_await ChapterRewardAnimation();
}

Routine EndLevelStarPopupController::StarRewardAnimation() {
    const Signal firstArrived, finished;
    Sequence stars(this);
    stars.SetId("[EndLevel] Star Stars Anim");
    // With three stars, the launches come 0, 0.3 and 0.6 seconds into the sequence, which runs
    // beside the bar's appearance. Each star raises the same signal, and the bar moves on the
    // first arrival, by all stars at once.
    for (int i = 0; i < _stars; ++i)
        stars.Call([this, i, firstArrived] { LaunchStar(i, firstArrived.Raiser()); }).Wait(kSecondsBetweenStars);
    co_await Appear(_starProgressBar->Object(), "[EndLevel] Star Bar Appear");
    // With no star in flight the signal would not come, so the routine ends with the bar standing
    // where it was.
    if (_stars == 0)
        co_return;
    co_await firstArrived;
    _starProgressBar->StartProgressBarAnimation(finished.Raiser());
    co_await finished;
}

void EndLevelStarPopupController::LaunchStar(int index, const Callback<>& onArrival) {
    // The index must have a star widget, so the board's star count may not exceed the number of
    // containers.
    const StarWidget& origin = *_starWidget->StarWidgets().at(index);
    auto& star = InstantiateAt<TravelingElementUIExtension>(origin.GetTransform().Position(), &Foreground(),
                                                            Resources::Require<Template>(StarAnimTemplate));
    star.Setup(origin.StarIcon().Object());
    star.OnStartArrival.Add(onArrival);
    star.TravelTo(_starProgressBar->GetTransform().Position());
}

void EndLevelStarPopupController::VisitFields(FieldVisitor& fields) {
    EndLevelPopupBase::VisitFields(fields);
    fields.Required("starProgressBar", _starProgressBar);
    fields.Required("currentChapterThumbnail", _currentChapterThumbnail);
    fields.Required("nextChapterThumbnail", _nextChapterThumbnail);
    fields.Required("starWidget", _starWidget);
    fields.Required("medal", _medal);
}

} // namespace Lexmoor
