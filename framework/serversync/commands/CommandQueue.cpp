/*
 * Gathers commands in packets, exchanges one packet at a time with the backend and hands the
 * answers to the commands' callbacks. A packet moves from Current to Sending when it is flushed or
 * atomic, and to Sent once the call has succeeded, where it waits for the answers to its commands.
 * This state belongs to a run. A reset replaces the run, while the coroutines keep the old one
 * alive and ask after a wait whether it is over. Pending acknowledgements are kept outside the run
 * and outlast a reset.
 */
#include "framework/serversync/commands/CommandQueue.h"

#include "framework/backend/grpc/Clients.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/BackgroundTask.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace Brindle::ServerSync {

using namespace GRPC;
using Wire = br::rpc::cindral::Packet;

namespace {

/// Of those that still wait for responses; the backend will hardly come back to older ones.
constexpr size_t kMaxSentPackets = 100;

/// Runs somebody else's code; false when that raised an error, which is logged.
template <class Action>
bool Try(Action action) {
    try {
        action();
        return true;
    } catch (...) {
        Log::x(std::current_exception());
        return false;
    }
}

void Finish(const std::vector<std::function<void(bool)>>& finishes, bool success) {
    for (const auto& finish : finishes)
        if (finish)
            Try([&] { finish(success); });
}

ErrorPtr ErrorOf(const Command& command, const Any& response) {
    Wire::Command::Error failure;
    // A failed command is answered with an error message instead of its usual response; anything
    // of another type is for the command itself to judge.
    if (!response.UnpackTo(&failure))
        return command.Validate(response);
    const auto error = std::make_shared<Error>(failure.code(), failure.message());
    error->ClientMsg = failure.client_message();
    error->ClientLocalize = failure.client_localize();
    return error;
}

} // namespace

void CommandQueue::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_userService);
    injector.Optional(_receiver);
    injector.Initializer<&CommandQueue::Init>(this);
    BaseCommandQueue::InjectMembers(injector);
}

void CommandQueue::Init() { _appEvents->WasOnBackground().Add(Bind<&CommandQueue::OnWasOnBackground>(this)); }

void CommandQueue::Dispose() {
    // Dropped first, as the reset inside the base's Dispose would otherwise call them with false.
    _run->Asked.clear();
    _run->WaitingSends.clear();
    BaseCommandQueue::Dispose();
    _appEvents->WasOnBackground().Remove(Bind<&CommandQueue::OnWasOnBackground>(this));
}

void CommandQueue::OnWillGoBackground() {
    _goToBackgroundTs = TimeUtils::Timestamp();
    if (IsRunning())
        Update();
}

void CommandQueue::OnWasOnBackground() {
    // Detects only a clock that was set back: leaving at 1000 and returning at 990 is an error,
    // returning at 1000 or later is not.
    if (TimeUtils::Timestamp() < _goToBackgroundTs)
        RaiseGeneralError(ErrorExtensions::CreateClockChangeError("Clock changed while in background (time travel)"));
}

void CommandQueue::RaiseGeneralError(const PlatformError& error) { GeneralError()(ErrorExtensions::ToRecord(error)); }

void CommandQueue::Reset() { EndRun()->Call.Cancel(); }

CommandQueue::RunPtr CommandQueue::EndRun() {
    // The new run is in place before anybody is told, so commands added by these callbacks belong
    // to it. Emptying the lists as they are read keeps SendAsked from calling the same callbacks
    // again.
    const RunPtr old = std::exchange(_run, std::make_shared<Run>());
    old->Cancellation.Cancel();
    Finish(std::exchange(old->Asked, {}), false);
    Finish(std::exchange(old->WaitingSends, {}), false);
    return old;
}

/// The call is made in the name of the old session, whoever plays next.
void CommandQueue::SendLast() {
    // Send makes no ping, so acknowledgements without commands need a flushed, empty packet to
    // travel in.
    if (_run->Current || !_pendingAcks.empty())
        Flush();
    Send();
    // Unlike Reset, this lets a call under way go on; its answer is then ignored.
    EndRun();
}

// Filling

