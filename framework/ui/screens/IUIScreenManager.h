#pragma once

// All screens and popups of the game, one over the other. Screens.h has the short ways to open and close one:
//
//     OpenScreen<OfferPopup>("OfferPopup", Bind(this, [this](OfferPopup& popup) { popup.Init(_offer); }));
//     Screens().HideAll(false, true);              // each plays its hide animation, then is destroyed
//
// Actions are queued. The queue runs one operation at the end of a frame, never in the frame of the call, and waits for
// transitions: the next operation comes once the current screen takes input or no screen is on the move. A screen that
// is made runs `onCreated` before it is shown and before its components start.
//
// An operation that fails is logged and dropped. When a screen can't be made, what was queued along with it does not
// happen, and the current screen gets its input back.

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <memory>
#include <vector>

namespace Engine {
class Template;
}

namespace Brindle::UI {

class UIScreen;

class IUIScreenManagerActions {
public:
    using ScreenTemplate = std::shared_ptr<Template>;
    using ScreenCallback = Callback<UIScreen&>;

    virtual ~IUIScreenManagerActions() = default;

    // A screen given as none is the top one when its operation runs; one that is gone by then is left alone.
    // `skipAnim` leaves out the animation, `pop` destroys the screen after it was hidden.

    /// Makes a screen and puts it on top, hidden.
    virtual void Push(const ScreenTemplate& screen, ScreenCallback onCreated = {}) = 0;
    /// Removes the top screen as it is, without hiding it first.
    virtual void Pop() = 0;
    virtual void PopAll() = 0;
    virtual void ShowTop(bool skipAnim = false) = 0;
    virtual void Show(const Ref<UIScreen>& screen, bool skipAnim = false) = 0;
    virtual void PushAndShow(const ScreenTemplate& screen, bool skipAnim = false, ScreenCallback onCreated = {}) = 0;
    virtual void Hide(const Ref<UIScreen>& screen, bool skipAnim = false, bool pop = false) = 0;
    virtual void HideTop(bool skipAnim = false, bool pop = false) = 0;
    virtual void HideAll(bool skipAnim = false, bool pop = false) = 0;
    virtual void HideAllExceptTop(bool skipAnim = false, bool pop = false) = 0;
    virtual void ShowTopHideAll(bool skipShowAnim = false, bool skipHideAnim = false) = 0;
    /// The new screen comes first, then the others go, the top one first. They stay in the stack.
    virtual void PushAndShowHideAll(const ScreenTemplate& screen, bool skipShowAnim = false, bool skipHideAnim = false,
                                    ScreenCallback onCreated = {}) = 0;
    /// The top screen goes first, then the new one comes.
    virtual void Replace(const ScreenTemplate& screen, bool skipShowAnim = false, bool skipHideAnim = false,
                         ScreenCallback onCreated = {}) = 0;
};

/// What happens to any of the screens; `UIScreen` has the same events for one.
class IUIScreenEvents {
public:
    virtual ~IUIScreenEvents() = default;

    virtual Event<UIScreen&>& CreatedScreen() = 0;
    virtual Event<UIScreen&>& ShowScreen() = 0;
    virtual Event<UIScreen&>& ShownScreen() = 0;
    virtual Event<UIScreen&>& HideScreen() = 0;
    virtual Event<UIScreen&>& HiddenScreen() = 0;
    virtual Event<UIScreen&>& RemovedScreen() = 0;
};

/// For work of one's own between the operations. These take effect at once.
class IUIScreenManagerHelpers {
public:
    virtual ~IUIScreenManagerHelpers() = default;

    virtual void ClearScreenOperations() = 0;
    virtual void PushScreenOperation(Callback<> operation) = 0;
    /// While more were pushed than popped, the queue waits for a current screen that takes input.
    virtual void PushScreenAsyncOperation() = 0;
    virtual void PopScreenAsyncOperation() = 0;
};

class IUIScreenManager : public IUIScreenManagerActions, public IUIScreenEvents, public IUIScreenManagerHelpers {
public:
    /// Raised after each operation that leaves no screen.
    virtual Event<>& StackEmpty() = 0;

    /// The topmost visible screen; none when no screen is visible.
    virtual UIScreen* CurrentScreen() const = 0;
    /// From the top down.
    virtual std::vector<UIScreen*> ScreenStack() const = 0;
    virtual size_t ScreenOperationsSize() const = 0;
    virtual bool HasPendingAsyncOperations() const = 0;
    /// Screens come and go only on top: actions that would break the stack raise an error.
    virtual bool IsStack() const = 0;

    /// Counts from the top; none past the bottom.
    UIScreen* GetScreenFromStack(size_t index) const;
    UIScreen* TopScreen() const { return GetScreenFromStack(0); }
    size_t StackSize() const { return ScreenStack().size(); }
    bool StackIsEmpty() const { return StackSize() == 0; }
    bool UpdatingStack() const { return ScreenOperationsSize() > 0; }
    bool HasCurrentScreen() const { return CurrentScreen(); }
    bool HasTopScreen() const { return !StackIsEmpty(); }
    bool ShowingTop() const;
    bool CanShowTop() const;
    bool AnyScreenTransitioning() const;
    bool AnyScreenActiveAndEnabled() const;
};

} // namespace Brindle::UI
