#pragma once

#include "framework/Forward.h"

#include <exception>
#include <string>

namespace Brindle::ErrorHandling {

/// Where the error was raised; empty when it doesn't know.
std::string StackTraceOf(const std::exception_ptr& e);

/// All that reports say of an error: its type, its message and below them its stack trace.
std::string FullTextOf(const std::exception_ptr& e);

} // namespace Brindle::ErrorHandling
