#include "framework/dependency/GlobalDependencyConfigurer.h"

#include "framework/dependency/InstallerUsage.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"

namespace Brindle::Dependency {

std::shared_ptr<GlobalDependencyConfigurer> GlobalDependencyConfigurer::Load() {
    return Resources::Load<GlobalDependencyConfigurer>(ResourcePath);
}

void GlobalDependencyConfigurer::InstallBindings(IBindingContainer& container) {
    for (const auto& installer : Installers)
        if (installer && installer->IsGlobal() && BelongsInThisBuild(*installer))
            container.Install(installer);
}

void GlobalDependencyConfigurer::VisitFields(FieldVisitor& fields) { fields.Field("installers", Installers); }

} // namespace Brindle::Dependency
