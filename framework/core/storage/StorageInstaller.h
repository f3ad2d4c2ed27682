#pragma once

// Binds the three named storages, of JSON values and of trees (StorageTags.h).

#include "framework/dependency/Installer.h"

namespace Brindle::Storage {

class StorageInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::Storage
