#include "framework/core/logging/Error.h"

#include "engine/base/TypeName.h"

#include <utility>

namespace Brindle::ErrorHandling {

Error::Error(std::int32_t code, std::string msg, std::string detail, std::any context, std::string source)
    : msg(std::move(msg)), detail(std::move(detail)), code(code), context(std::move(context)),
      source(std::move(source)) {}

ErrorPtr Error::FromContext(std::any context, std::string source) {
    return std::make_shared<Error>(0, "", "", std::move(context), std::move(source));
}

ErrorPtr Error::FromException(const std::exception_ptr& e) {
    if (!e)
        return nullptr;
    try {
        std::rethrow_exception(e);
    } catch (const IErrorProvider& provider) {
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
    code = 0;
    msg.clear();
    detail.clear();
    context.reset();
}

std::string Error::ToString() const {
    if (!HasError())
        return {};
    if (detail.empty())
        return code == 0 ? msg : std::to_string(code) + ": " + msg;
    return std::to_string(code) + ": " + msg + ": " + detail;
}

ErrorException::ErrorException(ErrorPtr error, std::exception_ptr inner)
    : Exception(error ? error->ToString() : std::string(), std::move(inner)), _error(std::move(error)) {}

} // namespace Brindle::ErrorHandling
