/*
 * Splits the popup into a factory that makes views and a delegate that decides which one is needed
 * and waits for its answer. The default factory instantiates templates, which the installer reads
 * from its fields and hands over when the factory is made.
 */
#pragma once

// Chooses the view that asks for the agreement, and shows it.

#include "framework/login/services/legal/UserAgreementService.h"
#include "framework/login/services/legal/UserAgreementViews.h"

namespace Engine {
// The name is enough here, as the templates are held only through shared pointers.
class Template;
}

namespace Brindle::Login::UserAgreement {

class IUserAgreementViewsFactory {
public:
    virtual ~IUserAgreementViewsFactory() = default;

    // None where there is no such view.
    virtual BaseUserAgreementViewController* CreateConfirmationView() = 0;
    virtual BaseUserAgreementViewController* CreateConfirmationNoAgeView() = 0;
    virtual BaseUserAgreementViewController* CreateUpdateView() = 0;
    // Inside the class the plain name means this method, so the type needs its namespace in front.
    virtual const UserAgreement::PopupThemeConfig& PopupThemeConfig() const = 0;
};

// The templates and the theme have to be filled in before the first view is created; a template
// left null gives a null view.
class DefaultUserAgreementViewsFactory : public Object, public IUserAgreementViewsFactory {
public:
    std::shared_ptr<Template> ConfirmationViewTemplate;
    std::shared_ptr<Template> ConfirmationNoAgeViewTemplate;
    std::shared_ptr<Template> UpdateViewTemplate;
    UserAgreement::PopupThemeConfig Theme;

    BaseUserAgreementViewController* CreateConfirmationView() override { return Create(ConfirmationViewTemplate); }
    BaseUserAgreementViewController* CreateConfirmationNoAgeView() override {
        return Create(ConfirmationNoAgeViewTemplate);
    }
    BaseUserAgreementViewController* CreateUpdateView() override { return Create(UpdateViewTemplate); }
    // Refers to the factory's own member, so the reference must not outlive the factory.
    const UserAgreement::PopupThemeConfig& PopupThemeConfig() const override { return Theme; }

private:
    static BaseUserAgreementViewController* Create(const std::shared_ptr<Template>& view);
};

class UserAgreementDelegate : public Object, public IUserAgreementDelegate, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    Task<UserAgreementPopupResult> ShowPopup(UserAgreementPopupConfig config,
                                             CancellationToken cancellationToken) override;

private:
    // Null when the factory has no such view, which `ShowPopup` turns into a failed task.
    BaseUserAgreementViewController* CreateView(const UserAgreementPopupConfig& config) const;

    LegalConsent::ILegalConsentService* _legalConsent = nullptr;
    IUserAgreementViewsFactory* _viewsFactory = nullptr;
    // Empty until the first popup. Afterwards it holds the latest one, over or not, and blocks a
    // second popup while that one still waits.
    std::optional<Task<UserAgreementPopupResult>> _lastPopup;
};

class UserAgreementPopupInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    // When false, the templates and the theme below go unused.
    bool _useDefaultUserAgreementViewsFactory = true;
    std::shared_ptr<Template> _confirmationView;
    std::shared_ptr<Template> _confirmationNoAgeView;
    std::shared_ptr<Template> _updateView;
    PopupThemeConfig _popupThemeConfig;
    UserAgreementUrls _urls;
};

} // namespace Brindle::Login::UserAgreement
