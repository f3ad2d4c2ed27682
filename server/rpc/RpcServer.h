#pragma once

#include "server/rpc/Call.h"

namespace Server {

class Worker;
struct Settings;

/// Takes gRPC calls on loopback. They are handled, and their streams used, on the worker's thread only.
class RpcServer {
public:
    /// Raises `std::runtime_error` when it can't listen.
    RpcServer(const Settings& settings, Worker& worker, ICallHandler& handler);
    /// Open calls end as unavailable, so that their callers come back.
    ~RpcServer();

    int Port() const;

private:
    class Service;
    std::unique_ptr<Service> _service;
};

} // namespace Server
