#pragma once

#include <functional>
#include <string>

namespace Engine {

/// The service that asks players what may be done with their data, and keeps their answers. Its answers come in a later
/// frame.
class IConsentClient {
public:
    using Done = std::function<void()>;
    using Failed = std::function<void(const std::string& error)>;

    virtual ~IConsentClient() = default;

    virtual bool IsSupported() const = 0;
    virtual bool IsInitialized() const = 0;
    /// `ready` hears whether the player still has to be asked.
    virtual void Init(const std::string& settingsId, const std::string& rulesetId,
                      std::function<void(bool shouldCollectConsent)> ready, Failed failed) = 0;

    virtual void DenyAll() = 0;
    /// A short question; the second layer has every choice.
    virtual void ShowFirstLayer(Done dismissed) = 0;
    virtual void ShowSecondLayer(Done dismissed) = 0;

    /// Under which the answers are kept; empty while there are none.
    virtual std::string ControllerId() const = 0;
    virtual void RestoreUserSession(const std::string& controllerId, Done restored, Failed failed) = 0;
    virtual void Reset() = 0;
};

} // namespace Engine
