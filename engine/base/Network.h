#pragma once

// What the host and the code that talks to servers know of each other.

#include <string>
#include <string_view>

namespace Engine {

/// Which server this run may talk to. Filled by the host; where there is no host, as in tests, nothing is dialled.
struct ServerOptions {
    /// Off: every call to the backend fails as if nobody listened.
    bool isAllowed = false;
    /// In place of the backend that the settings name; empty for that one.
    std::string host = {};
    int port = 0;
    /// Where the same host serves files.
    int httpPort = 0;
    /// When given, the host is spoken to over TLS and must prove this name.
    std::string tlsName = {};
    /// Calls to a server on this machine may take so many times as long as their callers say. Who plays in a window
    /// wants to know soon; runs without one often share a busy machine with their server.
    double patience = 10;

    static ServerOptions& Current();
};

/// The name stands for this machine.
bool IsLoopback(std::string_view host);

/// Lives, on any thread, from a request until its answer has been posted to the main thread.
class AwaitedAnswer {
public:
    AwaitedAnswer();
    ~AwaitedAnswer();
    AwaitedAnswer(const AwaitedAnswer&) = delete;

    /// Blocks until none is left, for `seconds` at most.
    static void WaitForAll(double seconds);
    /// For frames that run flat out. A prompt answer is there in the very next frame; while one is late, or other
    /// people are at it, too, frames take the real `frameSeconds`.
    static void KeepPace(double frameSeconds);
};

/// Lives while other people are waited for or played against: they have only real time.
class SharedTime {
public:
    SharedTime();
    ~SharedTime();
    SharedTime(const SharedTime&) = delete;
};

} // namespace Engine
