#pragma once

#include "framework/Forward.h"

#include <map>
#include <string>

namespace Brindle::Network {

/// Asks for what lies at an address.
struct HttpRequest {
    std::string url;
    std::map<std::string, std::string> headers = {};
    /// Seconds that the whole transfer may take; 0 leaves it to the client.
    float timeout = 0;
    /// The server may send the body compressed; the response has it unpacked.
    bool acceptsCompressed = true;
};

} // namespace Brindle::Network
