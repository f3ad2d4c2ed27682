/*
 * Keeps the program's connection to one backend server and chooses the options it is made with.
 * Connect shuts the channel in use, has CreateChannel build the next one and points the shared
 * call invoker at it through the interceptors, so clients keep their invoker while the channel
 * behind it changes. The options come from Preferences, where the login listener stores or deletes
 * them, or else from the defaults. Root certificates and the peer callback must be set before
 * Connect, since CreateChannel reads them just then.
 */
#include "framework/backend/channel/GRPCConnectionManager.h"

#include "framework/backend/grpc/GRPCInterceptor.h"
#include "framework/backend/messages/ProtobufJson.h"
#include "framework/core/logging/ILoginDebugInfo.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Network.h"
#include "engine/base/Preferences.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <limits>

namespace Brindle::GRPC {

namespace {

// An option with neither kind of value throws, so a stored text is taken as a whole or not at all;
// Options answers the exception with the defaults.
std::vector<ChannelOption> ParseOptions(const std::string& json) {
    Login::GenericData::ChannelSettings settings;
    ProtobufJson::Parse(json, settings);
    std::vector<ChannelOption> options;
    for (const auto& option : settings.options()) {
        if (option.has_string_value())
            options.push_back({option.name(), option.string_value()});
        else if (option.has_int_value())
            options.push_back({option.name(), static_cast<int>(option.int_value())});
        else
            throw InvalidDataException("The channel option '" + option.name() + "' has no value");
    }
    return options;
}

} // namespace

std::vector<ChannelOption> GRPCChannelSettingsProvider::DefaultChannelOptions() {
    // 30 << 20 is 30 * 1,048,576 = 31,457,280 bytes, which still fits an int.
    constexpr int kMaxMessageLength = 30 << 20;
    constexpr int kGzip = 2;
    // The connection is pinged every 20,000 ms, even with no call under way; the 0 lifts the
    // library's limit on pings sent without data, which would otherwise silence them on an idle
    // connection.
    return {
        {"grpc.max_receive_message_length", kMaxMessageLength},
        {"grpc.max_send_message_length", kMaxMessageLength},
        {"grpc.keepalive_permit_without_calls", 1},
        {"grpc.keepalive_time_ms", 20'000},
        {"grpc.http2.max_pings_without_data", 0},
        {"grpc.default_compression_algorithm", kGzip},
    };
}

std::vector<ChannelOption> GRPCChannelSettingsProvider::Options() {
    try {
        if (const std::string stored = Preferences::GetText(ChannelSettingsStorageKey).value_or(""); !stored.empty())
            return ParseOptions(stored);
    } catch (const InvalidDataException&) {
        Log::x(std::current_exception());
        // Without this the same text would fail again for each later channel.
        Preferences::Delete(ChannelSettingsStorageKey);
    }
    return DefaultChannelOptions();
}

void GRPCChannelSettingsProvider::OnNewGenericData(const Login::GenericData& data) {
    // An empty list brings the defaults back. Either way the channel in use keeps its options, as
    // they are read only when a channel is created.
    if (data.channel_settings().options().empty())
        Preferences::Delete(ChannelSettingsStorageKey);
    else
        Preferences::SetText(ChannelSettingsStorageKey, ProtobufJson::Format(data.channel_settings()));
}

void GRPCChannelSettingsProvider::OnLoginError(const ErrorPtr& error) {
    if (ErrorExtensions::RpcError(error)->has_rpc_error())
        Preferences::Delete(ChannelSettingsStorageKey);
}

void GRPCConnectionManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_callInvoker);
    injector.Required(_settings);
    injector.RequiredList(_interceptors);
    injector.Required(_networkInfo);
    injector.Optional(_loginDebugInfo);
}

Task<> GRPCConnectionManager::Connect(const std::string& host, bool useTLS, int port) {
    if (_loginDebugInfo)
        _loginDebugInfo->AddDebugInfo("BackendEnvironment", "Env: " + host);
    // Must come before the push, because Shutdown acts on the last channel and would otherwise end
    // the new one.
    Shutdown();
    _channels.push_back(CreateChannel(host, useTLS, port));
    // Doesn't wait for the server: the flag tells that certificates were there, not that a
    // connection stands.
    _isReady = !_rootCertificates.empty();
    _callInvoker->SetCallInvoker(GRPCInterceptor::Intercept(_channels.back(), _interceptors));
    return Channel::WhenConnected(_channels.back());
}

// A refusal is a channel whose calls all fail with the reason given, never null, so Connect treats
// both kinds alike. The first check that fails names the reason.
std::shared_ptr<Channel> GRPCConnectionManager::CreateChannel(const std::string& host, bool useTLS, int port) const {
    const ServerOptions& server = ServerOptions::Current();
    const std::string name = server.tlsName.empty() ? host : server.tlsName;
    // Given none, the library would trust every authority of the system.
    if (_rootCertificates.empty())
        return std::make_shared<Channel>("There is no root certificate");
    if (!server.isAllowed || host.empty())
        return std::make_shared<Channel>("This run has no server");
    // Without TLS or without a callback no name is checked. The name is the one the server must
    // prove, so a set tlsName is checked instead of the host.
    if (useTLS && _verifyPeer && !_verifyPeer(name))
        return std::make_shared<Channel>("'" + name + "' is not in the backend's domain");
    // Empty certificates mean no TLS to the channel, which is how useTLS gets there. Proxy and
    // options are read afresh for each channel.
    return std::make_shared<Channel>(ChannelTarget{.Host = host,
                                                   .Port = port,
                                                   .RootCertificates = useTLS ? _rootCertificates : "",
                                                   .TlsName = server.tlsName,
                                                   .Proxy = _networkInfo->Proxy(),
                                                   .Options = _settings->Options()});
}

// The channel stays in the list and behind the invoker, so later calls fail as cancelled until the
// next Connect. Before the first Connect there is nothing to end.
void GRPCConnectionManager::Shutdown() {
    _isReady = false;
    if (!_channels.empty())
        _channels.back()->Shutdown();
}

// Covers the replaced channels too, since their calls may still be ending.
void GRPCConnectionManager::Dispose() {
    _isReady = false;
    for (const auto& channel : _channels)
        channel->Abandon();
}

void GRPCShutdownService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_cancellation);
    injector.Required(_connection);
    injector.Initializer<&GRPCShutdownService::Init>(this);
}

void GRPCShutdownService::Init() {
    // The smallest int as order is what puts this handler behind the others, which may still make
    // calls while they quit.
    _appEvents->ApplicationQuit().Add(std::numeric_limits<int>::min(),
                                      Bind<&GRPCShutdownService::OnApplicationQuit>(this));
}

void GRPCShutdownService::OnApplicationQuit() {
    // Calls are cancelled through the interceptor first; the shutdown then fails whatever is left
    // and whatever comes later.
    _cancellation->CancelAll();
    _connection->Shutdown();
}

} // namespace Brindle::GRPC
