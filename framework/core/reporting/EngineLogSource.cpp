/*
 * Forwards console lines to the registered handlers, by way of the main thread. Init subscribes to
 * the console once injection is done, and Dispose ends that.
 */
#include "framework/core/reporting/EngineLogSource.h"

#include "framework/dependency/Injector.h"

#include "engine/base/Exception.h"
#include "engine/base/MainThread.h"

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace Brindle::Logging {

void EngineLogSource::InjectMembers(Dependency::Injector& injector) {
    injector.Initializer<&EngineLogSource::Init>(this);
}

void EngineLogSource::Init() {
    _console = Console::Listen(
        [handlers = std::weak_ptr(_handlers)](std::string_view text, std::string_view stackTrace, LogKind kind) {
            // The thread id is read here, on the thread that logged. The texts are copied because
            // the views need not outlast the console's call.
            MainThread::Run(
                [handlers, thread = gettid(), kind, message = std::string(text), stack = std::string(stackTrace)] {
                    const auto alive = handlers.lock();
                    if (!alive)
                        return;
                    try {
                        // Walks a copy, so a handler may register or unregister handlers during
                        // the loop.
                        for (const LogCallback& handler : Handlers(*alive))
                            handler(thread, kind, message, stack);
                    } catch (...) {
                        // On the console this would come back here.
                        std::fprintf(stderr, "A log handler failed: %s\n", MessageOf(std::current_exception()).c_str());
                    }
                });
        });
}

void EngineLogSource::Dispose() { _console.Reset(); }

void EngineLogSource::RegisterMessageHandler(const LogCallback& logCallback) {
    if (std::ranges::find(*_handlers, logCallback) == _handlers->end())
        _handlers->push_back(logCallback);
}

// Finds the handler by equality, so a newly built callback that equals the registered one removes
// it.
void EngineLogSource::UnregisterMessageHandler(const LogCallback& logCallback) { std::erase(*_handlers, logCallback); }

} // namespace Brindle::Logging
