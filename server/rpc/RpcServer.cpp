#include "server/rpc/RpcServer.h"

#include "server/Settings.h"
#include "server/base/Basics.h"
#include "server/base/Worker.h"
#include "server/rpc/Refusal.h"

#include <grpcpp/generic/async_generic_service.h>
#include <grpcpp/security/server_credentials.h>
#include <grpcpp/server.h>
#include <grpcpp/server_builder.h>

#include <future>
#include <zlib.h>

namespace Server {
namespace {

/// Of all requests and connections together.
constexpr size_t kMostMemory = 256 << 20;
/// A caller who lets more than these wait has stopped reading.
constexpr size_t kMostUnsent = 1000;
/// Seconds in which a caller must have sent a request, or taken a message.
constexpr double kLongestTransfer = 30;
/// gRPC takes in a request whole before its size can be seen. So of those without a login only a few are on their way
/// at a time, and not for long. The newest and the oldest take turns: whoever floods the server came before the newest,
/// and the oldest would else wait for the end of the flood.
constexpr int kMostOpenRequests = 6;
constexpr double kLongestOpenRequest = 5;
constexpr double kLongestWhileOthersWait = 1;
/// Bytes on their way to all callers together. Beyond that, those who have taken longest are given up.
constexpr size_t kMostUntaken = 100 << 20;
/// Seconds until a silent connection is asked for a sign of life, and as many for that.
constexpr double kPatience = 10;

const Ending kGoingAway{Status::Unavailable, "The server is ending."};

std::string Header(const grpc::GenericCallbackServerContext& context, const char* name) {
    const auto found = context.client_metadata().find(name);
    return found == context.client_metadata().end() ? "" : std::string(found->second.data(), found->second.size());
}

std::shared_ptr<grpc::ServerCredentials> Credentials(const Settings& settings) {
    if (settings.Certificate.empty())
        return grpc::InsecureServerCredentials();
    const auto key = ReadFile(settings.Key), certificate = ReadFile(settings.Certificate);
    if (!key || !certificate)
        throw std::runtime_error("The certificate or its key can't be read.");
    grpc::SslServerCredentialsOptions options;
    options.pem_key_cert_pairs.push_back({*key, *certificate});
    return grpc::SslServerCredentials(options);
}

/// No message of a schema begins so.
constexpr std::string_view kGzip = "\x1F\x8B";

/// None when it is damaged or larger than that.
std::optional<std::string> Unpack(std::string packed, size_t largest) {
    if (!packed.starts_with(kGzip))
        return packed.size() <= largest ? std::optional(std::move(packed)) : std::nullopt;
    z_stream stream{};
    inflateInit2(&stream, 15 + 16);
    stream.next_in = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_in = static_cast<uInt>(packed.size());
    std::string unpacked;
    int result = Z_OK;
    while (result == Z_OK && unpacked.size() <= largest) {
        std::array<char, 64 << 10> piece;
        stream.next_out = reinterpret_cast<Bytef*>(piece.data());
        stream.avail_out = piece.size();
        result = inflate(&stream, Z_NO_FLUSH);
        unpacked.append(piece.data(), piece.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    return result == Z_STREAM_END && unpacked.size() <= largest ? std::optional(std::move(unpacked)) : std::nullopt;
}

class Exchange;

/// Touched on the worker's thread only.
struct Exchanges {
    Worker& Thread;
    ICallHandler& Handler;
    std::set<std::shared_ptr<Exchange>> Open = {};
    bool IsEnding = false;
    int OpenRequests = 0;
    std::vector<std::shared_ptr<Exchange>> WaitingRequests = {};
    bool IsOldestNext = false;
    /// Whoever takes a message, the newest last.
    std::vector<std::shared_ptr<Exchange>> Takers = {};
};

/// One call: a request in, any number of messages out. gRPC's threads only hand over to the worker.
class Exchange : public grpc::ServerGenericBidiReactor, public IStream, public std::enable_shared_from_this<Exchange> {
public:
    Exchange(Exchanges& all, grpc::GenericCallbackServerContext& context) : _all(all), _context(context) {}

    void Begin() {
        Post([this] {
            _all.Open.insert(shared_from_this());
            if (_all.IsEnding)
                return End(kGoingAway);
            _largestRequest = _all.Handler.Admit(ReadHeaders());
            if (!IsOpen())
                return;
            if (!IsBounded()) {
                Watch(kLongestTransfer);
                return StartRead(&_incoming);
            }
            _all.WaitingRequests.push_back(shared_from_this());
            TakeNextRequest(_all);
        });
    }

    void Write(std::string message) override {
        if (_unsent.size() >= kMostUnsent)
            End(kGoingAway);
        if (!IsOpen())
            return;
        _unsent.push_back(std::move(message));
        Proceed();
    }

    void End(Ending ending) override {
        if (!IsOpen())
            return;
        Close(std::move(ending));
        Proceed();
    }

    bool IsOpen() const override { return !_ending; }

    void WhenClosed(std::function<void()> job) override {
        _whenClosed = std::move(job);
        if (!IsOpen())
            Post(_whenClosed);
    }

private:
    /// Anybody may make this call.
    bool IsBounded() const { return _largestRequest < kLargestRequest; }

    static void TakeNextRequest(Exchanges& all) {
        while (all.OpenRequests < kMostOpenRequests && !all.WaitingRequests.empty()) {
            all.IsOldestNext = !all.IsOldestNext;
            const auto place = all.IsOldestNext ? all.WaitingRequests.begin() : all.WaitingRequests.end() - 1;
            const std::shared_ptr<Exchange> next = std::move(*place);
            all.WaitingRequests.erase(place);
            if (!next->IsOpen())
                continue;
            ++all.OpenRequests;
            next->Watch(kLongestOpenRequest);
            for (double seconds = kLongestWhileOthersWait; seconds < kLongestOpenRequest; ++seconds)
                next->Watch(seconds, [&all] { return !all.WaitingRequests.empty(); });
            next->StartRead(&next->_incoming);
        }
    }

    void OnReadDone(bool isRead) override {
        ++_transfers;
        Post([this, isRead] {
            if (IsBounded()) {
                --_all.OpenRequests;
                TakeNextRequest(_all);
            }
            if (!IsOpen()) // and gRPC may have freed the context
                return;
            auto request = isRead ? ReadRequest() : std::nullopt;
            if (!request)
                return End(Refusal::BadRequest("The request is missing, damaged or too large.").GetEnding());
            Call call = ReadHeaders();
            call.Request = std::move(*request);
            _all.Handler.Handle(call);
        });
    }

    void OnWriteDone(bool isWritten) override {
        ++_transfers;
        Post([this, isWritten] {
            _isWriting = false;
            std::erase(_all.Takers, shared_from_this());
            if (!isWritten) {
                _unsent.clear();
                if (IsOpen())
                    Close(kGoingAway);
            }
            Proceed();
        });
    }

    void OnCancel() override {
        Post([this] { End(kGoingAway); });
    }

    void OnDone() override {
        {
            const std::lock_guard lock(_end);
            _isDone = true;
        }
        Post([this] {
            std::erase(_all.WaitingRequests, shared_from_this());
            _all.Open.erase(shared_from_this());
        });
    }

    void Close(Ending ending) {
        _ending = std::move(ending);
        if (_whenClosed)
            Post(_whenClosed);
    }

    void Post(std::function<void()> job) {
        _all.Thread.Post([self = shared_from_this(), job = std::move(job)] { job(); });
    }

    /// Breaks the call off when the transfer that begins now goes on for too long.
    void Watch(double longest, std::function<bool()> isInTheWay = {}) {
        _all.Thread.Post(
            [exchange = weak_from_this(), transfer = _transfers.load(), isInTheWay = std::move(isInTheWay)] {
                const auto self = exchange.lock();
                if (self && self->_transfers == transfer && (!isInTheWay || isInTheWay()))
                    self->BreakOff();
            },
            longest);
    }

    void BreakOff() {
        const std::lock_guard lock(_end);
        if (!_isDone)
            _context.TryCancel();
    }

    static void LeaveOutSlowTakers(const Exchanges& all) {
        size_t untaken = 0;
        for (const auto& taker : all.Takers | std::views::reverse)
            if ((untaken += taker->_outgoing.Length()) > kMostUntaken)
                taker->BreakOff();
    }

    /// Unpacked here: gRPC would look at the size only afterwards.
    std::optional<std::string> ReadRequest() {
        std::vector<grpc::Slice> slices;
        std::string request;
        if (_incoming.Length() > _largestRequest)
            return std::nullopt;
        if (_incoming.Dump(&slices).ok())
            for (const grpc::Slice& slice : slices)
                request.append(slice.begin(), slice.end());
        _incoming.Clear();
        return Unpack(std::move(request), _largestRequest);
    }

    Call ReadHeaders() {
        return {_context.method(),
                "",
                ParseId(Header(_context, "x-user-id")),
                ParseId(Header(_context, "x-session-id")),
                Header(_context, "authorization"),
                shared_from_this()};
    }

    /// gRPC takes one message at a time, and the end after all of them.
    void Proceed() {
        if (_isWriting)
            return;
        if (!_unsent.empty()) {
            const grpc::Slice slice(_unsent.front());
            _unsent.pop_front();
            _outgoing = grpc::ByteBuffer(&slice, 1);
            _isWriting = true;
            Watch(kLongestTransfer);
            StartWrite(&_outgoing);
            _all.Takers.push_back(shared_from_this());
            LeaveOutSlowTakers(_all);
        } else if (_ending) {
            if (!_ending->Details.empty())
                _context.AddTrailingMetadata("grpc-status-details", _ending->Details);
            Finish({static_cast<grpc::StatusCode>(_ending->Code), _ending->Message});
        }
    }

    Exchanges& _all;
    grpc::GenericCallbackServerContext& _context;
    size_t _largestRequest = 0;
    grpc::ByteBuffer _incoming;
    grpc::ByteBuffer _outgoing;
    std::deque<std::string> _unsent;
    bool _isWriting = false;
    std::optional<Ending> _ending;
    std::function<void()> _whenClosed;
    /// How many messages have passed, in either direction.
    std::atomic<int> _transfers = 0;
    /// Guards the end of the context, which gRPC frees then.
    std::mutex _end;
    bool _isDone = false;
};

} // namespace

class RpcServer::Service : public grpc::CallbackGenericService {
public:
    Service(const Settings& settings, Worker& worker, ICallHandler& handler) : _exchanges{worker, handler} {
        grpc::ServerBuilder builder;
        builder.AddListeningPort("127.0.0.1:" + std::to_string(settings.Port), Credentials(settings), &Port);
        builder.RegisterCallbackGenericService(this);
        builder.SetMaxReceiveMessageSize(kLargestRequest);
        builder.SetResourceQuota(grpc::ResourceQuota("calls").Resize(kMostMemory));
        builder.AddChannelArgument(GRPC_ARG_ENABLE_PER_MESSAGE_DECOMPRESSION, 0);
        builder.SetCompressionAlgorithmSupportStatus(GRPC_COMPRESS_DEFLATE, false);
        // Else a second server would share the port without a word.
        builder.AddChannelArgument(GRPC_ARG_ALLOW_REUSEPORT, 0);
        // The game keeps idle connections alive.
        builder.AddChannelArgument(GRPC_ARG_KEEPALIVE_PERMIT_WITHOUT_CALLS, 1);
        builder.AddChannelArgument(GRPC_ARG_HTTP2_MIN_RECV_PING_INTERVAL_WITHOUT_DATA_MS, 5000);
        // A frozen connection counts as gone.
        const int patience = static_cast<int>(kPatience * 1000 / settings.Hurry);
        builder.AddChannelArgument(GRPC_ARG_KEEPALIVE_TIME_MS, patience);
        builder.AddChannelArgument(GRPC_ARG_KEEPALIVE_TIMEOUT_MS, patience);
        builder.AddChannelArgument(GRPC_ARG_HTTP2_MAX_PINGS_WITHOUT_DATA, 0);
        _server = builder.BuildAndStart();
        if (!_server || Port == 0)
            throw std::runtime_error("Can't listen on port " + std::to_string(settings.Port) + ".");
    }

    ~Service() override {
        OnWorker([this] {
            _exchanges.IsEnding = true;
            for (const auto& exchange : _exchanges.Open)
                exchange->End(kGoingAway);
        });
        _server->Shutdown(std::chrono::system_clock::now() + std::chrono::milliseconds(200));
        _server->Wait();
        OnWorker([] {}); // the last jobs look at this object
    }

    int Port = 0;

private:
    grpc::ServerGenericBidiReactor* CreateReactor(grpc::GenericCallbackServerContext* context) override {
        const auto exchange = std::make_shared<Exchange>(_exchanges, *context);
        exchange->Begin();
        return exchange.get();
    }

    void OnWorker(const std::function<void()>& job) {
        std::promise<void> done;
        _exchanges.Thread.Post([&] {
            job();
            done.set_value();
        });
        done.get_future().wait();
    }

    Exchanges _exchanges;
    std::unique_ptr<grpc::Server> _server;
};

RpcServer::RpcServer(const Settings& settings, Worker& worker, ICallHandler& handler)
    : _service(std::make_unique<Service>(settings, worker, handler)) {}

RpcServer::~RpcServer() = default;

int RpcServer::Port() const { return _service->Port; }

} // namespace Server
