#pragma once

#include "engine/base/Object.h"
#include "platform/HostRuntime.h"
#include "platform/services/CrashClient.h"

#include <mutex>
#include <set>

namespace Engine {

/// Writes reports into the folder "crashes", where the player agrees. The newest ones stay.
class LocalCrashReports : public Object, public ICrashClient {
public:
    static constexpr size_t kMaxFiles = 10;

    void Log(const std::string& line) override;
    void SetCustomKey(const std::string& key, const std::string& value) override;
    void SetUserId(const std::string& userId) override;
    /// The same one once in a run.
    void RecordException(const std::string& type, const std::string& message, const std::string& stackTrace) override;

    static void DeleteFiles();

private:
    std::string KeyLines() const;

    std::mutex _mutex;
    std::map<std::string, std::string> _keys;
    std::set<std::string> _reported;
};

/// The service's class on the phone. It tells whether the last run crashed, and files the report of that.
void AddHostCrashReports(HostRuntime& runtime);

} // namespace Engine
