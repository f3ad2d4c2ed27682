/*
 * Runs the map page from its set-up, through each entry, to the starting of levels and the popups
 * shown over the map. Either SetupView or SetupEventView must come first, since they fill the
 * scroll list and set the handlers that later calls use. OnPageShown then starts the Enter
 * routine, which ends in OnAnimationFinished; that fills the popup pool for the campaign and opens
 * the gate for OnUpdate to work through it. The flags for being in sight, stabilized, just ended
 * and loaded carry the state between these steps and answer outside questions about whether the
 * map is free. Levels start through PushLevel, which puts a board on the screen stack.
 */
#include "game/map/page/SagaMapPage.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/IIdfaManager.h"
#include "game/contracts/events/Events.h"
#include "game/contracts/features/Features.h"
#include "game/contracts/social/Social.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/map/campaign/StandardMusicHandler.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/map/list/MapScrollList.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/MapNeighbours.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/GameFlowHelper.h"
#include "game/modes/popups/TimedOfferPopupInserter.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/runtime/scheduler/IUpdateable.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor {
namespace {

using Stack = UI::UIScreenManagerExtension;

// Seconds between the map's return to view from under a popup and the end of its short entry.
constexpr float kPauseAfterPopup = 0.4f;

// A null inserter counts as not waiting. The answer is taken before Display is called, so the
// result says whether this call showed something, and callers chain it to stop at the first popup
// shown.
bool DisplayIfWaiting(const std::shared_ptr<PopupInserter>& inserter) {
    const bool isWaiting = inserter && inserter->IsWaiting();
    if (isWaiting)
        inserter->Display();
    return isWaiting;
}

} // namespace

// --- Set-up ----------------------------------------------------------------------------------------------------------

void SagaMapPage::OnCreate() {
    // The pool asks this page whether it may show anything, so the rules about screens, tutorials
    // and the limit stay in one place.
    PopupPool.BlockCondition = Bind<&SagaMapPage::IsPopupPoolBlocked>(this);
    if (auto* screen = Object().GetInParents<UI::UIScreen>())
        screen->Shown.Add(Bind(this, [this](UI::UIScreen&) { OnMenuShown(); }));
    // The next level of another campaign says nothing of this one's end.
    Service<PlayerModel>().OnCampaignLanguageChanged.Add(Bind(this, [this] { _levelSeen = 0; }));
}

// False tells the caller that something else is in front: the wheel, or whatever StartFastPlay has
// put there.
bool SagaMapPage::SetupView(bool unlockingWorld, std::shared_ptr<Texture> background, bool isInfiniteContent,
                            bool fastPlay) {
    _unlockingWorld = unlockingWorld;
    // The list has to know of the unlock and the background before Initialize builds it.
    _mapScrollList->ExpectWorldUnlock(unlockingWorld);
    _mapScrollList->InitializeBackground(std::move(background));
    InitReferences();
    _handlers = StandardMapViewEventHandleFactory::CreateEventHandler(isInfiniteContent);
    // Makes PushLevel create fresh handlers for each board, because a level launched later may be
    // endless content even if this set-up was not, or the other way round.
    _refreshHandlersAtLaunch = true;
    SetTravelPointsShown(false);
    _mapScrollList->Initialize(Service<MapModel>(), _handlers, Service<LevelManager>());
    if (!fastPlay) {
        const bool isCovered = DisplayIfWaiting(CreatePopupInserter(AutoPopup::SpinningWheel));
        if (isCovered && !Stack::GetStackedComponent<BoardSceneController>(&UI::Screens()))
            PlayMusic(); // the menu itself shows only after the wheel
        return !isCovered;
    }
    StartFastPlay();
    return false;
}

