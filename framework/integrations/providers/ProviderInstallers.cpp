/*
 * Binds the Facebook, Google and Apple account services into the dependency container and
 * registers their components with the engine. Each installer binds itself as an initializable and
 * chooses the service. The Facebook and Google installers can also bind a link for account
 * linking. The container later calls Initialize, which resolves the service and drops the result,
 * so that the service exists even if nobody has asked for it. Settings must therefore be filled in
 * before InstallBindings runs.
 */
#include "framework/integrations/providers/ProviderInstallers.h"

#include "framework/integrations/providers/apple/AppleSignIn.h"
#include "framework/integrations/providers/facebook/EngineFacebook.h"
#include "framework/integrations/providers/facebook/FacebookLink.h"
#include "framework/integrations/providers/google/GooglePlayLink.h"
#include "framework/integrations/providers/google/GoogleServices.h"

#include "engine/assets/Registry.h"
#include "engine/base/Fields.h"

namespace Brindle {
namespace {

// Binds the link once by its own type and lets ILink and IDisposable look that binding up, so
// neither interface needs a factory of its own. The option is captured by value because the
// factory runs after this function has returned.
template <class Link>
void BindLink(Dependency::IBindingContainer& container, bool option) {
    container.Bind<Link>().ToMethod([option] { return std::make_unique<Link>(option); });
    container.Bind<Login::ILink>().template ToLookup<Link>();
    container.Bind<Dependency::IDisposable>().template ToLookup<Link>();
}

} // namespace

// These go straight into the visitor that the installer passes in, without nesting, so an
// installer's own keys must differ from these three.
void ProviderSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", UseEmpty);
    fields.Field("loginLink", LoginLink);
    fields.Field("loginWithUi", LoginWithUi);
}

void FacebookInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The container is given this very object, not a copy, so the installer must stay alive for as
    // long as the container may call it.
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    // With the empty service the method ends here, so no Facebook link is bound even when
    // LoginLink is true.
    if (Settings.UseEmpty) {
        container.Bind<Facebook::IFacebook>().ToSingle<Facebook::EmptyFacebook>();
        return;
    }
    container.Bind<Facebook::IFacebook>().ToSingle<Facebook::EngineFacebook>();
    if (Settings.LoginLink)
        BindLink<Facebook::FacebookLink>(container, Settings.LoginWithUi);
}

void FacebookInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<Facebook::IFacebook>();
}

void FacebookInstaller::VisitFields(FieldVisitor& fields) {
    Settings.VisitFields(fields);
    Installer::VisitFields(fields);
}

void GoogleInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    // The lambda reads ManagementHost through this when it runs, not when the binding is made. The
    // installer must still be alive then, and a host set in between is still picked up.
    if (Settings.UseEmpty)
        container.Bind<Google::IGoogle>().ToSingle<Google::EmptyGoogle>();
    else
        container.Bind<Google::IGoogle>().ToSingle<Google::EngineGoogle>(
            [this](auto&, Google::EngineGoogle& google) { google.ManagementHost = ManagementHost; });
    // The link is bound whichever service was chosen above. The UI setting is passed on negated:
    // the installer's default of true reaches GooglePlayLink as false.
    if (Settings.LoginLink)
        BindLink<Google::GooglePlayLink>(container, !Settings.LoginWithUi);
}

void GoogleInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<Google::IGoogle>(); }

void GoogleInstaller::VisitFields(FieldVisitor& fields) {
    Settings.VisitFields(fields);
    fields.Field("managementHost", ManagementHost);
    Installer::VisitFields(fields);
}

// UseEmpty and LoginLink are not consulted here: the empty service is bound in each case, and no
// link is.
void AppleSignInInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    container.Bind<AppleSignIn::IAppleSignIn>().ToSingle<AppleSignIn::EmptyAppleSignIn>();
}

void AppleSignInInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AppleSignIn::IAppleSignIn>();
}

void AppleSignInInstaller::VisitFields(FieldVisitor& fields) {
    Settings.VisitFields(fields);
    Installer::VisitFields(fields);
}

// Ownership goes to the caller. The new link has a null service until InjectMembers has run on it,
// so it must be injected before anything else is called.
std::unique_ptr<AppleSignIn::AppleSignInLink> AppleSignInInstaller::CreateLink() const {
    return std::make_unique<AppleSignIn::AppleSignInLink>(Settings.LoginWithUi);
}

// The quoted name is what the registry knows a type by, and it does not follow the C++ name, so
// renaming a class leaves it as it was. Services and links are absent because they come from the
// container.
void RegisterProviders(Registry& registry) {
    registry.Add<FacebookInstaller>("FacebookInstaller");
    registry.Add<Facebook::FacebookButtonAvailability>("FacebookButtonAvailability");
    registry.Add<Facebook::FacebookButtonState>("FacebookButtonState");
    registry.Add<Facebook::FacebookLoginController>("FacebookLoginController");
    registry.Add<GoogleInstaller>("GoogleInstaller");
    registry.Add<Google::GooglePlayButtonAvailability>("GooglePlayButtonAvailability");
    registry.Add<Google::GooglePlayButtonState>("GooglePlayButtonState");
    registry.Add<Google::GooglePlayLoginController>("GooglePlayLoginController");
    registry.Add<AppleSignInInstaller>("AppleSignInInstaller");
    registry.Add<AppleSignIn::AppleSignInButtonAvailability>("AppleSignInButtonAvailability");
    registry.Add<AppleSignIn::AppleSignInButtonState>("AppleSignInButtonState");
    registry.Add<AppleSignIn::AppleSignInButtonStyle>("AppleSignInButtonStyle");
    registry.Add<AppleSignIn::AppleSignInController>("AppleSignInController");
}

} // namespace Brindle
