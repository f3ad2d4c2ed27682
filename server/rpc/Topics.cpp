#include "server/rpc/Topics.h"

#include <algorithm>

namespace Server {

void Topics::Subscribe(std::uint64_t userId, std::vector<std::string> topics, std::shared_ptr<IStream> stream) {
    stream->Write("");
    _listeners.push_back({userId, std::move(topics), std::move(stream)});
}

void Topics::Publish(const std::string& topic, const std::string& message) const {
    for (const Listener& listener : _listeners)
        if (std::ranges::count(listener.Topics, topic) > 0)
            listener.Stream->Write(message);
}

bool Topics::IsListening(std::uint64_t userId) const {
    return std::ranges::any_of(
        _listeners, [&](const Listener& listener) { return listener.UserId == userId && listener.Stream->IsOpen(); });
}

void Topics::KeepAlive() {
    std::erase_if(_listeners, [](const Listener& listener) { return !listener.Stream->IsOpen(); });
    for (const Listener& listener : _listeners)
        listener.Stream->Write("");
}

void Topics::End(std::uint64_t userId, const Ending& ending) const {
    for (const Listener& listener : _listeners)
        if (listener.UserId == userId)
            listener.Stream->End(ending);
}

} // namespace Server
