// Screens ask for services all the time: one that is there already costs a hash look-up and a cast.

#include "framework/dependency/DependencyContainer.h"

#include <benchmark/benchmark.h>

#include <unordered_map>

namespace {

using namespace Brindle::Dependency;

// Bindings besides the one looked up, so that the search runs in a table of 501 entries.
constexpr int kOtherServices = 500;

class IService {
public:
    virtual ~IService() = default;
};
// Object and IService are unrelated bases, so getting from a pointer to the one to the other takes
// a dynamic_cast.
class Service : public Engine::Object, public IService {};

std::string TagOf(int number) { return "service " + std::to_string(number); }

// The yardstick for Resolve: each round builds the key, finds it and casts, with nothing else
// around it.
void LookUpAndCast(benchmark::State& state) {
    Service service;
    std::unordered_map<BindingKey, Engine::Object*> services{{BindingKey::Create<IService>(), &service}};
    for (int i = 0; i < kOtherServices; ++i)
        services.emplace(BindingKey::Create<IService>(TagOf(i)), &service);
    for (auto _ : state)
        benchmark::DoNotOptimize(dynamic_cast<IService*>(services.find(BindingKey::Create<IService>())->second));
}
BENCHMARK(LookUpAndCast);

// The same 501 keys, asked for through the container.
void Resolve(benchmark::State& state) {
    DependencyContainer container;
    container.Bind<IService>().ToSingle<Service>();
    for (int i = 0; i < kOtherServices; ++i)
        container.Bind<IService>(TagOf(i)).ToSingle<Service>();
    for (auto _ : state)
        benchmark::DoNotOptimize(container.Resolve<IService>());
}
BENCHMARK(Resolve);

} // namespace
