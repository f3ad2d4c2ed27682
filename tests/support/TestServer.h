#pragma once

// The real server as a process of its own, on free ports and with a fresh folder:
//
//     TestServer server;
//     server.SetFaults(R"([{"method": "Packet", "times": 1, "drop": true}])");     // server/Faults.h
//     ... play against server.Address() ...
//     EXPECT_EQ(server.Value("SELECT count(*) FROM events WHERE type = 'game.login'"), "1");
//
// For the tests of modules that are listed with SERVED. The tables are defined in server/services.

#include <filesystem>
#include <string>
#include <vector>

namespace Tests {

class TestServer {
public:
    static constexpr const char* OperatorToken = "the.operators.token";
    static constexpr const char* EditorToken = "the.editors.token";

    /// Returns when it listens. `options` go to its command line. In an `OwnProcess` it is the first process's server.
    explicit TestServer(std::vector<std::string> options = {});
    TestServer(const TestServer&) = delete;
    ~TestServer();

    /// Again, with the same ports and data.
    void Start();
    /// The test fails unless it ends cleanly.
    void Stop();
    /// As a power cut does.
    void Kill();

    int Port() const { return _port; }
    int HttpPort() const { return _httpPort; }
    /// "127.0.0.1:PORT"
    std::string Address() const;
    /// "http://127.0.0.1:PORT"
    std::string HttpUrl() const;
    const std::filesystem::path& Folder() const { return _folder; }

    /// From now on it lives in the time of `Clock::Current()`, else in the machine's.
    void FollowClock() const;
    void SetFaults(const std::string& json) const;
    /// The first column of every row.
    std::vector<std::string> Values(const std::string& sql) const;
    /// Of the first row; empty when there is none.
    std::string Value(const std::string& sql) const;

private:
    int End(int signal);

    std::vector<std::string> _options;
    std::filesystem::path _folder;
    bool _isBorrowed = false;
    int _process = 0;
    int _port = 0;
    int _httpPort = 0;
};

} // namespace Tests
