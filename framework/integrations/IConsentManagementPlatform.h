#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <string>

namespace Brindle::CMP {

/// Asks the player what may be done with their data.
class IConsentManagementPlatform {
public:
    virtual ~IConsentManagementPlatform() = default;

    // From the game's configuration.
    bool Enabled = true;
    // Name the questions; read when consent is collected.
    std::string SettingsID;
    std::string RulesetID;

    virtual bool IsPlatformSupported() const = 0;
    /// Under which the platform keeps the player's answers.
    virtual std::string PlatformUserId() const = 0;
    virtual void SetPlatformUserId(std::string userId) = 0;
    /// True when the player's answers are known.
    virtual Task<bool> CollectConsent(bool forceShow) = 0;
    /// Lets the player change their answers.
    virtual void ShowConsentSettings() = 0;
};

} // namespace Brindle::CMP
