/*
 * Writes the graph and profiler reports to disk when the Initialization phase ends, and can then
 * offer the files for sharing. EndPhase starts both steps: writing happens at once, sharing is
 * posted to the main thread. The two steps are linked only by the files in ReportsPath, and errors
 * in either are logged instead of reaching the container.
 */
#include "framework/dependency/diagnostics/DependencyReporter.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/diagnostics/DependencyGraphFormatter.h"
#include "framework/dependency/diagnostics/DependencyProfilerFormatter.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"

#include <sstream>

namespace Brindle::Dependency {
namespace {

template <class Formatter>
void WriteReport(const char* fileName, const Formatter& formatter) {
    // The text is complete in memory before the file is touched, so a formatter that throws leaves
    // an earlier report as it was.
    std::ostringstream text;
    formatter.WriteTo(text);
    WriteWholeFile(DependencyReporter::ReportsPath() / fileName, text.str());
}

/// Reports are an aid: a failure must not end the set-up.
template <class Action>
void LogErrors(Action&& action) {
    try {
        action();
    } catch (...) {
        Logging::Log::x(std::current_exception());
    }
}

} // namespace

std::filesystem::path DependencyReporter::ReportsPath() {
    return Application::Current().persistentFolder / "DependencyReports";
}

void DependencyReporter::EndPhase(InstallationPhase phase) {
    if (phase != InstallationPhase::Initialization)
        return;
    WriteReports();
    // The reporter may be gone when the posted call runs. The weak pointer expires together with
    // the _alive member, so it is checked before this is used.
    if (ShareReportWhenAvailable) // with the first frame, when there is a screen to ask over
        MainThread::Post([this, alive = std::weak_ptr(_alive)] {
            if (!alive.expired())
                Share();
        });
}

void DependencyReporter::WriteReports() const {
    // Both reports share one guard: if the graph report throws, the profiler report is not written
    // in this round.
    LogErrors([&] {
        if (GraphProvider)
            WriteReport(GraphReportFileName, DependencyGraphFormatter(GraphProvider->Graph()));
        if (Profiler)
            WriteReport(ProfilerReportFileName, DependencyProfilerFormatter(*Profiler));
    });
}

void DependencyReporter::Share() const {
    LogErrors([&] {
        Platform::IShareService* shareService = _shareService.Resolve();
        if (!shareService)
            return;
        std::vector<std::string> files;
        // Looks at the disk and not at GraphProvider or Profiler, so a report is offered whenever
        // its file is there.
        for (const char* fileName : {GraphReportFileName, ProfilerReportFileName})
            if (const auto file = ReportsPath() / fileName; std::filesystem::is_regular_file(file))
                files.push_back(file);
        if (!files.empty())
            shareService->Share("Attached Graph Report", files,
                                {.Subject = "Dependency Reports", .ChooserCaption = "Share Dependency Reports"});
    });
}

} // namespace Brindle::Dependency
