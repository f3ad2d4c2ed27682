#pragma once

#include <memory>

namespace Server {

struct Backend;

/// Serves files and the level editor on loopback, on threads of its own.
class HttpServer {
public:
    /// Raises `std::runtime_error` when it can't listen.
    explicit HttpServer(Backend& backend);
    ~HttpServer();

    int Port() const;

private:
    class Listener;
    std::unique_ptr<Listener> _listener;
};

} // namespace Server
