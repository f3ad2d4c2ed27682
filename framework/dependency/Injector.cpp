/*
 * Fills the members of one object from the container, then runs the initializer methods it listed.
 * `Run` hands the injector to the object's `InjectMembers`, whose requests come back through the
 * header's templates to `Find` and `FindAll` with a key and a cast to the member's type.
 * Initializers are only collected during that pass and called after it, so they can use members
 * that a base class lists last.
 */
#include "framework/dependency/Injector.h"

#include "framework/dependency/DependencyException.h"

#include "engine/base/TypeName.h"

#include <algorithm>
#include <iterator>

namespace Brindle::Dependency {
namespace {

/// The method's own name out of the signature of the template that was made for it: "... Method = &Login::OnInjected".
std::string_view MethodName(std::string_view signature) {
    // The text must contain `Method = `. From "... Method = &Login::OnInjected; T = Login]" the
    // cut at the first `;` leaves "Method = &Login::OnInjected", and the part after the last `:`
    // is "OnInjected".
    signature.remove_prefix(signature.find("Method = "));
    signature = signature.substr(0, signature.find_first_of(",;]"));
    return signature.substr(signature.rfind(':') + 1);
}

/// Passes errors of the container's own kind on as they are and wraps any other.
template <class Action>
void Explain(const Object& instance, std::string_view what, std::string_view name, Action&& action) {
    try {
        action();
    } catch (const DependencyException&) {
        throw;
    } catch (const DependencyLoopException&) {
        throw;
    } catch (...) {
        // The original error travels along as the current exception, so its cause is not lost.
        throw DependencyInjectionException("Injection exception for type '" + TypeName(typeid(instance)) + "'. " +
                                               std::string(what) + " '" + std::string(name) + "'",
                                           std::current_exception());
    }
}

} // namespace

void Injector::Run(IInjectable& injectable) {
    injectable.InjectMembers(*this);
    for (const InitializerCall& initializer : _initializers)
        Explain(_instance, "Failed while running initializer method", MethodName(initializer.Signature),
                [&] { initializer.Call(initializer.Instance); });
}

void* Injector::Find(const BindingKey& key, Need need, void* (*cast)(Object*)) {
    void* found = nullptr;
    // The cast runs inside `Explain` too, so a service of the wrong type is reported with the
    // instance that asked for it.
    Explain(_instance, "Failed to inject property", ShortTypeName(*key.Type),
            [&] { found = cast(_container.Resolve(key)); });
    if (!found && need == Need::Required)
        throw MissingDependencyException(key, _instance);
    return found;
}

std::vector<void*> Injector::FindAll(const BindingKey& key, Need need, void* (*cast)(Object*)) {
    std::vector<void*> found;
    int count = 0;
    Explain(_instance, "Failed to inject property", ShortTypeName(*key.Type), [&] {
        std::vector<Object*> objects;
        count = _container.ResolveList(key, &objects);
        std::ranges::transform(objects, std::back_inserter(found), cast);
    });
    // Judged by the container's count, not by the size of `found`.
    if (count == 0 && need == Need::Required)
        throw MissingDependencyException(key, _instance);
    return found;
}

} // namespace Brindle::Dependency
