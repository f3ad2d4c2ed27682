#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

namespace Brindle::Rating {

enum class RatePromptResult { Decline, Accept, Delay };
ENUM_NAMES(RatePromptResult, Decline, Accept, Delay)

/// Counts uses of the program, and asks for a rating when the time has come.
class IAppRater {
public:
    virtual ~IAppRater() = default;

    /// Asks at once.
    virtual void Prompt() = 0;
    /// Leads to the rating without asking.
    virtual void TryShow() = 0;
    virtual void TriggerUse(bool prompt) = 0;
    virtual void TriggerEvent(bool prompt) = 0;
    /// Removes what is stored. This run still knows it, and writes it again at the next count.
    virtual void Reset() = 0;
};

/// Nobody is asked while one of these says no.
class IAppRaterCondition {
public:
    virtual ~IAppRaterCondition() = default;
    virtual bool Result() const = 0;
};

class IAppRaterListener {
public:
    virtual ~IAppRaterListener() = default;
    virtual void OnPromptResult(RatePromptResult result) = 0;
};

/// Asks the player whether they want to rate the game.
class IAppRaterPrompt {
public:
    virtual ~IAppRaterPrompt() = default;
    virtual Task<RatePromptResult> Show(bool showLaterButton, CancellationToken cancellation) = 0;
};

/// The store's dialog inside the program.
class INativeAppReview {
public:
    virtual ~INativeAppReview() = default;
    /// The dialog may stay away: then nobody is asked before it.
    virtual bool MayNotShow() const = 0;
    virtual void TryShow() = 0;
};

} // namespace Brindle::Rating
