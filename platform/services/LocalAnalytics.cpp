/*
 * Answers the dependency check with `Available` by way of the main thread, and keeps analytics as
 * a local file with one JSON object per line. Events are written only while the consent for
 * `usageLog` is given. A full log becomes the old one, in place of any before it.
 */
#include "platform/services/LocalAnalytics.h"

#include "engine/base/MainThread.h"
#include "platform/services/LocalConsent.h"
#include "platform/services/ServicesFolder.h"

#include <nlohmann/json.hpp>

#include <ctime>
#include <fstream>

namespace Engine {
namespace {

std::filesystem::path LogFile() { return ServicesFolder() / "analytics.jsonl"; }
std::filesystem::path OldLogFile() { return ServicesFolder() / "analytics.old.jsonl"; }

} // namespace

Task<DependencyStatus> LocalAppCore::CheckAndFixDependencies() {
    _check = std::make_shared<TaskCompletion<DependencyStatus>>();
    // Held weakly, so the post does nothing if the completion is gone by then.
    MainThread::Post([weak = std::weak_ptr(_check)] {
        if (const auto check = weak.lock())
            check->TrySetResult(DependencyStatus::Available);
    });
    return _check->GetTask();
}

void LocalAnalytics::LogEvent(const std::string& name, const std::vector<AnalyticsParameter>& parameters) {
    if (!LocalConsent::Current().usageLog)
        return;
    nlohmann::ordered_json event = {{"time", std::time(nullptr)}, {"event", name}};
    // Each value keeps its type, so numbers stay numbers in the JSON. Without parameters the key
    // is absent.
    for (const auto& [key, value] : parameters)
        std::visit([&](const auto& plain) { event["parameters"][key] = plain; }, value);

    std::error_code ignored;
    // A missing file sets the error and skips this. The size is tested before writing, so the last
    // event may pass the limit.
    if (const auto size = file_size(LogFile(), ignored); !ignored && size >= kMaxSize)
        rename(LogFile(), OldLogFile(), ignored);
    // Invalid UTF-8 is replaced, where `dump` would throw by default.
    std::ofstream(LogFile(), std::ios::app)
        << event.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << '\n';
}

void LocalAnalytics::DeleteLog() {
    std::error_code ignored;
    remove(LogFile(), ignored);
    remove(OldLogFile(), ignored);
}

} // namespace Engine
