/*
 * Decides which installers of a list reach the container, and installs those one by one in list
 * order.
 */
#include "framework/dependency/Installer.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Describe.h"
#include "framework/dependency/InstallerUsage.h"

#include "engine/base/Application.h"
#include "engine/base/Fields.h"

namespace Brindle::Dependency {

void Installer::VisitFields(FieldVisitor& fields) { fields.Field("isGlobal", _isGlobal); }

bool HasOption(const Installer& installer, InstallerOptions option) {
    const auto* usage = dynamic_cast<const IInstallerUsage*>(&installer);
    // Options are bits: 12 (`ForceGlobal` and `DisabledOnShippingBuilds`) & 8 gives 8, so the
    // option is set. An unmarked installer counts as `None`, which is 1, and 1 & 8 gives 0.
    return (static_cast<int>(usage ? usage->Options() : InstallerOptions::None) & static_cast<int>(option)) != 0;
}

bool BelongsInThisBuild(const Installer& installer) {
    return Application::Current().isDevelopment || !HasOption(installer, InstallerOptions::DisabledOnShippingBuilds);
}

void Install(IInstallationContainer& container, const std::vector<std::shared_ptr<Installer>>& installers) {
    for (const auto& installer : installers) {
        try {
            if (installer && BelongsInThisBuild(*installer))
                container.Install(installer);
        } catch (...) {
            // A null entry fails the condition above before anything can throw, so `installer` can
            // be dereferenced here.
            Logging::Log::e("There was an error while installing " + Describe(*installer));
            Logging::Log::x(std::current_exception());
        }
    }
}

} // namespace Brindle::Dependency
