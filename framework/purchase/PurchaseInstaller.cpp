/*
 * Wires the purchase system into the dependency container. The parts that don't depend on a store
 * are bound first, then either the mock store or Google's, so that IPlatformPurchaseService has
 * one implementation at a time. Observers are connected through hooks that add each listener to
 * the service, and Initialize later makes the service and its tracker without waiting for someone
 * to ask for them. The settings decide which store is used and how slowly the mock one answers.
 */
#include "framework/purchase/PurchaseInstaller.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/purchase/PurchaseContextStorage.h"
#include "framework/purchase/PurchasePersistenceService.h"
#include "framework/purchase/PurchaseService.h"
#include "framework/purchase/PurchaseServiceTracker.h"
#include "framework/purchase/google/GooglePurchaseService.h"
#include "framework/purchase/mock/MockPurchaseService.h"
#include "framework/purchase/sandbox/SandboxSheet.h"

#include "engine/base/Fields.h"
#include "platform/HostRuntime.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

namespace Brindle::Purchase {
namespace {

using Dependency::IBindingContainer;

template <class Service, class... Interfaces>
void BindAs(IBindingContainer& container) {
    // One binding makes the object and the interfaces only look it up, so that all of them reach
    // the same instance and its state.
    container.Bind<Service>().ToSingle();
    (container.Bind<Interfaces>().template ToLookup<Service>(), ...);
}

/// Every listener that is ever made joins the service.
template <class Listener>
void Join(IBindingContainer& container, void (IPurchaseObserver::*add)(Listener*)) {
    // `Listener` is deduced from the method passed in, so the parameter type of `add` decides
    // which listeners are joined.
    container.Listen<IPurchaseObserver, Listener>().Then(
        [add](auto&, IPurchaseObserver* observer, Listener* listener) { (observer->*add)(listener); });
}

} // namespace

void PurchaseInstaller::InstallBindings(IBindingContainer& container) {
    // Applies only when the program runs on a HostRuntime. There the sandbox opens if the settings
    // bring one, or if the runtime lacks the native store class; in the second case a default
    // catalogue is used. MockEnabled plays no part in this choice.
    if (auto* host = As<HostRuntime>(&JavaRuntime::Current());
        host && (Settings.Sandbox || !host->Has(Google::NativeInterface::FullClassName)))
        SandboxCatalogue::Open(*host, Settings.Sandbox ? Settings.Sandbox : std::make_shared<SandboxCatalogue>());
    // The container gets a pointer to this installer, which therefore has to live until Initialize
    // has been called.
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    BindService(container);
    if (Settings.MockEnabled)
        BindMockStore(container);
    else
        BindGoogleStore(container);
}

void PurchaseInstaller::BindService(IBindingContainer& container) {
    container.Bind<IPurchaseContextStorage>().ToSingle<PurchaseContextStorage>();
    // The service is at once the game's interface, the observer that listeners join and the
    // delegate that the platform store calls back, so these must be one object.
    BindAs<PurchaseService, Dependency::IDisposable, IPurchaseService, IPurchaseObserver, IPlatformPurchaseDelegate,
           IPurchaseProductProvider, IPurchaseProductStateProvider, AppEvents::IWasOnBackgroundListener,
           AppEvents::IApplicationQuitListener, AppEvents::IGameWillRestartListener, AppEvents::IGameWasLoadedListener>(
        container);
    Join(container, &IPurchaseObserver::AddProductListener);
    Join(container, &IPurchaseObserver::AddUpdateListener);
    Join(container, &IPurchaseObserver::AddPhaseListener);
    BindAs<PurchasePersistenceService, IPurchasePersistenceService>(container);
    // Bound under its listener interfaces, the tracker is joined by the hooks above like a
    // listener of the game.
    BindAs<PurchaseServiceTracker, IPurchaseUpdateListener, IPurchasePhaseListener, IPurchaseProductListener>(
        container);
    GRPC::BindGrpcClient<PurchaseServiceClient>(container);
}

void PurchaseInstaller::BindGoogleStore(IBindingContainer& container) {
    using namespace Google;
    BindAs<NativeInterface, INativeInterface>(container);
    BindAs<GooglePurchaseService, AppEvents::IGameWasLoadedListener, INativeDelegate, IPlatformPurchaseService>(
        container);
    // Validators are bound by the store's record type, so this one and the mock's have different
    // keys.
    container.Bind<IPurchaseValidator<Google::Purchase>>().ToSingle<GooglePurchaseValidator>();
}

void PurchaseInstaller::BindMockStore(IBindingContainer& container) const {
    // The delays are read from the settings when the service is made, not now, and through `this`,
    // so the installer must still exist then.
    container.Bind<MockPurchaseService>().ToSingle([this](auto&, MockPurchaseService& service) {
        service.InitDelayMillis = Settings.MockServiceInitDelayMillis;
        service.PurchaseDelayMillis = Settings.MockServicePurchaseDelayMillis;
    });
    container.Bind<IPlatformPurchaseService>().ToLookup<MockPurchaseService>();
    container.Bind<IPurchaseValidator<MockedPurchase>>().ToSingle<MockPurchaseValidator>();
}

void PurchaseInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for the effect of being made; the results aren't needed. The tracker must exist to
    // hear of purchases, even if nothing else asks for it.
    container.Resolve<IPurchaseService>();
    container.Resolve<PurchaseServiceTracker>();
}

void PurchaseInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    // The strings are the names that a visitor sees. They are separate from the members' names, so
    // renaming a member leaves them as they are.
    fields.Field("sandbox", Sandbox);
    fields.Field("mockEnabled", MockEnabled);
    fields.Field("mockServiceInitDelayMillis", MockServiceInitDelayMillis);
    fields.Field("mockServicePurchaseDelayMillis", MockServicePurchaseDelayMillis);
}

void PurchaseInstaller::VisitFields(FieldVisitor& fields) {
    // The installer's own field is visited ahead of those of the base class, which must still be
    // passed on.
    fields.Field("settings", Settings);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Purchase
