/*
 * Drives the popup from its filling to its closing. Init or InitAsStartScreen has to run before
 * OnStart, because PlayIntro reads what they set; a null _board marks the start screen from then
 * on. The intro plays reward, grid and progress bar one after another and brings up the buttons
 * last. After that the timer and the schedule call ShowButtons again, which asks the feature
 * afresh each time. The ways out meet in DoClose, which settles the level through
 * _levelMarkedFinished and then hands over to the board or the map.
 */
#include "game/minigames/word_row/WordRowEndLevelPopupController.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/store/Offers.h"
#include "game/contracts/store/Store.h"
#include "game/hud/TopBarView.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/minigames/word_row/WordRowBoardController.h"
#include "game/minigames/word_row/WordRowWordPreview.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/social/sharing/ShareController.h"
#include "game/tracking/Categories.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/layout/GridLayout.h"

namespace Lexmoor {
namespace {

constexpr float kFadeSeconds = 0.3f;
constexpr float kButtonDelay = 1;
constexpr float kLetterDelay = 0.065f;

// The part is active from the start of the delay, not from the start of the fade. Show relies on
// this to see that a part is already on its way.
void FadeIn(SceneObject& part, float delay) {
    part.SetActive(true);
    Tween::FadeTo(part.GetOrAdd<CanvasGroup>(), 1, kFadeSeconds).From(0.0f).SetDelay(delay);
}

// May be called again with the same answer: an active part is left alone, so its fade doesn't
// start over each time ShowButtons runs. Hiding takes effect at once.
void Show(SceneObject& part, bool isShown) {
    if (!isShown)
        part.SetActive(false);
    else if (!part.IsActive())
        FadeIn(part, kButtonDelay);
}

// Any state other than the two named gives the white square, so a shared row has as many squares
// as the guess has letters.
const char* SquareOf(WordRowLetterState state) {
    switch (state) {
    case WordRowLetterState::CorrectPosition:
        return "🟩";
    case WordRowLetterState::IncorrectPosition:
        return "🟨";
    default:
        return "⬜";
    }
}

} // namespace

// No board is handed over, so _board stays null and _result stays None. The title, the grid, the
// sound and DoClose all go by that.
void WordRowEndLevelPopupController::SpawnAsStartScreen() {
    PushPopup<WordRowEndLevelPopupController>(kTemplate,
                                              [](WordRowEndLevelPopupController& popup) { popup.InitAsStartScreen(); });
}

void WordRowEndLevelPopupController::Init(WordRowBoardController& board, BoardResult result) {
    _board = &board;
    _result = result;
    _guesses = board.WordRowMatrix();
    _totalRows = board.Level().Rows;
    // DoClose shows the bar again only if another level follows; on the way out of the board it
    // stays hidden.
    board.TopBar().Object().SetActive(false);
    // Has to come before WinLevel: the popup keeps the word's number and the milestone progress as
    // they were before the win, and PlayProgressBar adds the one step itself. Filled afterwards,
    // the bar would start from a count that already holds this word.
    FillData();
    if (result == BoardResult::Success) {
        _win = _feature->WinLevel();
        if (_win.Reward)
            _panel->GetOrAdd<CanvasGroup>().SetAlpha(0); // there is little on it before the gift
        // WinLevel has finished the word already. Without this mark TryFinishLevel would report a
        // loss on closing, for a level that was won.
        _levelMarkedFinished = true;
    }
    Service<IInterstitialAdsManager>().OnLevelEnded(board.GetAdsSource());
}

void WordRowEndLevelPopupController::InitAsStartScreen() {
    _levelMarkedFinished = true; // none is being played
    FillData();
}

void WordRowEndLevelPopupController::OnStart() {
    if (_board)
        Audio::Play(_result == BoardResult::Success ? "stg_mp_win" : "stg_mp_lose");
    StartRoutine(PlayIntro());
}

void WordRowEndLevelPopupController::FillData() {
    // Set first, as everything below reads it. The event id and the counters are copied, since the
    // feature moves on while the popup is open; IsLevelOpen later compares the copied id with the
    // present one.
    _feature = &Service<WordRowFeature>();
    _eventId = _feature->EventId();
    _levelNumber = _feature->LanguageProgress().CurrentLevelIndex + 1;
    _milestonesProgress = _feature->MilestonesProgress();
    _title->SetTextKey(TitleTid());
    _subtitle->SetLocalizedTextKey(
        LocalizeTextKey("tid_wordrow_end_level_subtitle").AddParamText(std::to_string(_levelNumber)));
    _waitingPicture->SetActive(!_board);
    FillGrid();
    InitProgressBar();
    // Only the first resource of the price is used. Without a price the widget is not set up, and
    // ShowButtons keeps it hidden because CostLevel is empty.
    if (const auto [name, amount] = _feature->CostLevel().FirstElement(); !name.empty())
        _playWithCost->Init(ResourcesCost({{name, amount}}), Bind<&WordRowEndLevelPopupController::OnPaidLevel>(this),
                            Bind<&WordRowEndLevelPopupController::OfferShop>(this), Tracking::CategoryWordRow,
                            "play_with_cost");
}

std::string WordRowEndLevelPopupController::TitleTid() const {
    if (_result == BoardResult::None)
        return "tid_wordrow_announcement_title";
    if (_result != BoardResult::Success)
        return "tid_wordrow_level_lose";
    const size_t guesses = _guesses.size();
    // One guess gives the first title, two or three the second, four or five the third, and six or
    // more the last.
    return guesses < 2 ? "combo_06" : guesses < 4 ? "combo_04" : guesses < 6 ? "combo_02" : "tid_wordrow_win_6_tries";
}

void WordRowEndLevelPopupController::FillGrid() {
    // This also covers the start screen, where there is no board to ask for the tiles' pictures.
    if (_guesses.empty())
        return;
    const Vector2 room = _grid->GetTransform().GetRect().Size();
    const auto columns = static_cast<float>(_guesses.front().size()), rows = static_cast<float>(_guesses.size());
    // The largest square that fits both ways, but no larger than the template's cell. With 500 by
    // 600 of room, 5 letters, 4 guesses, a cell of 120 and a spacing of 10, the least of 120, 100
    // and 150 is 100, which leaves a side of 90.
    const float side = std::min({_grid->CellSize().x, room.x / columns, room.y / rows}) - _grid->Spacing().x;
    _grid->SetCellSize({side, side});
    // The tiles are added in one run, so the column count alone breaks them into guesses. It comes
    // from the first guess, so the others must be just as long.
    _grid->SetColumns(static_cast<int>(columns));
    for (const WordRowStates& guess : _guesses)
        for (const WordRowLetterState state : guess)
            _letterTemplate->Instantiate(&_grid->Object())
                .Get<Image>()
                ->SetSprite(_board->WordRowPreview().VisualsOf(state).TileBackground);
}

// --- Milestones ------------------------------------------------------------------------------------------------------

void WordRowEndLevelPopupController::InitProgressBar() {
    const int goal = _feature->MilestonesGoal();
    // _milestones stays empty then, and PlayIntro skips the bar for that reason.
    if (goal < 1)
        return;
    _milestones = _feature->Event().Milestones;
    _progressBar->ClaimImmediately = true;
    _progressBar->Init(_milestonesProgress, goal, 0, goal);
    for (size_t i = 0; i < _milestones.size(); ++i) {
        const LevelRewardModel& milestone = *_milestones[i];
        // The callback raises _isMilestoneOpen, which PlayProgressBar waits for before it shows
        // the milestone's reward.
        _progressBar->CreateRewardAtSeparator(
            static_cast<int>(i), milestone.Level, milestone.VisualsId, _milestonesProgress >= milestone.Level,
            Bind(this, [this](int) { _isMilestoneOpen = true; }), 0, milestone.RewardImage());
    }
    SetRewardFeedbackText(_milestonesProgress);
}

/// How many words are missing.
void WordRowEndLevelPopupController::SetRewardFeedbackText(int progress) {
    // Milestones already reached keep no such text. With goals at 3 and 10 and a progress of 2,
    // the first says that one word is missing, in the singular, and the second that 8 are.
    for (const auto& milestone : _milestones) {
        const int missing = milestone->Level - progress;
        if (missing < 1)
            continue;
        LocalizeTextKey text(missing == 1 ? "tid_wordrow_reward_feedback_singular"
                                          : "tid_wordrow_reward_feedback_prulal");
        _progressBar->SetRewardFeedbackText(milestone->Level, text.AddParamText(std::to_string(missing)).Localize());
    }
}

// --- The intro -------------------------------------------------------------------------------------------------------

Routine WordRowEndLevelPopupController::PlayIntro() {
    // Init made the panel transparent if there is a reward, so it must be faded in here, once the
    // reward's popup is gone.
    if (_win.Reward) {
        co_await ShowReward(*_win.Reward);
        FadeIn(*_panel, 0);
    }
    if (ShowTimeLeft())
        FadeIn(*_timerContainer, 0.5f);
    if (!_guesses.empty())
        co_await PlayGrid();
    if (!_milestones.empty())
        co_await PlayProgressBar();
    ShowButtons();
    if (_feature->IsEventActive() && !HasMoreLevelsToPlay())
        Service<IOfferPopupSpotManager>().OnWordRowBeforeLevel({});

    // What is offered may change while the popup is open.
    const auto update = Bind<&WordRowEndLevelPopupController::ShowButtons>(this);
    _timer->OnTimeEnded.Add(update);
    _feature->Schedule.ScheduleFinished.Add(update);
    _feature->Schedule.ScheduleStarted.Add(Bind(this, [this](const FeatureSchedule&, std::int32_t) { ShowButtons(); }));
}

/// Until the next word comes, or the next event with its own; false when no more can come.
bool WordRowEndLevelPopupController::ShowTimeLeft() {
    const FeatureScheduleManager& schedule = _feature->Schedule;
    const std::int64_t next = _feature->NextLevelTimestamp();
    // The feature answers 0 if no word is on its way.
    if (next <= 0)
        return false;
    // Whichever comes first is counted down to. At time 1000, with the next word due at 4600 and
    // the event ending at 3000, the duration is 2000.
    _timer->SetUpWithDuration(std::min(next, _feature->EventEndTimestamp()) - schedule.ScheduleTimestamp(), true,
                              CounterComponent::DisplayType::SHORT);
    return true;
}

/// Until its popup has closed.
Routine WordRowEndLevelPopupController::ShowReward(RewardsAnimationConfig reward) {
    // The flag is shared between the routine and the callback, so it stays valid for whichever of
    // them lasts longer.
    const auto isClosed = std::make_shared<bool>(false);
    reward.OnClose = [isClosed] { *isClosed = true; };
    Service<IRewardsAnimationManager>().ShowReward(reward);
    while (!*isClosed)
        co_await NextFrame();
}

Routine WordRowEndLevelPopupController::PlayGrid() {
    co_await Seconds(0.5f);
    FadeIn(_grid->Object(), 0.1f);
    const size_t letters = _grid->Object().ChildCount();
    for (size_t i = 0; i < letters; ++i)
        Tween::ScaleTo(_grid->Object().Child(i), 1, kFadeSeconds)
            .From(0.0f)
            .SetEase(Ease::OutBack)
            .SetDelay(0.1f + static_cast<float>(i) * kLetterDelay);
    // Roughly until the last letter has grown. With 30 letters the last one starts at 1.985
    // seconds and is done at 2.285, while this waits 2.2, so the next part sets in just before.
    co_await Seconds(0.25f + static_cast<float>(letters) * kLetterDelay);
}

Routine WordRowEndLevelPopupController::PlayProgressBar() {
    FadeIn(_progressBar->Object(), 0.5f);
    co_await Seconds(0.75f);
    // A lost word, or the start screen, only shows the bar where it stands.
    if (_result != BoardResult::Success)
        co_return;
    const auto isFilled = std::make_shared<bool>(false);
    // One step on from the progress before the win, and not MilestonesProgress asked anew, since
    // that wraps at the goal: with a goal of 10 and 9 words done the bar must fill to 10, not fall
    // back to 0.
    _progressBar->SetValueAnimated(_milestonesProgress + 1, [isFilled] { *isFilled = true; }, 0.25f);
    while (!*isFilled)
        co_await NextFrame();
    SetRewardFeedbackText(_milestonesProgress + 1);
    _progressBar->UpdateRewardsState(); // its box shakes and opens
    if (!_win.Milestone)
        co_return;
    while (!_isMilestoneOpen)
        co_await NextFrame();
    co_await ShowReward(*_win.Milestone);
}

void WordRowEndLevelPopupController::ShowButtons() {
    // The timer and the schedule may still call while the popup goes away; by then the buttons
    // must stay as they are.
    if (_isClosing)
        return;
    // Next and close exclude each other, so there is always one way out. Paying is offered only in
    // a running event that has no word left.
    const bool isActive = _feature->IsEventActive(), hasMore = isActive && HasMoreLevelsToPlay();
    if (_result == BoardResult::Success)
        Show(*_shareButton, isActive);
    else if (_result == BoardResult::Failure)
        Show(*_retryButton, isActive && IsLevelOpen() && _feature->Event().RowsPerRetry > 0);
    if (_retryOffer && !GoesOn()) // the event has ended behind it
        _retryOffer->CloseScreen();
    Show(*_nextButton, hasMore);
    Show(*_closeButton, !hasMore);
    Show(_playWithCost->Object(), isActive && !hasMore && !_feature->CostLevel().IsEmpty());
    _timerContainer->SetActive(isActive && ShowTimeLeft());
}

// --- The buttons -----------------------------------------------------------------------------------------------------

/// The level that the popup shows counts among those that are left until it is finished, or another event begins.
bool WordRowEndLevelPopupController::IsLevelOpen() const {
    return !_levelMarkedFinished && _eventId == _feature->EventId();
}

/// An event may follow itself. Between its runs none is on for a moment.
bool WordRowEndLevelPopupController::GoesOn() const {
    return IsLevelOpen() && _feature->EventEndTimestamp() > _feature->Schedule.ScheduleTimestamp();
}

bool WordRowEndLevelPopupController::HasMoreLevelsToPlay() const {
    // The level on show doesn't count as one more. With one level available the answer is no while
    // it is still open, as 1 > 1 fails, and yes once it is marked finished, as 1 > 0 holds.
    return _feature->AmountLevelsAvailable() > (IsLevelOpen() ? 1 : 0);
}

void WordRowEndLevelPopupController::TryFinishLevel() {
    // If another event has begun meanwhile, the level went with the old one, and losing it now
    // would hit the new event's progress.
    if (IsLevelOpen())
        _feature->LoseLevel();
    _levelMarkedFinished = true;
}

void WordRowEndLevelPopupController::OnClose() {
    if (_board)
        _board->TryPlayAutoInterstitialAds(InterstitialAdSpot::EndLevelAfter);
    DoClose(false);
}

void WordRowEndLevelPopupController::OnNextLevel() {
    const bool playsOn = HasMoreLevelsToPlay() && _feature->IsEventActive();
    if (playsOn && _board) // the start screen leads straight to the game
        Service<IInterstitialAdsManager>().PlayVideo(AdsSource::PushWordRowNextLevel);
    DoClose(playsOn);
}

void WordRowEndLevelPopupController::DoClose(bool openNewWordRow) {
    // Closing runs once: a second press, or a press during the closing, ends here and can't settle
    // the level twice.
    if (std::exchange(_isClosing, true))
        return;
    Audio::Play("btn_close");
    TryFinishLevel();
    // The board goes on only when the popup's screen is removed. The callback therefore takes the
    // board and the choice along and uses nothing of the popup.
    if (_board)
        Get<UIScreen>()->Remove.Add(Bind(_board.Get(), [board = _board.Get(), openNewWordRow](UIScreen&) {
            if (!openNewWordRow)
                return board->BoardScene().QuitLevel(false, false);
            board->TopBar().Object().SetActive(true);
            board->BoardScene().PlayNextLevel();
        }));
    else if (PortraitMenuControl* menu = openNewWordRow ? PortraitMenuControl::Find() : nullptr)
        menu->GetSagaMap().OpenWordRow("play_with_cost");
    PopPopup(*this);
}

void WordRowEndLevelPopupController::OnRetry() {
    PayOrVideoPopupController::SpawnPopup(Bind(this, [this](PayOrVideoPopupController& popup) {
        PayOrVideoPopupController::Config config;
        config.ResourceCost = {ResourceType::GOLD, _feature->Event().RetryGoldCost};
        config.TitleTid = "tid_wordrow_retry_title";
        config.DescriptionText = LocalizeTextKey("tid_wordrow_retry_description")
                                     .AddParamText(std::to_string(_feature->Event().RowsPerRetry))
                                     .Localize();
        config.TrackSubcategory = Tracking::CategoryRepeatWordRow;
        config.AdsSource = AdsSource::RepeatWordRow;
        config.DecisionCallback = Bind<&WordRowEndLevelPopupController::OnRetryDecision>(this);
        popup.Init(config);
        // Kept so that ShowButtons can close the offer once the event is over. It is called right
        // away, in case that has already happened.
        _retryOffer = &popup;
        ShowButtons();
    }));
}

void WordRowEndLevelPopupController::OnRetryDecision(PayOrVideoPopupController::Decision decision) {
    using enum PayOrVideoPopupController::Decision;
    if (decision == Close)
        return;
    AttrDic data;
    data.SetValue("pay_method", decision == WatchVideo ? "video" : "currency");
    _feature->Track("wordrow.retry", data);
    // CurrentLevel turns each retry into RowsPerRetry more rows. The level still counts among the
    // available ones, so once it is marked finished below, HasMoreLevelsToPlay finds it and
    // OnNextLevel leads back into it.
    ++_feature->LanguageProgress().CurrentLevelProgress.Retries;
    _levelMarkedFinished = true; // the level goes on: closing mustn't lose it
    OnNextLevel();
}

void WordRowEndLevelPopupController::OnPaidLevel() {
    _playWithCost->Object().SetActive(false); // it is paid once
    Audio::Play("sfx_stinger_positive_achievement_02");
    // Asked before closing, while the failed level may still be open. It then takes one of the two
    // levels set by BuyLevel and the bought one is the other, so HasMoreLevelsToPlay sees 2 > 1
    // and the game goes on.
    _feature->BuyLevel(IsLevelOpen());
    OnNextLevel();
}

void WordRowEndLevelPopupController::OfferShop() {
    Audio::Play("btn_shop");
    const std::string lacking = _feature->CostLevel().FirstElement().Name;
    Service<IShop>().Open(TrackingOpenSource::WordChallenge_PayLevel, LXResourcesUtils::ResourceNameToType(lacking));
}

// --- Sharing ---------------------------------------------------------------------------------------------------------

void WordRowEndLevelPopupController::OnShare() {
    auto& sharing = Service<ShareController>();
    // Subscriptions from an earlier press are dropped first, so they don't pile up. The new ones
    // are made before sharing starts, so that an end that comes at once still hides the indicator.
    _sharing.clear();
    for (auto* end : {&sharing.OnShareReady, &sharing.OnShareFailed})
        _sharing.push_back(end->Subscribe([this] { _sharingIndicator->SetActive(false); }));
    _sharingIndicator->SetActive(true);
    sharing.ShareWithCustomText(GetShareText(), ShareType::ALL, false);
    _feature->Track("wordrow.share");
}

std::string WordRowEndLevelPopupController::GetShareText() const {
    // Word 12 solved with the third of six rows reads "#12 3/6". Below it the guesses appear as
    // squares only, so the text doesn't give the word away.
    std::string text = Format("{0} ({1}) #{2} {3}/{4}\n\n", LocalizeTextKey("tid_wordrow_share_title").Localize(),
                              _feature->LanguageProgress().Language, _levelNumber, _guesses.size(), _totalRows);
    for (const WordRowStates& guess : _guesses) {
        for (const WordRowLetterState state : guess)
            text += SquareOf(state);
        text += "\n";
    }
    return text + "\n" + LocalizeTextKey("share_base_invite_text").Localize();
}

void WordRowEndLevelPopupController::VisitFields(FieldVisitor& fields) {
    // These names tie the members and button actions to the template, so a name changed here has
    // to be changed there too.
    fields.Required("panel", _panel);
    fields.Required("title", _title);
    fields.Required("subtitle", _subtitle);
    fields.Required("grid", _grid);
    fields.Required("letter", _letterTemplate);
    fields.Required("waiting", _waitingPicture);
    fields.Required("timerContainer", _timerContainer);
    fields.Required("timer", _timer);
    fields.Required("progressBar", _progressBar);
    fields.Required("playWithCost", _playWithCost);
    fields.Required("retry", _retryButton);
    fields.Required("share", _shareButton);
    fields.Required("next", _nextButton);
    fields.Required("close", _closeButton);
    fields.Required("sharing", _sharingIndicator);
    fields.Operation<&WordRowEndLevelPopupController::OnClose>("OnClose", this);
    fields.Operation<&WordRowEndLevelPopupController::OnNextLevel>("OnNextLevel", this);
    fields.Operation<&WordRowEndLevelPopupController::OnRetry>("OnRetry", this);
    fields.Operation<&WordRowEndLevelPopupController::OnShare>("OnShare", this);
}

} // namespace Lexmoor