// Tries the candidates in turn and stops at the first that waits: terms, wheel, events screen, and
// at last the level itself.
void SagaMapPage::StartFastPlay() {
    const auto terms = MakeTermsInserter();
    // The terms return early without a level having been pushed, so dismissing them has to lead to
    // Play.
    terms->OnDismissed = Bind<&SagaMapPage::Play>(this); // there is nothing else behind the popup
    if (DisplayIfWaiting(terms))
        return;
    // The conditions short-circuit: a waiting wheel keeps the events screen from being asked, and
    // the level is pushed only if neither was shown. Linking is tried in all these cases, but not
    // behind the terms, where Play does it later.
    if (!DisplayIfWaiting(CreatePopupInserter(AutoPopup::SpinningWheel, true)) &&
        !DisplayIfWaiting(CreatePopupInserter(AutoPopup::EventsScreen, true)))
        PushLevel(Service<PlayerModel>().HighestLevelNotCompleted());
    TryLinking();
}

void SagaMapPage::SetupEventView(LevelModelCollection& levels, std::shared_ptr<EventModeHandlers> handlers,
                                 const EventModel& event) {
    // Set first, because the map model for the list below comes out of these handlers.
    _handlers = std::move(handlers);
    // With the refresh off, PushLevel hands the event's own handlers to the board instead of
    // replacing them with the campaign's.
    _unlockingWorld = _refreshHandlersAtLaunch = false;
    // Marking the references as initialized turns later calls of InitReferences, such as the one
    // in OnMenuShown, into no-ops.
    _isEvent = _initialized = true; // the campaign's features have no buttons here
    _mapScrollList->Initialize(*_handlers->MapModelProvider->MapModel(), _handlers, levels);
    Lexmoor::TopBarView& topBar = TopBarView();
    topBar.EventTimer().SetUp(event.EndTimestamp, true, CounterComponent::DisplayType::SHORT);
    SetTravelPointsShown(false);
    if (const auto& modifier = _handlers->MapModifier) {
        modifier->DoWithTimerBackground(
            [&](const std::string& image) { TextureLoadManager::LoadTexture(image, topBar.EventTimerBackground()); });
        modifier->DoWithTimerColor([&](Color color) { topBar.EventTimer().SetColor(color); });
    }
}

// An event keeps the handlers and levels from SetupEventView and takes only the background. The
// campaign is set up anew, because its handlers and a possible world unlock may differ after the
// level.
void SagaMapPage::ReturnFromLevel(bool unlockingWorld, std::shared_ptr<Texture> background) {
    if (_isEvent)
        _mapScrollList->InitializeBackground(std::move(background));
    else
        SetupView(unlockingWorld, std::move(background), false, false);
}

// Both SetupView and OnMenuShown call this, in either order; the exchange lets only the first call
// create the widgets.
void SagaMapPage::InitReferences() {
    if (std::exchange(_initialized, true))
        return;
    // Sorted by place, so that within each parent the widgets are created in that order.
    auto sources = FindServices<IMapWidgetSource>();
    std::ranges::sort(sources, {}, &IMapWidgetSource::Place);
    // The bounds are exclusive: a source placed exactly at CALENDAR goes to the left column, and
    // one exactly at OFFER to the right. Sources without a widget are skipped.
    for (const IMapWidgetSource* source : sources)
        if (const auto widget = source->MapWidget())
            widget->Instantiate(source->Place() < MapPlace::CALENDAR ? _topRow
                                : source->Place() < MapPlace::OFFER  ? _leftColumn
                                                                     : _rightColumn,
                                CopyName::Same);
}

void SagaMapPage::OnMenuShown() {
    InitReferences();
    PlayMusic();
}

// The menu can be shown before a set-up has provided handlers, and handlers may lack music; both
// cases stay silent.
void SagaMapPage::PlayMusic() const {
    if (_handlers && _handlers->MusicHandler)
        _handlers->MusicHandler->PlayMapMusic();
}

// The list takes in the new data before the widgets are told, so that they don't read the state
// from before the change.
void SagaMapPage::ReloadData() {
    _mapScrollList->RetrieveDataAndCenterOnCurrentLevel();
    for (IMapWidget* widget : Widgets())
        widget->OnMapShown();
}

