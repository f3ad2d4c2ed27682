/*
 * Declares the parts that carry reminders from the game to the device. Providers say which
 * notifications there are, the manager holds the list of providers and the Android service, and
 * that service offers scheduling and clearing next to the permission request. The classes that
 * take part in injection hold plain pointers that start as null. The installer carries the
 * channels as data, and an empty service fits games that have no notifications.
 */
#pragma once

// Reminders are scheduled when the program goes to the background, and called off when it returns.

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/notifications/INotificationServices.h"
#include "framework/runtime/platform/AndroidPermissionsService.h"

#include <optional>

namespace Brindle::AppEvents {
// A declaration is enough here, as the classes below only hold pointers to it.
class IAppEvents;
}

namespace Brindle::Notifications {

/// How the device groups notifications for the player.
struct NotificationChannel {
    std::string Identifier;
    std::string Name;
    std::string Description;

    void VisitFields(FieldVisitor& fields);
};

class NotificationInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<NotificationChannel> _channels;
    /// Asks the player during the start. Off for games that choose their own moment.
    bool _autoRequestPermissions = true;
};

/// For a game without notifications.
class EmptyNotificationServices : public Object, public INotificationServices {
public:
    // Constant, as a request made through this class changes nothing.
    AuthorizationStatusType AuthorizationStatus() const override { return AuthorizationStatusType::NotDetermined; }
    Task<> RequestPermissions() override { return {}; }
};

class AndroidNotificationServices : public Object,
                                    public INotificationServices,
                                    public Platform::IPermissionResponseListener,
                                    public Dependency::IInjectable {
public:
    static constexpr const char* AndroidBridge = "es.brindle.keystone.notifications.NotificationBridge";

    std::vector<NotificationChannel> Channels;

    ~AndroidNotificationServices() override;

    AuthorizationStatusType AuthorizationStatus() const override;
    Task<> RequestPermissions() override;

    void Schedule(const Notification& notification);
    void ClearReceived();
    void CancelPending();

    // Granted or not, each answer ends in OnAnswer with just the permission's name, so the verdict
    // itself is not handed on.
    void PermissionGranted(const std::string& permissionName) override { OnAnswer(permissionName); }
    void PermissionDenied(const std::string& permissionName) override { OnAnswer(permissionName); }
    void PermissionDeniedAndDontAskAgain(const std::string& permissionName) override { OnAnswer(permissionName); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void SetupChannels() const;
    void OnAnswer(const std::string& permissionName);

    Platform::IAndroidPermissionsService* _permissions = nullptr;
    // Room for one completion at a time, and none to begin with.
    std::optional<TaskCompletion<>> _request;
};

/// A provider that has nothing to remind of while no game is loaded.
class BaseNotificationProvider : public Object, public INotificationProvider, public Dependency::IInjectable {
public:
    // Final, so a derived provider cannot replace it and supplies its notifications through
    // CreateNotifications instead.
    std::vector<Notification> Notifications() final;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    virtual std::vector<Notification> CreateNotifications() = 0;

    AppEvents::IAppEvents* _appEvents = nullptr;

private:
    void ConnectAppEvents();

    // False to begin with, so a new provider counts as having no game until this is set.
    bool _isGameLoaded = false;
};

class NotificationManager : public Object, public Dependency::IInjectable {
public:
    void ScheduleNotifications();
    void ClearNotifications();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void ConnectAppEvents();

    // The Android class itself, not INotificationServices, as its Schedule, ClearReceived and
    // CancelPending are not marked as overrides.
    AndroidNotificationServices* _services = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    std::vector<INotificationProvider*> _providers;
};

} // namespace Brindle::Notifications
