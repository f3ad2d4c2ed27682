#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Installer.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Dependency;

namespace {

class IAnimal {
public:
    virtual ~IAnimal() = default;
};
class Dog : public Object, public IAnimal {};

} // namespace

TEST(Container, ResolvesTheSameObjectEachTime) {
    DependencyContainer container;
    container.Bind<IAnimal>().ToSingle<Dog>();
    EXPECT_TRUE(container.Resolve<IAnimal>());
    EXPECT_EQ(container.Resolve<IAnimal>(), container.Resolve<IAnimal>());
}
