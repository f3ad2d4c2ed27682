/*
 * Connects the game to the customer support desk. The installer picks a working or an empty
 * implementation and enables it at start. From then on login data sets the customer, and before a
 * screen opens `Prepare` passes language, login and metadata on to the desk. The screens share one
 * options object, which holds the fixed settings, the current metadata and the contact flows.
 * Until `Enable` has succeeded, no screen opens and login data is dropped.
 */
#include "framework/integrations/support/Helpshift.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/push/IPushNotificationsServices.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/runtime/device/IDeviceInfo.h"

#include "engine/base/Fields.h"
#include "platform/SystemInfo.h"
#include "platform/services/SupportDesk.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

#include <charconv>

namespace Brindle::Helpshift {

using Json::JsonToken;

namespace {

// The desk's options are sent as the words "yes" and "no", not as JSON booleans.
const char* Word(bool isSo) { return isSo ? "yes" : "no"; }

// The importance is used as an index: 0 gives "plankton", 4 gives "whale". A number without a name
// is written out, so 6 gives "6". A negative one becomes huge as `size_t` and takes the same way,
// so -1 gives "-1".
std::string TagOf(Login::Importance importance) {
    constexpr std::array kNames = {"plankton", "fish", "dolphin", "seal", "whale", "killerwhale"};
    const auto number = static_cast<size_t>(importance);
    return number < kNames.size() ? kNames[number] : std::to_string(importance);
}

std::string TextOf(ContactMode mode) {
    for (const auto& entry : EnumEntries<ContactMode>())
        if (entry.value == mode)
            return std::string(entry.description);
    // Reached for a value that has no entry in the enum's texts; it then counts as
    // `CONTACT_US_ALWAYS`.
    return "always";
}

} // namespace

// The metadata starts as an empty object and not as null, because `UpdateMetaData` dereferences
// the pointer and merges the value as an object.
HelpshiftCustomer::HelpshiftCustomer(std::string userId)
    : UserId(std::move(userId)), CustomMetaData(std::make_shared<JsonToken>(JsonToken::object())) {}

HelpshiftCustomer* EmptyHelpshift::UserData() {
    // One customer shared by all callers, so the result here is never null, unlike that of
    // `EngineHelpshift` before login.
    static HelpshiftCustomer nobody("0");
    return &nobody;
}

// The screen settings are turned into the desk's options once, here; later changes to
// `apiSettings` have no effect. The install settings are kept as they are, because `Enable` needs
// them later.
EngineHelpshift::EngineHelpshift(InstallData installSettings, const APIData& apiSettings)
    : _installSettings(std::move(installSettings)),
      _apiOptions(std::make_shared<JsonToken>(
          JsonToken{{"enableContactUs", TextOf(apiSettings.EnableContactUs)},
                    {"enableFullPrivacy", Word(apiSettings.EnableFullPrivacy)},
                    {"showConversationInfoScreen", Word(apiSettings.ShowConversationInfoScreen)},
                    {"enableAutomaticThemeSwitching", Word(apiSettings.EnableAutomaticThemeSwitching)},
                    {"showConversationResolutionQuestion", Word(apiSettings.ShowConversationResolutionQuestion)},
                    {"enableTypingIndicator", Word(apiSettings.EnableTypingIndicator)},
                    {"gotoConversationAfterContactUs", Word(apiSettings.GotoConversation)},
                    {"requireEmail", Word(apiSettings.RequireEmail)},
                    {"hideNameAndEmail", Word(apiSettings.HideNameAndEmail)},
                    {"showSearchOnNewConversation", Word(apiSettings.ShowSearchOnNewConversation)}})) {}

void EngineHelpshift::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_desk);
    injector.Required(_deviceInfo);
    injector.Required(_localizationManager);
    injector.Optional(_pushNotifications);
}

// Does nothing once it has succeeded. If the desk throws during installation, the error is logged
// and the flag stays false, so a later call tries again.
void EngineHelpshift::Enable() {
    if (_isEnabled)
        return;
    try {
        _desk->Install(_installSettings.ApiKey, _installSettings.DomainName, _installSettings.AndroidAppId,
                       {{"disableEntryExitAnimations", Word(_installSettings.DisableEntryExitAnimations)},
                        {"enableInboxPolling", Word(_installSettings.EnableInboxPolling)},
                        {"enableLogging", Word(_installSettings.EnableLogging)}});
    } catch (...) {
        return Logging::Log::x(std::current_exception());
    }
    // Must be set before `Prepare`, which returns at once while the flag is false.
    _isEnabled = true;
    if (_pushNotifications)
        _pushNotifications->RegisterForRemoteToken([this](const std::string& token) {
            // An empty token isn't passed on to the desk.
            if (!token.empty())
                _desk->RegisterPushToken(token);
        });
    Prepare();
}

// Returns false when the desk isn't enabled, and callers then open nothing. It runs again before
// each screen, so a language chosen since the last one, or a change made through `UserData()`,
// still reaches the desk.
bool EngineHelpshift::Prepare() {
    if (!_isEnabled)
        return false;
    _desk->SetLanguage(_localizationManager->SelectedLanguage());
    // Without a customer, or with an empty id, the desk opens without a login from here.
    if (_userData && !_userData->UserId.empty())
        _desk->Login(_userData->UserId);
    UpdateMetaData();
    return true;
}

