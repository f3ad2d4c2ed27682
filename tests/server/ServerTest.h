#pragma once

// The real server, called as a game would, or as it never would.

#include "tests/support/ServerClient.h"

#include <gtest/gtest.h>

namespace Tests {

using namespace cindral;

struct HttpAnswer {
    int Status = 0;
    std::string Body;
    std::string Tag;
    /// Of a table that the editor has saved.
    std::string Metadata;
};

std::string Gzip(std::string bytes);

class ServerTest : public testing::Test, protected ServerClient {
protected:
    explicit ServerTest(std::vector<std::string> options = {}) : ServerClient(server), server(std::move(options)) {}

    HttpAnswer Http(const std::string& path, const std::multimap<std::string, std::string>& headers = {},
                    const std::optional<std::string>& bodyToPut = {});
    /// As the editor does, for all players.
    void SaveTable(const std::string& file, const std::string& section, const nlohmann::json& rows);

    TestServer server;
};

} // namespace Tests
