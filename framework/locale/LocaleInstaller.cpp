/*
 * Tells the container how to build the language services and starts them. `InstallBindings` only
 * records recipes; the lambdas run when a service is asked for, and they read `Settings` and the
 * separately loaded `LocalizationSettings` at that moment. They hold `this`, so the installer has
 * to live as long as the container may still call them. `Initialize` then resolves the services
 * that must work without anyone asking for them.
 */
#include "framework/locale/LocaleInstaller.h"

#include "framework/locale/EmptyLocalizationManager.h"
#include "framework/locale/LocalizationManager.h"
#include "framework/locale/LocalizationSettings.h"
#include "framework/locale/download/DefaultLocalizationEnvironmentSelector.h"
#include "framework/locale/download/LocalizationLoader.h"
#include "framework/locale/download/LocalizationSyncHandler.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationMultilevelCache.h"
#include "framework/locale/table/Localization.h"
#include "framework/locale/text/RtlTextLabelExtensions.h"

#include "engine/base/Fields.h"

namespace Brindle::Locale {

void LocaleInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    BindTexts(container);
    BindFiles(container);
}

void LocaleInstaller::BindTexts(Dependency::IBindingContainer& container) {
    // `LocalizationManager` asks for the concrete `Localization`, others may ask for
    // `ILocalization`, so both are bound and the interface is a lookup of the class. Missing keys
    // are not reported in a build without languages, where they would be expected.
    container.Bind<Localization>().ToSingle([this](auto&, Localization& localization) {
        localization.ReportMissingKeys = Settings.ReportMissingKeys && !Settings.UseEmpty;
    });
    container.Bind<ILocalization>().ToLookup<Localization>();
    // Without this binding the empty one that `LocaleSupportInstaller` binds as a default is what
    // remains.
    if (Settings.SupportRtlLanguage)
        container.Bind<ITextLabelExtensions>().ToSingle<RtlTextLabelExtensions>();
    if (Settings.UseEmpty) {
        container.Bind<ILocalizationManager>().ToSingle<EmptyLocalizationManager>();
    } else {
        // `RestoreDefaultLanguage` already reads this flag through `TargetOf`, so it must be set
        // before the manager's initializer runs.
        container.Bind<LocalizationManager>().ToSingle([this](auto&, LocalizationManager& manager) {
            manager.ForceDeviceLanguage = Settings.UseAlwaysDeviceLanguage;
        });
        container.Bind<ILocalizationManager>().ToLookup<LocalizationManager>();
    }
}

void LocaleInstaller::BindFiles(Dependency::IBindingContainer& container) {
    using CacheMode = LocalizationCache::CacheMode;
    container.Bind<ILocalizationEnvironmentSelector>().ToSingle<DefaultLocalizationEnvironmentSelector>();
    container.Bind<LocalizationLoader>().ToSingle(
        [this](auto&, LocalizationLoader& loader) { loader.SetTimeout(Settings.DownloadTimeout); });
    container.Bind<ILocalizationLoader>().ToLookup<LocalizationLoader>();
    // Two caches of the same class, told apart only by their tags. Tag and mode have to match.
    container.Bind<LocalizationCache>(LocalizationMultilevelCache::CacheTag).ToMethod([] {
        return std::make_unique<LocalizationCache>(CacheMode::Cache);
    });
    container.Bind<LocalizationCache>(LocalizationMultilevelCache::BundledTag).ToMethod([] {
        return std::make_unique<LocalizationCache>(CacheMode::Bundled);
    });
    container.Bind<ILocalizationCache>().ToSingle<LocalizationMultilevelCache>();
    container.Bind<ILocalizationRepository>().ToMethodWithRequiredInstantResolution(
        [this](Dependency::IResolutionContainer& services) {
            const auto* backend = services.Resolve<Backend::IBackendEnvironment>();
            // An address in the settings wins over the backend's. The backend is asked only if it
            // exists and the settings name no server.
            const bool asksBackend = backend && Languages().ServerUrl.empty();
            return std::make_unique<LocalizationRepository>(asksBackend ? backend->Environment().FilesUrl()
                                                                        : Languages().ServerUrl,
                                                            Languages().ProjectId, Languages().EnvironmentsData);
        });
    // The constructor of `LanguagesMapping` raises an exception for an empty or duplicated list,
    // so wrong settings show when the mapping is first resolved.
    container.Bind<LanguagesMapping>().ToMethod(
        [this] { return LanguagesMapping(Languages().SupportedLanguages, Languages().ConfiguredFallbackLanguages); });
    container.Bind<LocalizationSyncHandler>().ToSingle();
}

// The results are dropped because being created is the point: a `LocalizationManager` restores the
// player's language and starts loading its texts in its initializer. With `UseEmpty` the first
// line gives the empty manager, but the sync handler is still resolved.
void LocaleInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<ILocalizationManager>();
    container.Resolve<LocalizationSyncHandler>();
}

// Loads the settings on first use and keeps them, so the bindings above share one instance and
// installing alone doesn't load anything.
const LocalizationSettings& LocaleInstaller::Languages() {
    if (!_languages)
        _languages = Dependency::BuildTimeSettings::Load<LocalizationSettings>();
    return *_languages;
}

void LocaleInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", Settings.UseEmpty);
    fields.Field("useAlwaysDeviceLanguage", Settings.UseAlwaysDeviceLanguage);
    fields.Field("reportMissingKeys", Settings.ReportMissingKeys);
    fields.Field("supportRtlLanguage", Settings.SupportRtlLanguage);
    fields.Field("downloadTimeout", Settings.DownloadTimeout);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Locale
