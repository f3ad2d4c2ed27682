/*
 * Describes the support desk as the game sees it, with a working implementation, an empty one and
 * the installer that chooses between them. Game code talks to `IHelpshift`; loading code sees only
 * its base, `ICustomerSupportService`. The settings structs are filled from data through
 * `VisitFields`, then go through the installer into `EngineHelpshift`. That class also listens for
 * login data, which is where its customer comes from.
 */
#pragma once

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/login/LoginListeners.h"
#include "framework/startup/errors/ICustomerSupportService.h"

#include "engine/base/Enum.h"

namespace Engine {
class ISupportDesk;
}
namespace Brindle::Hardware {
class IDeviceInfo;
}
namespace Brindle::Locale {
class ILocalizationManager;
}
namespace Brindle::PushNotifications {
class IPushNotificationsServices;
}

namespace Brindle::Helpshift {

/// Who asks for help.
struct HelpshiftCustomer {
    explicit HelpshiftCustomer(std::string userId);

    // May be emptied to keep `EngineHelpshift` from logging in to the desk.
    std::string UserId;
    // Sent with the metadata as "hs-tags"; an empty list is left out altogether.
    std::vector<std::string> CustomerTags;
    /// An object; its members may be of any kind.
    std::shared_ptr<Json::JsonToken> CustomMetaData;
};

/// The customer support desk.
class IHelpshift : public GameLoading::ICustomerSupportService {
public:
    /// None until the first login.
    virtual HelpshiftCustomer* UserData() = 0;
    virtual bool IsEnabled() const = 0;
    // Ties the loading code's question to the desk's state: help is on offer only after `Enable`
    // has succeeded.
    bool CanHelp() const override { return IsEnabled(); }
    virtual void Enable() = 0;

    /// One section of the answers; all without a name.
    virtual void ShowFAQ(const std::string& sectionId) = 0;
    // Passes an empty section name, which stands for all answers.
    void ShowFAQ() override { ShowFAQ({}); }
    virtual void ShowConversation() = 0;
    /// An object, as it came.
    virtual void OpenFromPush(const Json::JsonToken& pushNotificationData) = 0;
    /// Answers that the player hasn't read, as of the last time somebody asked.
    virtual int PendingNotificationsCount() = 0;
    /// What "contact us" offers: a list of objects.
    virtual void AddFlows(const Json::JsonToken& flows) = 0;
};

// Stands in where the desk isn't wanted, so callers need no null checks. The `using` line is
// needed because overriding one `ShowFAQ` hides the overload without arguments.
class EmptyHelpshift : public Object, public IHelpshift {
public:
    using IHelpshift::ShowFAQ;

    HelpshiftCustomer* UserData() override;
    bool IsEnabled() const override { return false; }
    void Enable() override {}
    void ShowFAQ(const std::string&) override {}
    void ShowConversation() override {}
    void OpenFromPush(const Json::JsonToken&) override {}
    int PendingNotificationsCount() override { return 0; }
    void AddFlows(const Json::JsonToken&) override {}
};

enum class ContactMode {
    CONTACT_US_ALWAYS,
    CONTACT_US_NEVER,
    CONTACT_US_AFTER_VIEWING_FAQS,
    CONTACT_US_AFTER_MARKING_ANSWER_UNHELPFUL
};
// The texts are what the desk receives. A new mode needs its text here as well, otherwise `TextOf`
// sends "always" for it.
ENUM_TEXTS(ContactMode, (CONTACT_US_ALWAYS, "always"), (CONTACT_US_NEVER, "never"),
           (CONTACT_US_AFTER_VIEWING_FAQS, "after_viewing_faqs"),
           (CONTACT_US_AFTER_MARKING_ANSWER_UNHELPFUL, "after_marking_answer_unhelpful"))

/// The program's account with the desk.
struct InstallData {
    std::string ApiKey;
    std::string DomainName;
    std::string AndroidAppId;
    bool DisableEntryExitAnimations = false;
    // The one switch of this struct that is on unless the data turns it off.
    bool EnableInboxPolling = true;
    bool EnableLogging = false;

    void VisitFields(FieldVisitor& fields);
};

/// How the desk's screens behave.
struct APIData {
    ContactMode EnableContactUs = ContactMode::CONTACT_US_ALWAYS;
    bool EnableFullPrivacy = false;
    bool ShowConversationInfoScreen = false;
    bool GotoConversation = false;
    bool RequireEmail = false;
    bool HideNameAndEmail = false;
    bool ShowSearchOnNewConversation = false;
    bool ShowConversationResolutionQuestion = false;
    bool EnableTypingIndicator = false;
    bool EnableAutomaticThemeSwitching = false;

    void VisitFields(FieldVisitor& fields);
};

// Has to be injected before `Enable`, and enabled before login data arrives, since earlier data
// isn't kept. Calls to the screens are harmless before that: they return without opening anything.
class EngineHelpshift : public Object,
                        public IHelpshift,
                        public Login::ILoginDataListener,
                        public Dependency::IInjectable {
public:
    EngineHelpshift(InstallData installSettings, const APIData& apiSettings);
    void InjectMembers(Dependency::Injector& injector) override;

    using IHelpshift::ShowFAQ;
    // Points into this object and stays owned by it. Changes made through it reach the desk the
    // next time a screen opens.
    HelpshiftCustomer* UserData() override { return _userData ? &*_userData : nullptr; }
    bool IsEnabled() const override { return _isEnabled; }
    void Enable() override;
    void ShowFAQ(const std::string& sectionId) override;
    void ShowConversation() override;
    void OpenFromPush(const Json::JsonToken& pushNotificationData) override;
    int PendingNotificationsCount() override;
    void AddFlows(const Json::JsonToken& flows) override;

    void OnNewGenericData(const Login::GenericData& data) override;

private:
    /// What the desk knows of the player is up to date when it opens.
    bool Prepare();
    // Writes the customer's tags and metadata into `_apiOptions`; without a customer the options
    // stay as they are.
    void UpdateMetaData();

    ISupportDesk* _desk = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    Locale::ILocalizationManager* _localizationManager = nullptr;
    // Optional, so it may be null; the desk then gets no push token.
    PushNotifications::IPushNotificationsServices* _pushNotifications = nullptr;

    InstallData _installSettings;
    // Passed to every screen. It outlives a change of customer, so flows from `AddFlows` remain
    // while the metadata is replaced.
    std::shared_ptr<Json::JsonToken> _apiOptions;
    // Goes from false to true once and is never taken back.
    bool _isEnabled = false;
    std::optional<HelpshiftCustomer> _userData;
    /// The desk may answer when this object is gone.
    std::shared_ptr<int> _pendingCount = std::make_shared<int>(0);
};

// Binds itself as an `IInitializable`, and its `Initialize` then enables whichever implementation
// was bound.
class HelpshiftInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    // Turns the desk off on devices too; on desktop it changes nothing.
    bool UseEmpty = false;
    InstallData InstallSettings;
    APIData APISettings;
};

} // namespace Brindle::Helpshift
