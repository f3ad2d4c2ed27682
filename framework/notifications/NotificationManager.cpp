#include "framework/notifications/NotificationManager.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/steps/IGameLoadingService.h"

#include "engine/base/Fields.h"
#include "platform/JavaObject.h"

namespace Brindle::Notifications {
namespace {

constexpr char kPermission[] = "android.permission.POST_NOTIFICATIONS";

class NotificationPermissionGameLoading : public Object,
                                          public GameLoading::IGameLoadingService,
                                          public Dependency::IInjectable {
public:
    std::string OperationName() const override { return "request notification permissions"; }
    Task<> Load() override { return _services->RequestPermissions(); }
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_services); }

private:
    INotificationServices* _services = nullptr;
};

JavaClass& Bridge() { return JavaClass::Find(AndroidNotificationServices::AndroidBridge); }

} // namespace

Notification::Notification() : Id(RandomUtils::GenerateUint()) {}

std::string Notification::ToString() const {
    return "[Notification Id=" + std::to_string(Id) + " Title=" + Title + " Message=" + Message +
           " FireDelay=" + std::to_string(FireDelay) + " Channel=" + ChannelID + "]";
}

void NotificationChannel::VisitFields(FieldVisitor& fields) {
    fields.Field("identifier", Identifier);
    fields.Field("name", Name);
    fields.Field("description", Description);
}

void NotificationInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<AndroidNotificationServices>().ToSingle(
        [this](auto&, AndroidNotificationServices& services) { services.Channels = _channels; });
    container.Bind<INotificationServices>().ToLookup<AndroidNotificationServices>();
    container.Bind<NotificationManager>().ToSingle();
    if (_autoRequestPermissions)
        container.Bind<GameLoading::IGameLoadingService>().ToSingle<NotificationPermissionGameLoading>();
}

void NotificationInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<NotificationManager>();
}

void NotificationInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("channels", _channels);
    fields.Field("autoRequestPermissions", _autoRequestPermissions);
    Installer::VisitFields(fields);
}

AndroidNotificationServices::~AndroidNotificationServices() {
    if (_request) // the game restarts before the player has answered
        _request->TrySetCanceled();
}

void AndroidNotificationServices::InjectMembers(Dependency::Injector& injector) { injector.Required(_permissions); }

AuthorizationStatusType AndroidNotificationServices::AuthorizationStatus() const {
    return Bridge().Call<bool>("areNotificationsEnabled") ? AuthorizationStatusType::Authorized
                                                          : AuthorizationStatusType::NotDetermined;
}

Task<> AndroidNotificationServices::RequestPermissions() {
    if (!_request) {
        _request.emplace();
        _permissions->RequestPermission(kPermission, this);
    }
    if (const auto request = _request) // it may have been answered at once
        co_await request->GetTask();
    SetupChannels();
}

void AndroidNotificationServices::OnAnswer(const std::string& permissionName) {
    if (permissionName != kPermission)
        return;
    if (const auto request = std::exchange(_request, std::nullopt))
        request->TrySetResult();
}

void AndroidNotificationServices::SetupChannels() const {
    std::vector<std::string> identifiers, names, descriptions;
    for (const NotificationChannel& channel : Channels) {
        identifiers.push_back(channel.Identifier);
        names.push_back(channel.Name);
        descriptions.push_back(channel.Description);
    }
    Bridge().Call("setupChannels", identifiers, names, descriptions);
}

void AndroidNotificationServices::Schedule(const Notification& notification) {
    Bridge().Call("schedule", static_cast<std::int32_t>(notification.Id), notification.FireDelay, notification.Title,
                  notification.Message, std::string(), notification.ChannelID, JavaValue());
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
    constexpr int kAfterTheOthers = -50;
    _appEvents->WillGoBackground().Add(kAfterTheOthers, Bind<&NotificationManager::ScheduleNotifications>(this));
    _appEvents->WasOnBackground().Add(Bind<&NotificationManager::ClearNotifications>(this));
}

void NotificationManager::ScheduleNotifications() {
    ClearNotifications();
    for (INotificationProvider* provider : _providers) {
        try {
            for (const Notification& notification : provider->Notifications())
                _services->Schedule(notification);
        } catch (...) { // the others remind all the same
            Log::x(std::current_exception());
        }
    }
}

void NotificationManager::ClearNotifications() {
    _services->CancelPending();
    _services->ClearReceived();
}

} // namespace Brindle::Notifications
