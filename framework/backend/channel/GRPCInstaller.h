#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Engine {
class TextAsset;
}

namespace Brindle::GRPC {

class GRPCConnectionManager;

/// The channel with its interceptors; it connects to the backend's environment at the end of the set-up.
class GRPCInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// The authorities that TLS trusts, as PEM. The program ends when that text doesn't have this digest.
        std::shared_ptr<TextAsset> RootCertificate;
        std::string RootCertificateSHA256;
        /// Over TLS only servers below it are spoken to.
        std::string Domain;
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    bool VerifyPeer(const std::string& targetName) const;

private:
    bool HasValidCertificate() const;
    void SetupGRPCConnectionManager(GRPCConnectionManager& manager) const;
};

} // namespace Brindle::GRPC
