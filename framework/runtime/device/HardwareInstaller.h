#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/runtime/device/IStorageAnalyzer.h"

#include <memory>

namespace Brindle::Hardware {

class EngineAppInfo;
class IosAppInfo;
class StorageAnalyzer;

/// Chooses the Android variants of all services about the device.
class HardwareInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        std::string StoreId;
        std::string AppShortVersion;
        StorageAnalyzerConfig StorageAnalyzer;

        void VisitFields(FieldVisitor& fields);
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData& Settings() { return _settings; }

    std::unique_ptr<StorageAnalyzer> CreateStorageAnalyzer() const;
    /// For builds that use the engine's variant: settings that are not empty take the place of what it says.
    void SetupEngineAppInfo(EngineAppInfo& appInfo) const;
    /// For builds for iOS.
    std::unique_ptr<IosAppInfo> CreateIosAppInfo() const;

private:
    SettingsData _settings;
};

} // namespace Brindle::Hardware
