/*
 * Leads a backend call through a chain of interceptors and tells each one's hooks of its start,
 * messages, failure and end. Intercept builds the chain from links; a link hands the call to its
 * interceptor's Run, which calls the hooks around the next invoker. The stats and cancellation
 * interceptors keep state under the call's Id from OnCallStart until the call ends.
 */
#include "framework/backend/grpc/GRPCInterceptor.h"

#include "framework/core/utils/RandomUtils.h"

#include <algorithm>

namespace Brindle::GRPC {

class GRPCInterceptor::Link : public CallInvoker {
public:
    Link(GRPCInterceptor& interceptor, std::shared_ptr<CallInvoker> next)
        : _interceptor(interceptor), _next(std::move(next)) {}

    Task<> Start(Call call) override { return _interceptor.Run(std::move(call), *_next); }

private:
    GRPCInterceptor& _interceptor;
    std::shared_ptr<CallInvoker> _next;
};

std::shared_ptr<CallInvoker> GRPCInterceptor::Intercept(std::shared_ptr<CallInvoker> channel,
                                                        std::vector<GRPCInterceptor*> interceptors) {
    // The last one wrapped is outermost: priorities 0, 4 and 8 are wrapped as 8, 4, 0, so 0 sees
    // the call first. Equal priorities come in no fixed order.
    std::ranges::sort(interceptors, std::greater(), &GRPCInterceptor::Priority);
    for (GRPCInterceptor* interceptor : interceptors)
        channel = std::make_shared<Link>(*interceptor, std::move(channel));
    return channel;
}

Task<> GRPCInterceptor::Run(Call call, CallInvoker& next) {
    const CallData callData{call.Type, call.FullName(), RandomUtils::GetUuid()};
    try {
        // An RpcException raised by a hook here also reaches OnError and OnCallEnd, and `next`
        // never gets the call.
        OnCallStart(callData, call);
        OnRequestHeaders(callData, call.Options.Headers);
        WatchMessages(callData, call);
        co_await next.Start(std::move(call));
    } catch (const RpcException& failure) {
        OnError(callData, failure);
        OnCallEnd(callData);
        throw;
    }
    OnCallEnd(callData);
}

void GRPCInterceptor::WatchMessages(const CallData& callData, Call& call) {
    if (call.Request)
        OnRequest(callData, *call.Request);
    if (call.Requests) {
        // The handlers copy callData, so they don't depend on the one in Run's frame.
        call.Requests->Written.Add([this, callData](const Message& request) { OnRequest(callData, request); });
        call.Requests->Completed.Add([this, callData] { OnRequestsEnd(callData); });
    }
    call.OnResponseHeaders = [this, callData, outer = std::move(call.OnResponseHeaders)](const Metadata& headers) {
        OnResponseHeaders(callData, headers);
        outer(headers);
    };
    call.OnResponse = [this, callData, outer = std::move(call.OnResponse)](Message& response) {
        OnResponse(callData, response);
        outer(response);
    };
}

void StatsGRPCInterceptor::OnCallStart(const CallData& callData, Call&) {
    _stats.try_emplace(callData.Name);
    _startedAt[callData.Id] = std::chrono::steady_clock::now();
}

void StatsGRPCInterceptor::OnCallEnd(const CallData& callData) {
    // OnError has already erased a failed call's start. Extracting removes it as well, so a second
    // OnCallEnd adds nothing.
    if (const auto started = _startedAt.extract(callData.Id)) {
        CallStats& stats = _stats[callData.Name];
        ++stats.Amount;
        stats.SumTimes += std::chrono::duration<double>(std::chrono::steady_clock::now() - started.mapped()).count();
    }
}

void CancellationTokenGRPCInterceptor::OnCallStart(const CallData& callData, Call& call) {
    call.Options.Cancellation = _sources.try_emplace(callData.Id, call.Options.Cancellation).first->second.Token();
}

void CancellationTokenGRPCInterceptor::CancelAll() {
    // Should cancelling end a call at once, its OnCallEnd erases from _sources, not from the map
    // being walked.
    auto sources = std::exchange(_sources, {});
    try {
        for (const auto& [id, source] : sources)
            source.Cancel();
    } catch (...) {
        _sources.merge(sources); // those behind it can still be cancelled
        throw;
    }
}

} // namespace Brindle::GRPC
