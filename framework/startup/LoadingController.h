/*
 * Declares the component behind the loading screen, which keeps no progress or message of its own
 * but reads both back from the bar.
 */
#pragma once

#include "framework/startup/ILoadingManager.h"
#include "framework/ui/components/BasicProgressBarController.h"

namespace Brindle::GameLoading {

/// The loading screen: starts the loading, shows how far it is, and goes when it is over.
class LoadingController : public Component {
public:
    ILoadingManager* LoadingManager() const { return _loadingManager; }
    bool AllOperationsLoaded() const { return _allOperationsLoaded; }
    // 0 without a bar, even while the loading advances, because the value is the bar's and not the
    // manager's.
    float Progress() const { return _loadingProgressBar ? _loadingProgressBar->Percent() : 0; }
    std::string Message() const { return _loadingProgressBar ? _loadingProgressBar->Message() : ""; }

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void OnProgressChanged(float progress);
    void OnMessageChanged(const std::string& message);
    void OnAllOperationsLoaded();

    Ref<UIComponents::BasicProgressBarController> _loadingProgressBar;
    // Null until OnStart has looked it up; not owned.
    ILoadingManager* _loadingManager = nullptr;
    bool _allOperationsLoaded = false;
    // Keeps the handlers connected; clearing it in OnDestroy ends the callbacks into this object.
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::GameLoading
