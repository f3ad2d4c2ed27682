#pragma once

#include "platform/services/AnalyticsClient.h"

namespace Engine {

/// Always there.
class LocalAppCore : public Object, public IAppCore {
public:
    std::shared_ptr<Object> CreateApp() override { return _app; }
    std::shared_ptr<Object> DefaultApp() override { return _app; }
    /// Known in the next frame.
    Task<DependencyStatus> CheckAndFixDependencies() override;

private:
    std::shared_ptr<Object> _app = std::make_shared<Object>();
    /// What waits for the answer goes with this object.
    std::shared_ptr<TaskCompletion<DependencyStatus>> _check;
};

/// Writes each event as a line of JSON, where the player agrees.
class LocalAnalytics : public Object, public IAnalyticsClient {
public:
    /// A file of this size makes place for a new one; one older file is kept.
    static constexpr std::uintmax_t kMaxSize = 1 << 20;

    void LogEvent(const std::string& name, const std::vector<AnalyticsParameter>& parameters) override;
    static void DeleteLog();
};

} // namespace Engine
