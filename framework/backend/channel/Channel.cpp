/*
 * Makes remote calls over gRPC and brings their results to the main thread. `Start` records a call
 * in `_pending` under a new id, and `Begin` gives it an `Exchange`, which the library's threads
 * drive. The exchange collects headers and responses under its lock and posts a notice with the
 * id. `Deliver` then takes them out on the main thread, runs the call's handlers and completes its
 * task. A blocking call goes the same way, except that `Deliver` runs at once and waits for the
 * end.
 */
#include "framework/backend/channel/Channel.h"

#include "engine/base/Network.h"

#include <google/protobuf/message.h>
#include <grpc/support/log.h>
#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/grpcpp.h>

#include <deque>
#include <future>

namespace Brindle::GRPC {

namespace {

void GRPCEngineLogger(gpr_log_func_args* entry) {
    const std::string text = std::string("[GRPC] ") + entry->message;
    if (entry->severity == GPR_LOG_SEVERITY_ERROR)
        Console::Error(text);
    else
        Console::Info(text);
}

void StartLibrary() {
    // A static local is initialized once, even if several threads get here together, so later
    // channels skip all of this.
    [[maybe_unused]] static const bool isStarted = [] {
        // The 0 leaves a value that the environment already has. It has to happen before
        // `grpc_init`, as do the log settings, to count from the start.
        setenv("GRPC_DNS_RESOLVER", "native", 0); // the other resolver leaks
        gpr_set_log_function(GRPCEngineLogger);
        grpc_init(); // for good: its end would race with the next channel's start
        return true;
    }();
}

grpc::ChannelArguments ArgumentsOf(const ChannelTarget& target) {
    grpc::ChannelArguments arguments;
    // The library would go by the environment's variables, also for this machine.
    if (target.Proxy.empty() || IsLoopback(target.Host))
        arguments.SetInt(GRPC_ARG_ENABLE_HTTP_PROXY, 0);
    else
        arguments.SetString(GRPC_ARG_HTTP_PROXY, target.Proxy);
    // The server's certificate is then checked against this name instead of the host's.
    if (!target.TlsName.empty())
        arguments.SetSslTargetNameOverride(target.TlsName);
    // Otherwise channels to the same target with the same arguments could share a connection, and
    // with it its state and its pauses.
    arguments.SetInt(GRPC_ARG_USE_LOCAL_SUBCHANNEL_POOL, 1);
    for (const auto& [name, value] : target.Options) {
        if (const int* number = std::get_if<int>(&value))
            arguments.SetInt(name, *number);
        else
            arguments.SetString(name, std::get<std::string>(value));
    }
    return arguments;
}

Metadata ToMetadata(const std::multimap<grpc::string_ref, grpc::string_ref>& entries) {
    Metadata metadata;
    // The entries point into memory of the call's context, so they are copied to outlive it.
    for (const auto& [key, value] : entries)
        metadata.emplace_back(std::string(key.begin(), key.end()), std::string(value.begin(), value.end()));
    return metadata;
}

bool StreamsResponses(CallType type) {
    return type == CallType::AsyncServerStreaming || type == CallType::AsyncDuplexStreaming;
}

RpcException Cancelled() { return {StatusCode::Cancelled, "Cancelled"}; }

/// On Debian 13 the library now and then gives up a connection that is just being made. It seems to read the error
/// number too late. No connection fails for this reason.
bool IsFalseAlarm(const RpcException& failure) {
    const std::string_view words = failure.what();
    return failure.Code() == StatusCode::Unavailable && words.find("failed to connect") != words.npos &&
           words.find("Invalid argument") != words.npos;
}

} // namespace

/// The side of a call that the library's threads work on. To the library every kind of call is a stream both ways.
class Channel::Exchange : public grpc::ClientBidiReactor<grpc::ByteBuffer, grpc::ByteBuffer> {
public:
    /// `notify` hears, on any thread, that headers or a streamed response have come, or that the call is over.
    Exchange(const std::shared_ptr<grpc::Channel>& channel, const Call& call, bool waitsForConnection,
             std::function<void(bool isOver)> notify)
        : _responseType(*call.ResponseType), _isStream(StreamsResponses(call.Type)), _notify(std::move(notify)) {
        // Everything is queued before `StartCall`. `_isWriting` begins as true, so `Write` and
        // `Complete` only record the request here, and the `WriteNext` below sends it together
        // with the end mark.
        Configure(call.Options);
        // A call made for the second time waits for a connection instead of failing at the first
        // one that can't be made.
        _context.set_wait_for_ready(waitsForConnection);
        grpc::GenericStub(channel).PrepareBidiStreamingCall(&_context, call.FullName(), {}, this);
        if (call.Request) {
            Write(*call.Request);
            Complete();
            if (!_isStream)
                _awaited.emplace();
        }
        // Requests are written from outside the library's callbacks, and without a hold `OnDone`
        // could come between two of them. `CloseRequests` gives it back.
        AddHold(); // until the last request is on its way
        StartRead(&_incoming);
        // With nothing queued this sets `_isWriting` to false, and from then on `Write` starts the
        // sending itself.
        WriteNext();
        StartCall();
    }

