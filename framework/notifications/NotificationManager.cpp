/*
 * Schedules reminders when the program goes to the background and removes them when it comes back.
 * The installer binds the services and resolves the manager, whose initializer subscribes to the
 * app events. On the way to the background the manager asks each provider for its notifications
 * and hands them to the Android services, which pass them on to a Java class. Providers built on
 * the base class stay silent until the game has loaded. Permission is asked for on request, or as
 * a step of loading if the installer says so.
 */
#include "framework/notifications/NotificationManager.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/AndroidContext.h"
#include "framework/runtime/platform/BackgroundTask.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/steps/IGameLoadingService.h"

#include "engine/base/Fields.h"
#include "platform/JavaObject.h"

namespace Brindle::Notifications {
namespace {

std::int32_t defaultMaxOffset = 7200;

constexpr char kPermission[] = "android.permission.POST_NOTIFICATIONS";

class NotificationPermissionGameLoading : public Object,
                                          public GameLoading::IGameLoadingService,
                                          public Dependency::IInjectable {
public:
    std::string OperationName() const override { return "request notification permissions"; }
    // The step is over when the player has answered, or at once where there is nothing to ask,
    // apart from setting up the channels.
    Task<> Load() override { return _services->RequestPermissions(); }
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_services); }

private:
    INotificationServices* _services = nullptr;
};

JavaClass& Bridge() { return JavaClass::Find(AndroidNotificationServices::AndroidBridge); }

} // namespace

Notification::Notification(std::int64_t fireDelay, OffsetType offsetType)
    : _fireDelay(fireDelay), _offsetType(offsetType) {
    // Needs the offset type, which the initializers above have already set.
    SetMaxOffset(defaultMaxOffset);
}

void Notification::SetDefaultMaxOffset(std::int32_t maxOffset) { defaultMaxOffset = maxOffset; }

std::uint32_t Notification::GenerateId() { return RandomUtils::GenerateUint(); }

void Notification::SetMaxOffset(std::int32_t maxOffset) {
    // Without an offset type the offset stays 0, which FireDelay relies on.
    if (_offsetType != OffsetType::None)
        _offset = RandomUtils::Range(0, maxOffset + 1);
}

std::int64_t Notification::FireDelay() const {
    // A delay of 3600 with an offset of 600 gives 3000 when negative and 4200 when positive. None
    // takes the second branch too, and adds 0.
    return _offsetType == OffsetType::Negative ? _fireDelay - _offset : _fireDelay + _offset;
}

std::string Notification::ToString() const {
    std::string params;
    // The separator is chosen before the text grows, so the first pair has none: a=1, b=2. The map
    // puts the keys in order.
    for (const auto& [key, value] : Params)
        params += (params.empty() ? "" : ", ") + key + "=" + value;
    return "[Notification Id=" + std::to_string(Id) + " Title=" + Title + " Message=" + Message +
           " FireDelay=" + std::to_string(FireDelay()) + " Channel=" + ChannelID + "] Params={" + params + "}";
}

void BaseNotificationProvider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Initializer<&BaseNotificationProvider::ConnectAppEvents>(this);
}

void BaseNotificationProvider::ConnectAppEvents() {
    _appEvents->GameWasLoaded().Add([this] { _isGameLoaded = true; });
    _appEvents->GameWillRestart().Add([this] { _isGameLoaded = false; });
}

std::vector<Notification> BaseNotificationProvider::Notifications() {
    // A restart clears the flag, so CreateNotifications isn't called again until the next game has
    // loaded.
    return _isGameLoaded ? CreateNotifications() : std::vector<Notification>();
}

void NotificationChannel::VisitFields(FieldVisitor& fields) {
    fields.Field("identifier", Identifier);
    fields.Field("name", Name);
    fields.Field("description", Description);
}

void NotificationInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The channels are handed over here because SetupChannels reads them from the services, not
    // from the installer.
    container.Bind<AndroidNotificationServices>().ToSingle(
        [this](auto&, AndroidNotificationServices& services) { services.Channels = _channels; });
    // Leads to the same single object, so a request that is under way is shared by whoever asks
    // through the interface.
    container.Bind<INotificationServices>().ToLookup<AndroidNotificationServices>();
    container.Bind<NotificationManager>().ToSingle();
    if (_autoRequestPermissions) {
        container.Bind<NotificationPermissionGameLoading>().ToSingle();
        container.Bind<GameLoading::IGameLoadingService>().ToLookup<NotificationPermissionGameLoading>();
    }
}

void NotificationInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved here so that the manager gets on the app events without waiting for somebody to
    // need it.
    container.Resolve<NotificationManager>();
    if (_autoRequestPermissions)
        container.Resolve<NotificationPermissionGameLoading>();
}

void NotificationInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("channels", _channels);
    fields.Field("autoRequestPermissions", _autoRequestPermissions);
    Installer::VisitFields(fields);
}