void CommandQueue::Add(std::shared_ptr<Command> cmd, CommandFinished callback) {
    if (!cmd)
        throw ArgumentNullException("cmd");
    if (!_run->Current)
        _run->Current.emplace();
    if (!_run->Current->Add(std::move(cmd), std::move(callback)))
        RaiseGeneralError(ErrorExtensions::CreateClockChangeError(
            "Tried to add a unique command to a packet with a lower timestamp (time travel)"));
}

int CommandQueue::Remove(const FilterDelegate& filter) { return _run->Current ? _run->Current->Remove(filter) : 0; }

void CommandQueue::Flush() {
    if (!_run->Current)
        _run->Current.emplace();
    // Only a mark: commands added before the packet is taken for sending still join it.
    _run->IsCurrentFlushed = true;
}

void CommandQueue::AddSyncCommand() {
    const AnyPtr snapshot = TakeSnapshot();
    if (!snapshot)
        return;
    const std::hash<std::string> hashOf;
    const size_t hash = hashOf(snapshot->type_url()) * 31 + hashOf(snapshot->value());
    // An unchanged snapshot is not added again, but the packet is flushed all the same.
    if (std::exchange(_run->LastAutoSyncDataHash, hash) != hash)
        Add(std::make_shared<SyncCommand>(snapshot));
    Flush();
}

// Sending

void CommandQueue::PrepareNextPacket(Run& run, bool withPing) const {
    // A packet whose call failed is still here and is sent again; newer commands wait in Current.
    if (run.Sending)
        return;
    if (run.Current && (run.IsCurrentFlushed || run.Current->Atomic())) {
        run.Sending = std::exchange(run.Current, std::nullopt);
        run.IsCurrentFlushed = false;
    } else if (withPing && PingEnabled()) {
        run.Sending.emplace();
    }
}

void CommandQueue::Update() {
    AddSyncCommand();
    if (!_run->IsSending)
        SendRegularly(_run).Forget();
}

void CommandQueue::Send(std::function<void(bool)> finish) {
    if (_run->IsSending) {
        Try([this] { AddSyncCommand(); }); // the state as it is when it is asked for
        // Three requests during one call are answered together by a single send after it.
        _run->WaitingSends.push_back(std::move(finish));
    } else
        SendAsked(_run, {std::move(finish)}).Forget();
}

Task<> CommandQueue::SendRegularly(RunPtr run) {
    run->IsSending = true;
    PrepareNextPacket(*run, true);
    co_await Exchange(run);
    EndSend(run);
}

Task<> CommandQueue::SendAsked(RunPtr run, Finishes asked) {
    run->IsSending = true;
    // Kept in the run so that EndRun can answer them without waiting for the call.
    run->Asked = std::move(asked);
    Try([this] { AddSyncCommand(); });
    bool success = co_await Exchange(run); // a packet that was left unanswered goes first
    // If the older packet is still here, it was not delivered, and a newer one must not overtake
    // it.
    if (!run->Sending) {
        PrepareNextPacket(*run, false);
        success = co_await Exchange(run);
    }
    Finish(std::exchange(run->Asked, {}), success);
    EndSend(run);
}

void CommandQueue::EndSend(const RunPtr& run) {
    run->IsSending = false;
    if (!run->WaitingSends.empty())
        SendAsked(run, std::exchange(run->WaitingSends, {})).Forget();
}

Task<bool> CommandQueue::Exchange(RunPtr run) {
    if (run->IsOver() || !run->Sending || _userService->SessionId() == 0)
        co_return false;
    const Platform::BackgroundTask backgroundTask("command_queue");
    try {
        co_await WaitDeferredCommands(run);
        if (!run->IsOver())
            co_return co_await Call(run);
    } catch (...) {
        // Errors end as false, so the callers get to EndSend; otherwise IsSending would stay set
        // and later requests would only queue up.
        Log::x(std::current_exception());
    }
    co_return false;
}

Task<> CommandQueue::WaitDeferredCommands(RunPtr run) {
    // Each round waits for one unresolved command or the end of the run, then looks again, since
    // others may be unresolved. Both may wake the same task, hence `TrySetResult`.
    while (!run->IsOver() && !run->Sending->IsReady()) {
        const TaskCompletion<> change;
        const auto wake = [change] { change.TrySetResult(); };
        const Subscription resolution = run->Sending->FindUnresolved()->DeferredResolved.Subscribe(wake);
        const Subscription reset = run->Cancellation.Token().Register(wake);
        co_await change.GetTask();
    }
}

