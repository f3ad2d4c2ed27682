#pragma once

#include "framework/core/reporting/ILogSource.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"

#include <memory>
#include <vector>

namespace Brindle::Logging {

/// The engine's console, errors that nobody caught included.
class EngineLogSource : public Object,
                        public ILogSource,
                        public Dependency::IInjectable,
                        public Dependency::IDisposable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    std::string Name() const override { return "Log"; }
    void RegisterMessageHandler(const LogCallback& logCallback) override;
    void UnregisterMessageHandler(const LogCallback& logCallback) override;

private:
    using Handlers = std::vector<LogCallback>;

    void Init();

    /// Lines of other threads may arrive when the source is gone.
    std::shared_ptr<Handlers> _handlers = std::make_shared<Handlers>();
    Subscription _console;
};

} // namespace Brindle::Logging
