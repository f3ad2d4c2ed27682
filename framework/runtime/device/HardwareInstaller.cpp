/*
 * Fills the dependency container with the device services and builds the objects that depend on
 * settings. InstallBindings declares how each interface is met, and Initialize then asks for the
 * thermal service. SetupEngineAppInfo and CreateIosAppInfo stand apart from these bindings and
 * serve callers that use another variant of the app info.
 */
#include "framework/runtime/device/HardwareInstaller.h"

#include "framework/dependency/settings/AppStoreSettings.h"
#include "framework/runtime/device/AndroidAppInfo.h"
#include "framework/runtime/device/AndroidDeviceInfo.h"
#include "framework/runtime/device/AndroidNativeUtils.h"
#include "framework/runtime/device/EngineDeviceInfo.h"
#include "framework/runtime/device/MemoryInfo.h"
#include "framework/runtime/device/NetworkInfo.h"
#include "framework/runtime/device/StorageAnalyzer.h"
#include "framework/runtime/device/StorageInfo.h"
#include "framework/runtime/device/ThermalInfo.h"
#include "framework/runtime/device/ios/IosInfo.h"

#include "engine/base/Fields.h"

namespace Brindle::Hardware {

void HardwareInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The lambda holds a bare this, so the installer must live as long as the container may call
    // it.
    container.Bind<IStorageAnalyzer>().ToMethod([this] { return CreateStorageAnalyzer(); });
    container.Bind<ThermalInfo>().ToSingle<ThermalInfo>();
    // The interface leads to the concrete binding, and the hook below also names the concrete
    // type, so listeners join the object that is queried.
    container.Bind<IThermalInfo>().ToLookup<ThermalInfo>();
    container.Listen<ThermalInfo, IThermalStatusListener>().Then(
        [](auto&, ThermalInfo* info, IThermalStatusListener* listener) { info->AddThermalStatusListener(listener); });
    container.Bind<INativeUtils>().ToSingle<AndroidNativeUtils>();
    container.Bind<AndroidDeviceInfo>().ToSingle<AndroidDeviceInfo>();
    container.Bind<IDeviceInfo>().ToLookup<AndroidDeviceInfo>();
    container.Bind<IMemoryInfo>().ToSingle<AndroidMemoryInfo>();
    container.Bind<IStorageInfo>().ToSingle<AndroidStorageInfo>();
    container.Bind<IAppInfo>().ToSingle<AndroidAppInfo>();
    container.Bind<INetworkInfo>().ToSingle<AndroidNetworkInfo>();
}

// The result itself isn't needed: resolving brings the service to life, and its Init starts the
// regular checks even if nobody else asks for it.
void HardwareInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<IThermalInfo>(); }

// The analyzer copies its config, so later changes to the settings don't reach it. It stays idle
// until Start is called.
std::unique_ptr<StorageAnalyzer> HardwareInstaller::CreateStorageAnalyzer() const {
    return std::make_unique<Hardware::StorageAnalyzer>(_settings.StorageAnalyzer);
}

void HardwareInstaller::SetupEngineAppInfo(EngineAppInfo& appInfo) const {
    if (!_settings.StoreId.empty())
        appInfo.SetStoreId(_settings.StoreId);
    if (!_settings.AppShortVersion.empty())
        appInfo.SetShortVersion(_settings.AppShortVersion);
}

std::unique_ptr<IosAppInfo> HardwareInstaller::CreateIosAppInfo() const {
    const auto settings = Dependency::BuildTimeSettings::Load<Dependency::AppStoreSettings>();
    return std::make_unique<IosAppInfo>(settings->AppStoreAppId);
}

void HardwareInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("settings", _settings);
    Installer::VisitFields(fields);
}

void HardwareInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("storeId", StoreId);
    fields.Field("appShortVersion", AppShortVersion);
    fields.Field("storageAnalyzer", StorageAnalyzer);
}

} // namespace Brindle::Hardware
