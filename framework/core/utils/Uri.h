#pragma once

#include "framework/Forward.h"

#include <optional>
#include <string>
#include <string_view>

namespace Brindle {

/// The parts of an absolute address, "scheme://host/path?query#fragment", as they are written there.
struct Uri {
    /// Scheme and host are in small letters.
    std::string Scheme;
    std::string Host;
    /// Begins with "/" where there is a host.
    std::string Path;
    std::string Query;
    std::string Fragment;

    /// None when the text is no absolute address.
    static std::optional<Uri> Parse(std::string_view text);
    std::string ToString() const;
};

} // namespace Brindle
