/*
 * Holds the environment whose texts are loaded and synced, readable and changeable through the
 * interface.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/download/ILocalizationEnvironmentSelector.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {

/// Begins with the backend's environment; without a backend, with `Production`.
class DefaultLocalizationEnvironmentSelector : public Object,
                                               public ILocalizationEnvironmentSelector,
                                               public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    EnvironmentType Environment() const override { return _environment; }
    // Changes only this selector; the backend isn't told.
    void SetEnvironment(EnvironmentType environment) override { _environment = environment; }

private:
    void Init();

    // Stays null where no backend is bound. `Init` reads it once, so a later change of the
    // backend's environment isn't followed.
    Backend::IBackendEnvironment* _backend = nullptr;
    EnvironmentType _environment = EnvironmentType::Production;
};

} // namespace Brindle::Locale
