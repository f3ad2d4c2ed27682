#pragma once

#include <string>

namespace Engine {

/// The crash-reporting service. Any thread may write lines and exceptions.
class ICrashClient {
public:
    virtual ~ICrashClient() = default;

    /// Adds a line to the next report.
    virtual void Log(const std::string& line) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    /// An error that the program goes on after.
    virtual void RecordException(const std::string& type, const std::string& message,
                                 const std::string& stackTrace) = 0;
};

} // namespace Engine
