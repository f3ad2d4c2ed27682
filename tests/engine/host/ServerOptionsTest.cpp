/*
 * Parses command lines and folds the server part of each result into one short string, so that a
 * single comparison covers permission, host and both ports.
 */
#include "engine/base/Exception.h"
#include "engine/host/LaunchOptions.h"

#include <gtest/gtest.h>

namespace {

using namespace Engine;

std::string Dialled(std::vector<const char*> arguments) {
    arguments.insert(arguments.begin(), "lexmoor");
    const ServerOptions server = LaunchOptions::Parse(static_cast<int>(arguments.size()), arguments.data()).server;
    // An allowed server without a host reads as "as set"; a forbidden one reads as "nothing", even
    // if a host was named.
    if (!server.isAllowed || server.host.empty())
        return server.isAllowed ? "as set" : "nothing";
    return server.host + " " + std::to_string(server.port) + " " + std::to_string(server.httpPort);
}

TEST(ServerOptionsTest, WithoutAWindowOnlyANamedServerIsDialled) {
    EXPECT_EQ(Dialled({}), "as set");
    EXPECT_EQ(Dialled({"--headless"}), "nothing");
    EXPECT_EQ(Dialled({"--server", "localhost:5", "--offline"}), "nothing");
    // Without --http-port the HTTP port is the next one after the server's, here 5 + 1 = 6.
    EXPECT_EQ(Dialled({"--headless", "--server", "[::1]:5"}), "[::1] 5 6");
    EXPECT_EQ(Dialled({"--http-port=9", "--server=localhost:5"}), "localhost 5 9");
    for (const char* address : {"localhost", ":5", "localhost:70000", "http://localhost:5"})
        EXPECT_THROW(Dialled({"--server", address}), ArgumentException) << address;
}

} // namespace
