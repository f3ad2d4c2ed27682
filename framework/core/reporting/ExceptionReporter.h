#pragma once

#include "framework/core/reporting/IExceptionReporter.h"
#include "framework/core/reporting/ILogSource.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"

#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::Logging {

/// Tracks every error that the program logs as an analytics event, once per scene.
class ExceptionReporter : public Object,
                          public IExceptionReporter,
                          public Dependency::IInjectable,
                          public Dependency::IDisposable {
public:
    static constexpr const char* EventNameEngineException = "errors.engine_exception";

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    bool ErrorLogActive() const override { return _errorLogActive; }
    void SetErrorLogActive(bool isActive) override { _errorLogActive = isActive; }
    bool ExceptionLogActive() const override { return _exceptionLogActive; }
    void SetExceptionLogActive(bool isActive) override { _exceptionLogActive = isActive; }

    void ReportHandledException(const std::exception_ptr& e) override;

    /// What was tracked already is tracked again when it comes back.
    void ClearUniqueExceptions() { _uniqueTrackedExceptions.clear(); }

    /// Longer texts are cut to so many characters.
    size_t MaxStacktraceSize = 5000;
    size_t MaxLogSize = 5000;

    // Whether testers and players are to see errors at once. Without effect as long as there is no view for them.
    bool ShowAlertViewInAdminPanelBuilds = true;
    bool ShowErrorAlertViewInDevice = true;

private:
    void Init();
    void HandleLog(int threadId, LogKind type, const std::string& message, const std::string& stackTrace);
    void TrackException(std::string_view message, std::string_view stackTrace, bool isHandled);

    bool _errorLogActive = true;
    bool _exceptionLogActive = true;
    /// What the tracker logs about the report itself is not reported.
    bool _isTracking = false;
    std::unordered_set<std::string> _uniqueTrackedExceptions;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    std::vector<ILogSource*> _logSources;
    Subscription _sceneLoaded;
};

} // namespace Brindle::Logging
