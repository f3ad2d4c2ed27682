/*
 * Connects the loading screen to the loading manager. On start it looks the manager up, subscribes
 * to its progress, message and completion events and then starts the loading. From then on the
 * events drive it: progress and messages go to the bar, and completion sets a flag and deactivates
 * the object. The subscriptions last until the component is destroyed.
 */
#include "framework/startup/LoadingController.h"

#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"

namespace Brindle::GameLoading {

void LoadingController::VisitFields(FieldVisitor& fields) { fields.Field("loadingProgressBar", _loadingProgressBar); }

void LoadingController::OnStart() {
    _allOperationsLoaded = false;
    _loadingManager = &Service<ILoadingManager>();
    _subscriptions.push_back(
        _loadingManager->ProgressChangedEvent().Subscribe(Bind<&LoadingController::OnProgressChanged>(this)));
    _subscriptions.push_back(
        _loadingManager->MessageChangedEvent().Subscribe(Bind<&LoadingController::OnMessageChanged>(this)));
    _subscriptions.push_back(
        _loadingManager->AllOperationsLoadedEvent().Subscribe(Bind<&LoadingController::OnAllOperationsLoaded>(this)));
    // Comes after the subscriptions, so that events raised during this very call reach the screen
    // too.
    _loadingManager->StartLoading();
}

void LoadingController::OnDestroy() { _subscriptions.clear(); }

void LoadingController::OnProgressChanged(float progress) {
    if (_loadingProgressBar)
        _loadingProgressBar->SetPercent(progress);
}

void LoadingController::OnMessageChanged(const std::string& message) {
    if (_loadingProgressBar)
        _loadingProgressBar->SetMessage(message);
}

void LoadingController::OnAllOperationsLoaded() {
    _allOperationsLoaded = true;
    Object().SetActive(false);
}

} // namespace Brindle::GameLoading
