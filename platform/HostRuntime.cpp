#include "platform/HostRuntime.h"

#include "platform/HostClasses.h"

namespace Engine {

JavaObjectPtr HostClass::Construct(const JavaValue::Array& arguments) {
    if (!_constructor)
        throw JavaException("The class can't be instantiated");
    return _constructor(arguments);
}

HostRuntime::HostRuntime() {
    AddHostSystem(*this);
    AddHostActivity(*this);
    AddHostKeystone(*this);
    AddHostAds(*this);
    AddHostNotifications(*this);
    AddHostCollections(*this);
}

JavaClass& HostRuntime::FindClass(std::string_view name) {
    const auto found = _classes.find(name);
    if (found == _classes.end())
        throw JavaException("No such class: " + std::string(name));
    return found->second;
}

} // namespace Engine
