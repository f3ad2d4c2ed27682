#include "platform/JavaProxy.h"

namespace Engine {

std::shared_ptr<JavaProxy> JavaProxy::Runnable(std::function<void()> action) {
    auto runnable = std::make_shared<JavaProxy>();
    runnable->Method("run", std::move(action));
    return runnable;
}

JavaValue JavaProxy::Invoke(std::string_view method, const JavaValue::Array& arguments) {
    const auto found = _methods.find(method);
    if (found == _methods.end())
        throw JavaException("No such method: " + std::string(method));
    const Operation operation = found->second; // it may replace itself
    return operation(arguments);
}

JavaValue JavaProxy::Read(std::string_view field) {
    const auto found = _fields.find(field);
    if (found == _fields.end())
        throw JavaException("No such field: " + std::string(field));
    return found->second();
}

} // namespace Engine
