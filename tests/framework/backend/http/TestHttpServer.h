/*
 * Serves files over loopback HTTP from a thread of its own, so that a test can watch a real client
 * at work. Serve takes one connection at a time, reads as far as the end of the headers and sends
 * what Answer picks from the files. Put and TakeRequests are called from the test's thread and
 * share the files and the request log with Serve under `_mutex`. Ask sends a request and keeps
 * posted work running through WaitUntil until its task is over.
 */
#pragma once

// A file server on this machine, with entity tags:
//
//     TestHttpServer server;
//     server.Put("/texts/en", {.body = "...", .tag = "\"1\""});
//     client.Send({.url = server.Url("/texts/en")}, ...);

#include "framework/backend/http/HttpClientExtensions.h"
#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"

#include "engine/base/MainThread.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

namespace Tests {

/// Runs what is posted to the main thread until `isOver`.
inline void WaitUntil(const std::function<bool()>& isOver) {
    // An answer that never comes fails the test after 20 seconds instead of hanging it.
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!isOver() && std::chrono::steady_clock::now() < limit) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Engine::MainThread::RunPosted();
    }
    // ASSERT_TRUE leaves this function alone, so the caller goes on even after a timeout.
    ASSERT_TRUE(isOver()) << "nothing came";
}

inline Brindle::Network::HttpResponse Ask(Brindle::Network::IHttpClient& client,
                                          const Brindle::Network::HttpRequest& request) {
    const auto task = Brindle::Network::HttpClientExtensions::SendAsync(client, request);
    WaitUntil([&] { return task.IsOver(); });
    return task.Result();
}

class TestHttpServer {
public:
    struct File {
        std::string body;
        std::string tag = {};
        std::string headers = {};
        /// The connection breaks in the middle of the body.
        bool isCut = false;
        /// The server never answers.
        bool isSilent = false;
    };

    TestHttpServer() {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        auto* const generic = reinterpret_cast<sockaddr*>(&address);
        // The port is still zero here, which lets the system choose a free one; getsockname then
        // writes the chosen port back into `address`. Listening starts before the thread does, so
        // an early client waits in the backlog.
        if (bind(_socket, generic, length) != 0 || listen(_socket, 16) != 0 ||
            getsockname(_socket, generic, &length) != 0)
            ADD_FAILURE() << "no port for the test server";
        _port = ntohs(address.sin_port);
        _thread = std::thread([this] { Serve(); });
    }
    ~TestHttpServer() {
        // The shutdown makes the blocked accept fail, which ends Serve. The join must come before
        // the closing, because until then the thread still uses `_socket` and may add to
        // `_silent`.
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
        for (const int connection : _silent)
            close(connection);
    }
    TestHttpServer(const TestHttpServer&) = delete;

    std::string Url(const std::string& path = {}) const { return "http://127.0.0.1:" + std::to_string(_port) + path; }

    void Put(const std::string& path, File file) {
        const std::lock_guard lock(_mutex);
        _files.insert_or_assign(path, std::move(file));
    }

    /// What was asked for since the last call, headers and all.
    std::vector<std::string> TakeRequests() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_requests, {});
    }

private:
    void Serve() {
        for (int connection; (connection = accept(_socket, nullptr, nullptr)) >= 0;) {
            std::string request;
            char buffer[4096];
            // One read may bring just a part of the headers. If the client hangs up early, what
            // has come is still logged and answered.
            while (request.find("\r\n\r\n") == std::string::npos) {
                const ssize_t count = read(connection, buffer, sizeof buffer);
                if (count <= 0)
                    break;
                request.append(buffer, static_cast<size_t>(count));
            }
            const std::string answer = Answer(request);
            // An empty answer marks a silent file: the connection stays open until the destructor,
            // as closing it would tell the client something.
            if (answer.empty()) {
                _silent.push_back(connection);
                continue;
            }
            // Without MSG_NOSIGNAL a client that has hung up could end the whole test process with
            // SIGPIPE.
            send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
            close(connection);
        }
    }

    std::string Answer(const std::string& request) {
        const std::lock_guard lock(_mutex);
        _requests.push_back(request);
        // In "GET /texts/en HTTP/1.1" the path begins at 4 and the next space is at 13, so 9
        // characters are taken.
        const size_t begin = request.find(' ') + 1;
        const auto found = _files.find(request.substr(begin, request.find(' ', begin) - begin));
        if (found == _files.end())
            return "HTTP/1.1 404 Not Found\r\nConnection: close\r\nContent-Length: 4\r\n\r\nnone";
        const File& file = found->second;
        if (file.isSilent)
            return {};
        // The file's own headers go in as they are, so each line of them must end with "\r\n".
        std::string headers = "Connection: close\r\n" + file.headers;
        if (!file.tag.empty())
            headers += "ETag: " + file.tag + "\r\n";
        if (!file.tag.empty() && request.find("If-None-Match: " + file.tag + "\r\n") != std::string::npos)
            return "HTTP/1.1 304 Not Modified\r\n" + headers + "\r\n";
        // Content-Length tells the full size even for a cut file: of 10 bytes 5 are sent before
        // the close, and the client can tell that the rest is lacking.
        return "HTTP/1.1 200 OK\r\n" + headers + "Content-Length: " + std::to_string(file.body.size()) + "\r\n\r\n" +
               file.body.substr(0, file.isCut ? file.body.size() / 2 : file.body.size());
    }

    const int _socket = socket(AF_INET, SOCK_STREAM, 0);
    int _port = 0;
    std::thread _thread;
    // Belongs to the server's thread until the join, and so needs no lock.
    std::vector<int> _silent;
    std::mutex _mutex;
    std::map<std::string, File> _files;
    std::vector<std::string> _requests;
};

} // namespace Tests
