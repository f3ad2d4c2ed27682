#pragma once

#include "framework/dependency/IShareService.h"
#include "framework/dependency/Listeners.h"
#include "framework/dependency/Service.h"

#include <filesystem>
#include <functional>
#include <iosfwd>

namespace Brindle::Dependency {

class IDependencyGraphProvider;
class IDependencyProfiler;

/// Writes the dependency reports into the player's folder whenever a set-up has ended.
class DependencyReporter final : public Object, public IDependencyPhaseListener {
public:
    static constexpr const char* EnableShareReportsLaunchParameter = "share-dependency-reports";
    static constexpr const char* GraphReportFileName = "dependency-graph.md";
    static constexpr const char* ProfilerReportFileName = "dependency-profiler.md";

    static std::filesystem::path ReportsPath();

    std::shared_ptr<IDependencyGraphProvider> GraphProvider;
    std::shared_ptr<IDependencyProfiler> Profiler;
    bool ShareReportWhenAvailable = false;

    void EndPhase(InstallationPhase phase) override;

    // Failures are logged.
    void WriteReports() const;
    /// Offers the reports that exist to other programs.
    void Share() const;

private:
    ServiceLazyResolve<Platform::IShareService> _shareService;
    std::shared_ptr<char> _alive = std::make_shared<char>();
};

} // namespace Brindle::Dependency
