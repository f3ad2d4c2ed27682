/*
 * Takes the environment from the backend once, after injection. The backend is optional; without
 * one the member's initial value stays.
 */
#include "framework/locale/download/DefaultLocalizationEnvironmentSelector.h"

#include "framework/dependency/Injector.h"

namespace Brindle::Locale {

void DefaultLocalizationEnvironmentSelector::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_backend);
    injector.Initializer<&DefaultLocalizationEnvironmentSelector::Init>(this);
}

void DefaultLocalizationEnvironmentSelector::Init() {
    if (_backend)
        _environment = _backend->Environment().Type;
}

} // namespace Brindle::Locale
