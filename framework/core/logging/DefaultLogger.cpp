#include "framework/core/logging/DefaultLogger.h"

#include "engine/base/Console.h"

namespace Brindle::Logging {

void DefaultLogger::Log(std::string_view message, const Object*) { Console::Info(message); }

void DefaultLogger::LogBreadcrumb(std::string_view message, const Object*) { Console::Info(message); }

void DefaultLogger::LogWarning(std::string_view message, const Object*) { Console::Warning(message); }

void DefaultLogger::LogError(std::string_view message, const Object*) { Console::Error(message); }

void DefaultLogger::LogException(const std::exception_ptr& e, const Object*) { Console::WriteException(e); }

} // namespace Brindle::Logging