    ~Exchange() override {
        // The library works on this object until `OnDone`, so its memory must not go before that.
        // Cancelling first keeps the wait short.
        Cancel();
        Wait();
    }

    void Write(const Message& request) {
        const grpc::Slice bytes(request.SerializeAsString());
        // Taken only after the message has been turned into bytes, so that a large one doesn't
        // hold up the library's thread.
        const std::lock_guard lock(_mutex);
        _outgoing.emplace_back(&bytes, 1);
        if (!_isWriting)
            WriteNext();
    }

    void Complete() {
        const std::lock_guard lock(_mutex);
        _isComplete = true;
        // If a write is under way, its `OnWriteDone` calls `WriteNext`, which sees `_isComplete`
        // and ends the requests.
        if (!_isWriting)
            WriteNext();
    }

    void Cancel() { _context.TryCancel(); }
    void Wait() const { _isOver.wait(); }

    std::optional<Metadata> TakeHeaders() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_headers, std::nullopt);
    }
    std::vector<std::unique_ptr<Message>> TakeResponses() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_responses, {});
    }

    /// None when all went well. Waits for the call's end.
    std::optional<RpcException> Failure() const {
        // A blocking call spends its time here. The wait also makes what `OnDone` stored visible
        // to this thread.
        Wait();
        // Tested before the status, which after an unreadable response only tells of our own
        // cancelling. A stream may end well without any response, but a call for a single one may
        // not.
        if (_isUnreadable || (_status.ok() && !_isStream && !_hasResponse))
            return RpcException(StatusCode::Internal, "Failed to deserialize response message.");
        if (_status.ok())
            return std::nullopt;
        // The library's words for a connection that broke under the call.
        const bool isCut = _status.error_code() == grpc::UNKNOWN && _status.error_message() == "Stream removed";
        // The cast needs `StatusCode` to have the same numbers as the library's codes.
        return RpcException(isCut ? StatusCode::Unavailable : static_cast<StatusCode>(_status.error_code()),
                            _status.error_message(), ToMetadata(_context.GetServerTrailingMetadata()));
    }