void EngineHelpshift::UpdateMetaData() {
    if (!_userData)
        return;
    // Built anew each time, so tags or members that were removed since the last call don't linger
    // in the options.
    JsonToken metaData = JsonToken::object();
    if (!_userData->CustomerTags.empty())
        metaData["hs-tags"] = _userData->CustomerTags;
    (*_userData->CustomMetaData)["ifda"] = _deviceInfo->AdvertisingId();
    // The customer's own members go in last and win over equal names, "hs-tags" included. Tags
    // {"fish"} and a member "level" of 7 give an object with "hs-tags", "level" and the
    // advertising id. That id was written into the customer's object first, so it also shows up
    // through `UserData()`.
    metaData.update(*_userData->CustomMetaData);
    (*_apiOptions)["hs-custom-metadata"] = metaData;
}

// Each login message replaces the whole customer, so tags and metadata that game code added must
// be added again. User 42 with importance 1 becomes id "42" with the tag "fish".
void EngineHelpshift::OnNewGenericData(const Login::GenericData& data) {
    if (!_isEnabled)
        return;
    _userData.emplace(std::to_string(data.user().user_id()));
    _userData->CustomerTags = {TagOf(data.user().user_importance())};
    Prepare();
}

void EngineHelpshift::ShowFAQ(const std::string& sectionId) {
    if (!Prepare())
        return;
    if (sectionId.empty())
        _desk->ShowFaqs(*_apiOptions);
    else
        _desk->ShowFaqSection(sectionId, *_apiOptions);
}

void EngineHelpshift::ShowConversation() {
    if (Prepare())
        _desk->ShowConversation(*_apiOptions);
}

// Skips `Prepare`: the desk gets the push data alone, without a new language, login or metadata.
void EngineHelpshift::OpenFromPush(const JsonToken& pushNotificationData) {
    if (_isEnabled)
        _desk->HandlePush(pushNotificationData);
}

// Returns the count known now and asks for a newer one at the same time. If the desk answers "3"
// after the first call, that call returned 0 and the next one returns 3.
int EngineHelpshift::PendingNotificationsCount() {
    if (_isEnabled)
        _desk->RequestUnreadMessageCount([weak = std::weak_ptr(_pendingCount)](const std::string& text) {
            const auto pending = weak.lock();
            if (!pending)
                return;
            int count = 0;
            const char* end = text.data() + text.size();
            // The whole text must be a number that fits an `int`. "12" gives 12, while "12 new",
            // an empty text or a number too large gives 0.
            const auto [rest, error] = std::from_chars(text.data(), end, count);
            *pending = error == std::errc() && rest == end ? count : 0;
        });
    return *_pendingCount;
}

// Replaces the earlier flows and doesn't add to them. May be called before `Enable`, since it only
// changes the options that later screens receive.
void EngineHelpshift::AddFlows(const JsonToken& flows) { (*_apiOptions)["customContactUsFlows"] = flows; }

// --- The installer ---------------------------------------------------------------------------------------------------

void HelpshiftInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // Desktop gets the empty implementation whatever `UseEmpty` says.
    if (UseEmpty || SystemInfo::Current().platform == RuntimePlatform::Desktop) {
        container.Bind<IHelpshift>().ToSingle<EmptyHelpshift>();
    } else {
        container.BindDefault<ISupportDesk>().ToSingle<LocalSupportDesk>();
        // Built by hand because the constructor takes the installer's two settings, which aren't
        // bound in the container.
        container.Bind<EngineHelpshift>().ToMethod(
            [this] { return std::make_unique<EngineHelpshift>(InstallSettings, APISettings); });
        // Both interfaces look up the `EngineHelpshift` binding instead of having their own, so
        // login data goes to the implementation that opens the screens.
        container.Bind<IHelpshift>().ToLookup<EngineHelpshift>();
        container.Bind<Login::ILoginDataListener>().ToLookup<EngineHelpshift>();
    }
    // Bound in both cases, so the loading code finds a service on every platform and asks
    // `CanHelp` whether it is of use.
    container.Bind<GameLoading::ICustomerSupportService>().ToLookup<IHelpshift>();
}

void HelpshiftInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<IHelpshift>()->Enable();
}

void HelpshiftInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", UseEmpty);
    fields.Field("install", InstallSettings);
    fields.Field("screens", APISettings);
    Installer::VisitFields(fields);
}

void InstallData::VisitFields(FieldVisitor& fields) {
    fields.Field("apiKey", ApiKey);
    fields.Field("domainName", DomainName);
    fields.Field("androidAppId", AndroidAppId);
    fields.Field("disableEntryExitAnimations", DisableEntryExitAnimations);
    fields.Field("enableInboxPolling", EnableInboxPolling);
    fields.Field("enableLogging", EnableLogging);
}

// These names are the keys in the installer's data and are separate from the desk's option names:
// "gotoConversation" here is sent as "gotoConversationAfterContactUs". Renaming one doesn't rename
// the other.
void APIData::VisitFields(FieldVisitor& fields) {
    fields.Field("enableContactUs", EnableContactUs);
    fields.Field("enableFullPrivacy", EnableFullPrivacy);
    fields.Field("showConversationInfoScreen", ShowConversationInfoScreen);
    fields.Field("gotoConversation", GotoConversation);
    fields.Field("requireEmail", RequireEmail);
    fields.Field("hideNameAndEmail", HideNameAndEmail);
    fields.Field("showSearchOnNewConversation", ShowSearchOnNewConversation);
    fields.Field("showConversationResolutionQuestion", ShowConversationResolutionQuestion);
    fields.Field("enableTypingIndicator", EnableTypingIndicator);
    fields.Field("enableAutomaticThemeSwitching", EnableAutomaticThemeSwitching);
}

} // namespace Brindle::Helpshift
