/*
 * Describes each backend service as a small struct whose members are its callable methods. A
 * client passes its invoker and full service name to ServiceClient, and each member pairs the
 * request and response types with the method's name on the wire. The clients are created with an
 * invoker, for instance through BindGrpcClient, and add no state beyond these members.
 */
#pragma once

// The platform's services, but for those of the login. Their schemas lie in proto/BR/Rpc.

#include "framework/backend/grpc/ServiceClient.h"

namespace br::rpc::cindral {
// Declarations are enough to name the message types here. Code that fills in or reads a message
// has to include its generated header.
class OfflineEvent_PacketEventsRequest;
class OfflineEvent_TrackEventsRequest;
class Packet_Request;
class Packet_Response;
class Ping_Request;
class Test_Request;
class Test_Response;
class Track_AuthorizedRequest;
class Track_UnauthorizedRequest;
} // namespace br::rpc::cindral

namespace br::rpc::ostrel {
class PublishRequest;
class PublishResponse;
class SubscribeRequest;
class SubscribeResponse;
} // namespace br::rpc::ostrel

namespace br::rpc::tornel {
class CallEvent;
class SessionInfo;
} // namespace br::rpc::tornel

namespace Brindle::GRPC {

struct PingServiceClient : ServiceClient {
    // The name can be used here before the struct's own members exist because it is a static
    // constant. BindUncompressedGrpcClient also reads it without having a client.
    explicit PingServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.PingService";

    // The string is the remote method's name, without the Async of the member. With the service
    // name, Call::FullName gives "/br.rpc.cindral.PingService/Ping".
    Unary<br::rpc::cindral::Ping_Request, Empty> PingAsync{this, "Ping"};
};

struct TestServiceClient : ServiceClient {
    explicit TestServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.TestService";

    Unary<br::rpc::cindral::Test_Request, br::rpc::cindral::Test_Response> TestAsync{this, "Test"};
};

struct PacketServiceClient : ServiceClient {
    explicit PacketServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.PacketService";

    Unary<br::rpc::cindral::Packet_Request, br::rpc::cindral::Packet_Response> PacketAsync{this, "Packet"};
};

struct TrackServiceClient : ServiceClient {
    explicit TrackServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.TrackService";

    // Two remote methods with different request types, so a request for one can't be passed to the
    // other by mistake.
    Unary<br::rpc::cindral::Track_AuthorizedRequest, Empty> TrackAsync{this, "Track"};
    Unary<br::rpc::cindral::Track_UnauthorizedRequest, Empty> UnauthorizedTrackAsync{this, "UnauthorizedTrack"};
};

struct OfflineServiceClient : ServiceClient {
    explicit OfflineServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.OfflineService";

    Unary<br::rpc::cindral::OfflineEvent_TrackEventsRequest, Empty> SendTrackEventsAsync{this, "SendTrackEvents"};
    Unary<br::rpc::cindral::OfflineEvent_PacketEventsRequest, Empty> SendPacketEventsAsync{this, "SendPacketEvents"};
};

struct SubscriberClient : ServiceClient {
    explicit SubscriberClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.ostrel.Subscriber";

    // One request is answered by a stream of responses.
    ServerStreaming<br::rpc::ostrel::SubscribeRequest, br::rpc::ostrel::SubscribeResponse> Subscribe{this, "Subscribe"};
};

struct PublisherClient : ServiceClient {
    explicit PublisherClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.ostrel.Publisher";

    Unary<br::rpc::ostrel::PublishRequest, br::rpc::ostrel::PublishResponse> PublishAsync{this, "Publish"};
};

struct TornelServiceClient : ServiceClient {
    explicit TornelServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.tornel.TornelService";

    Unary<br::rpc::tornel::SessionInfo, Empty> StartSessionAsync{this, "StartSession"};
    // The other way round: many requests in one call, with a single empty response at the end.
    ClientStreaming<br::rpc::tornel::CallEvent, Empty> UpdateCall{this, "UpdateCall"};
};

} // namespace Brindle::GRPC