void SagaMapPage::SetTravelPointsShown(bool isShown) {
    if (const auto* points = TopBarView().GetResourceContainer(ResourceType::TRAVEL_POINTS))
        points->SetActive(isShown);
}

// --- Away from the map -----------------------------------------------------------------------------------------------

int SagaMapPage::NextLevel() const {
    // For an event this relies on the handlers from SetupEventView.
    return _isEvent ? _handlers->LevelProvider->NextLevel() : Service<PlayerModel>().HighestLevelNotCompleted();
}

std::string SagaMapPage::NextLevelText() const {
    if (!_isEvent)
        return NextCampaignLevelText();
    const int next = NextLevel();
    // The provider returning no level means the event has ended, which gives the empty text.
    return _handlers->LevelProvider->GetLevel(next, 0) ? std::to_string(next) : "";
}

void SagaMapPage::PushLevel(int level) {
    // With 100 released levels, level 100 is an ordinary one and 101 is endless. Events are
    // exempt, as their numbers have nothing to do with the campaign's count.
    const bool isInfiniteContent = !_isEvent && ReleasedLevelCount() < level;
    PushAlone(BoardSceneController::kTemplate,
              UI::WithComponent<BoardSceneController>(Bind(this, [=, this](BoardSceneController& board) {
                  // Done inside the board's callback and before Init, so the page and the board
                  // share the same handlers.
                  if (_refreshHandlersAtLaunch)
                      _handlers = StandardMapViewEventHandleFactory::CreateEventHandler(isInfiniteContent);
                  board.Init(level, CurrentBackground(), _handlers, isInfiniteContent);
              })));
}

void SagaMapPage::Play() {
    Audio::Play("btn_main");
    PushLevel(NextLevel());
    // Play is also the callback of the terms popup, so that popup may still be on the stack.
    // Linking was held back for it and is tried now.
    if (const auto* terms = Stack::GetStackedComponent<UserAgreementTextModifier>(&UI::Screens())) {
        PopPopup(*terms);
        TryLinking();
    }
}

// Exactly one outcome applies: a board already on the stack calls the first callback, a missing
// menu is only logged, and otherwise onSuccess runs before the screens are changed.
void SagaMapPage::PlayNextLevel(Callback<> onAlreadyPlaying, Callback<> onSuccess) {
    if (Stack::GetStackedComponent<BoardSceneController>(&UI::Screens()))
        return onAlreadyPlaying();
    if (!PortraitMenuControl::Find())
        return Log::e("Trying to start level but the map view doesn't exist");
    onSuccess();
    ReplaceAllByNextLevel();
}

void SagaMapPage::ReplaceAllByNextLevel() {
    UI::IUIScreenManager& screens = UI::Screens();
    PortraitMenuControl* menu = PortraitMenuControl::Find();
    // A copy taken before anything is pushed. The new board is not in it, so the hiding below
    // can't touch the level just started.
    const std::vector<UI::UIScreen*> stack = screens.ScreenStack();
    // Without a menu, one is pushed together with the level, and then the old screens are hidden
    // except the last in the stack, the title. From a stack of board and title, for example, only
    // the board goes.
    if (!menu)
        return BeginWithNextLevel(BoardSceneController::DefaultBackground(),
                                  [aboveTitle = std::vector<Ref<UI::UIScreen>>(stack.begin(), stack.end() - 1)] {
                                      for (const auto& screen : aboveTitle)
                                          UI::Screens().Hide(screen, true, true);
                                  });
    SagaMapPage& map = menu->GetSagaMap();
    map.PushLevel(map.NextLevel());
    // The stack runs from the top down, so this hides what lay over the menu and stops there: of
    // popup, board, menu and title, it hides the first two. The menu must be in the stack, since
    // reaching it is what ends the loop.
    for (auto above = stack.begin(); (*above)->Get<PortraitMenuControl>() != menu; ++above)
        screens.Hide(*above, true, true);
    menu->GoToImmediateAllowSame(ItemIdentifier::SagaMap);
    // An entry under way may have left the blocker on, and Close does nothing while it is active.
    map._blocker->SetActive(false);
}

