/*
 * Describes an exception for reports, with type and message on top and the stack trace below.
 */
#include "framework/core/logging/ErrorText.h"

#include "engine/base/Exception.h"

namespace Brindle::ErrorHandling {

std::string StackTraceOf(const std::exception_ptr& e) {
    try {
        // Needs a non-null `e`. Rethrowing lets the handlers pick out an `Exception`, which knows
        // its trace.
        std::rethrow_exception(e);
    } catch (const Exception& exception) {
        return exception.StackTrace();
    } catch (...) {
        return {};
    }
}

std::string FullTextOf(const std::exception_ptr& e) {
    return ShortTypeNameOf(e) + ": " + MessageOf(e) + "\n" + StackTraceOf(e);
}

} // namespace Brindle::ErrorHandling
