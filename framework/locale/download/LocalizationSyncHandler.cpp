/*
 * Starts a synchronisation of the active language once the game is loaded, and again on
 * connectivity changes for as long as one is due. _checkForUpdates links the two paths: it starts
 * out true, a successful sync clears it and a failed one sets it.
 */
#include "framework/locale/download/LocalizationSyncHandler.h"

#include "framework/dependency/Injector.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/table/Localization.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::Locale {

void LocalizationSyncHandler::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_localizationManager);
    injector.Required(_appEvents);
    injector.Optional(_connectivityWatcher); // none without a backend connection
    injector.Required(_networkInfo);
    injector.Initializer<&LocalizationSyncHandler::Init>(this);
}

void LocalizationSyncHandler::Init() {
    _appEvents->GameWasLoaded().Add(0, Bind<&LocalizationSyncHandler::OnGameWasLoaded>(this));
    if (_connectivityWatcher)
        _connectivityChange = _connectivityWatcher->ConnectivityChange().Subscribe(
            Bind<&LocalizationSyncHandler::OnConnectivityChange>(this));
}

void LocalizationSyncHandler::OnConnectivityChange(Connectivity::ConnectivityStatus status) {
    // Having no table yet doesn't count as a missing language; a table for "en" while "de" is
    // active does, even after an earlier sync has succeeded.
    const Localization* texts = _localizationManager->Localization();
    const bool isLanguageMissing = texts && texts->Language != _localizationManager->ActiveLanguage();
    if (status != Connectivity::ConnectivityStatus::Disconnected && (_checkForUpdates || isLanguageMissing))
        Sync().Forget();
}

Task<> LocalizationSyncHandler::Sync() {
    // Leaves _checkForUpdates as it is, so a sync that was due stays due until a later
    // connectivity change.
    if (_networkInfo->Connectivity() == Hardware::INetworkInfoStatus::NotReachable)
        co_return;
    _checkForUpdates = !co_await _localizationManager->SyncActiveLanguage();
}

} // namespace Brindle::Locale
