/*
 * An installer whose settings come through its fields and are copied into the manager's binding,
 * so they must be set before InstallBindings runs.
 */
#pragma once

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/dependency/Installer.h"

namespace Brindle::AssetBundlesClient {

class AssetBundleManagerInstaller : public Dependency::Installer {
public:
    using SettingsData = AssetBundleSettings;

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::AssetBundlesClient
