#pragma once

#include "framework/Forward.h"

#include <map>
#include <string>

namespace Brindle::Network {

/// Asks for what lies at an address.
struct HttpRequest {
    std::string Url;
    std::map<std::string, std::string> Headers = {};
    /// Seconds that the whole transfer may take; 0 leaves it to the client.
    float Timeout = 0;
    /// The server may send the body compressed; the response has it unpacked.
    bool AcceptsCompressed = true;
};

} // namespace Brindle::Network
