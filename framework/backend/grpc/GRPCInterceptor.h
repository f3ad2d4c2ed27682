#pragma once

// Whatever is bound as a `GRPCInterceptor` sees every call to the backend, on the main thread.

#include "framework/backend/grpc/CallInvoker.h"

#include <chrono>
#include <map>
#include <set>
#include <vector>

namespace Brindle::GRPC {

/// Places in the chain; the lowest sees a call first.
enum class GRPCInterceptorPriorities {
    Stats,
    Trace,
    Compression,
    UserSession,
    CancellationToken,
    CallLogger,
    CallBlocker,
    OfflineMode,
    Default,
};

class GRPCInterceptor : public Object {
public:
    struct CallData {
        CallType Type;
        /// "/package.Service/Method"
        std::string Name;
        /// This interceptor's own name for the call.
        std::string Id;
    };

    virtual int Priority() const = 0;

    /// An invoker that leads through the interceptors, by their priorities, to `channel`.
    static std::shared_ptr<CallInvoker> Intercept(std::shared_ptr<CallInvoker> channel,
                                                  std::vector<GRPCInterceptor*> interceptors);

protected:
    /// May change the call's options, or refuse it by raising an `RpcException`.
    virtual void OnCallStart(const CallData&, Call&) {}
    virtual void OnRequestHeaders(const CallData&, const Metadata&) {}
    virtual void OnRequest(const CallData&, const Message&) {}
    virtual void OnResponseHeaders(const CallData&, const Metadata&) {}
    virtual void OnResponse(const CallData&, const Message&) {}
    virtual void OnError(const CallData&, const RpcException&) {}
    /// Also after an error.
    virtual void OnCallEnd(const CallData&) {}
    /// The answer may still be on its way. Unless an interceptor overrides this, it hears `OnCallEnd` twice.
    virtual void OnRequestsEnd(const CallData& callData) { OnCallEnd(callData); }

private:
    class Link;

    Task<> Run(Call call, CallInvoker& next);
    void WatchMessages(const CallData& callData, Call& call);
};

/// Counts and times the successful calls of each method.
class StatsGRPCInterceptor : public GRPCInterceptor {
public:
    struct CallStats {
        int Amount = 0;
        /// Seconds.
        double SumTimes = 0;
    };

    int Priority() const override { return static_cast<int>(GRPCInterceptorPriorities::Stats); }
    const std::map<std::string, CallStats>& Stats() const { return _stats; }

protected:
    void OnCallStart(const CallData& callData, Call&) override;
    void OnError(const CallData& callData, const RpcException&) override { _startedAt.erase(callData.Id); }
    void OnCallEnd(const CallData& callData) override;

private:
    std::map<std::string, CallStats> _stats;
    std::map<std::string, std::chrono::steady_clock::time_point> _startedAt;
};

class CompressionGRPCInterceptor : public GRPCInterceptor {
public:
    int Priority() const override { return static_cast<int>(GRPCInterceptorPriorities::Compression); }
    /// The service's requests go uncompressed.
    void Deny(std::string serviceName) { _denied.insert(std::move(serviceName)); }

protected:
    void OnCallStart(const CallData&, Call& call) override {
        call.Options.NoCompress |= _denied.contains(call.Service);
    }

private:
    std::set<std::string> _denied;
};

class CancellationTokenGRPCInterceptor : public GRPCInterceptor {
public:
    int Priority() const override { return static_cast<int>(GRPCInterceptorPriorities::CancellationToken); }
    /// Cancels every call under way.
    void CancelAll();

protected:
    void OnCallStart(const CallData& callData, Call& call) override;
    void OnCallEnd(const CallData& callData) override { _sources.erase(callData.Id); }
    void OnRequestsEnd(const CallData&) override {}

private:
    std::map<std::string, CancellationSource> _sources;
};

} // namespace Brindle::GRPC
