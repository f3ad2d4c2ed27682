#pragma once

#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Services.h"
#include "framework/dependency/ServicesConfigurer.h"

namespace Tests {

/// Fills the service locator for one test:
///
///     const TestServices services([&](auto& container) { container.template Bind<ILogin>().ToInstance(&_login); });
class TestServices {
public:
    using Container = Brindle::Dependency::DependencyContainer;

    explicit TestServices(std::function<void(Container&)> bind) {
        using namespace Brindle::Dependency;
        ServicesConfigurer::Create(InitializerMode::Override).WithEnvironmentSetup(std::move(bind)).Configure();
    }
    ~TestServices() { Brindle::Dependency::Services::Instance()->Clear(); }
    TestServices(const TestServices&) = delete;
};

} // namespace Tests
