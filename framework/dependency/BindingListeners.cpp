/*
 * Hands each report on to the listeners, one after another in the order in which they were added.
 * The methods share one form and keep no state of their own. An exception from a listener ends the
 * loop and reaches whoever reported, so later listeners miss that report. A listener must not add
 * or clear listeners from within a call, since that would change the list under the loop.
 */
#include "framework/dependency/BindingListeners.h"

namespace Brindle::Dependency {

void BindingListeners::OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) {
    for (const auto& listener : _listeners)
        listener->OnBind(key, toType, description);
}

void BindingListeners::OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view description) {
    for (const auto& listener : _listeners)
        listener->OnAlias(key, toKey, description);
}

void BindingListeners::BeforeResolution(const BindingKey& key) {
    for (const auto& listener : _listeners)
        listener->BeforeResolution(key);
}

void BindingListeners::AfterResolution(const BindingKey& key, Object* instance) {
    for (const auto& listener : _listeners)
        listener->AfterResolution(key, instance);
}

// DependencyContainer reports this whenever it hands out a bound object, also one that was made
// long before.
void BindingListeners::AfterConsumption(const BindingKey& key, Object* instance) {
    for (const auto& listener : _listeners)
        listener->AfterConsumption(key, instance);
}

void BindingListeners::BeforeInstantiation(const BindingKey& key) {
    for (const auto& listener : _listeners)
        listener->BeforeInstantiation(key);
}

void BindingListeners::AfterInstantiation(const BindingKey& key, Object* instance) {
    for (const auto& listener : _listeners)
        listener->AfterInstantiation(key, instance);
}

void BindingListeners::BeforeSetup(const BindingKey& key) {
    for (const auto& listener : _listeners)
        listener->BeforeSetup(key);
}

void BindingListeners::AfterSetup(const BindingKey& key) {
    for (const auto& listener : _listeners)
        listener->AfterSetup(key);
}

} // namespace Brindle::Dependency