private:
    void Configure(const CallOptions& options) {
        for (const auto& [key, value] : options.Headers)
            _context.AddMetadata(key, value);
        if (options.NoCompress)
            _context.set_compression_algorithm(GRPC_COMPRESS_NONE);
        // In seconds: 2.5 gives a deadline 2500 milliseconds from now. With 0 or less there is
        // none.
        if (options.Timeout > 0) // by the system's clock, which the game's need not be
            _context.set_deadline(std::chrono::system_clock::now() +
                                  std::chrono::milliseconds(static_cast<std::int64_t>(options.Timeout * 1000)));
    }

    // The library takes one write at a time, so this runs only when none is under way: at the
    // start, after a finished write, or when `_isWriting` is false. The lock is recursive because
    // most callers already hold it.
    void WriteNext() {
        const std::lock_guard lock(_mutex);
        _isWriting = !_outgoing.empty();
        if (_isClosed)
            return;
        // With two requests queued and no more to come, the first goes without the mark. Once it
        // is removed the size is 1, and the second goes as the last message. If the queue is
        // already empty, `StartWritesDone` ends the requests on its own.
        const bool isLast = _isComplete && _outgoing.size() <= 1;
        // The request stays at the front until `OnWriteDone`, since the library reads the buffer
        // until then. Adding to the end of a deque doesn't move it.
        if (_isWriting)
            StartWrite(&_outgoing.front(), isLast ? grpc::WriteOptions().set_last_message() : grpc::WriteOptions());
        else if (isLast)
            StartWritesDone();
        if (isLast)
            CloseRequests();
    }

    void CloseRequests() {
        // A failed write, a failed read and the last request can all lead here, but the hold was
        // added once and may be removed only once.
        if (!std::exchange(_isClosed, true))
            RemoveHold();
    }

    void OnWriteDone(bool ok) override {
        const std::lock_guard lock(_mutex);
        _outgoing.pop_front();
        // After a failed write no other can succeed. Once closed, `WriteNext` leaves the rest of
        // the queue unsent.
        if (!ok)
            CloseRequests();
        WriteNext();
    }

    void OnReadInitialMetadataDone(bool ok) override {
        const std::lock_guard lock(_mutex);
        if (!ok)
            return;
        _headers = ToMetadata(_context.GetServerInitialMetadata());
        _notify(false);
    }

    void OnReadDone(bool ok) override {
        // Parsed outside the lock, which is possible because the next read into `_incoming` starts
        // only at the end of this method.
        std::unique_ptr<Message> response = ok ? ParseIncoming() : nullptr;
        const std::lock_guard lock(_mutex);
        // No further response will come, so the hold must go even if the caller never completes
        // its requests. Otherwise `OnDone` would not be called.
        if (!response)
            return CloseRequests();
        _hasResponse = true;
        _responses.push_back(std::move(response));
        // A single response is not announced by itself, but waits for the notice that the call is
        // over.
        if (_isStream)
            _notify(false);
        StartRead(&_incoming);
    }

    std::unique_ptr<Message> ParseIncoming() {
        std::unique_ptr<Message> response(_responseType.New());
        grpc::Slice bytes;
        if (_incoming.DumpToSingleSlice(&bytes).ok() &&
            response->ParseFromArray(bytes.begin(), static_cast<int>(bytes.size())))
            return response;
        _isUnreadable = true;
        // The rest of the call is of no use, and its end is what lets `Failure` report the
        // unreadable response.
        Cancel();
        return nullptr;
    }

    void OnDone(const grpc::Status& status) override {
        _status = status;
        // `Deliver` may run before the promise below is kept, but `Failure` waits for that.
        _notify(true);
        _awaited.reset();
        // The promise moves into a temporary, so that setting it no longer touches a member of an
        // object that may be gone by then.
        std::promise(std::move(_done)).set_value(); // from here on the main thread may free this
    }

    grpc::ClientContext _context;
    // Only referred to, so the message that serves as the pattern must outlive the exchange.
    const Message& _responseType;
    const bool _isStream;
    const std::function<void(bool)> _notify;
    std::optional<AwaitedAnswer> _awaited;

    std::recursive_mutex _mutex;
    std::deque<grpc::ByteBuffer> _outgoing;
    bool _isWriting = true; // nothing is written before the call has been prepared
    bool _isComplete = false;
    bool _isClosed = false;
    grpc::ByteBuffer _incoming;
    std::optional<Metadata> _headers;
    std::vector<std::unique_ptr<Message>> _responses;
    bool _hasResponse = false;
    bool _isUnreadable = false;

    grpc::Status _status;
    std::promise<void> _done;
    // Has to stand after `_done`, as members are initialized in this order. It is only waited on,
    // which, unlike `get`, can be done repeatedly.
    std::future<void> _isOver = _done.get_future();
};

