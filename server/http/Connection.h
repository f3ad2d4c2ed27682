#pragma once

#include <atomic>
#include <chrono>
#include <httplib.h>
#include <poll.h>

namespace Server {

/// One caller, who is given up when they are too slow, and when the server ends.
class Connection : public httplib::Stream {
public:
    /// Closes the socket in the end.
    Connection(int socket, const std::atomic<bool>& isEnding) : _socket(socket), _isEnding(isEnding) {}
    Connection(const Connection&) = delete;
    ~Connection() override;

    /// The request's headers are there, and what follows may be long.
    void EndHead() { _isHead = false; }

    bool is_readable() const override { return Wait(POLLIN); }
    bool is_writable() const override { return Wait(POLLOUT); }
    ssize_t read(char* bytes, size_t size) override;
    ssize_t write(const char* bytes, size_t size) override;
    int socket() const override { return _socket; }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}

private:
    using Clock = std::chrono::steady_clock;
    static constexpr std::chrono::seconds kPatience{5};

    bool Wait(short event) const;

    const int _socket;
    const std::atomic<bool>& _isEnding;
    bool _isHead = true;
    size_t _headSize = 0;
    bool _isAnswering = false;
    Clock::time_point _deadline = Clock::now() + kPatience;
};

} // namespace Server
