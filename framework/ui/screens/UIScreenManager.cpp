/*
 * Keeps a stack of screens whose changes are queued and carried out one at a time by
 * RunOperations. Actions such as PushAndShow validate, prepare the push and add operations, which
 * wait until IsReady lets them run. Screens report back through handlers such as ScreenShow and
 * ScreenHidden, and UpdateCurrentScreen then derives from the stack which one is current and
 * whether it was uncovered or came on top. The operations of a push share its PendingPush, so that
 * they can be dropped together if the screen can't be made. Services are looked up once, in
 * OnCreate, and have to be bound by then.
 */
#include "framework/ui/screens/UIScreenManager.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/UIScreenManagerHistory.h"
#include "framework/ui/screens/canvas/IBackButtonInputService.h"
#include "framework/ui/screens/canvas/ICanvasExtruder.h"
#include "framework/ui/screens/canvas/IUIInteractionBlocker.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/assets/Template.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/ui/input/Initiative.h"

#include <algorithm>

namespace Brindle::UI {

// --- Life ------------------------------------------------------------------------------------------------------------

void UIScreenManager::OnCreate() {
    _uiInteractionBlocker = FindService<IUIInteractionBlocker>();
    _validator = FindService<IUIScreenManagerValidation>();
    // A validator of this type switches on stack mode, in which just the top screen may be shown
    // or removed.
    _isStack = As<UIScreenManagerStackValidation>(_validator);
    _history = FindService<IUIScreenManagerHistory>();
    if (_history)
        _history->Initialize(*this);
    _backButtonInput = FindService<IBackButtonInputService>();
    _canvas = FindService<UIScreenManagerCanvas>();
    if (_canvas)
        AttachTo(*_canvas);
}

// The canvas loses its old children before this manager moves in, or it would be destroyed with
// them. The former parent goes after the manager has moved out, for the same reason.
void UIScreenManager::AttachTo(UIScreenManagerCanvas& canvas) {
    canvas.Object().DestroyChildren(); // the previous scene's manager and its screens
    SceneObject* formerParent = Object().Parent();
    Object().SetParent(&canvas.Object());
    GetTransform().Stretch();
    if (formerParent)
        formerParent->Destroy();
    canvas.SetCurrentScreenManager(*this);
}

void UIScreenManager::OnEnable() {
    // Two loops at once would take operations from the same queue, so enabling again first ends
    // the earlier one.
    StopRoutines();
    StartRoutine(RunOperations());
}

void UIScreenManager::OnStart() {
    for (UIScreen* left : Object().GetAllInChildren<UIScreen>(Search::WithInactive))
        left->Object().Destroy();
    if (_backButtonInput)
        _backButtonPressed =
            _backButtonInput->BackButtonPressed().Subscribe(Bind<&UIScreenManager::OnBackButtonPressed>(this));
}

// ScreenRemove ignores reports while the manager is dying, so the removals are raised here. The
// stack is emptied first, and listeners already find it empty.
void UIScreenManager::OnDestroy() {
    // The screens go along with it.
    for (const Ref<UIScreen>& screen : std::exchange(_screenStack, {}))
        if (screen)
            Guard([&] { _removedScreen.Raise(*screen); });
}

void UIScreenManager::VisitFields(FieldVisitor& fields) { fields.Field("backButtonEmptyStack", _backButtonEmptyStack); }

// --- Actions ---------------------------------------------------------------------------------------------------------

void UIScreenManager::Validate(UIAction action) const {
    if (!_validator)
        throw InvalidOperationException("The screen manager's services are not bound");
    _validator->ValidateAction(action);
}

void UIScreenManager::Push(const ScreenTemplate& screen, ScreenCallback onCreated) {
    Validate(UIAction::Push);
    QueueCreation(PreparePush(screen, std::move(onCreated)));
}

// The top is looked up when the operation runs, so two calls in a row take off two screens. An
// empty stack is left alone, and no hide animation plays.
void UIScreenManager::Pop() {
    Validate(UIAction::Pop);
    _screenOperations.Add([this] {
        if (UIScreen* top = TopScreen())
            RemoveScreen(*top);
    });
}

void UIScreenManager::PopAll() {
    Validate(UIAction::PopAll);
    _screenOperations.Add([this] { RemoveAllScreens(); });
}

void UIScreenManager::ShowTop(bool skipAnim) {
    Validate(UIAction::ShowTop);
    QueueShow(nullptr, skipAnim);
}

void UIScreenManager::Show(const Ref<UIScreen>& screen, bool skipAnim) {
    Validate(UIAction::Show);
    QueueShow(screen, skipAnim);
}

void UIScreenManager::PushAndShow(const ScreenTemplate& screen, bool skipAnim, ScreenCallback onCreated) {
    Validate(UIAction::PushAndShow);
    const auto push = PreparePush(screen, std::move(onCreated));
    QueueCreation(push);
    // The show names no screen: by the time it runs, the new one is the top. Sharing the push lets
    // a failed creation drop it, or it would bring up whatever else is on top.
    QueueShow(nullptr, skipAnim, push);
}

void UIScreenManager::Hide(const Ref<UIScreen>& screen, bool skipAnim, bool pop) {
    Validate(UIAction::Hide);
    QueueHide(screen, skipAnim, pop);
}

void UIScreenManager::HideTop(bool skipAnim, bool pop) {
    Validate(UIAction::HideTop);
    QueueHide(nullptr, skipAnim, pop);
}

/// Screens whose end was queued stay, and take taps again.
void UIScreenManager::ClearScreenOperations() {
    _screenOperations.Clear();
    for (UIScreen* screen : ScreenStack())
        screen->SetLeaving(false);
    if (_currentScreen && !_currentScreen->IsTransitioning())
        _currentScreen->SetInteractionsEnabled(true);
}

void UIScreenManager::Close(UIScreen& screen) {
    Validate(&screen == TopScreen() ? UIAction::HideTop : UIAction::Hide);
    QueueHide(&screen, false, true);
}

void UIScreenManager::HideAll(bool skipAnim, bool pop) {
    Validate(UIAction::HideAll);
    QueueHideAll(skipAnim, pop, false);
}

void UIScreenManager::HideAllExceptTop(bool skipAnim, bool pop) {
    Validate(UIAction::HideAllExceptTop);
    QueueHideAll(skipAnim, pop, true);
}

void UIScreenManager::ShowTopHideAll(bool skipShowAnim, bool skipHideAnim) {
    Validate(UIAction::ShowTopHideAll);
    ShowTop(skipShowAnim);
    HideAllExceptTop(skipHideAnim, false);
}

void UIScreenManager::PushAndShowHideAll(const ScreenTemplate& screen, bool skipShowAnim, bool skipHideAnim,
                                         ScreenCallback onCreated) {
    Validate(UIAction::PushAndShowHideAll);
    Validate(UIAction::PushAndShow);
    const auto push = PreparePush(screen, std::move(onCreated));
    // This operation runs first, but only lists the screens and queues their hides at the end.
    // With A and B on the stack and C pushed, the queue becomes create C, show C, hide B, hide A,
    // so C is asked to show before they go and isn't hidden itself. If C can't be made, the hides
    // are dropped with the push.
    QueueHideAll(skipHideAnim, false, false, push);
    QueueCreation(push);
    QueueShow(nullptr, skipShowAnim, push);
}

void UIScreenManager::Replace(const ScreenTemplate& screen, bool skipShowAnim, bool skipHideAnim,
                              ScreenCallback onCreated) {
    // All three are checked before PreparePush silences the current screen, so a refusal leaves
    // nothing half done.
    for (const UIAction action : {UIAction::Replace, UIAction::HideTop, UIAction::PushAndShow})
        Validate(action);
    const auto push = PreparePush(screen, std::move(onCreated));
    QueueHide(nullptr, skipHideAnim, true);
    QueueCreation(push);
    QueueShow(nullptr, skipShowAnim, push);
}

// --- The queue -------------------------------------------------------------------------------------------------------

UIScreenManager::PendingPushPtr UIScreenManager::PreparePush(const ScreenTemplate& screen, ScreenCallback onCreated) {
    if (!screen)
        throw ArgumentNullException("screen");
    const UIScreen* original = screen->Root().Get<UIScreen>();
    if (!original)
        throw ArgumentException("The root of the template '" + screen->Name() + "' has no UIScreen.");
    auto push = std::make_shared<PendingPush>(screen, std::move(onCreated));
    // Nobody taps blindly where nothing was, or beside what leaves the input to the screen below.
    push->IsAskedFor = Initiative::IsPlayers() || StackIsEmpty() || original->AllowPreviousScreenInteractions();
    if (!original->AllowPreviousScreenInteractions()) {
        // Held weakly: it lapses when nothing holds the push any more, and a later silencing push
        // takes its place.
        _silencingPush = push;
        SilenceCurrentScreen();
    }
    DisableInteractionsTemporarily();
    return push;
}

void UIScreenManager::QueueCreation(const PendingPushPtr& push) {
    _history->Push();
    _screenOperations.Add([this, push] { CreateScreen(push); }, push);
}

void UIScreenManager::QueueShow(const Ref<UIScreen>& screen, bool skipAnim, PendingPushPtr push) {
    _screenOperations.Add([=, this] { ShowNow(screen, skipAnim); }, std::move(push));
}

void UIScreenManager::QueueHide(const Ref<UIScreen>& screen, bool skipAnim, bool pop, PendingPushPtr push) {
    // A named screen loses its input at once, though the hide may wait in the queue. The top,
    // passed as null, is known only when the operation runs and isn't marked.
    if (screen && pop)
        screen->SetLeaving(true);
    // Shared by both operations, so that the removal hits the very screen that was hidden, even if
    // another one is on top by then.
    const auto hidden = std::make_shared<Ref<UIScreen>>();
    _screenOperations.Add(
        [=, this] {
            *hidden = Find(screen);
            if (*hidden && (*hidden)->IsActiveAndEnabled())
                (*hidden)->Deactivate(skipAnim);
        },
        push);
    if (pop)
        _screenOperations.Add(
            [this, hidden] {
                if (*hidden)
                    RemoveScreen(**hidden);
            },
            push);
}

/// The hides come behind everything that is queued by the time this operation runs.
void UIScreenManager::QueueHideAll(bool skipAnim, bool pop, bool skipTop, PendingPushPtr push) {
    _screenOperations.Add(
        [=, this] {
            // The list runs from the top down: for A, B, C in order of pushing it is C, B, A, and
            // skipTop starts at B. Popping from the top is also the order that stack mode demands.
            const std::vector<UIScreen*> screens = ScreenStack();
            for (size_t i = skipTop ? 1 : 0; i < screens.size(); ++i)
                QueueHide(screens[i], skipAnim, pop, push);
        },
        push);
}

Routine UIScreenManager::RunOperations() {
    while (true) {
        // Asked before the wait, so an operation that arrives during it is left for the next pass.
        // A pass with work runs one operation at most and waits for at least two frame ends.
        const bool hasWork = UpdatingStack();
        co_await EndOfFrame();
        if (!hasWork) {
            UncoverTop();
            continue;
        }
        while (!IsReady())
            co_await EndOfFrame();
        if (_screenOperations.RunNext()) {
            UpdateCurrentScreen(); // the history brings screens back without events
            if (StackIsEmpty())
                Guard([this] { _stackEmpty.Raise(); });
        }
        co_await EndOfFrame();
    }
}

/// Whoever closes the last visible screen may not know that others had been hidden below it in the meantime. One that
/// was never shown waits for its moment, unless that has passed with a screen above it.
void UIScreenManager::UncoverTop() {
    if (_currentScreen && _currentScreen->IsTransitioningOut())
        return; // the last one, when it has gone
    // The flag is used up here, so one removal leads to one attempt at most. With A hidden below B
    // and both shown before, removing B brings A back without animation, unless new operations are
    // waiting.
    const bool isDue = std::exchange(_hasLeftNoneVisible, false) && !_currentScreen && !UpdatingStack();
    if (isDue && _shownScreens.contains(TopScreen()))
        ShowNow(nullptr, true);
}

bool UIScreenManager::IsReady() const {
    // A current screen that takes input is settled, so animations behind it don't hold up the
    // queue.
    if (_currentScreen && _currentScreen->InteractionsEnabled())
        return true;
    const bool isLeaving = _currentScreen && _currentScreen->IsLeaving(); // it would take input, had it not to go
    return !AnyScreenTransitioning() && (isLeaving || !HasPendingAsyncOperations());
}

// --- Operations ------------------------------------------------------------------------------------------------------

void UIScreenManager::CreateScreen(const PendingPushPtr& push) {
    SceneObject& object = push->Screen->Instantiate(&Object(), CopyName::Same);
    try {
        UIScreen& screen = *object.Get<UIScreen>();
        push->Made = &screen;
        screen.Initialize(*this, push->OnCreated);
        if (!push->IsAskedFor)
            screen.SetComesByItself();
        // Put on the stack only after Initialize, so onCreated and Created run while the old top
        // is still the top, and a throwing callback leaves no entry behind.
        _screenStack.emplace_back(&screen);
    } catch (...) {
        object.Destroy();
        DropPush(push);
        throw;
    }
}

// Undoes what a push did ahead of its creation: its remaining operations, its history entry and
// the silence it laid on a screen. A silenced screen in transition is left to its animation.
void UIScreenManager::DropPush(const PendingPushPtr& push) {
    _screenOperations.Drop(push);
    _history->Pop();
    if (push->Silenced && !push->Silenced->IsTransitioning())
        push->Silenced->SetInteractionsEnabled(true);
}

void UIScreenManager::ShowNow(const Ref<UIScreen>& shown, bool skipAnim) {
    UIScreen* screen = Find(shown);
    if (!screen)
        return;
    if (_isStack && screen != TopScreen())
        return Log::e(LogTag, "Stack mode - only showing top is allowed", this);
    if (screen->IsActiveAndEnabled() && !screen->IsTransitioningOut())
        return;
    screen->Activate(skipAnim);
    if (_canvas->CanvasExtruder().Enabled()) {
        StartRoutine(ExtrudeInTwoFrames());
        StartRoutine(ExtrudeWhenSettled());
    }
}

void UIScreenManager::RemoveScreen(UIScreen& screen) {
    if (_isStack) {
        if (&screen != TopScreen()) {
            // The removal is refused, so the leaving mark goes too; with it the screen could not
            // take input again.
            screen.SetLeaving(false);
            return Log::e(LogTag, "Stack mode - only removing top screen is allowed", this);
        }
        _history->Pop();
    }
    if (std::erase(_screenStack, &screen) == 0)
        return;
    const bool wasShown = _shownScreens.erase(&screen) > 0;
    // ForgetUnshown gives input to the current screen, so that has to be worked out first. Destroy
    // comes last, so that listeners still get a living screen.
    UpdateCurrentScreen();
    if (!wasShown)
        ForgetUnshown(screen);
    _hasLeftNoneVisible = !_currentScreen || _currentScreen->IsTransitioningOut();
    Guard([&] { _removedScreen.Raise(screen); });
    screen.Object().Destroy();
}

/// From the moment a new screen is asked for until it is there, also when another becomes the current one meanwhile.
void UIScreenManager::SilenceCurrentScreen() const {
    const auto push = _silencingPush.lock();
    UIScreen* current = _currentScreen;
    if (!push || !current || !(current->InteractionsEnabled() || current->IsTransitioningIn()))
        return;
    current->SetInteractionsEnabled(false);
    push->Silenced = current;
}

/// This one will never take over from the screen that it has silenced.
void UIScreenManager::ForgetUnshown(const UIScreen& screen) {
    const auto push = _silencingPush.lock();
    if (push && push->Made != &screen) // another one is on its way
        return;
    // Its queued show names no screen and would otherwise bring up whatever is on top by then.
    if (push)
        _screenOperations.Drop(push);
    if (_currentScreen && !_currentScreen->IsTransitioning())
        _currentScreen->SetInteractionsEnabled(true);
}

void UIScreenManager::RemoveAllScreens() {
    const std::vector<UIScreen*> screens = ScreenStack();
    for (UIScreen* screen : screens)
        RemoveScreen(*screen);
    if (!screens.empty())
        _history->Clear();
}

// --- Screens ---------------------------------------------------------------------------------------------------------

std::vector<UIScreen*> UIScreenManager::ScreenStack() const { return {_screenStack.rbegin(), _screenStack.rend()}; }

UIScreen* UIScreenManager::Find(const Ref<UIScreen>& screen) const {
    // An empty reference means the top. One whose screen has been destroyed doesn't, or closing a
    // dead screen would close the one that happens to be on top.
    return screen || screen.IsDestroyed() ? screen.Get() : TopScreen();
}

void UIScreenManager::ScreenCreated(UIScreen& screen) { _createdScreen.Raise(screen); }

void UIScreenManager::ScreenShow(UIScreen& screen) {
    for (const Ref<UIScreen>& each : _screenStack) { // whoever waits below it comes when it goes
        // With A, B, C pushed in this order, showing B marks A and B, while C still waits.
        _shownScreens.insert(each);
        if (each == &screen)
            break;
    }
    // Must end before UpdateCurrentScreen, which would otherwise silence the very screen that the
    // push was for.
    if (const auto push = _silencingPush.lock(); push && push->Made == &screen)
        _silencingPush.reset();
    UpdateCurrentScreen();
    Guard([&] { _showScreen.Raise(screen); });
}

void UIScreenManager::ScreenShown(UIScreen& screen) {
    SilenceCurrentScreen();
    Guard([&] { _shownScreen.Raise(screen); });
}

void UIScreenManager::ScreenHide(UIScreen& screen) {
    Guard([&] { _hideScreen.Raise(screen); });
}

void UIScreenManager::ScreenHidden(UIScreen& screen) {
    UpdateCurrentScreen();
    Guard([&] { _hiddenScreen.Raise(screen); });
}

void UIScreenManager::ScreenRemove(UIScreen& screen) {
    if (IsDying()) // tells of its screens itself
        return;
    RemoveScreen(screen);
    std::erase(_screenStack, &screen); // whatever the mode says: it is gone
}

void UIScreenManager::UpdateCurrentScreen() {
    const std::vector<UIScreen*> screens = ScreenStack();
    const auto current = std::ranges::find_if(screens, &UIScreen::IsActiveAndEnabled);
    const Ref<UIScreen> previous = std::exchange(_currentScreen, current == screens.end() ? nullptr : *current);
    if (!_currentScreen || previous == _currentScreen)
        return;
    // A screen that has gone may have been behind the current one already.
    const auto isUncovered = [&] {
        // Activate moves a screen to the front, so among active screens the indices tell who came
        // later. With the previous one at 2, a current one at 1 was uncovered, while one at 3 has
        // come on top.
        return previous->IsDying() || !previous->IsActiveAndEnabled() ||
               _currentScreen->Object().SiblingIndex() < previous->Object().SiblingIndex();
    };
    if (previous && isUncovered()) {
        _currentScreen->OnUncovered();
    } else {
        if (previous)
            previous->OnCovered();
        if (!_currentScreen->IsTransitioning()) // the history has brought it back
            _currentScreen->SetInteractionsEnabled(true);
    }
    SilenceCurrentScreen();
}

/// Bridges the frames until the new screen is there.
void UIScreenManager::DisableInteractionsTemporarily() const {
    const int frameRate = Application::Current().targetFrameRate;
    // Three frames' worth of time: 0.05 seconds at 60 frames per second. A rate of zero or less
    // counts as 30, which gives 0.1 seconds.
    if (_uiInteractionBlocker)
        _uiInteractionBlocker->SetEnabledFor(true, 3.0f / static_cast<float>(frameRate > 0 ? frameRate : 30));
}

Routine UIScreenManager::ExtrudeInTwoFrames() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    _canvas->CanvasExtruder().ExtrudeCanvasUIScreens(Object());
}

Routine UIScreenManager::ExtrudeWhenSettled() {
    while (AnyScreenTransitioning())
        co_await EndOfFrame();
    _canvas->CanvasExtruder().ExtrudeCanvasUIScreens(Object());
}

void UIScreenManager::OnBackButtonPressed() {
    const bool isBusy = HasPendingAsyncOperations() || AnyScreenTransitioning() || UpdatingStack();
    if (isBusy || EngineExtensions::ScreenSpaceOverlayViewController::IsAnyShown() || !_canvas->IsBackButtonAllowed())
        return;
    // The top of the stack counts here, even if it isn't shown yet. An empty stack has its own
    // call, bound calls replace closing, and a screen that can't be closed uses up the key without
    // doing anything.
    UIScreen* top = TopScreen();
    _backButtonTriggeredThisFrame = true;
    if (!top)
        _backButtonEmptyStack.Raise();
    else if (top->CanBeClosedWithBackButton() && top->BackButtonPressed().BoundCount() > 0)
        top->BackButtonPressed().Raise();
    else if (top->CanBeClosedWithBackButton())
        Close(*top);
}

} // namespace Brindle::UI
