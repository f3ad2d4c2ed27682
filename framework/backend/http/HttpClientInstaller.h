#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Network {

class HttpClientInstaller : public Dependency::Installer {
public:
    /// Failed requests are sent again.
    bool EnableRetry = false;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Network
