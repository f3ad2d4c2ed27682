#pragma once

// Where the designers' tools find the configuration manager. By default that is the local server, `./serve`.

#include "game/Forward.h"

#include <string>

namespace Brindle::Network {
struct HttpRequest;
} // namespace Brindle::Network

namespace Lexmoor::LevelEditor {

struct ServiceSettings {
    /// LEXMOOR_CONFIG_MANAGER_URL
    std::string ConfigManagerUrl = "http://127.0.0.1:11002";
    /// LEXMOOR_DEVELOPMENT_SERVER_URL; "{0}" in it stands for the environment's name.
    std::string DevelopmentServerUrl = ConfigManagerUrl;
    /// LEXMOOR_EDITOR_TOKEN
    std::string Token;
    /// LEXMOOR_TOKEN_PAGE: where designers get a token.
    std::string TokenPage = "the token page of the configuration manager";

    /// Each from the environment variable that it names, where that is set.
    static ServiceSettings FromEnvironment();

    /// A GET that carries the token.
    Network::HttpRequest Request(std::string url) const;
};

/// "NotFound"; the number for a status without a name.
std::string StatusName(int statusCode);

} // namespace Lexmoor::LevelEditor
