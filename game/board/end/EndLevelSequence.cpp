// The end popups from their set-up to the last turn of their sequence.

#include "game/board/end/EndLevelPopupBase.h"
#include "game/board/end/EndLevelProgressBarWidget.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/social/Social.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/attributes/AttrValue.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/Screens.h"

#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// The score starts smaller and grey, and ScoreAnimation brings it to full size and white.
constexpr float kSmallScore = 0.7f;
constexpr Color kDullScore{0.6f, 0.6f, 0.6f, 1};
constexpr float kScoreFxLife = 4;
/// A finished chapter is seen for a moment, before the map takes over.
constexpr float kFullChapterPause = 0.5f;

template <class Part>
void SetActive(const Ref<Part>& part, bool isActive) {
    // The part may be held by an interface, so the scene object is reached through Component. An
    // empty reference is passed over, as for a popup without an event button.
    if (part)
        As<Component>(part.Get())->Object().SetActive(isActive);
}

} // namespace

// Setting up.

void EndLevelPopupBase::OnCreate() {
    UI::UIScreen& screen = *Get<UI::UIScreen>();
    screen.Shown.Add(Bind(this, [this](UI::UIScreen&) { OnShown(); }));
    screen.Hidden.Add(Bind(this, [this](UI::UIScreen&) { OnHidden(); }));
    screen.Remove.Add(Bind(this, [this](UI::UIScreen&) { OnRemoved(); }));
}

// The order matters: the board is stored before anything reads it, widgets are added before their
// controllers are looked up among the children, and SetInitialState hides those controllers' parts
// before SetUpBars lets the derived popup arrange its own.
void EndLevelPopupBase::Init(BaseBoardController& board) {
    Service<IInGameNotificationManager>().PauseVisualNotifications();
    _board = &board;
    // From here on Settle can pay what is still outstanding, however far the animations have come.
    board.Gains().Owe(Bind<&EndLevelPopupBase::Settle>(this));
    const SceneObject& dictionaryButton = TopBar().DictionaryButton().Object();
    if (dictionaryButton.IsActive() && Service<GameModel>().IsDictionaryAvailable())
        _dictionaryButton = dictionaryButton.Get<ParentSwaper>();
    Service<IInterstitialAdsManager>().OnLevelEnded(AdsSource::PushLevelEnd);
    Service<IAudioAdsManager>().OnLevelEnded(AdsSource::AudioMiddleLevel);
    // The piggy bank's place is left out here, because PlayPiggyContribution fills it when its
    // turn comes.
    AddWidgets(
        {{EndLevelPlace::EVENTS, _eventsPlace}, {EndLevelPlace::SPINNING_WHEEL, &_rightIconsContainer->Object()}});
    _eventButtonController = Object().GetInChildren<IEventsButtonController>(Search::WithInactive);
    _spinningWheelButtonController = Object().GetInChildren<IEndLevelSpinningWheelButton>(Search::WithInactive);
    SetInitialState();
    SetUpBars();
    AddInfoIcons();
}

void EndLevelPopupBase::AddWidgets(const std::map<EndLevelPlace, SceneObject*>& places) {
    // A source is passed over when its place is not in the map, and one that returns no widget
    // adds nothing.
    for (const auto* source : FindServices<IEndLevelWidgetSource>())
        if (const auto place = places.find(source->Place()); place != places.end())
            if (const auto widget = source->EndLevelWidget(*_board))
                widget->Instantiate(place->second);
}

