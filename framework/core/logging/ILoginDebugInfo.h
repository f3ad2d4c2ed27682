#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

#include <string>
#include <vector>

namespace Brindle::Logging {

/// Shows testers what happens during start-up, one line per topic. Not bound in the builds that players get.
class ILoginDebugInfo {
public:
    using Lines = std::vector<std::string>;

    virtual ~ILoginDebugInfo() = default;

    /// Shows the lines until the game is loaded.
    virtual void CreateUI() = 0;
    /// Called with the lines at once and after each change. Topics without text have empty lines.
    [[nodiscard]] virtual Subscription SubscribeDebugInfos(Callback<const Lines&> callback) = 0;
    /// Replaces what the topic said before.
    virtual void AddDebugInfo(const std::string& topic, const std::string& info) = 0;
};

} // namespace Brindle::Logging
