#pragma once

// How modes and features take part in the popup that ends a won level.

#include "game/board/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Routine.h"

#include <memory>

namespace Lexmoor {

/// On the button that leads to the events.
class IEventsButtonController {
public:
    virtual ~IEventsButtonController() = default;
    virtual void Init(std::int64_t points) = 0;
};

/// The popup, as a mode's own animation gets it.
class IEndLevelPopupController {
public:
    virtual ~IEndLevelPopupController() = default;
    virtual TopBarView& TopBar() const = 0;
    /// None in a template without one.
    virtual IEventsButtonController* EventsButtonController() const = 0;
    /// For what flies over the popup.
    virtual SceneObject& Foreground() const = 0;
    /// For parts of the top bar, which is hidden.
    virtual SceneObject& FakeTopBar() const = 0;
    /// Announces the next tournament, in popups that do so.
    virtual void ShowEventPreview() {}
};

enum class EndLevelPlace { EVENTS, PIGGY_BANK, SPINNING_WHEEL };

/// Every service that is bound as this has its part in each new popup. The template's root carries what fits the place:
/// an `IEventsButtonController`, an `IPiggyBankContribution` or an `IEndLevelSpinningWheelButton`.
class IEndLevelWidgetSource {
public:
    virtual ~IEndLevelWidgetSource() = default;
    virtual EndLevelPlace Place() const = 0;
    /// None after this level. The piggy bank is asked at its turn, when the level has filled it.
    virtual std::shared_ptr<Template> EndLevelWidget(const BaseBoardController& board) const = 0;
};

enum class EndLevelInfoIconPosition { LEFT, RIGHT };

/// Every service that is bound as this may put an icon at the popup's side.
class IEndLevelInfoIconDataProvider {
public:
    virtual ~IEndLevelInfoIconDataProvider() = default;
    virtual bool IsActive() const = 0;
    virtual EndLevelInfoIconPosition Position() const = 0;
    virtual std::shared_ptr<Template> InfoIconTemplate() const = 0;
};

/// On the root of an icon that wants a turn in the popup's sequence.
class IEndLevelIconAnimation {
public:
    virtual ~IEndLevelIconAnimation() = default;
    /// Ends with the icon, whose event may be over first.
    virtual RoutineHandle PlayAnimation() = 0;
    virtual void SkipAnimation() = 0;
};

/// Shows the level's coins going into the piggy bank.
class IPiggyBankContribution {
public:
    virtual ~IPiggyBankContribution() = default;
    Event<> ContributionAnimationFinished;
    virtual void Play() = 0;
    virtual void SkipAnimation() = 0;
};

/// On the spinning wheel's button among the right icons.
class IEndLevelSpinningWheelButton {
public:
    virtual ~IEndLevelSpinningWheelButton() = default;
    /// The wheel counts as opened from the end of a level.
    virtual void SetEndLevelSource() = 0;
    virtual bool ShowButtonAtEndLevel() const = 0;
    /// Called when the icon has slid in.
    virtual void OnAnimationFinished() = 0;
};

/// A service that may be unbound.
class ITournamentPreviewController {
public:
    virtual ~ITournamentPreviewController() = default;
    /// A tournament is announced, and has not begun.
    virtual bool HasActivePreview() const = 0;
};

/// On the root of the main menu, the lowest on the stack of screens.
class IMenuPages {
public:
    virtual ~IMenuPages() = default;
    /// Closes an event's map, if one lies above the menu, with all that lies on it. False, and nothing happens, while
    /// one of those screens must stay.
    virtual bool LeaveEventMap() = 0;
    virtual void GoTo(int itemIndex, bool immediate, bool allowSame) = 0;
};

} // namespace Lexmoor
