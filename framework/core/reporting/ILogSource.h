#pragma once

#include "framework/Forward.h"

#include "engine/base/Console.h"

#include <string>

namespace Brindle::Logging {

using LogKind = Console::Kind;
using LogCallback =
    Callback<int /*threadId*/, LogKind, const std::string& /*message*/, const std::string& /*stackTrace*/>;

/// Passes on what the program writes to its log.
class ILogSource {
public:
    virtual ~ILogSource() = default;

    virtual std::string Name() const = 0;
    /// The handler is called on the main thread. One that is there already is not added again.
    virtual void RegisterMessageHandler(const LogCallback& logCallback) = 0;
    virtual void UnregisterMessageHandler(const LogCallback& logCallback) = 0;
};

} // namespace Brindle::Logging
