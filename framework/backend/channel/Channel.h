#pragma once

// The wire to one server. Its source is the only one that sees the gRPC library.

#include "framework/backend/grpc/CallInvoker.h"

#include <map>
#include <variant>

namespace grpc {
class Channel;
}

namespace Brindle::GRPC {

struct ChannelOption {
    std::string Name;
    std::variant<int, std::string> Value;

    bool operator==(const ChannelOption&) const = default;
};

struct ChannelTarget {
    std::string Host;
    int Port = 0;
    /// The authorities that TLS trusts, as PEM; empty for no TLS.
    std::string RootCertificates = {};
    /// What the server must prove to be called; empty for `Host`.
    std::string TlsName = {};
    /// An address; empty for none.
    std::string Proxy = {};
    std::vector<ChannelOption> Options = {};
};

/// Calls run on the library's threads, also while no frame does; what they bring is told in the next frame.
class Channel : public CallInvoker, public std::enable_shared_from_this<Channel> {
public:
    /// Leads nowhere: every call fails as unavailable, for this reason.
    explicit Channel(std::string whyUnavailable);
    /// Begins to connect.
    explicit Channel(const ChannelTarget& target);
    ~Channel() override;

    Task<> Start(Call call) override;

    /// Ends when the server is first reached, or as cancelled when the channel is shut down before.
    static Task<> WhenConnected(std::weak_ptr<Channel> channel);

    /// Calls under way and later ones fail as cancelled.
    void Shutdown();
    /// `Shutdown`, but calls under way never end: for when their callers go, too.
    void Abandon();

private:
    class Exchange;
    struct Pending;

    void Begin(std::uint64_t id, Pending& pending);
    /// Waits for the connection this time.
    void Repeat(std::uint64_t id, const std::shared_ptr<Pending>& pending);
    void DeliverResponses(Pending& pending);
    void Deliver(std::uint64_t id, bool isOver);

    std::shared_ptr<grpc::Channel> _channel;
    /// Multiplies the callers' timeouts.
    double _patience = 1;
    std::string _whyUnavailable;
    std::map<std::uint64_t, std::shared_ptr<Pending>> _pending;
    std::uint64_t _lastId = 0;
    bool _isShutDown = false;
};

} // namespace Brindle::GRPC