void SagaMapPage::BeginWithNextLevel(std::shared_ptr<Texture> background, Callback<> onPushed) {
    UI::Screens().Push(Resources::Require<Template>(PortraitMenuControl::kTemplate),
                       UI::WithComponent<PortraitMenuControl>([=](PortraitMenuControl& menu) {
                           SagaMapPage& map = menu.GetSagaMap();
                           // Set-up comes before the level, because PushLevel takes the board's
                           // background from the list.
                           map.SetupView(false, background, false, false);
                           map.PushLevel(map.NextLevel());
                           onPushed();
                       }));
}

void SagaMapPage::OpenWordRow(std::string source) {
    auto* wordRow = FindService<IWordRowFeature>();
    if (!wordRow || !wordRow->IsEventActive())
        return;
    // An active event with no level left to play opens its own start screen in place of a board.
    if (wordRow->AmountLevelsAvailable() < 1)
        return wordRow->SpawnAsStartScreen();
    PushAlone(BoardSceneController::kTemplate,
              UI::WithComponent<BoardSceneController>(
                  [=](BoardSceneController& board) { wordRow->InitBoard(board, source); }));
}

void SagaMapPage::LoadMultiplayerLobby() { PushAlone("MultiplayerLobby"); }

void SagaMapPage::LoadDailyPuzzle(bool play) {
    // The background is read now and kept by the callback, which therefore doesn't depend on this
    // page.
    PushAlone("CalendarController",
              UI::WithComponent<ICalendarScreen>([background = CurrentBackground(), play](ICalendarScreen& calendar) {
                  calendar.Init(background, play);
              }));
}

void SagaMapPage::Close() {
    // The blocker is active during a full entry, so closing is ignored until that has ended.
    if (!_blocker->IsActive())
        Service<BackButtonManager>().DefaultCloseScreen();
}

// --- The entry -------------------------------------------------------------------------------------------------------

void SagaMapPage::OnPageShown() {
    if (!IsActiveAndEnabled())
        return;
    // An earlier entry may still be running. It is ended and the pool emptied first, so that
    // OnAnimationFinished fills the pool afresh instead of adding the same popups twice.
    EndEntry();
    PopupPool.Clear();
    _mapScrollList->Refresh();
    _entry = StartRoutine(Enter());
    for (IMapWidget* widget : Widgets())
        widget->OnMapShown();
}

// Clearing the in-sight flag makes the next showing play the full entry. A popup that merely
// covers the map doesn't come through here, which is what lets Enter take its short path.
void SagaMapPage::OnPageHidden() {
    EndEntry();
    _isInSight = false;
    PopupPool.Clear();
    TopBarView().OnDisappear();
}

void SagaMapPage::OnDisable() {
    EndEntry();
    _isInSight = false;
}

Routine SagaMapPage::Enter() {
    // Until OnAnimationFinished sets this again, tutorials and others are told that the map is not
    // ready.
    _stabilized = false;
    // The map was only covered, so nothing fades or slides. A pending world unlock needs the full
    // entry even then.
    if (_isInSight && !_unlockingWorld) {
        for (IMapWidget* widget : Widgets())
            widget->OnAppeared();
        co_await Seconds(kPauseAfterPopup);
        co_return OnAnimationFinished();
    }
    _blocker->SetActive(true);
    // Keeps the map invisible while its data loads over the following frames.
    _mapGroup->SetAlpha(0);
    while (!_mapScrollList->IsDataLoaded())
        co_await NextFrame();
    _fade = Tween::FadeTo(_mapGroup, 1, 1);
    // The unlock waits for the fade to end before it moves anything; an ordinary entry centres at
    // once, while the map is still fading in.
    if (_unlockingWorld)
        co_await UnlockWorld();
    else
        _mapScrollList->CenterScrollViewOn(CenterViewType::OnLevel);
    SetTravelPointsShown(true);
    TopBarView().OnAppear();
    for (IMapWidget* widget : Widgets())
        widget->OnAppeared();
    // Kept in a member as well as awaited, so that EndEntry can complete the slide if the page
    // goes away midway.
    co_await (_buttonsIn = SlideButtonsIn());
    OnAnimationFinished();
}

