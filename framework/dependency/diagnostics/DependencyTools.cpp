/*
 * Builds the diagnostic tools that are switched on and registers them with the container and the
 * initializable manager. Each tool is one shared object that is added once for every kind of event
 * it needs, since each kind has its own registration call. The graph builder and the profiler are
 * also handed to the reporter, which reads them when the set-up ends. The reporter is registered
 * even when no tool is on; it then has nothing to write.
 */
#include "framework/dependency/diagnostics/DependencyTools.h"

#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/InitializableManager.h"
#include "framework/dependency/diagnostics/DependencyGraphBuilder.h"
#include "framework/dependency/diagnostics/DependencyLogger.h"
#include "framework/dependency/diagnostics/DependencyProfiler.h"
#include "framework/dependency/diagnostics/DependencyReporter.h"
#include "framework/dependency/diagnostics/OneTimeDependencyListener.h"
#include "framework/dependency/settings/DependencyBuildTimeSettings.h"

#include "engine/base/Application.h"

#include <strings.h>

namespace Brindle::Dependency {
namespace {

// Parses the launch address once, when constructed, so the switches are all read from the same
// copy.
class LaunchOptions {
public:
    // Trims the value and ignores case, so " TRUE " turns an option on, while "1", an empty value
    // or a missing name leaves it off.
    bool IsOn(const char* name) const {
        const auto found = _options.find(name);
        return found != _options.end() &&
               strcasecmp(std::string(StringUtils::Trim(found->second)).c_str(), "true") == 0;
    }

private:
    std::map<std::string, std::string> _options = StringUtils::ToQueryDictionary(Application::Current().launchUrl);
};

void AddLogger(DependencyContainer& container, InitializableManager& initializables) {
    const auto logger = std::make_shared<DependencyLogger>();
    container.AddBindListener(logger);
    container.AddPhaseListener(logger);
    container.AddInjectListener(logger);
    initializables.AddListener(logger);
}

// The returned pointer is the same object that is bound as IDependencyGraphProvider, so the
// reporter and whoever resolves the interface see one graph.
std::shared_ptr<DependencyGraphBuilder> AddGraph(DependencyContainer& container, InitializableManager& initializables) {
    const auto graph = std::make_shared<DependencyGraphBuilder>();
    container.AddBindListener(graph);
    container.AddPhaseListener(graph);
    initializables.AddListener(graph);
    container.Bind<IDependencyGraphProvider>().ToInstance(graph);
    return graph;
}

// The profiler is not registered itself but sits behind a OneTimeDependencyListener. That listener
// lets go of it after the first Initialization phase, so later set-ups cannot change the figures.
// The binding below and the reporter still hold the profiler, which keeps the results readable.
std::shared_ptr<DependencyProfiler> AddProfiler(DependencyContainer& container, InitializableManager& initializables) {
    const auto profiler = std::make_shared<DependencyProfiler>();
    const auto firstSetUp = OneTimeDependencyListener::Create();
    firstSetUp->WithInstallationListener(profiler)
        .WithInitializationListener(profiler)
        .WithInjectionListener(profiler)
        .WithDependencyPhaseListener(profiler)
        .WithDependencyBindingListener(profiler);
    // The wrapper has to be added to all five places: a missing one would leave the matching table
    // of the profiler empty.
    container.AddInstallListener(firstSetUp);
    container.AddPhaseListener(firstSetUp);
    container.AddInjectListener(firstSetUp);
    container.AddBindListener(firstSetUp);
    initializables.AddListener(firstSetUp);
    container.Bind<IDependencyProfiler>().ToInstance(profiler);
    return profiler;
}

} // namespace

void SetUpDependencyTools(DependencyContainer& container, InitializableManager& initializables) {
    const auto settings = BuildTimeSettings::Load<DependencyBuildTimeSettings>();
    const LaunchOptions options;
    const auto reporter = std::make_shared<DependencyReporter>();

    // Either source is enough, so the launch address can switch a tool on but cannot switch off
    // one that the settings enable.
    if (settings->LoggerEnabled || options.IsOn("enable-dependency-logger"))
        AddLogger(container, initializables);
    if (settings->GraphEnabled || options.IsOn("enable-dependency-graph"))
        reporter->GraphProvider = AddGraph(container, initializables);
    if (settings->ProfilerEnabled || options.IsOn("enable-dependency-profiler"))
        reporter->Profiler = AddProfiler(container, initializables);
    reporter->ShareReportWhenAvailable = options.IsOn(DependencyReporter::EnableShareReportsLaunchParameter);

    container.AddPhaseListener(reporter); // after the tools: they are complete when it writes
    container.Bind<DependencyReporter>().ToInstance(reporter);
}

} // namespace Brindle::Dependency
