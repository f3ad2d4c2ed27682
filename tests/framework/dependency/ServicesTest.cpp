#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Installer.h"
#include "framework/dependency/ServiceLazyResolve.h"
#include "framework/dependency/ServicesConfigurer.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Dependency;

namespace {

class ICounter {
public:
    virtual ~ICounter() = default;
    virtual int Count() = 0;
};

class Counter : public Object, public IInjectable, public ICounter {
public:
    void InjectMembers(Injector& injector) override {
        injector.Required(_step, "step");
        injector.Initializer<&Counter::OnInjected>(this);
    }
    int Count() override { return _count += _step; }

private:
    void OnInjected() { _count = 100; }

    int _step = 0;
    int _count = 0;
};

class CounterInstaller : public Installer {
public:
    void InstallBindings(IBindingContainer& container) override {
        container.Bind<int>("step").ToInstance(2);
        container.Bind<ICounter>().ToSingle<Counter>();
    }
};

} // namespace

TEST(Services, HandOutWhatInstallersBind) {
    ServicesConfigurer::Create(InitializerMode::Override).WithLocal({std::make_shared<CounterInstaller>()}).Configure();
    const ServiceLazyResolve<ICounter> counter;
    EXPECT_EQ(counter.Resolve()->Count(), 102);
    EXPECT_EQ(Services::Resolve<ICounter>()->Count(), 104);
}
