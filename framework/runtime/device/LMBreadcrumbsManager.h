/*
 * Offers breadcrumb logging behind an interface, with an implementation that gets its memory
 * service by injection. Callers need only the interface and can leave free text or a memory
 * reading.
 */
#pragma once

#include "framework/Forward.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <string>

namespace Brindle::Hardware {
class IMemoryInfo;
}

namespace Brindle::AdminPanel {

/// Leaves traces in the log that help to understand a crash.
class ILMBreadcrumbsManager {
public:
    virtual ~ILMBreadcrumbsManager() = default;
    virtual void TrackEvent(const std::string& msg) = 0;
    virtual void TrackFreeMemory(const std::string& trackId) = 0;
};

class LMBreadcrumbsManager : public Object, public ILMBreadcrumbsManager, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    void TrackEvent(const std::string& msg) override;
    void TrackFreeMemory(const std::string& trackId) override;

private:
    // Not owned, and null until InjectMembers has run; TrackFreeMemory uses it without a check,
    // while TrackEvent doesn't need it.
    Hardware::IMemoryInfo* _memoryInfo = nullptr;
};

} // namespace Brindle::AdminPanel
