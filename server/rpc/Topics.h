#pragma once

#include "server/rpc/Call.h"

#include <vector>

namespace Server {

/// Who listens to what.
class Topics {
public:
    void Subscribe(std::uint64_t userId, std::vector<std::string> topics, std::shared_ptr<IStream> stream);
    void Publish(const std::string& topic, const std::string& message) const;
    bool IsListening(std::uint64_t userId) const;

    /// Sends everybody an empty message, and forgets those who have gone.
    void KeepAlive();
    /// The user's session is over.
    void End(std::uint64_t userId, const Ending& ending) const;

private:
    struct Listener {
        std::uint64_t UserId;
        std::vector<std::string> Topics;
        std::shared_ptr<IStream> Stream;
    };

    std::vector<Listener> _listeners;
};

} // namespace Server