AndroidNotificationServices::~AndroidNotificationServices() {
    // Whoever waits in RequestPermissions leaves by the cancellation, and so doesn't go on to set
    // up channels on an object that is gone.
    if (_request) // the game restarts before the player has answered
        _request->TrySetCanceled();
}

void AndroidNotificationServices::InjectMembers(Dependency::Injector& injector) { injector.Required(_permissions); }

AuthorizationStatusType AndroidNotificationServices::AuthorizationStatus() const {
    // The bridge answers only yes or no, so a refusal can't be told from a question not yet asked.
    // Denied is never returned here.
    return Bridge().Call<bool>("areNotificationsEnabled") ? AuthorizationStatusType::Authorized
                                                          : AuthorizationStatusType::NotDetermined;
}

Task<> AndroidNotificationServices::RequestPermissions() {
    constexpr int kLastWithoutPermission = 32;
    // Android has this permission from SDK 33 on; with 32 the channels are set up straight away. A
    // second call during an open request doesn't ask the player again, but waits for the same
    // answer.
    if (!_request && Platform::AndroidContext::SDKVersion() > kLastWithoutPermission) {
        // Must exist before the question is put: an answer during the call would otherwise find
        // nothing to complete.
        _request.emplace();
        _permissions->RequestPermission(kPermission, this);
    }
    // The copy keeps the request alive for the wait, because OnAnswer empties the member.
    if (const auto request = _request) // it may have been answered at once
        co_await request->GetTask();
    // Reached after any answer, since OnAnswer isn't told which one it was.
    SetupChannels();
}

void AndroidNotificationServices::OnAnswer(const std::string& permissionName) {
    if (permissionName != kPermission)
        return;
    // Emptied before it is completed, so that code resumed by the result finds no open request and
    // may ask anew.
    if (const auto request = std::exchange(_request, std::nullopt))
        request->TrySetResult();
}

void AndroidNotificationServices::SetupChannels() const {
    // Three lists in step: the same index in each belongs to one channel.
    std::vector<std::string> identifiers, names, descriptions;
    for (const NotificationChannel& channel : Channels) {
        identifiers.push_back(channel.Identifier);
        names.push_back(channel.Name);
        descriptions.push_back(channel.Description);
    }
    Bridge().Call("setupChannels", identifiers, names, descriptions);
}

void AndroidNotificationServices::Schedule(const Notification& notification) {
    const auto& params = notification.Params;
    // The cast keeps all 32 bits, so ids stay distinct though large ones turn negative: 4294967295
    // becomes -1. Empty params are passed as null instead of a map.
    Bridge().Call("schedule", static_cast<std::int32_t>(notification.Id), notification.FireDelay(), notification.Title,
                  notification.Message, notification.ImagePath, notification.ChannelID,
                  params.empty() ? nullptr : Platform::AndroidJavaExtensions::ConvertDictionaryToJavaMap(params));
}

void AndroidNotificationServices::ClearReceived() { Bridge().Call("clearReceived"); }

void AndroidNotificationServices::CancelPending() { Bridge().Call("cancelPending"); }

void NotificationManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_services);
    injector.Required(_appEvents);
    injector.OptionalList(_providers);
    injector.Initializer<&NotificationManager::ConnectAppEvents>(this);
}

void NotificationManager::ConnectAppEvents() {
    // One that two installers bind is in the list twice.
    std::vector<INotificationProvider*> each;
    // Keeps the first of each, in order: A, B, A becomes A, B. A provider left in twice would be
    // asked twice, and its reminders would come double.
    for (INotificationProvider* provider : _providers)
        if (std::ranges::find(each, provider) == each.end())
            each.push_back(provider);
    _providers = std::move(each);
    constexpr int kAfterTheOthers = -50;
    _appEvents->WillGoBackground().Add(kAfterTheOthers, Bind<&NotificationManager::ScheduleNotifications>(this));
    _appEvents->WasOnBackground().Add(Bind<&NotificationManager::ClearNotifications>(this));
}

void NotificationManager::ScheduleNotifications() {
    // Held until the method returns, so it spans the clearing and all providers.
    const Platform::BackgroundTask background("schedule_notifications");
    // Ids are random unless a provider sets them, so new notifications can't be relied on to
    // replace the old ones; those have to be cancelled first.
    ClearNotifications();
    for (INotificationProvider* provider : _providers) {
        // One try for each provider: what it had scheduled before an exception stays, and the rest
        // of its list is skipped.
        try {
            for (const Notification& notification : provider->Notifications())
                _services->Schedule(notification);
        } catch (...) { // the others remind all the same
            Log::x(std::current_exception());
        }
    }
}

void NotificationManager::ClearNotifications() {
    // Covers both kinds: those still waiting for their time, and those already delivered.
    _services->CancelPending();
    _services->ClearReceived();
}

} // namespace Brindle::Notifications
