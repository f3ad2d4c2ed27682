#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <string>

namespace Brindle::Ads::Legacy {

enum class AdTypeState { Uninitialized, Initializing, Idle, AboutToShow, Showing };
ENUM_NAMES(AdTypeState, Uninitialized, Initializing, Idle, AboutToShow, Showing)

enum class PlacementState { NotReady, Loading, Ready, AboutToShow, Showing };
ENUM_NAMES(PlacementState, NotReady, Loading, Ready, AboutToShow, Showing)

/// One place for adverts of one type.
class AdPlacement {
public:
    AdPlacement(std::string tag, std::string id) : Tag(std::move(tag)), Id(std::move(id)) {}
    AdPlacement(const AdPlacement&) = delete;

    /// The program's name for it.
    const std::string Tag;
    /// What the network knows it by.
    const std::string Id;

    PlacementState State() const { return _state; }
    void SetState(PlacementState state) {
        if (const PlacementState oldState = std::exchange(_state, state); oldState != state)
            StateChanged(*this, oldState, state);
    }

    /// The placement, its old state, its new one.
    Event<AdPlacement&, PlacementState, PlacementState> StateChanged;

private:
    PlacementState _state = PlacementState::NotReady;
};

} // namespace Brindle::Ads::Legacy
