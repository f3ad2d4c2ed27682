/*
 * Builds the container's handles to objects, owned or borrowed, and compares and reports on them.
 */
#include "framework/dependency/Instance.h"

#include "engine/base/Exception.h"
#include "engine/base/TypeName.h"

#include <algorithm>

namespace Brindle::Dependency {

Instance::Instance(std::shared_ptr<Object> object)
    : _object(std::move(object)), _engineObject(As<EngineObject>(_object.get())) {}

// Shares ownership with an empty pointer, so the object is never deleted through this handle.
Instance::Instance(Object* object) : Instance(std::shared_ptr<Object>(std::shared_ptr<void>(), object)) {}

bool Contains(const std::vector<Instance>& instances, const Object* object) {
    // A destroyed instance reads as null, so without the first test it would match a null
    // `object`.
    return std::ranges::any_of(
        instances, [&](const Instance& instance) { return !instance.IsDestroyed() && instance.Get() == object; });
}

void Detail::RaiseInvalidCast(const Object& object, const std::type_info& type) {
    throw InvalidCastException("'" + TypeName(TypeOf(object)) + "' is no '" + TypeName(type) + "'" +
                               (As<const Box>(&object) ? ", or doesn't derive from Engine::Object" : ""));
}

} // namespace Brindle::Dependency
