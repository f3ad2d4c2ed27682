/*
 * Runs Channel and the interceptors against a real gRPC server in the same process, over the
 * loopback address. A call goes from the client through the invoker and the interceptors to the
 * channel, and the server picks its behaviour by the name of the method. Two recorders write what
 * they see into one shared trace, whose order the tests compare. Finished calls reach their tasks
 * through work posted to the main thread, so a test has to let that work run before it looks at a
 * result.
 */
#include "tests/framework/backend/http/TestHttpServer.h"

#include "framework/backend/channel/Channel.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/backend/grpc/GRPCInterceptor.h"

#include "engine/base/Network.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/test_service.pb.h"

#include <grpcpp/generic/async_generic_service.h>
#include <grpcpp/grpcpp.h>

#include <dlfcn.h>
#include <sys/socket.h>

namespace {

/// The next connection is being made, but reads as failed.
std::atomic<bool> isNextMisread = false;

} // namespace

/// In place of the system's, for the whole program.
extern "C" int connect(int socket, const sockaddr* address, socklen_t size) {
    // RTLD_NEXT finds the definition that comes after this one in the search order; a plain lookup
    // could return this function and recurse without end.
    static const auto original = reinterpret_cast<decltype(&connect)>(dlsym(RTLD_NEXT, "connect"));
    // The real call is made first, so the connection is truly under way even when the caller is
    // told that it failed.
    const int result = original(socket, address, size);
    int type = 0;
    socklen_t typeSize = sizeof(type);
    getsockopt(socket, SOL_SOCKET, SO_TYPE, &type, &typeSize);
    // The type is tested before the exchange, so a datagram socket does not use up the flag. The
    // exchange reads and clears in one step, so a single stream connection fails even when several
    // threads connect at once.
    if (type != SOCK_STREAM || !isNextMisread.exchange(false))
        return result;
    errno = EINVAL;
    return -1;
}

namespace {

using namespace Brindle;
using namespace Brindle::GRPC;
using Request = br::rpc::cindral::Test::Request;
using Response = br::rpc::cindral::Test::Response;

/// Does what the method's name says; "Echo" sends each request back.
class Reply : public grpc::ServerGenericBidiReactor {
public:
    // The path is "/test/Echo", and dropping the six characters of "/test/" leaves "Echo". A
    // service name of another length needs another number here.
    explicit Reply(grpc::GenericCallbackServerContext& context) : _method(context.method().substr(6)) {
        // Headers go out with the first write at the latest, so the wish is granted before
        // anything is started. The value is not null-terminated, hence the copy by its range.
        if (const auto wish = context.client_metadata().find("x-wish"); wish != context.client_metadata().end())
            context.AddInitialMetadata("x-granted", std::string(wish->second.begin(), wish->second.end()));
        if (_method == "Refuse") {
            const auto refusal = RpcExceptionExtensions::CreateMaintenanceErrorRpcException("Pause", "", "");
            // The error itself travels in the trailer. The test expects "maintenance" although the
            // status says INTERNAL, so the client has to prefer the trailer to the status.
            context.AddTrailingMetadata(refusal.Trailers()[0].first, refusal.Trailers()[0].second);
            Finish({grpc::INTERNAL, "no"});
        } else if (_method == "Silence") {
            // Sends the headers at once and then leaves the call open, with no read pending;
            // OnCancel is what finishes it.
            StartSendInitialMetadata();
        } else {
            StartRead(&_message);
        }
    }

private:
    void OnReadDone(bool ok) override {
        // A lone 0xff is the start of a varint with no end, so it cannot be parsed as a protobuf
        // message.
        if (const grpc::Slice nonsense(std::string("\xff")); _method == "Babble")
            _message = grpc::ByteBuffer(&nonsense, 1);
        // When ok is false the client has no more to send, and the call ends well. "Forget" ends
        // just as well after its first request, but without having answered.
        ok&& _method != "Forget" ? StartWrite(&_message) : Finish(grpc::Status::OK);
    }
    // The next read waits for the write to finish, because both use the same buffer.
    void OnWriteDone(bool) override { StartRead(&_message); }
    // The echoing methods finish through their failed read, and a second Finish would break gRPC's
    // rule of one per call. "Silence" has no read to fail, so it finishes here.
    void OnCancel() override {
        if (_method == "Silence")
            Finish(grpc::Status::CANCELLED);
    }
    // The last callback gRPC makes for a reactor, so the object made in CreateReactor can delete
    // itself.
    void OnDone() override { delete this; }

