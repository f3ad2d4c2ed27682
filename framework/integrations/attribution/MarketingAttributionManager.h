/*
 * Defines how marketing services take part in an installation: trackers are told of it, observers
 * accept listeners, and listeners receive what was found out. The manager is both the caller of
 * the trackers and a listener for their findings. It holds plain pointers to them and takes no
 * ownership.
 */
#pragma once

#include "framework/core/collections/ListenerList.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/startup/steps/IAttributionService.h"

namespace Brindle::ServerEvents {
class IEventTracker;
}
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::Marketing {

/// A service that wants to know of each installation.
class IMarketingTracker {
public:
    virtual ~IMarketingTracker() = default;
    virtual std::string Name() const = 0;
    // The flag is true only if no earlier run has left its mark in the storage.
    virtual void TrackInstall(bool isNewInstall) = 0;
};

/// Hears what a tracker has found out, in the tracker's own words.
class IConversionListener {
public:
    virtual ~IConversionListener() = default;
    // The source names the reporting service. The data is passed on as text and not interpreted by
    // the manager.
    virtual void OnConversionDataReceived(const std::string& source, const std::string& data) = 0;
};

// Kept apart from IMarketingTracker, so a tracker that has no findings to report need not accept
// listeners.
class IConversionObserver {
public:
    virtual ~IConversionObserver() = default;
    virtual void AddConversionListener(IConversionListener* listener) = 0;
};

// Takes the place of a tracker under a given name and ignores installations.
class EmptyMarketingTracker : public Object, public IMarketingTracker {
public:
    explicit EmptyMarketingTracker(std::string name) : _name(std::move(name)) {}

    std::string Name() const override { return _name; }
    void TrackInstall(bool) override {}

private:
    std::string _name;
};

/// Starts the trackers, and remembers whether the program has run on this device before.
class MarketingAttributionManager : public Object,
                                    public GameLoading::IAttributionService,
                                    public IConversionListener,
                                    public Dependency::IInjectable,
                                    public Dependency::IDisposable {
public:
    // Changing this text would make every existing installation look new, because the old mark
    // would no longer be found.
    static constexpr const char* StorageKey = "keystone_app_previously_installed_for_marketing";

    void InjectMembers(Dependency::Injector& injector) override;
    // Empties the list, so a later TrackInstall finds no trackers that may already be gone.
    void Dispose() override { _trackers = {}; }

    void Trigger() override { TrackInstall(); }
    void TrackInstall();
    void AddTracker(IMarketingTracker* tracker) { _trackers.Add(tracker); }
    void OnConversionDataReceived(const std::string& source, const std::string& data) override;

    /// Before this process.
    bool AppPreviouslyInstalled() const { return _appPreviouslyInstalled; }

private:
    void Init();
    bool LoadPreviouslyInstalled();

    Storage::IJsonStorage* _storage = nullptr;
    // May be null; findings are then dropped without a report.
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    ListenerList<IMarketingTracker> _trackers;
    // Set once in Init, before the mark for this run is saved, and not changed afterwards.
    bool _appPreviouslyInstalled = false;
};

class MarketingInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Marketing