void EndLevelPopupBase::SetInitialState() {
    TopBar().Object().SetActive(false);
    TopBarActive(false);

    _scoreGlow->SetAlpha(0);
    _scoreBkg->SetColor(kDullScore);
    _scoreVisuals->GetTransform().SetLocalScale(kSmallScore);
    _scoreLight->SetAlpha(0);
    _scoreLight->GetTransform().SetLocalScale(kSmallScore);

    _board->Handlers().EndLevelPopupHandler->SetEndLevelTitle(*_levelTitle, _board->Level());
    _titleBannerCanvasGroup->SetAlpha(0);
    _levelTitle->Get<Text>()->SetAlpha(0);
    _rightIconsContainer->SetAlpha(0);

    // These parts have to be inactive, not just transparent: AppendAppearAnimation refuses an
    // element that is already active. The home button is an optional field, hence the null check.
    for (SceneObject* part : {_spinner, _scoreWidget, _nextButton, _homeButton})
        if (part)
            part->SetActive(false);
    SetActive(_chapterProgressBar, false);
    SetActive(_eventButtonController, false);
    if (_spinningWheelButtonController)
        _spinningWheelButtonController->SetEndLevelSource();
}

void EndLevelPopupBase::AddInfoIcons() {
    for (const auto* provider : FindServices<IEndLevelInfoIconDataProvider>()) {
        if (!provider->IsActive())
            continue;
        const bool isLeft = provider->Position() == EndLevelInfoIconPosition::LEFT;
        SceneObject& side = (isLeft ? _leftIconsContainer : _rightIconsContainer)->Object();
        // The animations are collected here and started together later by EndLevelAnimation.
        if (auto* animation = InstantiateElement<IEndLevelIconAnimation>(&side, provider->InfoIconTemplate()))
            _extraButtonsAnimations.emplace_back(animation);
    }
}

EndLevelPopupBase::Chapter EndLevelPopupBase::CurrentChapter() const {
    Chapter chapter{.Level = _board->Level().Level};
    // The provider writes the chapter's bounds into First and Last. Both are inclusive, which is
    // why the bars use First - 1 as their base.
    _board->Handlers().LevelProvider->GetFirstAndLastLevelInChapter(chapter.Level, chapter.First, chapter.Last);
    return chapter;
}

// An advert may come first.

void EndLevelPopupBase::OnShown() {
    // The sequence belongs to the first appearance. When the popup comes back into view,
    // OnShownAgain takes over and no second advert is tried.
    if (!std::exchange(_firstAppeared, false))
        return OnShownAgain();
    if (!_board->TryPlayInterstitialAds(InterstitialAdSpot::EndLevelBefore))
        return Start();
    // Two things can now lead to Start: the end of the advert, or the time-out if it does not come
    // up. Start itself makes sure that the sequence runs once.
    _advertState = Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate.Subscribe(
        Bind<&EndLevelPopupBase::OnVideoAdsStateUpdate>(this));
    _spinner->SetActive(true);
    _advertTimeOut = _routines.Start(OnInterstitialVideoAdTimeOut());
}

void EndLevelPopupBase::OnVideoAdsStateUpdate(AdTypeState oldState, AdTypeState newState) {
    // Changes that neither enter nor leave Showing are ignored, so the spinner stays while the
    // advert is still being prepared.
    if (newState == AdTypeState::Showing) {
        _spinner->SetActive(false);
    } else if (oldState == AdTypeState::Showing) {
        StopWaitingForAdvert();
        Start();
    }
}

Routine EndLevelPopupBase::OnInterstitialVideoAdTimeOut() {
    co_await Seconds(Service<IAdsGlobals>().GetAdsGlobal("interstitial_videos_saga_map_timeout").AsValue().ToInt());
    // An advert that is on screen when the time runs out is left to finish, and
    // OnVideoAdsStateUpdate starts the sequence afterwards.
    if (Service<IInterstitialAdsManager>().InterstitialAdState() == AdTypeState::Showing)
        co_return;
    Log::e("Tried to play a videoAd in End Level Popup but failed");
    Start();
}

void EndLevelPopupBase::StopWaitingForAdvert() {
    _advertState.Reset();
    _advertTimeOut.Stop();
}

// The turns.

void EndLevelPopupBase::Start() {
    _spinner->SetActive(false);
    // A late advert can close after the time-out has already started the sequence. The exchange
    // turns that second call into nothing more than hiding the spinner.
    if (!std::exchange(_hasStarted, true))
        _routines.Start(EndLevelAnimation());
}

