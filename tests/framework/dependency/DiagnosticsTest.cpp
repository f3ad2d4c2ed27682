/*
 * Checks the listeners that watch a container and the reports written from what they heard. A
 * graph builder or profiler is attached before the bindings are made, services are resolved, and a
 * formatter turns the collected data into Markdown that is compared as text. The profiler reads a
 * clock that the test moves by hand, so its times are exact. The last test covers the
 * InitializableManager, which also feeds the graph in one of the tests.
 */
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/InitializableManager.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/diagnostics/DependencyGraphBuilder.h"
#include "framework/dependency/diagnostics/DependencyGraphFormatter.h"
#include "framework/dependency/diagnostics/DependencyProfiler.h"
#include "framework/dependency/diagnostics/DependencyProfilerFormatter.h"
#include "framework/dependency/diagnostics/OneTimeDependencyListener.h"

#include "engine/base/Clock.h"

#include <gmock/gmock.h>

#include <sstream>

using namespace Brindle;
using namespace Brindle::Dependency;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

struct Leaf : Object {};
struct Branch : Object, IInjectable {
    void InjectMembers(Injector& injector) override { injector.Required(leaf); }
    Leaf* leaf = nullptr;
};
// Reaches Leaf in two ways, through Branch and directly, so that a report has to deal with a
// repeated node. The order of the two requests is the order of the children in the report.
struct Tree : Object, IInjectable {
    void InjectMembers(Injector& injector) override {
        injector.Required(branch, "low");
        injector.Required(leaf);
    }
    Branch* branch = nullptr;
    Leaf* leaf = nullptr;
};

// Works for a formatter of any type that has a WriteTo taking a stream.
template <class Formatter>
std::string Write(const Formatter& formatter) {
    std::ostringstream text;
    formatter.WriteTo(text);
    return text.str();
}

} // namespace

TEST(DependencyGraph, TellsWhatResolvedWhat) {
    DependencyContainer container;
    const auto builder = std::make_shared<DependencyGraphBuilder>();
    // Attached before the first Bind, because the history of a node begins with its binding.
    container.AddBindListener(builder);
    container.Bind<Leaf>().ToSingle();
    container.Bind<Branch>("low").ToSingle();
    container.Bind<Tree>().ToSingle();
    container.Resolve<Tree>();

    const std::string report = Write(DependencyGraphFormatter(builder->Graph()));
    // The first mention of a node is bold and lists what it resolved. The second mention of Leaf,
    // directly below Tree, is a plain link without children.
    EXPECT_THAT(report, StartsWith("# Resolution Tree\n"
                                   "1. **[Tree](#tree)**\n"
                                   "    1. **[Branch <low>](#branch)**\n"
                                   "        1. **[Leaf](#leaf)**\n"
                                   "    1. [Leaf](#leaf)\n"
                                   "\n\n# Dependency Nodes\n## Branch\n````\nType: Branch\n"));
    EXPECT_THAT(
        report,
        HasSubstr("Resolved: True\nNull: False\nRoot: False\nInstigator: Tree\n\n"
                  "History:\n- Global: Bind Branch\n- Global: Resolve \n- Global: Create \n"
                  "- Global: Setup \n- Global: Consume \n\nResolves:\n- Leaf\n\nResolvedBy:\n- Tree\n\n````\n"));
}

TEST(DependencyGraph, KnowsAliasesMethodsAndInitializables) {
    struct Oak : Tree {};
    // Resolves during its own initialization, so that the graph has a request to trace back to an
    // initializable: the report names Gardener as the instigator.
    struct Gardener : Object, IInitializable {
        void Initialize(IResolutionContainer& container) override { container.Resolve<Object>(); }
    };
    DependencyContainer container;
    InitializableManager initializables;
    const auto builder = std::make_shared<DependencyGraphBuilder>();
    container.AddBindListener(builder);
    // The builder listens in two places: the container tells it of bindings and requests, the
    // manager of initializables.
    initializables.AddListener(builder);
    container.Bind<Leaf>().ToSingle();
    container.Bind<Branch>("low").ToSingle();
    // The declared return type hides Oak from the binding, which knows of Tree alone. The real
    // type comes to light when the object is made, and the report then shows Oak below Tree and
    // calls the binding "method-dynamic".
    container.Bind<Tree>().ToMethod([]() -> std::unique_ptr<Tree> { return std::make_unique<Oak>(); });
    container.Bind<Object>().ToLookup<Tree>();
    container.Bind<IInitializable>().ToSingle<Gardener>();
    initializables.Initialize(container);

    const std::string report = Write(DependencyGraphFormatter(builder->Graph()));
    // Oak turns up again below Object, where the formatter marks a loop and stops instead of
    // descending without end.
    EXPECT_THAT(report, StartsWith("# Resolution Tree\n"
                                   "1. **[IInitializable](#iinitializable)**\n"
                                   "    1. **[Gardener](#gardener)**\n"
                                   "1. **[Object](#object)**\n"
                                   "    1. **[Tree](#tree)**\n"
                                   "        1. **[Oak](#oak)**\n"
                                   "        1. **[Branch <low>](#branch)**\n"
                                   "            1. **[Leaf](#leaf)**\n"
                                   "        1. [Leaf](#leaf)\n"
                                   "    1. **[Oak](#oak)**\n"
                                   "        _Resolution Loop_\n"));
    EXPECT_THAT(report, HasSubstr("Binding: method-dynamic\n"));
    EXPECT_THAT(report, HasSubstr("InstigatedBy:\n- Gardener\n"));
}

