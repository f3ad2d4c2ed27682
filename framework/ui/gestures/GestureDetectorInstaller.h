/*
 * Declares the installer that gives a container its pinch detector.
 */
#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::GestureDetector {

class GestureDetectorInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::GestureDetector