/// The side of a call that belongs to the main thread.
struct Channel::Pending {
    GRPC::Call Call;
    /// The call's own copy, from which it can be made again.
    std::unique_ptr<Message> Request;
    // Limits a call to one further attempt.
    bool IsRepeated = false;
    TaskCompletion<> Completion;
    /// None on a channel that leads nowhere.
    std::unique_ptr<Channel::Exchange> Exchange;
    // These refer to the exchange by a plain pointer. Standing after it, they are destroyed before
    // it.
    std::vector<Subscription> Subscriptions;
};

// Leaves `_channel` null. Each call then fails as unavailable, with this text as the reason.
Channel::Channel(std::string whyUnavailable) : _whyUnavailable(std::move(whyUnavailable)) {}

Channel::Channel(const ChannelTarget& target)
    : _patience(IsLoopback(target.Host) ? ServerOptions::Current().patience : 1) {
    // Must come before anything else of the library is used, so that its settings are in place.
    StartLibrary();
    grpc::SslCredentialsOptions tls;
    tls.pem_root_certs = target.RootCertificates;
    // Without root certificates the connection is made without TLS.
    _channel = grpc::CreateCustomChannel("dns:///" + target.Host + ":" + std::to_string(target.Port),
                                         target.RootCertificates.empty() ? grpc::InsecureChannelCredentials()
                                                                         : grpc::SslCredentials(tls),
                                         ArgumentsOf(target));
    // Passing true starts the connection now instead of at the first call.
    _channel->GetState(true);
}

Channel::~Channel() { Abandon(); }

Task<> Channel::Start(Call call) {
    if (_isShutDown || call.Options.Cancellation.IsCancelled())
        return Task<>::FromException(std::make_exception_ptr(Cancelled()));
    const std::uint64_t id = ++_lastId;
    const auto pending = _pending[id] = std::make_shared<Pending>();
    pending->Call = std::move(call);
    if (const Message* request = pending->Call.Request) {
        // The caller's message need not outlive `Start`, while a repeated call reads it again. The
        // call's pointer is therefore turned to the copy.
        pending->Request.reset(request->New());
        pending->Request->CopyFrom(*request);
        pending->Call.Request = pending->Request.get();
    }
    // With a patience of 3, a timeout of 10 seconds becomes 30. A timeout of 0 stays 0 and so
    // still means none.
    pending->Call.Options.Timeout *= _patience;
    // A blocking call is over, and erased from `_pending`, when this returns. The local pointer
    // keeps it alive for the line below.
    Begin(id, *pending);
    return pending->Completion.GetTask();
}

void Channel::Begin(std::uint64_t id, Pending& pending) {
    // Holds the channel weakly, so a notice that arrives after its end is dropped. This needs a
    // channel owned by a shared pointer, for which `weak_from_this` works.
    const auto notify = [self = weak_from_this(), id](bool isOver) {
        MainThread::Post([self, id, isOver] {
            if (const auto channel = self.lock())
                channel->Deliver(id, isOver);
        });
    };
    const bool isBlocking = pending.Call.Type == CallType::BlockingUnary;
    if (!_channel)
        return isBlocking ? Deliver(id, true) : notify(true);
    pending.Exchange = std::make_unique<Exchange>(_channel, pending.Call, pending.IsRepeated, notify);
    Exchange* exchange = pending.Exchange.get();
    pending.Subscriptions.push_back(pending.Call.Options.Cancellation.Register([exchange] { exchange->Cancel(); }));
    if (RequestStream* requests = pending.Call.Requests) {
        pending.Subscriptions.push_back(requests->Written.Subscribe(Bind<&Exchange::Write>(exchange)));
        pending.Subscriptions.push_back(requests->Completed.Subscribe(Bind<&Exchange::Complete>(exchange)));
    }
    if (isBlocking)
        Deliver(id, true);
}