TEST(DependencyGraph, KnowsValuesByTheirOwnType) {
    DependencyContainer container;
    const auto builder = std::make_shared<DependencyGraphBuilder>();
    container.AddBindListener(builder);
    // The factory returns a string by value, not a pointer to a service. The report must not show
    // a wrapper type in its place.
    container.Bind<std::string>("name").ToMethod([] { return std::string("x"); });
    container.Resolve<std::string>("name");
    EXPECT_THAT(Write(DependencyGraphFormatter(builder->Graph())), testing::Not(HasSubstr("Boxed")));
}

TEST(DependencyProfiler, AddsUpTimesUntilTheFirstSetUpEnds) {
    // The profiler's clock, in seconds. It moves when a factory adds to it and at no other time.
    double now = 0;
    DependencyContainer container;
    const auto profiler = std::make_shared<DependencyProfiler>([&] { return now; });
    const auto once = OneTimeDependencyListener::Create();
    // Null is allowed and means that nobody listens. The Load phase started next goes unheard, and
    // the total below lists Initialization alone.
    once->WithInjectionListener(nullptr).WithDependencyPhaseListener(nullptr).WithDependencyBindingListener(nullptr);
    once->StartPhase(InstallationPhase::Load); // nobody hears it
    once->WithInjectionListener(profiler).WithDependencyPhaseListener(profiler).WithDependencyBindingListener(profiler);
    container.AddInjectListener(once);
    container.AddPhaseListener(once);
    container.AddBindListener(once);
    const auto takeTime = [&](double seconds) {
        // Takes the seconds by value, since the factory outlives this call, but the clock by
        // reference, since it has to move it.
        return [&now, seconds] {
            now += seconds;
            return std::make_unique<Leaf>();
        };
    };
    for (const auto& [tag, seconds] :
         {std::pair{"quick", 0.0001}, {"short", 0.0055}, {"long", 0.0075}, {"equal", 0.0055}})
        container.Bind<Leaf>(tag).ToMethod(takeTime(seconds));

    // The four factories run between start and end of this phase: 0.1 + 5.5 + 7.5 + 5.5 = 18.6 ms,
    // which is reported as 18 because fractions are cut off.
    container.OnPhaseStart(InstallationPhase::Initialization);
    for (const char* tag : {"quick", "short", "long", "equal"})
        container.Resolve<Leaf>(tag);
    container.OnPhaseEnd(InstallationPhase::Initialization);
    // Comes after the end of the phase, when the one-time listener has stopped passing things on.
    // Its whole second must not show up in the total.
    container.Bind<Leaf>("late").ToMethod(takeTime(1));
    container.Resolve<Leaf>("late");

    EXPECT_EQ(profiler->ToString(), "Initialization: 18 ms\n");
    EXPECT_THAT(Write(DependencyProfilerFormatter(*profiler)),
                StartsWith("# Dependency Phases times\n\n| Time | Object |\n|-----|--------|\n"
                           "| 18ms | Initialization |\n\n\n# Installation times\n"));
    // Longest first, in whole milliseconds: 7.5 becomes 7 and 5.5 becomes 5. "equal" stands before
    // "short" although it was made later, and "quick" with its 0.1 ms is left out.
    EXPECT_THAT(Write(DependencyProfilerFormatter(*profiler)),
                HasSubstr("# Creation times\n\n| Time | Object |\n|-----|--------|\n"
                          "| 7ms | Leaf[long] |\n| 5ms | Leaf[equal] |\n| 5ms | Leaf[short] |\n\n\n"));
}

TEST(InitializableManager, InitializesEachOncePerContainer) {
    struct Counting : Object, IInitializable {
        void Initialize(IResolutionContainer&) override { ++count; }
        int count = 0;
    } counting;
    DependencyContainer first, second;
    // Both containers get the same object, so the count tells whether the manager remembers
    // objects as such or per container.
    for (DependencyContainer* container : {&first, &second})
        container->Bind<IInitializable>().ToInstance(&counting);
    InitializableManager manager;
    manager.Initialize(first);
    // Repeating the call for the same container adds nothing. The second container counts anew,
    // which brings the object to two.
    manager.Initialize(first);
    EXPECT_EQ(counting.count, 1);
    manager.Initialize(second);
    EXPECT_EQ(counting.count, 2);
}
