#pragma once

#include "framework/Forward.h"

#include <exception>
#include <string_view>

namespace Engine {
class Object;
}

namespace Brindle::Logging {

/// Receives what is logged, on the thread that logs. `context` is the object concerned, when there is one.
class ILogger {
public:
    virtual ~ILogger() = default;

    virtual void Log(std::string_view message, const Object* context) = 0;
    virtual void LogBreadcrumb(std::string_view message, const Object* context) = 0;
    virtual void LogWarning(std::string_view message, const Object* context) = 0;
    virtual void LogError(std::string_view message, const Object* context) = 0;
    virtual void LogException(const std::exception_ptr& e, const Object* context) = 0;
};

} // namespace Brindle::Logging