bool EndLevelPopupBase::IsOnTop() const {
    // While the stack is updating, the top screen may be about to change, so that moment does not
    // count.
    return UI::Screens().TopScreen() == Get<UI::UIScreen>() && !UI::Screens().UpdatingStack();
}

// Runs the turns one after another: title and score, event, piggy bank, then the bars. The icons
// are the exception, as they start before the piggy bank and play beside it. The same wait for the
// top screen is used before the first turn and again before the bars, so that they don't play
// beneath another popup.
Routine EndLevelPopupBase::EndLevelAnimation() {
    const Wait onTop = Until([this] { return IsOnTop(); });
    _skipAnimButton->SetEnabled(true);
    co_await onTop;
    Audio::Play("stg_mp_win");
    co_await DoAppearAnimation();
    co_await ScoreAnimation();
    co_await PlayEventAnimation();
    std::vector<RoutineHandle> icons;
    // An icon may have been destroyed since set-up, so each reference is checked. With no icons
    // the later wait is over at once.
    for (const Ref<IEndLevelIconAnimation>& icon : _extraButtonsAnimations)
        if (icon)
            icons.push_back(icon->PlayAnimation());
    co_await PlayPiggyContribution();
    co_await Until([icons] { return std::ranges::all_of(icons, &RoutineHandle::IsOver); });
    co_await onTop;
    co_await PlayBars();
    // What follows opens popups, and the player may have opened one meanwhile.
    co_await Until([this] { return _isLeaving || IsOnTop(); });
    OnAnimationsComplete();
}

Sequence EndLevelPopupBase::DoAppearAnimation() {
    constexpr float kDrop = 2; // in the world
    Sequence appear(this);
    appear.SetId("[EndLevel]Appear").Append(Tween::FadeTo(_levelTitle->Get<Text>(), 1, ElementAppearAnimDuration));
    // The banner drops from two units above its own place. When it is inactive, just the title
    // fades in before the score widget appears.
    if (SceneObject& banner = _titleBannerCanvasGroup->Object(); banner.IsActive()) {
        const float y = banner.GetTransform().Position().y;
        appear.Join(Tween::MoveYTo(banner, y, ElementAppearAnimDuration).From(y + kDrop))
            .Join(Tween::FadeTo(_titleBannerCanvasGroup, 1, ElementAppearAnimDuration));
    }
    return AppendAppearAnimation(appear, *_scoreWidget);
}

// Adds the steps that make an element pop up to the end of a sequence. The element must be
// inactive and have a CanvasGroup; otherwise the sequence comes back unchanged and the element
// stays as it was.
Sequence EndLevelPopupBase::AppendAppearAnimation(Sequence sequence, SceneObject& element) {
    auto* group = element.Get<CanvasGroup>();
    if (element.IsActive() || !group) {
        Log::e(element.IsActive() ? "To apply appear animation, object should be inactive"
                                  : "To apply appear animation, object should have a CanvasGroup");
        return sequence;
    }
    // Scale and alpha are set at once, while the element is still inactive. It is switched on when
    // the sequence reaches the call, so it does not flash at full size first.
    element.GetTransform().SetLocalScale(0);
    group->SetAlpha(0);
    return sequence.Call(Callback<>(Bind(&element, [&element] { element.SetActive(true); })))
        .Append(Tween::ScaleTo(element, 1, ElementAppearAnimDuration).SetEase(Ease::OutBack))
        .Join(Tween::FadeTo(group, 1, ElementAppearAnimDuration));
}

Sequence EndLevelPopupBase::Appear(SceneObject& element, const std::string& id) {
    Sequence appear = AppendAppearAnimation(Sequence(this).SetId(id), element);
    // The calls have to run too, because switching the element on is itself one of them.
    if (_isHurrying)
        appear.CompleteWithCalls();
    return appear;
}

