#pragma once

#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/ScreenOperationQueue.h"
#include "framework/ui/screens/UIScreenManagerValidation.h"

#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

#include <unordered_set>

namespace Brindle::UI {

class IBackButtonInputService;
class IUIInteractionBlocker;
class IUIScreenManagerHistory;
class UIScreenManagerCanvas;

/// Each scene with screens of its own has one. When it is created, it takes the place of the previous scene's manager
/// below the root canvas, and that one goes with all its screens.
class UIScreenManager : public Component, public IUIScreenManager {
public:
    static constexpr const char* LogTag = "UIScreenManager";
    static constexpr int DefaultUiLayer = 5;

    // IUIScreenManagerActions
    void Push(const ScreenTemplate& screen, ScreenCallback onCreated) override;
    void Pop() override;
    void PopAll() override;
    void ShowTop(bool skipAnim) override;
    void Show(const Ref<UIScreen>& screen, bool skipAnim) override;
    void PushAndShow(const ScreenTemplate& screen, bool skipAnim, ScreenCallback onCreated) override;
    void Hide(const Ref<UIScreen>& screen, bool skipAnim, bool pop) override;
    void HideTop(bool skipAnim, bool pop) override;
    void HideAll(bool skipAnim, bool pop) override;
    void HideAllExceptTop(bool skipAnim, bool pop) override;
    void ShowTopHideAll(bool skipShowAnim, bool skipHideAnim) override;
    void PushAndShowHideAll(const ScreenTemplate& screen, bool skipShowAnim, bool skipHideAnim,
                            ScreenCallback onCreated) override;
    void Replace(const ScreenTemplate& screen, bool skipShowAnim, bool skipHideAnim, ScreenCallback onCreated) override;

    // IUIScreenEvents
    Event<UIScreen&>& CreatedScreen() override { return _createdScreen; }
    Event<UIScreen&>& ShowScreen() override { return _showScreen; }
    Event<UIScreen&>& ShownScreen() override { return _shownScreen; }
    Event<UIScreen&>& HideScreen() override { return _hideScreen; }
    Event<UIScreen&>& HiddenScreen() override { return _hiddenScreen; }
    Event<UIScreen&>& RemovedScreen() override { return _removedScreen; }

    // IUIScreenManagerHelpers
    void ClearScreenOperations() override;
    void PushScreenOperation(Callback<> operation) override { _screenOperations.Add(std::move(operation)); }
    void PushScreenAsyncOperation() override { ++_pendingAsyncOperations; }
    void PopScreenAsyncOperation() override { --_pendingAsyncOperations; }

    // IUIScreenManager
    Event<>& StackEmpty() override { return _stackEmpty; }
    UIScreen* CurrentScreen() const override { return _currentScreen; }
    std::vector<UIScreen*> ScreenStack() const override;
    size_t ScreenOperationsSize() const override { return _screenOperations.Size(); }
    bool HasPendingAsyncOperations() const override { return _pendingAsyncOperations > 0; }
    bool IsStack() const override { return _isStack; }

    /// The back key was pressed in this frame, and the screens were ready to hear of it.
    bool BackButtonTriggeredThisFrame() const { return _backButtonTriggeredThisFrame; }

    /// Hides a screen that wants to go, then destroys it. In a stack only the top one may.
    void Close(UIScreen& screen);

    // What the screens report.
    void ScreenCreated(UIScreen& screen);
    void ScreenShow(UIScreen& screen);
    void ScreenShown(UIScreen& screen);
    void ScreenHide(UIScreen& screen);
    void ScreenHidden(UIScreen& screen);
    void ScreenRemove(UIScreen& screen);

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnLateUpdate() override { _backButtonTriggeredThisFrame = false; }
    void OnDisable() override { StopRoutines(); }
    void OnDestroy() override;

private:
    /// A screen on its way from the call to the stack.
    struct PendingPush {
        ScreenTemplate Screen;
        ScreenCallback OnCreated;
        Ref<UIScreen> Silenced; // takes no input until the new screen is there
        Ref<UIScreen> Made;
        bool IsAskedFor; // by the player, in the moment of the call
    };
    using PendingPushPtr = std::shared_ptr<PendingPush>;

    void AttachTo(UIScreenManagerCanvas& canvas);
    void Validate(UIAction action) const;

    // What actions put into the queue. With a `push` it happens only if that screen can be made.
    PendingPushPtr PreparePush(const ScreenTemplate& screen, ScreenCallback onCreated);
    void QueueCreation(const PendingPushPtr& push);
    void QueueShow(const Ref<UIScreen>& screen, bool skipAnim, PendingPushPtr push = nullptr);
    void QueueHide(const Ref<UIScreen>& screen, bool skipAnim, bool pop, PendingPushPtr push = nullptr);
    void QueueHideAll(bool skipAnim, bool pop, bool skipTop, PendingPushPtr push = nullptr);

    Routine RunOperations();
    void UncoverTop();
    bool IsReady() const;

    // The operations.
    void CreateScreen(const PendingPushPtr& push);
    void DropPush(const PendingPushPtr& push);
    void ShowNow(const Ref<UIScreen>& screen, bool skipAnim);
    void RemoveScreen(UIScreen& screen);
    void ForgetUnshown(const UIScreen& screen);
    void RemoveAllScreens();

    /// The top screen for none; none for a screen that is gone.
    UIScreen* Find(const Ref<UIScreen>& screen) const;
    void UpdateCurrentScreen();
    void SilenceCurrentScreen() const;
    void DisableInteractionsTemporarily() const;
    Routine ExtrudeInTwoFrames();
    Routine ExtrudeWhenSettled();
    void OnBackButtonPressed();

    std::vector<Ref<UIScreen>> _screenStack; // the top is the last
    ScreenOperationQueue _screenOperations;
    Ref<UIScreen> _currentScreen;
    std::unordered_set<const UIScreen*> _shownScreens; // of the stack: those that were visible, or lay below such a one
    std::weak_ptr<PendingPush> _silencingPush;         // the last one; gone once its screen is there
    int _pendingAsyncOperations = 0;
    bool _isStack = false;
    bool _hasLeftNoneVisible = false; // the last screen that was removed
    bool _backButtonTriggeredThisFrame = false;
    BoundEvent<> _backButtonEmptyStack;

    Event<> _stackEmpty;
    Event<UIScreen&> _createdScreen;
    Event<UIScreen&> _showScreen;
    Event<UIScreen&> _shownScreen;
    Event<UIScreen&> _hideScreen;
    Event<UIScreen&> _hiddenScreen;
    Event<UIScreen&> _removedScreen;

    Ref<UIScreenManagerCanvas> _canvas;
    IUIScreenManagerValidation* _validator = nullptr;
    IUIScreenManagerHistory* _history = nullptr;
    IUIInteractionBlocker* _uiInteractionBlocker = nullptr;
    IBackButtonInputService* _backButtonInput = nullptr;
    Subscription _backButtonPressed;
};

} // namespace Brindle::UI
