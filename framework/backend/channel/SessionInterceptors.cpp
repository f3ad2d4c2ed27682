/*
 * Hooks that act on calls as they start, fail and end, and the builders of the contexts that
 * describe the user in requests. One interceptor measures each call with a trace, one adds the
 * user and session as headers, and one refuses calls while the session is offline. User and
 * session are read from the user service at each use, so a change of login shows in the next call
 * or context without any reset.
 */
#include "framework/backend/channel/SessionInterceptors.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/device/INetworkInfo.h"

#include "BR/Rpc/Cindral/basic_request_context.pb.h"
#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/request_context.pb.h"

namespace Brindle::GRPC {

void TraceGRPCInterceptor::InjectMembers(Dependency::Injector& injector) { injector.Required(_traceService); }

void TraceGRPCInterceptor::OnCallStart(const CallData& callData, Call&) {
    // The call's id ties the three hooks together: the trace is stored here, marked by OnError and
    // removed by OnCallEnd.
    auto& trace = _traces[callData.Id] = Monitoring::TraceExtensions::CreateAndStart(*_traceService, callData.Name);
    // Set at the start, so that calls without an error carry the attribute, too; OnError
    // overwrites it.
    trace->SetAttribute(RpcExceptionTraceAttribute, "None");
}

void TraceGRPCInterceptor::OnError(const CallData& callData, const RpcException& failure) {
    // Looked up with find because indexing would add a null trace for an unknown id. An error that
    // comes after the end of its call is thus ignored.
    if (const auto trace = _traces.find(callData.Id); trace != _traces.end())
        trace->second->SetAttribute(RpcExceptionTraceAttribute,
                                    ErrorExtensions::CaseName(RpcExceptionExtensions::GetError(failure)));
}

void TraceGRPCInterceptor::OnCallEnd(const CallData& callData) {
    // Taking the entry out keeps the map to calls under way, and a second end for the same id
    // finds nothing to stop.
    if (const auto trace = _traces.extract(callData.Id))
        trace.mapped()->Stop();
}

void UserSessionGRPCInterceptor::InjectMembers(Dependency::Injector& injector) { injector.Required(_userService); }

void UserSessionGRPCInterceptor::OnCallStart(const CallData&, Call& call) {
    call.Options.Headers.emplace_back(UserIdKey, std::to_string(_userService->UserId()));
    call.Options.Headers.emplace_back(SessionIdKey, std::to_string(_userService->SessionId()));
}

void OfflineModeGRPCInterceptor::InjectMembers(Dependency::Injector& injector) { injector.Required(_sessionWatcher); }

// Both conditions must hold: offline, "Ping" passes if the allow list has it and a method not
// listed is held back; in other modes nothing is.
bool OfflineModeGRPCInterceptor::ShouldInterceptCall(const std::string& methodName) const {
    return _sessionWatcher->Session() == Connectivity::SessionMode::Offline && !_allowList.contains(methodName);
}

void OfflineModeGRPCInterceptor::OnCallStart(const CallData&, Call& call) {
    // The refusal is thrown as an RPC error, so it has the same form as a failure of the call
    // itself.
    if (ShouldInterceptCall(call.Method))
        throw RpcExceptionExtensions::CreateOfflineModeErrorRpcException(ExceptionDetails);
}

void GRPCRequestContext::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_deviceInfo);
    injector.Required(_networkInfo);
    injector.Required(_appInfo);
    injector.Required(_userService);
}

// Fills a new message each time and keeps nothing between calls. Unlike the basic context it
// carries the security token, so treat the result as a secret, for instance in logs.
br::rpc::cindral::RequestContext GRPCRequestContext::Create() const {
    br::rpc::cindral::RequestContext context;
    context.set_user_id(_userService->UserId());
    context.set_session_id(_userService->SessionId());
    context.set_security_token(_userService->SecurityToken());
    context.set_device(_deviceInfo->String());
    context.set_device_uid(_deviceInfo->Uid());
    // Both versions go into one field: "1.2" and "345" give "1.2-345".
    context.set_version(_appInfo->ShortVersion() + "-" + _appInfo->Version());
    context.set_ad_id(_deviceInfo->AdvertisingId());
    context.set_ad_id_enabled(_deviceInfo->AdvertisingIdEnabled());
    context.set_platform(_deviceInfo->Platform());
    context.set_os(_deviceInfo->PlatformVersion());
    context.set_language(_deviceInfo->Language());
    context.set_country(_deviceInfo->Country());
    context.set_rooted(_deviceInfo->Rooted());
    context.set_device_vendor_id(_deviceInfo->VendorId());
    // Sent as the enumerator's name, so renaming one changes what the server receives.
    context.set_network_connection(EnumName(_networkInfo->Connectivity()));
    return context;
}

void GRPCBasicRequestContext::InjectMembers(Dependency::Injector& injector) { injector.Required(_userService); }

// For requests that need only to tell whose they are: user and session, without device data or
// token.
br::rpc::cindral::BasicRequestContext GRPCBasicRequestContext::CreateContext() const {
    br::rpc::cindral::BasicRequestContext context;
    context.set_user_id(_userService->UserId());
    context.set_session_id(_userService->SessionId());
    return context;
}

} // namespace Brindle::GRPC
