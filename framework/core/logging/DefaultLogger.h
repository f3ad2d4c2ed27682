/*
 * Declares a logger without state of its own, whose calls don't depend on each other or on any
 * order.
 */
#pragma once

#include "framework/core/logging/ILogger.h"

namespace Brindle::Logging {

/// Writes to the engine's console.
class DefaultLogger : public ILogger {
public:
    void Log(std::string_view message, const Object* context) override;
    // Gets the same console kind as `Log`, so the kind doesn't tell the two apart.
    void LogBreadcrumb(std::string_view message, const Object* context) override;
    void LogWarning(std::string_view message, const Object* context) override;
    void LogError(std::string_view message, const Object* context) override;
    void LogException(const std::exception_ptr& e, const Object* context) override;
};

} // namespace Brindle::Logging
