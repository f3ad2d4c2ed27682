/*
 * Declares what ties gRPC calls to the rest of the game: three interceptors that hook into the
 * start of a call, one of them also into its failure and end, and two builders of request context
 * messages. The classes hold plain pointers to services that InjectMembers is there to supply, so
 * an object has to be injected before its first call. The interceptors take their priorities from
 * the shared GRPCInterceptorPriorities values instead of numbers of their own.
 */
#pragma once

// What calls take from the rest of the program: who calls, whether they may, and a trace.

#include "framework/backend/grpc/GRPCInterceptor.h"
#include "framework/backend/grpc/ServiceClient.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/monitoring/ITrace.h"

namespace Brindle::Connectivity {
// Forward declarations are enough for these, because the classes below only keep pointers to them.
class ISessionWatcher;
}
namespace Brindle::Hardware {
class IAppInfo;
class IDeviceInfo;
class INetworkInfo;
} // namespace Brindle::Hardware
namespace Brindle::Login {
class IUserService;
}

namespace Brindle::GRPC {

class TraceGRPCInterceptor : public GRPCInterceptor, public Dependency::IInjectable {
public:
    /// Holds the kind of the call's error, or "None".
    static constexpr const char* RpcExceptionTraceAttribute = "RpcException";

    int Priority() const override { return static_cast<int>(GRPCInterceptorPriorities::Trace); }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    // The three hooks are separate calls that share nothing but the members, so whatever has to
    // last from the start of a call to its end must be kept in _traces.
    void OnCallStart(const CallData& callData, Call&) override;
    void OnError(const CallData& callData, const RpcException& failure) override;
    void OnCallEnd(const CallData& callData) override;

private:
    Monitoring::ITraceService* _traceService = nullptr;
    // Owns the traces, at most one for each key. The implicit destructor deletes them, which needs
    // the complete ITrace type and so the include above.
    std::map<std::string, std::unique_ptr<Monitoring::ITrace>> _traces;
};

class UserSessionGRPCInterceptor : public GRPCInterceptor, public Dependency::IInjectable {
public:
    // Keep both keys in lower case, as gRPC allows no capitals in metadata keys.
    static constexpr const char* UserIdKey = "x-user-id";
    static constexpr const char* SessionIdKey = "x-session-id";

    int Priority() const override { return static_cast<int>(GRPCInterceptorPriorities::UserSession); }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void OnCallStart(const CallData&, Call& call) override;

private:
    Login::IUserService* _userService = nullptr;
};

/// Refuses calls in an offline session.
class OfflineModeGRPCInterceptor : public GRPCInterceptor, public Dependency::IInjectable {
public:
    static constexpr const char* ExceptionDetails = "Call not allowed while in offline mode";

    /// Methods of these names pass, whatever their service.
    explicit OfflineModeGRPCInterceptor(std::set<std::string> allowList) : _allowList(std::move(allowList)) {}

    int Priority() const override { return static_cast<int>(GRPCInterceptorPriorities::OfflineMode); }
    bool ShouldInterceptCall(const std::string& methodName) const;
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void OnCallStart(const CallData&, Call& call) override;

private:
    Connectivity::ISessionWatcher* _sessionWatcher = nullptr;
    std::set<std::string> _allowList;
};

class GRPCRequestContext : public Object, public IGRPCRequestContext, public Dependency::IInjectable {
public:
    br::rpc::cindral::RequestContext Create() const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Not owned, and null until injection.
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    Hardware::IAppInfo* _appInfo = nullptr;
    Login::IUserService* _userService = nullptr;
};

class GRPCBasicRequestContext : public Object, public IGRPCBasicRequestContext, public Dependency::IInjectable {
public:
    br::rpc::cindral::BasicRequestContext CreateContext() const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    Login::IUserService* _userService = nullptr;
};

} // namespace Brindle::GRPC
