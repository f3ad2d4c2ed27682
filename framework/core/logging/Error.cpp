/*
 * Makes error records from contexts and exceptions, clears them and renders them as text.
 * `ErrorException` goes the other way and carries a record through a throw, from which
 * `FromException` gets the same record back.
 */
#include "framework/core/logging/Error.h"

#include "engine/base/TypeName.h"

#include <utility>

namespace Brindle::ErrorHandling {

Error::Error(std::int32_t code, std::string msg, std::string detail, std::any context, std::string source)
    : Msg(std::move(msg)), Detail(std::move(detail)), Code(code), Context(std::move(context)),
      Source(std::move(source)) {}

// With code 0 and no message, only the context makes this record count as an error.
ErrorPtr Error::FromContext(std::any context, std::string source) {
    return std::make_shared<Error>(0, "", "", std::move(context), std::move(source));
}

ErrorPtr Error::FromException(const std::exception_ptr& e) {
    if (!e)
        return nullptr;
    try {
        std::rethrow_exception(e);
    } catch (const IErrorProvider& provider) {
        // This handler stands first so that an `ErrorException` yields its own record, shared and
        // not rebuilt.
        return provider.Error();
    } catch (const TaskCancelledException&) {
        return nullptr;
    } catch (const std::exception& exception) {
        return std::make_shared<Error>(TypeName(typeid(exception)) + ": " + exception.what());
    } catch (...) {
        return std::make_shared<Error>(MessageOf(e));
    }
}

void Error::Clear() {
    Code = 0;
    Msg.clear();
    Detail.clear();
    Context.reset();
}

std::string Error::ToString() const {
    if (!HasError())
        return {};
    // Code 5 with "lost" gives "5: lost", and code 0 just "lost". With a detail the code is
    // written even when it is 0.
    if (Detail.empty())
        return Code == 0 ? Msg : std::to_string(Code) + ": " + Msg;
    return std::to_string(Code) + ": " + Msg + ": " + Detail;
}

// The base is built first, so the message is taken from `error` before the pointer is moved into
// `_error`.
ErrorException::ErrorException(ErrorPtr error, std::exception_ptr inner)
    : Exception(error ? error->ToString() : std::string(), std::move(inner)), _error(std::move(error)) {}

} // namespace Brindle::ErrorHandling
