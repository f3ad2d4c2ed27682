/*
 * Shows queued popups one at a time, highest priority first. Each update asks the candidates for
 * their state, which they work out afresh from their popup and their flags: finished ones are
 * dropped, one in progress holds up the rest, and otherwise the first waiting one is displayed.
 */
#include "game/modes/popups/PopupPool.h"

#include "framework/dependency/Service.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/ui/input/Initiative.h"

#include <algorithm>

namespace Lexmoor {

PopupInserter::InternalState PopupInserter::State() {
    // Must come before the test for done: a turn is marked as had before its popup opens, so a
    // popup still on screen would otherwise be dropped and the next one opened over it.
    if (IsDisplayingPopup() || IsProcessing())
        return InternalState::Processing;
    if (IsDone())
        return InternalState::Done;
    return IsNotReady() ? InternalState::NotReady : InternalState::Waiting;
}

void PopupInserter::Display() {
    // Set first, so that a candidate that opens nothing is done by default and isn't tried again
    // at the next update.
    _hadTurn = true;
    const auto initiative = Initiative::OfGame(); // also when a tap has ended what it waited for
    DisplayImpl();
}

bool PopupInserter::IsDisplayingPopup() const { return _popup != nullptr; }

void PopupInserter::OnPopupCreated(UI::UIScreen& screen) { _popup = &screen; }

void PopupPool::Add(std::shared_ptr<PopupInserter> inserter, int priority) {
    if (!inserter)
        return;
    _popupInserters.insert(_popupInserters.begin() + PlaceOf(priority), {priority, std::move(inserter)});
    _noActivePopups = false; // an update of the empty pool may have found so
}

/// Behind its equals at the end of the queue, before them elsewhere.
size_t PopupPool::PlaceOf(int priority) const {
    // In a queue of 5, 3, 3, 1 a new 1 goes to the end, while a new 3 goes to index 1, before the
    // other two.
    if (_popupInserters.empty() || priority <= _popupInserters.back().Priority)
        return _popupInserters.size();
    return std::ranges::lower_bound(_popupInserters, priority, std::greater(), &InternalPopupInserter::Priority) -
           _popupInserters.begin();
}

bool PopupPool::Update() {
    using enum PopupInserter::InternalState;
    _noActivePopups = false;
    if (BlockCondition())
        return false;
    const auto is = [](PopupInserter::InternalState state) {
        return [state](const InternalPopupInserter& entry) { return entry.PopupInserter->State() == state; };
    };
    std::erase_if(_popupInserters, is(Done));
    if (std::ranges::any_of(_popupInserters, is(Processing)))
        return false;
    if (const auto next = std::ranges::find_if(_popupInserters, is(Waiting)); next != _popupInserters.end()) {
        if (EngineExtensions::ScreenSpaceOverlayViewController::IsAnyShown())
            return false;                          // it would open below a question
        const auto inserter = next->PopupInserter; // it may clear the pool
        inserter->Display();
        return true;
    }
    // Candidates that aren't ready may still be queued, and are asked again at the next update.
    // The flag is set before the event, so listeners see it, and one that adds a candidate clears
    // it again.
    _noActivePopups = true;
    OnNoMorePopups.Raise();
    return false;
}

std::shared_ptr<PopupInserter> CreatePopupInserter(AutoPopup kind, bool fastPlay) {
    // The first source that returns an inserter wins; later ones aren't asked.
    for (IPopupInserterSource* source : FindServices<IPopupInserterSource>())
        if (auto inserter = source->CreateInserter(kind, fastPlay))
            return inserter;
    return nullptr;
}

} // namespace Lexmoor