Routine EndLevelPopupBase::ScoreAnimation() {
    // Counting comes first, as the total decides how the rest runs and the star popup works out
    // its stars from it.
    CountScore();
    const std::int64_t total = _score->Total;
    // This sequence is not awaited, so the glow grows while the points are being counted. It plays
    // for a total of zero too.
    Sequence(this)
        .Append(Tween::FadeTo(_scoreGlow, 1, ScoreGrowDuration))
        .Join(Tween::ColorTo(_scoreBkg, kWhite, ScoreGrowDuration))
        .Join(Tween::ScaleTo(_scoreVisuals, 1, ScoreGrowDuration).SetEase(Ease::OutBack))
        .Join(Tween::ScaleTo(_scoreLight, 1, ScoreGrowDuration))
        .Join(Tween::FadeTo(_scoreLight, 1, ScoreGrowDuration))
        .Call([this] { TransformFxExtension::InstantiateFx(_foreground, _scoreFx, kScoreFxLife); })
        .SetId("[EndLevel]Score");
    if (total < 1)
        co_return;
    OnScoreShown();
    // At most one payment per point, so a small total is paid one by one. If the limit were 10, a
    // total of 47 would be paid up to 4, 8 and so on to 36, and the last step would go straight to
    // 47, taking the remainder with it.
    const std::int64_t steps = std::min<std::int64_t>(MaxScoreTextAnimDuration, total);
    for (std::int64_t step = 1; step <= steps; ++step) {
        // The flag is read at each step: after a skip, the current wait runs out and the remaining
        // steps follow without a pause.
        if (step > 1 && !_isHurrying)
            co_await Seconds(0.1);
        PayScore(step == steps ? total : step * (total / steps));
        Audio::Play("sfx_travel_points");
    }
}

void EndLevelPopupBase::CountScore() {
    // The total is read once, before PayScore starts to drain that resource. A later reading would
    // give just the remainder, and would set up the star bar a second time.
    if (_score)
        return;
    _score = Score{.Total = LXResourcesUtils::GetResource(_board->Player(), ResourceType::CURRENT_LEVEL_TRAVEL_POINTS)};
    OnScoreCounted(_score->Total);
}

void EndLevelPopupBase::PayScore(std::int64_t upTo) {
    // The argument is a running total, not an amount. After paying up to 16 of 47, Settle pays the
    // other 31; when the animation then asks for 20, the difference is -27 and nothing happens.
    const std::int64_t amount = upTo - _score->Given;
    if (amount < 1)
        return;
    _score->Given = upTo;
    // The same amount enters one resource and leaves the other, so a payment that stops halfway
    // neither loses nor doubles points.
    LXResourcesUtils::ModifyResourceUntracked(_board->Player(), ResourceType::TRAVEL_POINTS, amount);
    LXResourcesUtils::ModifyResourceUntracked(_board->Player(), ResourceType::CURRENT_LEVEL_TRAVEL_POINTS, -amount);
    // What follows happens once, with the payment that completes the total. A level without points
    // does not get here, since its amount is zero.
    if (upTo < _score->Total)
        return;
    _board->TrackPoints(_score->Total);
    OnScorePaid();
    Service<IGameSocialUserManager>().SaveSocialData();
}

/// The level counts as completed already: what it has earned would be lost with the game.
void EndLevelPopupBase::Settle() {
    // Each step does nothing when the animations have already done it. The score has to be counted
    // before the rewards are settled, because the star popup fills its bar in OnScoreCounted.
    CountScore();
    PayScore(_score->Total);
    SettleRewards();
}

Routine EndLevelPopupBase::PlayEventAnimation() {
    // A mode may bring its own animation. It must raise the signal when it is done, or the
    // sequence stops here; without one, the preview of an event takes this turn.
    const auto& animation = _board->Handlers().EndLevelPopupHandler->EndLevelAndAnimationAction;
    if (!animation) {
        ShowEventPreview();
        co_return;
    }
    const Signal finished;
    animation(*this, finished.Raiser());
    co_await finished;
}

