/*
 * Binds the debug info and a default factory that copies its view from a template set in the
 * installer's fields.
 */
#include "framework/startup/LoginDebugInfoInstaller.h"

#include "framework/startup/LoginDebugInfo.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::Logging {
namespace {

class DefaultLoginDebugInfoUIFactory : public Object, public ILoginDebugInfoUIFactory {
public:
    explicit DefaultLoginDebugInfoUIFactory(std::shared_ptr<Template> ui) : _ui(std::move(ui)) {}
    // Without a template there is no view, but the lines are still collected. The factory doesn't
    // own the copy it returns.
    SceneObject* Create() override { return _ui ? &_ui->Instantiate() : nullptr; }

private:
    std::shared_ptr<Template> _ui;
};

} // namespace

void LoginDebugInfoInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Reads _ui when the factory is made, not at installation, so the installer must still exist
    // then.
    container.BindDefault<ILoginDebugInfoUIFactory>().ToMethod(
        [this] { return std::make_unique<DefaultLoginDebugInfoUIFactory>(_ui); });
    container.Bind<ILoginDebugInfo>().ToSingle<LoginDebugInfo>();
}

void LoginDebugInfoInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("ui", _ui);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Logging