    std::string _method;
    grpc::ByteBuffer _message;
};

struct Service : grpc::CallbackGenericService {
    grpc::ServerGenericBidiReactor* CreateReactor(grpc::GenericCallbackServerContext* context) override {
        return new Reply(*context);
    }
};

struct Client : ServiceClient {
    explicit Client(CallInvoker& invoker) : ServiceClient(invoker, "test") {}

    Unary<Request, Response> Echo{this, "Echo"};
    Unary<Request, Response> Refuse{this, "Refuse"};
    Unary<Request, Response> Silence{this, "Silence"};
    Unary<Request, Response> Babble{this, "Babble"};
    Unary<Request, Response> Forget{this, "Forget"};
    // The server treats every call as a two-way stream, so one method there can serve several
    // kinds of call here.
    ServerStreaming<Request, Response> Listen{this, "Echo"};
    ClientStreaming<Request, Response> Tell{this, "Echo"};
    ClientStreaming<Request, Response> TellNobody{this, "Silence"};
    DuplexStreaming<Request, Response> Talk{this, "Echo"};
};

struct Recorder : GRPCInterceptor {
    Recorder(int priority, std::string& trace) : priority(priority), trace(trace) {}
    int Priority() const override { return priority; }
    // Adds the text, the priority and a space, so the recorder of priority 1 writes "start1 ".
    void Note(const std::string& text) { trace += text + std::to_string(priority) + " "; }

    void OnCallStart(const CallData&, Call&) override { Note("start"); }
    void OnRequest(const CallData&, const Message&) override { Note("out"); }
    void OnResponseHeaders(const CallData&, const Metadata& headers) override {
        // A granted wish is noted by its value and any other header as "header", so an unexpected
        // header would show up in the trace.
        for (const auto& [key, value] : headers)
            Note(key == "x-granted" ? value : "header");
    }
    void OnResponse(const CallData&, const Message&) override { Note("in"); }
    void OnError(const CallData&, const RpcException&) override { Note("error"); }
    void OnCallEnd(const CallData&) override { Note("end"); }

    int priority;
    std::string& trace;
};

class ChannelTest : public testing::Test {
protected:
    ChannelTest() {
        // Has to come before the channel is made, since it fills in the port.
        Listen();
        channel = std::make_shared<Channel>(ChannelTarget{"127.0.0.1", port});
        // The list has inner before outer, yet the expected traces begin with priority 1: the
        // order comes from Priority, not from the place in the list.
        invoker.SetCallInvoker(GRPCInterceptor::Intercept(channel, {&inner, &outer, &cancellation}));
    }
    ~ChannelTest() override {
        // Comes before the server stops, so that calls still open are dropped instead of being
        // reported as failures to the recorders.
        channel->Abandon();
        StopListening();
    }

    // The first time port is 0, so the system picks a free one and gRPC writes it back. Later
    // calls ask for that same port, which is how an existing channel can find the server again.
    // The service is made anew because gRPC lets a generic callback service belong to one server
    // only.
    void Listen() {
        service.emplace();
        grpc::ServerBuilder builder;
        builder.AddListeningPort("127.0.0.1:" + std::to_string(port), grpc::InsecureServerCredentials(), &port);
        server = builder.RegisterCallbackGenericService(&*service).BuildAndStart();
    }
    void StopListening() {
        // The deadline is now, so open calls are cancelled at once; a "Silence" call would
        // otherwise hold up the shutdown.
        server->Shutdown(std::chrono::system_clock::now());
        server = nullptr;
    }

    static Request Saying(const std::string& text) {
        Request request;
        request.set_message(text);
        return request;
    }

    /// The answer, or the tracking id of the error.
    static std::string Outcome(const Task<Response>& call) {
        Tests::WaitUntil([&] { return call.IsOver(); });
        try {
            return call.Result().message();
        } catch (const RpcException& failure) {
            return RpcExceptionExtensions::GetError(failure).data().tracking_information().id();
        }
    }

