#pragma once

// The one way to write diagnostics:
//
//     Log::b("Net", "connected");                  // a breadcrumb: a trace of what went on before a problem
//     Log::e("Store", "Unknown product " + id);    // an error that the program goes on after
//     Log::x(std::current_exception());            // a caught exception
//
// Everything reaches every logger, from any thread, and never fails.

#include "framework/Forward.h"

#include <exception>
#include <string_view>

namespace Engine {
class Object;
}

namespace Brindle::Logging {

class ILogger;

class Log {
public:
    /// Adds a further logger beside the console's; the caller removes it before it goes.
    static void AddLogger(ILogger* logger);
    static void RemoveLogger(ILogger* logger);

    static void b(std::string_view message, const Object* context = nullptr);
    static void b(std::string_view tag, std::string_view message, const Object* context = nullptr);
    static void e(std::string_view message, const Object* context = nullptr);
    static void e(std::string_view tag, std::string_view message, const Object* context = nullptr);
    static void x(const std::exception_ptr& e, const Object* context = nullptr);
};

} // namespace Brindle::Logging

namespace Brindle {
using Logging::Log;
} // namespace Brindle
