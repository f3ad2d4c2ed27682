#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Purchase {

class SandboxCatalogue;

/// Binds all that selling needs, but for what the game brings (IPurchaseService.h).
class PurchaseInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// Sells in the store of a machine that has none.
        std::shared_ptr<SandboxCatalogue> Sandbox;
        /// A developer decides how each purchase ends (mock/MockPurchaseService.h).
        bool MockEnabled = false;
        int MockServiceInitDelayMillis = 2000;
        int MockServicePurchaseDelayMillis = 2000;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    static void BindService(Dependency::IBindingContainer& container);
    static void BindGoogleStore(Dependency::IBindingContainer& container);
    void BindMockStore(Dependency::IBindingContainer& container) const;
};

} // namespace Brindle::Purchase
