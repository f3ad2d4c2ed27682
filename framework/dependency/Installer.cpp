#include "framework/dependency/Installer.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Describe.h"

#include "engine/base/Fields.h"

namespace Brindle::Dependency {

void Installer::VisitFields(FieldVisitor& fields) { fields.Field("isGlobal", _isGlobal); }

void Install(IInstallationContainer& container, const std::vector<std::shared_ptr<Installer>>& installers) {
    for (const auto& installer : installers) {
        try {
            container.Install(installer);
        } catch (...) {
            Logging::Log::e("There was an error while installing " + Describe(*installer));
            Logging::Log::x(std::current_exception());
        }
    }
}

} // namespace Brindle::Dependency