    int port = 0;
    std::optional<Service> service;
    std::unique_ptr<grpc::Server> server;
    std::string trace;
    Recorder outer{1, trace};
    Recorder inner{2, trace};
    CancellationTokenGRPCInterceptor cancellation;
    std::shared_ptr<Channel> channel;
    GRPCCallInvoker invoker;
    Client client{invoker};
};

TEST_F(ChannelTest, AnAnswerComesInTheNextFrameThroughTheInterceptors) {
    const auto call = client.Echo(Saying("hello"), {.Headers = {{"x-wish", "tea"}}});
    AwaitedAnswer::WaitForAll(20);
    // The answer has arrived but the task is not over until the posted work runs, which keeps
    // results on the main thread.
    EXPECT_FALSE(call.IsOver());
    MainThread::RunPosted();
    EXPECT_EQ(call.Result().message(), "hello");
    // Requests pass from 1 to 2, and headers, answer and end come back from 2 to 1.
    EXPECT_EQ(trace, "start1 out1 start2 out2 tea2 tea1 in2 in1 end2 end1 ");

    trace = "";
    // 1 << 20 is 1,048,576 characters, which stays below gRPC's default limit of 4 MB for a
    // received message.
    const std::string large(1 << 20, 'x');
    EXPECT_EQ(client.Echo.Blocking(Saying(large), {.Headers = {{"x-wish", "jam"}}}).message(), large);
    EXPECT_EQ(trace, "start1 out1 start2 out2 jam2 jam1 in2 in1 end2 end1 ");
}

TEST_F(ChannelTest, FailuresBecomeThePlatformsErrors) {
    EXPECT_EQ(Outcome(client.Refuse({})), "maintenance");
    // On failure each recorder gets its error and its end together before the next one hears of
    // it, unlike the separate rounds of "in" and "end" after an answer.
    EXPECT_EQ(trace, "start1 out1 start2 out2 error2 end2 error1 end1 ");
    EXPECT_EQ(Outcome(client.Silence({}, {.Timeout = 0.05})), "timeout");
    EXPECT_EQ(Outcome(client.Babble({})), "rpc");
    // The server ends both this call and the one before with OK; the unreadable answer and the
    // absent one become errors on the client's side.
    EXPECT_EQ(Outcome(client.Forget({})), "rpc");

    const CancellationSource source;
    const auto silent = client.Silence({}, {.Cancellation = source.Token()});
    // The server may well have answered before the cancel, but no posted work has run yet, so the
    // cancel still wins.
    const auto answered = client.Echo(Saying("too late"), {.Cancellation = source.Token()});
    RequestStream requests;
    const auto told = client.TellNobody(requests, {.Cancellation = source.Token()});
    requests.Complete();
    source.Cancel();
    EXPECT_EQ(Outcome(silent), "cancelled");
    EXPECT_EQ(Outcome(told), "cancelled");
    EXPECT_EQ(Outcome(answered), "cancelled");

    const auto cut = client.Silence({});
    channel->Shutdown();
    EXPECT_EQ(Outcome(cut), "cancelled");
    // A call begun after Shutdown ends like one that was cut by it.
    EXPECT_EQ(Outcome(client.Echo({})), "cancelled");
}

TEST_F(ChannelTest, HeadersAreToldWhileTheAnswerIsStillOnItsWay) {
    RequestStream requests;
    const auto silent = client.Silence({}, {.Headers = {{"x-wish", "tea"}}});
    const auto told = client.TellNobody(requests, {.Headers = {{"x-wish", "jam"}}});
    // Recorder 1 is the last to hear of headers, so its entry shows that both have.
    for (const char* granted : {"tea1", "jam1"})
        Tests::WaitUntil([&] { return trace.find(granted) != std::string::npos; });
    EXPECT_FALSE(silent.IsOver() || told.IsOver());
}

TEST_F(ChannelTest, AServerThatIsBackIsFoundWithoutALongPause) {
    EXPECT_EQ(Outcome(client.Echo(Saying("here"))), "here");
    StopListening();
    // Twenty failures in a row give a delay between connection attempts the chance to grow.
    for (int attempt = 0; attempt < 20; ++attempt)
        EXPECT_EQ(Outcome(client.Echo({})), "unavailable");
    Listen();
    // Makes a new call at each try, because a call that has failed stays failed.
    Tests::WaitUntil([&] { return Outcome(client.Echo(Saying("back"))) == "back"; });
}

TEST_F(ChannelTest, AConnectionThatIsGivenUpByMistakeIsMadeAgain) {
    // Connects the fixture's own channel first, so that it does not use up the flag meant for the
    // new ones.
    EXPECT_EQ(Outcome(client.Echo(Saying("connected"))), "connected");
    for (const bool isBlocking : {false, true}) {
        isNextMisread = true;
        GRPCCallInvoker other;
        other.SetCallInvoker(std::make_shared<Channel>(ChannelTarget{"127.0.0.1", port}));
        Client late(other);
        if (isBlocking)
            EXPECT_EQ(late.Echo.Blocking(Saying("here")).message(), "here");
        else
            EXPECT_EQ(Outcome(late.Echo(Saying("here"))), "here");
        // Shows that the false failure really happened; without this the test could pass with an
        // untouched connection.
        EXPECT_FALSE(isNextMisread);
    }
}

TEST_F(ChannelTest, AServerThatComesLateIsAwaited) {
    StopListening();
    const auto late = std::make_shared<Channel>(ChannelTarget{"127.0.0.1", port});
    const Task<> connection = Channel::WhenConnected(late);
    // This channel has no target to wait for, so the task is cancelled at once instead of staying
    // open.
    const Task<> unwanted = Channel::WhenConnected(std::make_shared<Channel>("There is no server"));
    EXPECT_TRUE(unwanted.IsCancelled());
    EXPECT_FALSE(connection.IsOver());
    Listen();
    Tests::WaitUntil([&] { return connection.IsCompleted(); });
    late->Shutdown();
    EXPECT_TRUE(Channel::WhenConnected(late).IsCancelled());
}

TEST_F(ChannelTest, AServerElsewhereIsReachedThroughTheProxy) {
    Tests::TestHttpServer proxy;
    // Names under .invalid never resolve, so the host can be asked for only if its name is handed
    // to the proxy as it is.
    const auto far =
        std::make_shared<Channel>(ChannelTarget{.Host = "backend.invalid", .Port = 7, .Proxy = proxy.Url()});
    std::string asked;
    Tests::WaitUntil([&] {
        for (const std::string& request : proxy.TakeRequests())
            asked = request;
        return !asked.empty();
    });
    EXPECT_TRUE(asked.starts_with("CONNECT backend.invalid:7 ")) << asked;
}

TEST_F(ChannelTest, StreamsRunBothWays) {
    std::string heard;
    const auto listen = [&](const Response& response) { heard += response.message(); };
    RequestStream requests;
    const Task<> talk = client.Talk(requests, listen);
    requests.Write(Saying("a"));
    requests.Write(Saying("b"));
    // Both answers are awaited before Complete, which shows that they arrive while the requests
    // are still open.
    Tests::WaitUntil([&] { return heard == "ab"; });
    requests.Complete();
    Tests::WaitUntil([&] { return talk.IsCompleted(); });

    const Task<> stream = client.Listen(Saying("c"), listen);
    Tests::WaitUntil([&] { return stream.IsCompleted(); });
    // The text gathers over both streams: "ab" from the first and "c" from this one.
    EXPECT_EQ(heard, "abc");

    RequestStream one;
    const auto told = client.Tell(one);
    // One request is enough, as "Echo" answers each one and this kind of call takes a single
    // answer.
    one.Write(Saying("d"));
    one.Complete();
    EXPECT_EQ(Outcome(told), "d");
}

TEST_F(ChannelTest, AListenersErrorEndsItsStreamAndAnAbandonedCallIsNeverHeardOf) {
    RequestStream requests, unfinished;
    const Task<> talk = client.Talk(requests, [](const Response&) { throw InvalidOperationException("enough"); });
    requests.Write(Saying("a"));
    Tests::WaitUntil([&] { return talk.IsOver(); });
    // The listener's own exception comes out of the task, not wrapped in an RpcException.
    EXPECT_THROW(talk.Result(), InvalidOperationException);

    const auto silent = client.Silence({});
    const auto open = client.Tell(unfinished);
    channel->Abandon();
    MainThread::RunPosted();
    // Abandon leaves the tasks open for good, where Shutdown would have ended them as cancelled.
    EXPECT_FALSE(silent.IsOver() || open.IsOver());
}

} // namespace
