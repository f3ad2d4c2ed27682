#pragma once

#include "game/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Lexmoor {

enum class IdfaPopupPlacement { AFTER_GDPR, SESSION_START, END_LEVEL_POPUP, SAGA_MAP, BEFORE_REWARDED_AD };
ENUM_TEXTS(IdfaPopupPlacement, (AFTER_GDPR, "after_gdpr"), (SESSION_START, "session_start"),
           (END_LEVEL_POPUP, "end_level_popup"), (SAGA_MAP, "saga_map"), (BEFORE_REWARDED_AD, "before_rewarded_ad"))

/// Asks for the platform's permission to track adverts, at the moments that the configuration names.
class IIdfaManager {
public:
    virtual ~IIdfaManager() = default;

    /// Calls back once: when the player has answered, or at once when nothing is asked.
    virtual void TryShowIDFAPermissionPopup(IdfaPopupPlacement placement, Callback<> onFlowDone = {}) = 0;
};

} // namespace Lexmoor