// The steps run strictly one after another: the list is put into its state for the unlock, and
// once the map is visible the portrait shrinks, the world opens, the view scrolls, and the
// portrait moves on.
Routine SagaMapPage::UnlockWorld() {
    _mapScrollList->SetStateForWorldUnlockAnimation();
    co_await _fade;
    co_await _mapScrollList->ScaleDownPlayerPortrait();
    co_await _mapScrollList->AnimateWorldUnlock();
    co_await _mapScrollList->SmoothCenterOnCurrentLevel();
    co_await _mapScrollList->MoveAndScalePlayerPortrait();
}

Tween SagaMapPage::SlideButtonsIn() {
    constexpr float kDelay = 0.15f, kSeconds = 0.25f;
    // Left to right, the left groups start at -576 and the right ones at 576. Right to left, both
    // signs flip, so each group still comes in from its outer side.
    const float way = Locale::TextLabelExtensions::IsRightToLeft() ? -576 : 576; // the buttons have changed sides
    Sequence buttonsIn(this);
    const auto slide = [&](CanvasGroup& group, float from) {
        group.SetAlpha(1);
        group.GetTransform().SetAnchoredPosition({from, 0});
        // Each group gets the same delay, so they move together rather than in turn.
        buttonsIn.Insert(kDelay, Tween::MoveAnchoredXTo(group.Object(), 0, kSeconds).SetEase(Ease::OutQuad));
    };
    for (CanvasGroup* left : {_leftTopButtons, _leftButtons, _leftBottomButtons})
        slide(*left, -way);
    for (CanvasGroup* right : {_rightButtons, _rightBottomButtons})
        slide(*right, way);
    return buttonsIn.SetId("SagaMapButtonsIn");
}

void SagaMapPage::NoteCampaignsEnd() {
    // With 100 released levels, a visit that finds the next level at 101 after 100 marks the end.
    // The following visit starts from 101, which is beyond the last, and clears the mark. A first
    // visit starts from 0 and so can't set it.
    const int before = std::exchange(_levelSeen, NextLevel()), last = ReleasedLevelCount();
    _hasJustEnded = !_isEvent && before > 0 && before <= last && _levelSeen > last;
}

/// An unlock that was cut short is played again by the next entry.
void SagaMapPage::EndEntry() {
    // The routine is stopped before its tweens are completed, since it may be waiting for one of
    // them. Completing rather than dropping them leaves the map opaque and the buttons in place.
    _entry.Stop();
    _fade.Complete();
    _buttonsIn.Complete();
    _blocker->SetActive(false);
}

void SagaMapPage::OnAnimationFinished() {
    _blocker->SetActive(false);
    // Only a full entry counts as a visit. Coming back from a popup keeps the mark of the
    // campaign's end, so popups stay away for the whole visit. This must precede InitPopupPool,
    // which reads the mark.
    if (!std::exchange(_isInSight, true))
        NoteCampaignsEnd();
    // Set before the event is raised, so that listeners asking the page find it stable.
    _stabilized = true;
    OnMapStabilized.Raise();
    if (_isEvent) {
        _loaded = true;
        return;
    }
    InitPopupPool();
    // Cleared only here, at the end of a completed campaign entry.
    _unlockingWorld = false;
    for (IMapWidget* widget : Widgets())
        widget->OnAnimationFinished();
    if (_hasJustEnded)
        return;
    Service<IIdfaManager>().TryShowIDFAPermissionPopup(IdfaPopupPlacement::SAGA_MAP);
    // Asked anew, because the permission request just above may have put something in front.
    if (CanShowPopups())
        Service<IAnnouncementPopupFeature>().TryShowAnnouncementPopup({}, false);
}

std::vector<IMapWidget*> SagaMapPage::Widgets() const { return _safeArea->GetAllInChildren<IMapWidget>(); }

// --- Popups ----------------------------------------------------------------------------------------------------------

