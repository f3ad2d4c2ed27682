#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::AppEvents {

/// Subscribes every service bound under one of the listener interfaces to its app event.
class AppEventsSubscriber : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::AppEvents
