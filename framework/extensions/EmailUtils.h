#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Utils {

class EmailUtils {
public:
    /// Opens the player's mail program with a message that he can change and send.
    static void SendEmail(const std::string& mailto, const std::string& subject, const std::string& body);
};

} // namespace Brindle::Utils
