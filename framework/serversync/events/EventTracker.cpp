/*
 * Takes events, gives each a task that ends when the backend has answered, and sends them. Track
 * adds the hydraters' data and picks a route: the command queue, or one of two lanes of pending
 * events that Update sends in batches. A lane's events stay pending while their batch is under
 * way, until NotifySentEvents settles them, so a batch that failed for a passing reason is sent
 * again by a later Update. Both routes leave a copy with the offline events until the event is
 * settled. Init must run before Track; Reset cancels the tasks that still wait.
 */
#include "framework/serversync/events/EventTracker.h"

#include "framework/backend/channel/GRPCConnectionManager.h"
#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/json/JsonExtensions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/BackgroundTask.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/serversync/events/OfflineEventsService.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/track_service.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerEvents {

using namespace GRPC;
using Json::JsonToken;
using Wire = br::rpc::cindral::Track;

namespace {

/// After those who track something when the game goes to the background or restarts.
constexpr int kSendPriority = -100;
constexpr int kUnauthorizedNumber = -1;

// A cancelled token doesn't stop the event; it only makes the task end as cancelled. The Try forms
// matter, as Reset or the limit on pending events may have ended the task before.
void Complete(const TaskCompletion<ErrorPtr>& completion, const CancellationToken& token, const ErrorPtr& error) {
    if (token.IsCancelled())
        completion.TrySetCanceled();
    else
        completion.TrySetResult(error);
}

// A copy, so the caller's data stay as they are; a null pointer and a JSON null both become {}.
JsonToken ObjectOf(const JsonToken* data) { return data && !data->is_null() ? *data : JsonToken::object(); }

void AddNew(JsonToken& data, const std::string& key, JsonToken value) {
    if (!data.emplace(key, std::move(value)).second)
        throw ArgumentException("The event's data have the key '" + key + "' already");
}

// Members of the same key are overwritten, others stay: {"type": "x", "note": "y"} updated with
// {"type": "gold"} gives {"type": "gold", "note": "y"}.
void SetMembers(JsonToken& object, const JsonToken& members) {
    if (!object.is_object())
        object = JsonToken::object();
    object.update(members);
}

} // namespace

// Shared by a lane and the batch that carries it; a settled event is found in the lane again by
// pointer, not by id.
struct EventTracker::EventRequestData {
    Wire::Event Event;
    TaskCompletion<ErrorPtr> Completion;
    CancellationToken Token;
};

void EventTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_scheduler);
    injector.Required(_userService);
    injector.Required(_appEvents);
    injector.Required(_connection);
    injector.Required(_offlineEvents);
    injector.RequiredList(_hydraters);
    injector.Required(_sessionWatcher);
    injector.Required(_connectivityWatcher);
    injector.Optional(_commandQueue);
    injector.Initializer<&EventTracker::Init>(this);
}

void EventTracker::Init() {
    _appEvents->WillGoBackground().Add(kSendPriority, Bind<&EventTracker::Update>(this));
    _appEvents->GameWasLoaded().Add(Bind<&EventTracker::Start>(this));
    _appEvents->GameWillRestart().Add(kSendPriority, Bind<&EventTracker::OnGameWillRestart>(this));
    // GameWasLoaded calls Start as well, which brings sending back after a restart has stopped it;
    // a Start while running does nothing.
    Start();
    _isInitialized = true;
}

void EventTracker::Dispose() {
    Stop();
    _authorized.Pending.clear(); // unheard: their callers go, too
    _unauthorized.Pending.clear();
    _lastCommands.clear();
    // With the lists empty, this cancels the authorized request under way and sets the event
    // number back.
    Reset();
    _appEvents->WillGoBackground().Remove(Bind<&EventTracker::Update>(this));
    _appEvents->GameWasLoaded().Remove(Bind<&EventTracker::Start>(this));
    _appEvents->GameWillRestart().Remove(Bind<&EventTracker::OnGameWillRestart>(this));
}

void EventTracker::Start() {
    if (!std::exchange(_isRunning, true))
        _scheduler->Add(this, 1.0f); // not by the device's clock, which may be set back
}

void EventTracker::Stop() {
    if (std::exchange(_isRunning, false))
        _scheduler->Remove(this);
}

void EventTracker::Reset() {
    _lastEventNumber = StartEventNumber;
    // A new source takes its place at once, so requests sent after the reset don't begin
    // cancelled.
    std::exchange(_cancellation, {}).Cancel();
    for (Lane* lane : {&_authorized, &_unauthorized})
        for (const auto& forgotten : std::exchange(lane->Pending, {}))
            forgotten->Completion.TrySetCanceled();
    for (const SentCommand& forgotten : std::exchange(_lastCommands, {}))
        forgotten.Completion.TrySetCanceled();
}

void EventTracker::OnGameWillRestart() {
    if (!_isRunning)
        return;
    Update();
    Stop();
    Reset();
}

// Taking events

