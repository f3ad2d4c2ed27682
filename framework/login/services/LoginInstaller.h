#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Login {

/// Binds the login, the user, the linking and the deletion of the account.
class LoginInstaller : public Dependency::SubInstaller {
public:
    struct SettingsData {
        /// For builds without a backend.
        bool UseEmpty = false;
        /// Seconds that a login may take.
        float Timeout = 120;
        /// 0 fetches none.
        std::uint32_t AutoupdateFriendsPhotoSize = 0;
        std::uint32_t MaxSecurityTokenErrorRetries = 5;
        /// Accounts in one request; 0 for all.
        std::uint32_t UserMappingsBlock = 50;
        bool AllowUserSwitch = false;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;

private:
    void BindLogin(Dependency::IBindingContainer& container) const;
    void BindLinking(Dependency::IBindingContainer& container) const;
    void BindUser(Dependency::IBindingContainer& container) const;
};

} // namespace Brindle::Login
