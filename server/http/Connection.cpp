/*
 * Reads and writes one socket under a deadline that moves on with the bytes that get through. Both
 * directions first pass `Wait`, which gives up at the deadline or when the server ends.
 */
#include "server/http/Connection.h"

namespace Server {
namespace {

constexpr size_t kLargestHead = 64 << 10;
/// Whoever is slower uses up the patience.
constexpr auto kLongestByte = std::chrono::milliseconds(1);

} // namespace

Connection::~Connection() {
    shutdown(_socket, SHUT_RDWR);
    close(_socket);
}

ssize_t Connection::read(char* bytes, size_t size) {
    if (_headSize > kLargestHead || !Wait(POLLIN))
        return -1;
    const ssize_t count = recv(_socket, bytes, size, MSG_DONTWAIT);
    // The deadline stands still during the head, so sending it byte by byte gains no time.
    if (_isHead)
        _headSize += size;
    else
        _deadline += kLongestByte * std::max<ssize_t>(count, 0);
    return count;
}

ssize_t Connection::write(const char* bytes, size_t size) {
    if (!std::exchange(_isAnswering, true))
        _deadline = Clock::now() + kPatience; // the work took its own time
    if (!Wait(POLLOUT))
        return -1;
    const ssize_t count = send(_socket, bytes, size, MSG_DONTWAIT | MSG_NOSIGNAL);
    _deadline += kLongestByte * std::max<ssize_t>(count, 0);
    return count;
}

bool Connection::Wait(short event) const {
    pollfd wanted{_socket, event, 0};
    // Polls for 100 ms at a time, as a longer poll would notice `_isEnding` later.
    while (!_isEnding && Clock::now() < _deadline)
        if (poll(&wanted, 1, 100) > 0)
            return true;
    return false;
}

} // namespace Server
