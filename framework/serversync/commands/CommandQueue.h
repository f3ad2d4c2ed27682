#pragma once

// A packet is filled, then sent until it is answered, then kept until each of its commands has had its response.
// One is in flight at a time.

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/serversync/commands/BaseCommandQueue.h"
#include "framework/serversync/commands/Packet.h"

#include "engine/base/Task.h"

#include <list>

namespace br::rpc::cindral {
class Packet_CommandResponse;
class Packet_Response;
} // namespace br::rpc::cindral
namespace Brindle::GRPC {
class IGRPCRequestContext;
struct PacketServiceClient;
} // namespace Brindle::GRPC
namespace Brindle::Login {
class IUserService;
}

namespace Brindle::ServerSync {

class CommandQueue : public BaseCommandQueue {
public:
    /// Every call that ends counts as delivered, and no answer is read.
    bool IgnoreResponses = false;

    void Reset() override;
    void Add(std::shared_ptr<Command> cmd, CommandFinished callback = nullptr) override;
    int Remove(const FilterDelegate& filter) override;
    void Flush() override;
    void Send(std::function<void(bool success)> finish = nullptr) override;

    bool HasCommandReceiver() const { return _receiver; }
    bool Sending() const { return _run->IsSending; }
    bool PendingSend() const { return !_run->WaitingSends.empty(); }
    bool CurrentPacketFlushed() const { return _run->IsCurrentFlushed; }
    /// The next packet's.
    std::int64_t LastPacketId() const { return _run->LastPacketId; }
    bool WaitingForDeferredCommands() const { return _run->Sending && !_run->Sending->IsReady(); }

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    using Finishes = std::vector<std::function<void(bool)>>;

    /// All that `Reset` forgets. A send keeps to the run that it began in.
    struct Run {
        std::optional<Packet> Current;
        bool IsCurrentFlushed = false;
        std::optional<Packet> Sending;
        std::list<Packet> Sent;
        std::int64_t LastPacketId = 1;
        std::optional<size_t> LastAutoSyncDataHash;
        bool IsSending = false;
        /// Who hears how the present send ends.
        Finishes Asked;
        /// One for each `Send` that came while another was in flight.
        Finishes WaitingSends;
        CancellationSource Cancellation;
        CancellationSource Call;

        bool IsOver() const { return Cancellation.IsCancelled(); }
    };
    using RunPtr = std::shared_ptr<Run>;

    void Init();
    void OnWillGoBackground() override;
    void SendLast() override;
    /// What is under way has failed for those who asked for it. Its call goes on unless that is cancelled, too.
    RunPtr EndRun();
    void OnWasOnBackground();
    void RaiseGeneralError(const GRPC::PlatformError& error);

    void AddSyncCommand();
    void PrepareNextPacket(Run& run, bool withPing) const;
    Task<> SendRegularly(RunPtr run);
    Task<> SendAsked(RunPtr run, Finishes asked);
    void EndSend(const RunPtr& run);

    /// Offers the sending packet; true when it and all its commands went well.
    Task<bool> Exchange(RunPtr run);
    static Task<> WaitDeferredCommands(RunPtr run);
    Task<bool> Call(RunPtr run);
    bool OnResponse(Run& run, const br::rpc::cindral::Packet_Response& response);
    bool OnCommandResponse(const PackedCommand& entry, const br::rpc::cindral::Packet_CommandResponse& response);
    static void CountAsDelivered(Run& run);

    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    GRPC::PacketServiceClient* _client = nullptr;
    Login::IUserService* _userService = nullptr;
    ICommandReceiver* _receiver = nullptr;

    RunPtr _run = std::make_shared<Run>();
    /// They outlive a run: what the backend doesn't know to be handled comes again.
    std::vector<std::string> _pendingAcks;
    std::int64_t _goToBackgroundTs = 0;
};

} // namespace Brindle::ServerSync