std::shared_ptr<UserAgreementPopupInserter> SagaMapPage::MakeTermsInserter() {
    // A new inserter is made for each use, with Play as the way on from the terms.
    return std::make_shared<UserAgreementPopupInserter>(Bind<&SagaMapPage::Play>(this),
                                                        Service<PlayerModel>().LanguagesProgressionData.MaxLevel() - 1,
                                                        GameFlowHelper::IsSagaMapDisabled(Service<PlayerModel>()));
}

void SagaMapPage::InitPopupPool() {
    // A tutorial that can start now comes before any popup but the terms.
    const auto terms = MakeTermsInserter();
    auto* tutorials = As<Scheduler::IDeltaUpdateable<>>(FindService<Tutorial::ITutorialManager>());
    // The update gives a tutorial the chance to start right now. Once one is active, CanShowPopups
    // turns false and the pool is blocked.
    if (tutorials && !terms->IsWaiting())
        tutorials->Update(Clock::Current().DeltaTime());

    PopupPool.Add(terms, PopupUserAgreementPrio);
    if (!_hasJustEnded)
        AddPopupsOfFeatures();

    // The page goes through here at every campaign entry, so the handler is removed before it may
    // be added again; otherwise linking would be tried several times over.
    PopupPool.OnNoMorePopups.Remove(Bind<&SagaMapPage::TryLinking>(this));
    // Under the limit OnUpdate can raise OnNoMorePopups again and again, so linking is tried once
    // here and the handler left off.
    if (Service<TutorialLimiterManager>().IsLimitActive(TutorialLimiterType::EndLevel))
        TryLinking();
    else
        PopupPool.OnNoMorePopups.Add(Bind<&SagaMapPage::TryLinking>(this));
    _loaded = true;
}

void SagaMapPage::AddPopupsOfFeatures() {
    using enum AutoPopup;
    // The priorities, not the order of these calls, rank the popups: inbox and offers lie just
    // below the terms, then come events with 30, rating with 20 and the piggy bank with 15.
    PopupPool.Add(CreatePopupInserter(Rate), PopupRatePrio);
    PopupPool.Add(
        std::make_shared<TimedOfferPopupInserter>(Service<IOfferPopupSpotManager>(), OfferPopupSpotType::OnOpenMap),
        PopupOfferPrio);
    PopupPool.Add(CreatePopupInserter(PiggyBank), PopupPiggyPrio);
    PopupPool.Add(CreatePopupInserter(EventsScreen), PopupEventPrio);
    PopupPool.Add(CreatePopupInserter(InboxReward), PopupInboxPrio);
    // These share priority 0, below all those added above.
    for (const AutoPopup last : {GameNotification, FacebookConnect, SpinningWheel, Linking, InstagramReminder})
        PopupPool.Add(CreatePopupInserter(last), 0);
}

void SagaMapPage::OnUpdate() {
    if (!_loaded)
        return;
    // When the limit is reached but something covers the map, control passes to the pool, whose
    // block condition then holds it back.
    if (HasReachedPopupLimit() && CanShowPopups())
        PopupPool.OnNoMorePopups.Raise(); // no more until the next win
    else if (PopupPool.Update() && !_isEvent)
        Service<TutorialLimiterManager>().OnLimitedTutorialStarted(TutorialLimiterType::EndLevel);
}

bool SagaMapPage::CanShowPopups() const {
    const UI::IUIScreenManager& screens = UI::Screens();
    const UI::UIScreen* top = screens.TopScreen();
    // The menu itself has to be the top screen, so one popup on the stack already keeps the next
    // from showing.
    return top && top->Get<PortraitMenuControl>() && !screens.UpdatingStack() && !IsInterstitialOnScreen() &&
           !Service<Tutorial::ITutorialManager>().HasActive();
}

