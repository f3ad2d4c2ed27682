#pragma once

// The popups of the agreement step. They lie over all screens, also over the loading screen.

#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/locale/table/LocalizationKey.h"

#include "engine/base/Math.h"
#include "engine/base/Task.h"

namespace Engine {
class Button;
class Image;
class Slider;
class Sprite;
class Text;
} // namespace Engine

namespace Brindle::Login::UserAgreement {

struct PopupThemeConfig {
    std::shared_ptr<Sprite> CompanyLogo;
    Color LogoBackgroundColor{27, 26, 45, 1};
    std::shared_ptr<Sprite> PopupBackground;
    Color PopupAccentColor{112, 180, 103, 1};

    void VisitFields(FieldVisitor& fields);
};

/// The publisher's pages. A service; its sites are settings of the popups' installer.
struct UserAgreementUrls {
    std::string LegalSite;
    std::string MainSite;

    std::string PrivacyPolicy() const { return Page(LegalSite, "/privacy"); }
    std::string TermsOfService() const { return Page(LegalSite, "/tos"); }
    std::string UserAgreement() const { return Page(LegalSite, "/eula"); }
    std::string DoNotSellMyInfo() const { return Page(LegalSite, "/ccpa"); }
    std::string AdPartners() const { return Page(LegalSite, "/adpartners"); }
    std::string Support() const { return Page(MainSite, "/support"); }

private:
    /// Empty while there is no such site.
    static std::string Page(const std::string& site, const char* path) { return site.empty() ? site : site + path; }
};

class IUserAgreementViewControllerDelegate {
public:
    virtual ~IUserAgreementViewControllerDelegate() = default;
    virtual void OnResult(bool accepted, int age) = 0;
};

class BaseUserAgreementViewController : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    bool Skippable = false;
    int DefaultAge = 0;
    /// Only views hold it: when the last one has gone without a result, the step is over, too.
    std::shared_ptr<IUserAgreementViewControllerDelegate> Delegate;
    /// When it is cancelled, a view that this one has handed over to has to go.
    CancellationToken Cancellation;

    virtual void Init(const PopupThemeConfig&) {}
};

/// Shows the terms' description with its four links.
class UserAgreementViewController : public BaseUserAgreementViewController {
public:
    void Init(const PopupThemeConfig& theme) override;

    void OnCreate() override { Setup(); }
    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual void Setup();
    static std::string Localize(const Locale::LocalizationKey& key, const std::string& otherwise);

    Color _green{0, 1, 0, 1};
    Color _red{1, 0, 0, 1};
    Locale::LocalizationKey _userAgeKey{"legal_terms.user_age"};

private:
    Ref<Text> _description;
    Ref<Image> _companyLogo;
    Ref<Image> _logoBackground;
    Ref<Image> _popupBackground;
    Locale::LocalizationKey _descriptionKey{"legal_terms.description"};
    // Languages whose pages lie elsewhere give these keys a text.
    Locale::LocalizationKey _eulaUrlKey{"legal_terms.eula_url"};
    Locale::LocalizationKey _tosUrlKey{"legal_terms.tos_url"};
    Locale::LocalizationKey _privacyUrlKey{"legal_terms.privacy_url"};
    Locale::LocalizationKey _partnersUrlKey{"legal_terms.partners_url"};
};

/// Takes the player's acceptance and, where it has a slider, their age.
class UserAgreementConfirmationViewController : public UserAgreementViewController {
public:
    static constexpr int MaxAge = 100;

    void Init(const PopupThemeConfig& theme) override;

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Setup() override;
    void UpdateAge(float value);
    void Answer(bool accepted);

    Ref<Text> _yearsOld;
    Ref<Slider> _slider;
    Ref<Button> _confirmButton;
    /// Shown when the popup may be skipped.
    Ref<Button> _closeButton;
    int _age = 0;
};

} // namespace Brindle::Login::UserAgreement
