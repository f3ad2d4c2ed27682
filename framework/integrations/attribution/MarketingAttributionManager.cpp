/*
 * Finds out at startup whether the program ran on this device before, and tells the trackers when
 * the startup triggers the attribution step. Conversion data that trackers report comes back here
 * and is sent on as an event. The installer ties the parts together, so trackers and observers
 * need not know the manager.
 */
#include "framework/integrations/attribution/MarketingAttributionManager.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Marketing {

void MarketingAttributionManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_storage, Storage::PersistentTag);
    injector.Optional(_eventTracker);
    injector.Initializer<&MarketingAttributionManager::Init>(this);
}

void MarketingAttributionManager::Init() {
    // The mark has to be read before it is written, or each run would look like a repeated
    // installation.
    _appPreviouslyInstalled = LoadPreviouslyInstalled();
    try {
        _storage->Save(StorageKey, true);
    } catch (const Exception& error) {
        // A failed save does not stop the startup, but if nothing is stored the next run counts as
        // new again.
        Logging::Log::e("Marketing", std::string("This installation can't be written down: ") + error.what());
    }
}

bool MarketingAttributionManager::LoadPreviouslyInstalled() {
    try {
        const auto stored = _storage->Load(StorageKey);
        // Nothing stored means a new installation and a stored boolean speaks for itself. Any
        // other value, such as the number 0, counts as installed, since an earlier run must have
        // left it.
        return stored && (!stored->is_boolean() || stored->get<bool>());
    } catch (const Exception&) {
        return true; // whatever it says, it is from an earlier run
    }
}

void MarketingAttributionManager::TrackInstall() {
    _trackers.Tell(&IMarketingTracker::TrackInstall, !_appPreviouslyInstalled);
}

void MarketingAttributionManager::OnConversionDataReceived(const std::string& source, const std::string& data) {
    // The tracker is optional, and nobody waits for the result of the event.
    if (_eventTracker)
        _eventTracker->Track("log.marketing", {{"source", source}, {"detail", data}}).Forget();
}

void MarketingInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<MarketingAttributionManager>().ToSingle();
    container.Bind<GameLoading::IAttributionService>().ToLookup<MarketingAttributionManager>();
    container.Bind<IConversionListener>().ToLookup<MarketingAttributionManager>();
    container.Bind<Dependency::IDisposable>().ToLookup<MarketingAttributionManager>();
    // Hands each tracker the container provides to the manager, which is how the list for
    // TrackInstall is filled.
    container.Listen<MarketingAttributionManager, IMarketingTracker>().Then(
        [](auto&, MarketingAttributionManager* manager, auto* tracker) { manager->AddTracker(tracker); });
    container.Listen<IConversionObserver, IConversionListener>().Then(
        [](auto&, IConversionObserver* observer, auto* listener) { observer->AddConversionListener(listener); });
}

void MarketingInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolving is done for its effect: it has the manager built and initialized, although the
    // result is not used here.
    container.Resolve<MarketingAttributionManager>();
}

} // namespace Brindle::Marketing
