/*
 * Wires crash reporting into the container and supplies the default keys for crash reports. With
 * UseEmpty only an empty reporter is bound; otherwise a single CrashReporter serves several
 * interfaces and gets its limits from the settings. Initialize then resolves the reporter at
 * startup. The keys configurer asks that reporter for the run's id, so a report can be matched
 * with the record of the run.
 */
#include "framework/integrations/crash/CrashInstaller.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/settings/ConfigurationSettings.h"
#include "framework/dependency/settings/KeystoneVersionSetting.h"
#include "framework/integrations/crash/CrashReporter.h"
#include "framework/runtime/device/IDeviceInfo.h"

#include "engine/base/Application.h"
#include "engine/base/Fields.h"

namespace Brindle::Crash {
namespace {

/// Tells crash reports which run of which build they are about.
class DefaultCrashReporterKeysConfigurer : public Object,
                                           public ICrashReporterKeysConfigurer,
                                           public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override {
        injector.Required(_crashReporter);
        injector.Optional(_deviceInfo);
        // Init runs through the injector, not the constructor.
        injector.Initializer<&DefaultCrashReporterKeysConfigurer::Init>(this);
    }

    void Configure(ICrashReporterKeysHandler& handler) override {
        handler.SetKey("crash_triggered_uuid", _crashReporter->ExecutionId());
        // Device info is optional; without it the country key is left out, not sent empty.
        if (_deviceInfo)
            handler.SetKey("country", _deviceInfo->Country());
        if (!_buildType.empty())
            handler.SetKey("build_type", _buildType);
        if (!_keystoneVersion.empty())
            handler.SetKey("keystone_version", _keystoneVersion);
    }

private:
    void Init() {
        // Both values are read once and kept, so Configure needs no further loading.
        _keystoneVersion = Dependency::BuildTimeSettings::Load<Dependency::KeystoneVersionSetting>()->Version;
        _buildType = Application::Current().isDevelopment
                         ? "development"
                         : Dependency::BuildTimeSettings::Load<Dependency::ConfigurationSettings>()->ConfigurationType;
    }

    ICrashReporter* _crashReporter = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    std::string _keystoneVersion;
    std::string _buildType;
};

} // namespace

void CrashInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Bound before the branch, so Initialize has a reporter to resolve in either case.
    container.Bind<IInitializable>().ToInstance(this);
    if (Settings.UseEmpty) {
        container.Bind<ICrashReporter>().ToSingle<EmptyCrashReporter>();
        return;
    }
    // The callback captures this installer, which must still exist when the reporter is created.
    container.Bind<CrashReporter>().ToSingle([this](auto&, CrashReporter& reporter) {
        reporter.MaxBreadcrumbs = Settings.MaxBreadcrumbs;
        reporter.MaxBreadcrumbLength = Settings.MaxBreadcrumbLength;
        reporter.RecordBreadcrumbs = Settings.RecordBreadcrumbs;
    });
    // Lookups lead to the reporter bound above. A separate ToSingle here could make a second one
    // with its own run id and record.
    container.Bind<ICrashReporter>().ToLookup<CrashReporter>();
    container.Bind<Dependency::IDisposable>().ToLookup<CrashReporter>();
    // Senders arrive through this callback; the reporter's own injection doesn't ask for them.
    container.Listen<CrashReporter, ICrashReporterSender>().Then(
        [](auto&, CrashReporter* reporter, ICrashReporterSender* sender) { reporter->AddSender(sender); });
    container.Bind<ICrashReporterKeysConfigurer>().ToSingle<DefaultCrashReporterKeysConfigurer>();
}

// The result is dropped because creating the reporter is the point: its Init starts the record.
void CrashInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<ICrashReporter>(); }

void CrashInstaller::VisitFields(FieldVisitor& fields) {
    // These strings name the settings for the visitor and are independent of the member names.
    fields.Field("useEmpty", Settings.UseEmpty);
    fields.Field("recordBreadcrumbs", Settings.RecordBreadcrumbs);
    fields.Field("maxBreadcrumbs", Settings.MaxBreadcrumbs);
    fields.Field("maxBreadcrumbLength", Settings.MaxBreadcrumbLength);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Crash