Routine EndLevelPopupBase::PlayPiggyContribution() {
    AddWidgets({{EndLevelPlace::PIGGY_BANK, _piggyBankPlace}});
    _piggyContributionController = Object().GetInChildren<IPiggyBankContribution>();
    if (!_piggyContributionController)
        co_return;
    const Signal finished;
    // The listener is added before Play, so a contribution that finishes at once is noticed too.
    _piggyContributionController->ContributionAnimationFinished.Add(finished.Raiser());
    _piggyContributionController->Play();
    co_await finished;
}

// The bar must still be inactive, as SetInitialState left it, for Appear to work. The signal comes
// when the bar has arrived, or when the popup of a reached reward has closed.
Routine EndLevelPopupBase::ChapterRewardAnimation() {
    co_await Appear(_chapterProgressBar->Object(), "[EndLevel] Chapter Bar Appear");
    const Signal finished;
    _chapterProgressBar->StartProgressBarAnimation(finished.Raiser());
    co_await finished;
    // If there is a next level to go to, the popup stays. Otherwise it moves on by itself, after a
    // pause and once nothing lies over it.
    if (CanGoToNextLevel())
        co_return;
    co_await Seconds(kFullChapterPause);
    co_await Until([this] { return IsOnTop(); });
    OnNextLevel();
}

void EndLevelPopupBase::SkipCurrentAnimation() {
    // The flag stays set, so it also shortens what comes later: the remaining score steps and the
    // parts shown through Appear.
    _isHurrying = true;
    // There is no controller before the piggy bank's turn, or when no source supplies one.
    if (_piggyContributionController)
        _piggyContributionController->SkipAnimation();
    for (const Ref<IEndLevelIconAnimation>& icon : _extraButtonsAnimations)
        if (icon)
            icon->SkipAnimation();
}

// The popup's parts.

BaseBoardController& EndLevelPopupBase::Board() const { return *_board; }
TopBarView& EndLevelPopupBase::TopBar() const { return _board->TopBar(); }
SceneObject& EndLevelPopupBase::FakeTopBar() const { return _fakeTopBar->Object(); }

void EndLevelPopupBase::TopBarActive(bool enabled) {
    _fakeTopBar->SetBlocksRaycasts(enabled);
    TopBar().SetInteractable(enabled);
}

void EndLevelPopupBase::VisitFields(FieldVisitor& fields) {
    fields.Required("nextButton", _nextButton);
    fields.Field("homeButton", _homeButton);
    fields.Field("bottomBar", _bottomBar);
    fields.Required("safeArea", _safeArea);
    fields.Required("fakeTopBar", _fakeTopBar);
    fields.Required("foreground", _foreground);
    fields.Required("levelTitle", _levelTitle);
    fields.Required("titleBanner", _titleBannerCanvasGroup);
    fields.Required("chapterProgressBar", _chapterProgressBar);
    fields.Required("scoreGlow", _scoreGlow);
    fields.Required("scoreLight", _scoreLight);
    fields.Required("scoreBkg", _scoreBkg);
    fields.Required("scoreVisuals", _scoreVisuals);
    fields.Field("scoreFx", _scoreFx);
    fields.Required("scoreWidget", _scoreWidget);
    fields.Required("leftIcons", _leftIconsContainer);
    fields.Required("rightIcons", _rightIconsContainer);
    fields.Required("skipAnimButton", _skipAnimButton);
    fields.Required("spinner", _spinner);
    fields.Required("events", _eventsPlace);
    fields.Required("piggyBank", _piggyBankPlace);
    fields.Field("achievementsCell", _achievementsCell);
    // The operations are bound as members of the base, yet a virtual one still reaches its
    // override, such as the star popup's SkipCurrentAnimation.
    fields.Operation<&EndLevelPopupBase::SkipCurrentAnimation>("SkipCurrentAnimation", this);
    fields.Operation<&EndLevelPopupBase::OnNextLevel>("OnNextLevel", this);
    fields.Operation<&EndLevelPopupBase::GoHome>("GoHome", this);
    fields.Operation<&EndLevelPopupBase::Close>("Close", this);
}

} // namespace Lexmoor
