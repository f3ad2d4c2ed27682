/*
 * Hands the container's localization to TimeUtils on initialization and takes it back on disposal.
 */
#include "framework/core/time/TimeInstaller.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/ILocalization.h"

namespace Brindle::Time {

void TimeInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    container.Bind<Dependency::IDisposable>().ToInstance(this);
}

void TimeInstaller::Initialize(Dependency::IResolutionContainer& container) {
    TimeUtils::SetLocalization(container.Resolve<Locale::ILocalization>());
}

// Unit names fall back to English from here on, and no pointer to the localization is kept past
// its use.
void TimeInstaller::Dispose() { TimeUtils::SetLocalization(nullptr); }

} // namespace Brindle::Time