Task<ErrorPtr> EventTracker::Track(const std::string& eventName, const JsonToken& data, TrackOptions trackOptions,
                                   CancellationToken cancellationToken) {
    // The caller gets a finished task that holds the error, not an exception, and the event isn't
    // kept.
    if (!_isInitialized) {
        const std::string text = "Tracking event '" + eventName + "' while not fully initialized";
        Log::e(LogTag, text);
        return Task<ErrorPtr>::FromResult(std::make_shared<Error>(text));
    }
    JsonToken hydrated = ObjectOf(&data);
    for (IEventHydrater* hydrater : _hydraters)
        hydrater->Hydrate(eventName, hydrated);

    const bool isSystem = static_cast<int>(trackOptions) & static_cast<int>(TrackOptions::System);
    const bool isUnauthorized = std::ranges::any_of(
        UnauthorizedEvents, [&](const std::string& pattern) { return StringUtils::GlobMatch(pattern, eventName); });
    // Only what is neither system nor unauthorized goes by command, and only if there is a queue.
    // A system event that matches an unauthorized pattern takes the unauthorized lane.
    const bool isByRequest = isSystem || isUnauthorized || !_commandQueue;
    if (EventBreadcrumbs) {
        const auto word = [](bool isSo) { return isSo ? "True" : "False"; };
        Log::b(LogTag, eventName + " isSystemEvent=" + word(isSystem) + " isUnauthorizedEvent=" + word(isUnauthorized) +
                           " sendByRequest=" + word(isByRequest) + "\n" +
                           Json::WriteToken(hydrated, Json::JsonLayout::Indented));
    }
    const AnyPtr packed = JsonObjectGrpcExtensions::ToAny(hydrated);
    if (isByRequest)
        return TrackByRequest(isUnauthorized ? _unauthorized : _authorized, eventName, packed, cancellationToken);
    return TrackByCommand(eventName, packed, cancellationToken);
}

Task<ErrorPtr> EventTracker::TrackByRequest(Lane& lane, const std::string& eventName, const AnyPtr& data,
                                            CancellationToken token) {
    const auto pending = lane.Pending.emplace_back(std::make_shared<EventRequestData>());
    pending->Token = std::move(token);
    pending->Event.set_type(eventName);
    *pending->Event.mutable_ts() = TimestampExtensions::ToTimestamp(TimeUtils::Now());
    *pending->Event.mutable_data() = *data;
    // Only authorized events use up numbers, so the unauthorized ones leave no gaps in the
    // sequence.
    pending->Event.set_num(lane.IsAuthorized ? _lastEventNumber++ : kUnauthorizedNumber);
    pending->Event.set_id(RandomUtils::GetUuid());
    _offlineEvents->Add(pending->Event);
    // The oldest event's task is cancelled, but its offline copy stays. If a batch already carries
    // it, that batch shares the event and still sends it.
    if (lane.Pending.size() > kMaxPendingEvents) {
        const auto oldest = lane.Pending.front();
        lane.Pending.erase(lane.Pending.begin());
        oldest->Completion.TrySetCanceled();
    }
    return pending->Completion.GetTask();
}

Task<ErrorPtr> EventTracker::TrackByCommand(const std::string& eventName, const AnyPtr& data, CancellationToken token) {
    const auto command = std::make_shared<ServerSync::EventCommand>(eventName, data);
    const TaskCompletion<ErrorPtr> completion;
    _offlineEvents->Add(*command);
    // The answer settles the event either way, so its offline copy goes even on an error.
    _commandQueue->Add(command, [this, command, completion, token](const AnyPtr&, const ErrorPtr& error) {
        _offlineEvents->Remove(*command);
        Complete(completion, token, error ? error : std::make_shared<Error>());
    });
    _lastCommands.push_back({command, completion});
    // Answered commands aren't taken off this list, so the oldest may be long settled. Its task is
    // cancelled only if the command was still in the queue and could be removed; otherwise the
    // task is left to the command's callback.
    if (_lastCommands.size() > kMaxPendingEvents) {
        const SentCommand oldest = _lastCommands.front();
        _lastCommands.pop_front();
        if (const auto waiting = oldest.Command.lock();
            waiting && _commandQueue->Remove([&](const auto& entry) { return entry.Command == waiting; }) > 0)
            oldest.Completion.TrySetCanceled();
    }
    return completion.GetTask();
}

Task<ErrorPtr> EventTracker::TrackFunnel(const FunnelOperation& operation, CancellationToken cancellationToken) {
    JsonToken data = ObjectOf(operation.AdditionalData.get());
    AddNew(data, "funnel",
           {{"step", operation.Step},
            {"type", operation.Type},
            {"description", Json::TextOrNull(operation.Description)},
            {"auto_completed", operation.AutoCompleted}});
    return Track("game.funnel", data, operation.System ? TrackOptions::System : TrackOptions::None, cancellationToken);
}