void Channel::Repeat(std::uint64_t id, const std::shared_ptr<Pending>& pending) {
    // The old subscriptions point at the exchange that `Begin` is about to replace, so they go
    // first.
    pending->Subscriptions.clear();
    pending->IsRepeated = true;
    // `Deliver` has already erased the entry. The same `Pending` returns under the same id, and
    // its task simply stays open.
    _pending[id] = pending;
    Begin(id, *pending);
}

void Channel::DeliverResponses(Pending& pending) {
    for (const auto& response : pending.Exchange->TakeResponses())
        if (!pending.Call.Options.Cancellation.IsCancelled())
            pending.Call.OnResponse(*response);
}

void Channel::Deliver(std::uint64_t id, bool isOver) {
    const auto found = _pending.find(id);
    if (found == _pending.end())
        return;
    // A share of its own, as the entry may be erased below while the call is still in use.
    const std::shared_ptr<Pending> pending = found->second;
    const bool isCancelled = pending->Call.Options.Cancellation.IsCancelled();
    if (isCancelled && !isOver)
        return; // its end is near
    try {
        if (isOver)
            _pending.erase(id);
        if (isCancelled)
            throw Cancelled();
        if (!pending->Exchange)
            throw RpcException(StatusCode::Unavailable, _whyUnavailable);
        const std::optional<RpcException> failure = isOver ? pending->Exchange->Failure() : std::nullopt;
        // Else the pauses between attempts grow to minutes, and a server that is back goes unnoticed for as long.
        if (failure && failure->Code() == StatusCode::Unavailable)
            grpc::experimental::ChannelResetConnectionBackoff(_channel.get());
        // Only a call with a single request can be repeated, as its copy is at hand. Messages of a
        // request stream aren't kept.
        if (failure && IsFalseAlarm(*failure) && pending->Request && !pending->IsRepeated && !_isShutDown)
            return Repeat(id, pending);
        // Taken before the responses, so that a handler has the headers first even if one notice
        // brings both.
        if (const auto headers = pending->Exchange->TakeHeaders())
            pending->Call.OnResponseHeaders(*headers);
        // A single response counts only once the call has succeeded.
        if (StreamsResponses(pending->Call.Type) || (isOver && !failure))
            DeliverResponses(*pending);
        if (!isOver)
            return;
        if (failure)
            throw *failure;
    } catch (...) {
        // A handler that throws also ends a call that was still running. With the entry gone, the
        // last owner's end destroys the exchange, which cancels the call.
        _pending.erase(id);
        pending->Completion.TrySetException(std::current_exception());
    }
    // Also reached after the `catch`, where the task already has its exception and this attempt
    // changes nothing.
    pending->Completion.TrySetResult();
}

Task<> Channel::WhenConnected(std::weak_ptr<Channel> channel) {
    constexpr double kPause = 0.25;
    for (;; co_await Delay(kPause)) {
        // Locked anew in each round and released before the pause, so that waiting doesn't keep
        // the channel alive.
        const auto self = channel.lock();
        if (!self || !self->_channel || self->_isShutDown)
            throw TaskCancelledException("The channel leads nowhere.");
        // Passing true also wakes an idle channel, which would otherwise not try to connect.
        if (self->_channel->GetState(true) == GRPC_CHANNEL_READY)
            co_return;
    }
}

void Channel::Shutdown() {
    _isShutDown = true;
    // Cancelling only asks for the end. Each call still ends through `Deliver`, which finds its
    // entry here, so the entries must stay.
    for (const auto& [id, pending] : _pending)
        if (pending->Exchange)
            pending->Exchange->Cancel();
}

void Channel::Abandon() {
    // Cancels all calls before the first is destroyed. Each exchange waits for its own end, and
    // this way they end together and not one after the other.
    Shutdown();
    // The entries leave `_pending` before they are destroyed, so whatever their end sets off finds
    // an empty map and not one that is half cleared.
    std::exchange(_pending, {}).clear();
}

} // namespace Brindle::GRPC