Task<bool> CommandQueue::Call(RunPtr run) {
    // A packet keeps its id when it is sent again: with the counter at 5 it gets 5, and a retry
    // still carries 5 though the counter is at 6.
    if (!run->Sending->Id)
        run->Sending->Id = run->LastPacketId++;
    Wire::Request request;
    *request.mutable_context() = _requestContext->Create();
    run->Sending->WriteTo(*request.mutable_data());
    request.mutable_acks()->Assign(_pendingAcks.begin(), _pendingAcks.end());

    Wire::Response response;
    std::optional<PlatformError> error;
    try {
        response = co_await _client->PacketAsync(request, {.Cancellation = run->Call.Token()});
    } catch (const RpcException& failure) {
        RpcExceptionExtensions::Log(failure, "Packet");
        error = RpcExceptionExtensions::GetError(failure);
    }
    // An ended run has no use for the answer. The acknowledgements stay and go with the next call.
    if (run->IsOver())
        co_return false;
    if (!error || IgnoreResponses)
        _pendingAcks.clear();
    // After an error the packet stays in Sending for another try, unless responses are ignored.
    // Being unavailable, cancelled or offline raises no general error.
    if (IgnoreResponses)
        CountAsDelivered(*run);
    else if (!error)
        co_return OnResponse(*run, response);
    else if (!error->has_unavailable_error() && !error->has_cancelled_error() && !error->has_offline_mode_error())
        RaiseGeneralError(*error);
    co_return !error;
}

// Answers

void CommandQueue::CountAsDelivered(Run& run) {
    const Packet packet = *std::exchange(run.Sending, std::nullopt);
    for (const PackedCommand& entry : packet.Commands())
        Try([&] { entry.OnFinished(nullptr, nullptr); });
}

/// A callback may reset the queue: the rest of the answer is then for a game that is gone.
bool CommandQueue::OnResponse(Run& run, const Wire::Response& response) {
    run.Sent.push_back(*std::exchange(run.Sending, std::nullopt));
    bool success = true;
    for (const Wire::DataResponse& data : response.data()) {
        // An answer may belong to an earlier packet, so all that still wait are searched.
        const auto packet = std::ranges::find(run.Sent, data.pid(), &Packet::Id);
        for (const Wire::CommandResponse& answer : data.commands()) {
            if (const auto entry =
                    packet == run.Sent.end() || run.IsOver() ? std::nullopt : packet->Take(answer.id())) {
                success &= OnCommandResponse(*entry, answer);
                _pendingAcks.push_back(answer.id());
            }
        }
    }
    for (const Wire::PushCommand& push : response.push().commands()) {
        if (run.IsOver())
            break; // the next run gets the others
        // Before the command runs, as it may restart the game.
        _pendingAcks.push_back(push.id());
        if (_receiver)
            success &= Try([&] { _receiver->Receive(push); });
    }
    run.Sent.remove_if([](const Packet& packet) { return packet.Count() == 0; });
    // One packet is added per response, so dropping the oldest keeps the limit; a late answer to
    // it is ignored.
    if (run.Sent.size() > kMaxSentPackets)
        run.Sent.pop_front();
    return success;
}

bool CommandQueue::OnCommandResponse(const PackedCommand& entry, const Wire::CommandResponse& response) {
    const Command& command = *entry.Command;
    const AnyPtr data = std::make_shared<Any>(response.response());
    ErrorPtr error;
    // Each step is guarded by itself, so a failing listener does not keep the callback from its
    // answer.
    bool success = Try([&] { CommandResponse()(command, data); });
    success &= Try([&] { error = ErrorOf(command, *data); });
    success &= Try([&] { entry.OnFinished(data, error); });
    if (Error::IsNullOrEmpty(error))
        return success;
    Try([&] { CommandError()(command, error, data); });
    return false;
}

} // namespace Brindle::ServerSync