Task<ErrorPtr> EventTracker::TrackLevelUp(int level, const JsonToken& data, CancellationToken cancellationToken) {
    JsonToken all = ObjectOf(&data);
    // A level of 7 gives {"game": {"basic": {"level": 7}}}; data that already have the key make
    // AddNew throw.
    AddNew(all, "game", {{"basic", {{"level", level}}}});
    return Track("game.level_up", all, TrackOptions::None, cancellationToken);
}

Task<ErrorPtr> EventTracker::TrackResource(const ResourceOperation& operation, CancellationToken cancellationToken) {
    JsonToken data = ObjectOf(operation.AdditionalData.get());
    // Amounts go without a sign; the event's name tells the direction. For gold, an Amount of -50
    // gives economy.gold_spending with an amount of 50, and 0 counts as an earning.
    SetMembers(data["operation"], {{"category", operation.Category},
                                   {"subcategory", operation.Subcategory},
                                   {"amount", std::llabs(operation.Amount)},
                                   {"potential_amount", std::llabs(operation.PotentialAmount())},
                                   {"lost_amount", std::llabs(operation.LostAmount)},
                                   {"current_amount", operation.TotalAmountAfter},
                                   {"type", operation.ResourceName}});
    SetMembers(data["item"], {{"reference", operation.ItemId}, {"reference2", operation.ItemId2}});
    return Track("economy." + operation.ResourceName + (operation.Amount < 0 ? "_spending" : "_earning"), data,
                 TrackOptions::None, cancellationToken);
}

// Sending

void EventTracker::Update() {
    if (!_connection->Ready() || _connectivityWatcher->Connectivity() != Connectivity::ConnectivityStatus::Connected)
        return;
    // Authorized events wait for an online session with an id other than 0; the unauthorized lane
    // is sent without one.
    if (_sessionWatcher->Session() == Connectivity::SessionMode::Online && _userService->SessionId() != 0)
        StartSending(_authorized);
    StartSending(_unauthorized);
}

void EventTracker::StartSending(Lane& lane) {
    // One batch for a lane at a time. Pending events are copied, not taken, so a second batch
    // would carry those of the first again; what is added meanwhile waits for the next.
    if (lane.Sending.IsOver() && !lane.Pending.empty())
        lane.Sending = SendBatch(lane, lane.Pending);
}

template <class Request>
Request EventTracker::CreateRequest(const Batch& batch) const {
    Request request;
    *request.mutable_context() = _requestContext->Create();
    *request.mutable_common_data()->mutable_ts() = TimestampExtensions::ToTimestamp(TimeUtils::Now());
    // In seconds with a fraction: an offset of 1500 ms is sent as 1.5.
    request.mutable_common_data()->set_dts(std::chrono::duration<double>(TimeUtils::Offset()).count());
    for (const auto& pending : batch)
        *request.add_events() = pending->Event;
    return request;
}

// The batch is taken by value since the lane's list changes while the call is awaited; the lane
// itself is a reference and must outlive the task. Only the authorized call has the token, so
// Reset doesn't end an unauthorized one.
Task<> EventTracker::SendBatch(Lane& lane, Batch batch) {
    const Platform::BackgroundTask background(lane.IsAuthorized ? "event_tracker_authorized"
                                                                : "event_tracker_unauthorized");
    // Taken before the wait, so that OnError can tell whether the session has changed meanwhile.
    const std::uint64_t sessionId = _userService->SessionId();
    try {
        if (lane.IsAuthorized)
            co_await _client->TrackAsync(CreateRequest<Wire::AuthorizedRequest>(batch),
                                         {.Cancellation = _cancellation.Token()});
        else
            co_await _client->UnauthorizedTrackAsync(CreateRequest<Wire::UnauthorizedRequest>(batch));
    } catch (const RpcException& failure) {
        RpcExceptionExtensions::Log(failure, lane.IsAuthorized ? "Track" : "UnauthorizedTrack");
        OnError(lane, batch, sessionId, RpcExceptionExtensions::GetError(failure));
        co_return;
    }
    NotifySentEvents(lane, batch, nullptr);
}

void EventTracker::OnError(Lane& lane, const Batch& batch, std::uint64_t sessionId, const PlatformError& error) {
    if (error.has_unavailable_error() || error.has_cancelled_error() || error.has_offline_mode_error())
        return; // they go again
    const ErrorPtr record = ErrorExtensions::ToRecord(error);
    // A lost session is a general error only while it is still the present one: sent under session
    // 5 and answered under 6, the loss isn't raised. The events are settled with the error all the
    // same.
    if (error.has_rpc_error() || (error.has_session_lost_error() && sessionId == _userService->SessionId()))
        _generalError(record);
    NotifySentEvents(lane, batch, record);
}

void EventTracker::NotifySentEvents(Lane& lane, const Batch& batch, const ErrorPtr& error) {
    for (const auto& sent : batch) {
        // Finds nothing when the limit or Reset has already dropped the event; its offline copy
        // still goes.
        std::erase(lane.Pending, sent);
        _offlineEvents->Remove(sent->Event);
        Complete(sent->Completion, sent->Token, error);
    }
}

} // namespace Brindle::ServerEvents