/// An event's own popups know no limit. Nor does what leads on to the next level where there is no map yet.
bool SagaMapPage::HasReachedPopupLimit() const {
    // All the conditions must hold together; a pending linking alone is enough to lift the limit.
    return !_isEvent && !GameFlowHelper::IsSagaMapDisabled(Service<PlayerModel>()) &&
           Service<TutorialLimiterManager>().IsLimitActive(TutorialLimiterType::EndLevel) &&
           !Service<ILinkingManager>().HasPendingLinking();
}

bool SagaMapPage::IsPopupPoolBlocked() const { return !CanShowPopups() || HasReachedPopupLimit(); }

void SagaMapPage::TryLinking() { Service<ILinkingManager>().TryLinking(); }

// --- What others ask -------------------------------------------------------------------------------------------------

bool SagaMapPage::IsAloneInFront() {
    // Static, so that callers need no page: without a menu the answer is simply false.
    const PortraitMenuControl* menu = PortraitMenuControl::Find();
    if (!menu || !menu->IsStableForTutorial() || UI::Screens().AnyScreenTransitioning())
        return false;
    const SagaMapPage& map = menu->GetSagaMap();
    return !map._isEvent && map._isInSight && map._stabilized && map.CanShowPopups() &&
           !EngineExtensions::ScreenSpaceOverlayViewController::IsAnyShown();
}

bool SagaMapPage::IsFreeForOthers() {
    if (!IsAloneInFront())
        return false;
    // The menu can be used without a check, as IsAloneInFront has just found it. Popups left in
    // the pool don't count once the limit is reached, since the pool is blocked then.
    const SagaMapPage& map = PortraitMenuControl::Find()->GetSagaMap();
    return !map._hasJustEnded && (map.PopupPool.NoActivePopups() || map.HasReachedPopupLimit());
}

bool SagaMapPage::IsStableForTutorial() const {
    // Looks only at this page's own state and pool; unlike IsAloneInFront, it doesn't ask what
    // lies on the screen stack.
    return _stabilized && !_isEvent && !_hasJustEnded && (PopupPool.IsEmpty() || PopupPool.NoActivePopups()) &&
           !GameFlowHelper::IsSagaMapDisabled(Service<PlayerModel>());
}

// Looked up at each call, so the page has to sit somewhere below a menu.
PortraitMenuControl& SagaMapPage::Menu() const { return *Ref(Object().GetInParents<PortraitMenuControl>()); }

TopBarView& SagaMapPage::TopBarView() const { return Menu().TopBarController().TopBarView(); }

std::shared_ptr<Texture> SagaMapPage::CurrentBackground() const { return _mapScrollList->Background(); }

std::shared_ptr<Texture> SagaMapPage::CurrentBluredBackground() const { return _mapScrollList->BluredBackground(); }

void SagaMapPage::VisitFields(FieldVisitor& fields) {
    // The names given here differ from those of the members, so renaming a member needs no change
    // to its string.
    fields.Required("list", _mapScrollList);
    fields.Required("listGroup", _mapGroup);
    fields.Required("leftTop", _leftTopButtons);
    fields.Required("left", _leftButtons);
    fields.Required("leftBottom", _leftBottomButtons);
    fields.Required("right", _rightButtons);
    fields.Required("rightBottom", _rightBottomButtons);
    fields.Required("safeArea", _safeArea);
    fields.Required("topRow", _topRow);
    fields.Required("leftColumn", _leftColumn);
    fields.Required("rightColumn", _rightColumn);
    fields.Required("blocker", _blocker);
    fields.Operation<&SagaMapPage::OnPageShown>("OnPageShown", this);
    fields.Operation<&SagaMapPage::OnPageHidden>("OnPageHidden", this);
    fields.Operation<&SagaMapPage::Play>("Play", this);
    fields.Operation<&SagaMapPage::Close>("Close", this);
    fields.Operation<&SagaMapPage::OpenWordRow>("OpenWordRow", this);
    fields.Operation<&SagaMapPage::LoadMultiplayerLobby>("LoadMultiplayerLobby", this);
    fields.Operation<&SagaMapPage::LoadDailyPuzzle>("LoadDailyPuzzle", this);
}

} // namespace Lexmoor
