#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/ui/popups/PayOrVideoPopupController.h"

namespace Lexmoor {

/// On the root of the popup that offers a second chance.
class IReplayPopup : public ILevelPopup {
public:
    static constexpr const char* kTemplate = "ReplayLevelPayOrVideoPopup";

    /// `extraTries` is what is bought: tries, or seconds.
    virtual void InitReplay(const PayOrVideoPopupController::Config& config, const std::string& extraTries) = 0;
};

} // namespace Lexmoor
