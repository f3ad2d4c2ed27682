#pragma once

#include "game/board/end/EndLevelPopupBase.h"

namespace Lexmoor {

/// Ends a won level without stars: the chapter's bar carries its rewards, and is left out when none is pending.
class EndLevelPopupController : public EndLevelPopupBase {
private:
    void SetUpBars() override;
    Routine PlayBars() override;
    void SettleRewards() override;
    void ShowEventPreview() override;

    bool _skipChapterRewards = false;
};

} // namespace Lexmoor
