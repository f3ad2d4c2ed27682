/*
 * Passes each log call to the registered loggers, one after another, on the thread that logs.
 * Adding or removing a logger builds a new list and swaps it in under a mutex. No lock is held
 * while loggers run, so a logger that logs in turn does not deadlock. Breadcrumbs are passed on in
 * any build, errors and exceptions only when one of the KEYSTONE_LOG_ macros is defined.
 */
#include "framework/core/logging/Log.h"

#include "framework/core/logging/DefaultLogger.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace Brindle::Logging {
namespace {

#if defined(KEYSTONE_LOG_VERBOSE) || defined(KEYSTONE_LOG_DEBUG) || defined(KEYSTONE_LOG_INFO) ||                      \
    defined(KEYSTONE_LOG_WARNING) || defined(KEYSTONE_LOG_ERROR)
constexpr bool kLogsErrors = true;
#else
constexpr bool kLogsErrors = false;
#endif

using Loggers = std::vector<ILogger*>;

/// Loggers come and go while other threads log: a call walks the list it started with.
class LoggerList {
public:
    static LoggerList& Instance() {
        // Allocated and not deleted, so that code which logs while static objects are being
        // destroyed still finds the list.
        static auto& list = *new LoggerList;
        return list;
    }

    std::shared_ptr<const Loggers> Snapshot() {
        std::lock_guard lock(_mutex);
        return _loggers;
    }

    void Change(const std::function<void(Loggers&)>& change) {
        std::lock_guard lock(_mutex);
        // The change is made to a copy, since readers walk the current vector without the lock.
        auto changed = std::make_shared<Loggers>(*_loggers);
        change(*changed);
        _loggers = std::move(changed);
    }

private:
    DefaultLogger _defaultLogger;
    std::mutex _mutex;
    // One entry, the address of _defaultLogger: there is a logger before anyone calls AddLogger.
    std::shared_ptr<const Loggers> _loggers = std::make_shared<Loggers>(1, &_defaultLogger);
};

/// A broken logger is told about on the terminal only: through the log it would come back here.
void ReportFailure() {
    // Needs a running catch block, as std::current_exception is empty outside of one.
    std::fprintf(stderr, "A logger failed: %s\n", Engine::MessageOf(std::current_exception()).c_str());
}

template <class Write>
void ForEachLogger(Write&& write) {
    for (ILogger* logger : *LoggerList::Instance().Snapshot()) {
        // The try is inside the loop, so the loggers after a failing one still get the message.
        try {
            write(*logger);
        } catch (...) {
            ReportFailure();
        }
    }
}

// "Net" and "connected" become "[Net] connected".
std::string FormatTag(std::string_view tag, std::string_view message) {
    return std::string("[").append(tag).append("] ").append(message);
}

} // namespace

void Log::AddLogger(ILogger* logger) {
    LoggerList::Instance().Change([logger](Loggers& loggers) {
        // A logger that is added twice still gets each message once, and one RemoveLogger is
        // enough.
        if (std::find(loggers.begin(), loggers.end(), logger) == loggers.end())
            loggers.push_back(logger);
    });
}

void Log::RemoveLogger(ILogger* logger) {
    LoggerList::Instance().Change([logger](Loggers& loggers) { std::erase(loggers, logger); });
}

void Log::b(std::string_view message, const Object* context) {
    ForEachLogger([&](ILogger& logger) { logger.LogBreadcrumb(message, context); });
}

void Log::b(std::string_view tag, std::string_view message, const Object* context) {
    // The joined text is a temporary that lives until this call returns. A logger that keeps the
    // message must copy it.
    b(FormatTag(tag, message), context);
}

void Log::e(std::string_view message, const Object* context) {
    if constexpr (kLogsErrors)
        ForEachLogger([&](ILogger& logger) { logger.LogError(message, context); });
}

void Log::e(std::string_view tag, std::string_view message, const Object* context) {
    e(FormatTag(tag, message), context);
}

void Log::x(const std::exception_ptr& e, const Object* context) {
    if constexpr (kLogsErrors)
        ForEachLogger([&](ILogger& logger) { logger.LogException(e, context); });
}

} // namespace Brindle::Logging
