#pragma once

#include "framework/core/utils/TextDictionary.h"

#include "engine/base/Event.h"
#include "engine/base/Object.h"

namespace Engine {

/// A link that the attribution service has found, or has not.
struct AttributionLink {
    enum class Status { Found, NotFound, Error };

    Status status = Status::NotFound;
    /// What the link asks for: "invite?sender-id=12".
    std::string value;
    /// A JSON object with campaign, referrer and the link's own parameters; empty when there is none.
    std::string data;
};

/// Hears the service's answers.
class IAttributionReceiver {
public:
    virtual ~IAttributionReceiver() = default;
    /// Where the installation came from, as a JSON object.
    virtual void OnConversionDataSuccess(const std::string& json) = 0;
    virtual void OnConversionDataFail(const std::string& error) = 0;
    virtual void OnInviteLinkGenerated(const std::string& link) = 0;
    virtual void OnInviteLinkGeneratedFailure(const std::string& error) = 0;
};

/// A service that knows which advert or invitation an installation came from. Its answers come in a later frame.
class IAttributionClient {
public:
    virtual ~IAttributionClient() = default;

    /// The receiver may not go before `Stop`.
    virtual void Init(const std::string& key, const std::string& appId, IAttributionReceiver& receiver) = 0;
    /// Asks where the installation came from, and for the link that opened the program.
    virtual void Start() = 0;
    virtual void Stop() = 0;

    virtual std::string DeviceId() = 0;
    virtual void SetDebug(bool isDebug) = 0;
    virtual void SetCustomerUserId(const std::string& userId) = 0;
    virtual void AnonymizeUser(bool isAnonymous) = 0;

    virtual void SetInviteOneLinkId(const std::string& id) = 0;
    virtual void SetOneLinkCustomDomains(const std::vector<std::string>& domains) = 0;
    virtual void UseUninstallSandbox() = 0;
    virtual void UpdateUninstallToken(const std::string& token) = 0;

    virtual void GenerateInviteLink(const Brindle::TextDictionary& parameters) = 0;
    virtual void SendEvent(const std::string& name, const Brindle::TextDictionary& parameters) = 0;

    Event<const AttributionLink&> linkReceived;
};

} // namespace Engine
