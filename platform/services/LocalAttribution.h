#pragma once

#include "platform/services/AttributionClient.h"

#include <memory>

namespace Engine {

/// Keeps the attribution in the player's folder and asks nobody. An invitation is a link of the program's own scheme:
///
///     lexmoor://af?deep_link_value=invite%3Fsender-id%3D12&campaign=invite&af_referrer_customer_id=12
class LocalAttribution : public Object, public IAttributionClient {
public:
    static constexpr const char* kHost = "af";

    /// Whose links it reads.
    std::vector<std::string> hosts = {kHost};

    void Init(const std::string& key, const std::string& appId, IAttributionReceiver& receiver) override;
    void Start() override;
    void Stop() override { _receiver = nullptr; }

    std::string DeviceId() override { return _record.deviceId; }
    void SetDebug(bool) override {}
    void SetCustomerUserId(const std::string&) override {}
    void AnonymizeUser(bool) override {}
    void SetInviteOneLinkId(const std::string&) override {}
    void SetOneLinkCustomDomains(const std::vector<std::string>&) override {}
    void UseUninstallSandbox() override {}
    void UpdateUninstallToken(const std::string&) override {}

    void GenerateInviteLink(const Brindle::TextDictionary& parameters) override;
    void SendEvent(const std::string&, const Brindle::TextDictionary&) override {}

private:
    /// What is known of the installation.
    struct Record {
        std::string deviceId = {};
        /// The invitation that a new player came with.
        bool isInvited = false;
        std::string campaign = {};
        std::string referrer = {};
        /// The first start has been told, and the game has kept a player who knows of it.
        bool wasLaunched = false;
    };

    void LoadRecord();
    void SaveRecord() const;
    void Answer(std::function<void(IAttributionReceiver&)> answer);

    Record _record;
    std::optional<AttributionLink> _launchLink;
    IAttributionReceiver* _receiver = nullptr;
    std::shared_ptr<LocalAttribution*> _alive = std::make_shared<LocalAttribution*>(this);
};

} // namespace Engine
