#pragma once

// Popups that open by themselves do so one at a time. A screen keeps its candidates in a pool, and updates it each
// frame in which the screens are at rest.

#include "game/contracts/Forward.h"

#include "engine/base/Ref.h"

#include <memory>
#include <vector>

namespace Lexmoor {

/// One candidate. It has one turn, unless its own `IsDone` says otherwise.
class PopupInserter : public EngineObject {
public:
    enum class InternalState { NotReady, Waiting, Processing, Done };

    InternalState State();
    bool IsWaiting() { return State() == InternalState::Waiting; }
    bool IsDisplayingPopup() const;
    void Display();
    /// The candidate counts as processing for as long as this screen exists.
    void OnPopupCreated(UI::UIScreen& screen);

protected:
    /// Opens the popup and hands it to `OnPopupCreated`, or acts at once and is done.
    virtual void DisplayImpl() = 0;
    virtual bool IsProcessing() { return _holdsTurn; }
    virtual bool IsDone() { return _hadTurn; }
    virtual bool IsNotReady() { return false; }

    // For a turn that is longer than its popup, or has none.
    void HoldTurn() { _holdsTurn = true; }
    void EndTurn() { _holdsTurn = false; }

private:
    Ref<EngineObject> _popup;
    bool _hadTurn = false;
    bool _holdsTurn = false;
};

class PopupPool {
public:
    /// While it holds, the pool does nothing.
    Delegate<bool()> BlockCondition;
    /// Raised by every update that finds nothing to show or to wait for.
    Event<> OnNoMorePopups;

    /// The highest priority comes first. None is left out: a feature that is absent has no inserter.
    void Add(std::shared_ptr<PopupInserter> inserter, int priority);
    void Clear() {
        _popupInserters.clear();
        _noActivePopups = false;
    }
    bool IsEmpty() const { return _popupInserters.empty(); }
    /// True when it has just shown a popup.
    bool Update();
    /// As the last update found it.
    bool NoActivePopups() const { return _noActivePopups; }

private:
    struct InternalPopupInserter {
        int Priority;
        std::shared_ptr<Lexmoor::PopupInserter> PopupInserter;
    };

    size_t PlaceOf(int priority) const;

    std::vector<InternalPopupInserter> _popupInserters;
    bool _noActivePopups = false;
};

/// The automatic popups of features that hub screens ask for by kind.
enum class AutoPopup {
    Rate,
    PiggyBank,
    GameNotification,
    FacebookConnect,
    EventsScreen,
    SpinningWheel,
    Linking,
    InboxReward,
    InstagramReminder,
};

/// Bound by each feature that has such popups.
class IPopupInserterSource {
public:
    virtual ~IPopupInserterSource() = default;
    /// None for a kind that is another feature's.
    virtual std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool fastPlay) = 0;
};

/// None while the game lacks the feature.
std::shared_ptr<PopupInserter> CreatePopupInserter(AutoPopup kind, bool fastPlay = false);

} // namespace Lexmoor
