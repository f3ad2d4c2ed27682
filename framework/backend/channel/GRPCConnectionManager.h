#pragma once

#include "framework/backend/channel/Channel.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/LoginListeners.h"

namespace Brindle::Logging {
class ILoginDebugInfo;
}
namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::GRPC {

class CancellationTokenGRPCInterceptor;
class GRPCInterceptor;

class IGRPCChannelSettingsProvider {
public:
    virtual ~IGRPCChannelSettingsProvider() = default;
    /// For the next channel.
    virtual std::vector<ChannelOption> Options() = 0;
};

/// The options that the last login has sent replace all the defaults, from the next launch on. They are forgotten when
/// a login fails for another reason than the network: they may have caused it, and would do so for ever.
class GRPCChannelSettingsProvider : public Object,
                                    public IGRPCChannelSettingsProvider,
                                    public Login::ILoginDataListener,
                                    public Login::ILoginErrorListener {
public:
    static constexpr const char* ChannelSettingsStorageKey = "keystone_channel_settings";
    static std::vector<ChannelOption> DefaultChannelOptions();

    std::vector<ChannelOption> Options() override;
    void OnNewGenericData(const Login::GenericData& data) override;
    void OnLoginError(const ErrorPtr& error) override;
};

/// Owns the one channel that all clients share.
class IGRPCConnectionManager {
public:
    /// Whether a server of this name may be trusted.
    using VerifyPeerCallback = std::function<bool(const std::string& targetName)>;

    virtual ~IGRPCConnectionManager() = default;

    /// As PEM. Without any no channel is made.
    virtual void SetRootCertificates(std::string certificates) = 0;
    virtual void SetVerifyPeerCallback(VerifyPeerCallback callback) = 0;
    /// There is a channel, connected or not.
    virtual bool Ready() const = 0;
    /// Replaces the channel. The task ends when the server is first reached, or as cancelled when the channel is shut
    /// down before.
    virtual Task<> Connect(const std::string& host, bool useTLS, int port) = 0;
    virtual void Shutdown() = 0;
};

class GRPCConnectionManager : public Object,
                              public IGRPCConnectionManager,
                              public Dependency::IInjectable,
                              public Dependency::IDisposable {
public:
    void SetRootCertificates(std::string certificates) override { _rootCertificates = std::move(certificates); }
    void SetVerifyPeerCallback(VerifyPeerCallback callback) override { _verifyPeer = std::move(callback); }
    bool Ready() const override { return _isReady; }
    Task<> Connect(const std::string& host, bool useTLS, int port) override;
    void Shutdown() override;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    std::shared_ptr<Channel> CreateChannel(const std::string& host, bool useTLS, int port) const;

    GRPCCallInvoker* _callInvoker = nullptr;
    IGRPCChannelSettingsProvider* _settings = nullptr;
    std::vector<GRPCInterceptor*> _interceptors;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    Logging::ILoginDebugInfo* _loginDebugInfo = nullptr;

    std::string _rootCertificates;
    VerifyPeerCallback _verifyPeer;
    /// The last one is in use; the others still end their calls.
    std::vector<std::shared_ptr<Channel>> _channels;
    bool _isReady = false;
};

/// Ends all calls when the program ends, after everybody else has had their say.
class GRPCShutdownService : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnApplicationQuit();

    AppEvents::IAppEvents* _appEvents = nullptr;
    CancellationTokenGRPCInterceptor* _cancellation = nullptr;
    IGRPCConnectionManager* _connection = nullptr;
};

} // namespace Brindle::GRPC
