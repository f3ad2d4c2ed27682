#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace Engine {

/// What the services of one maker need on the device before they can be used.
enum class DependencyStatus {
    Available,
    UnavailableDisabled,
    UnavailableInvalid,
    UnavilableMissing,
    UnavailablePermission,
    UnavailableUpdaterequired,
    UnavailableUpdating,
    UnavailableOther
};
ENUM_NAMES(DependencyStatus, Available, UnavailableDisabled, UnavailableInvalid, UnavilableMissing,
           UnavailablePermission, UnavailableUpdaterequired, UnavailableUpdating, UnavailableOther)

/// The core that the analytics and the crash-reporting service share.
class IAppCore {
public:
    virtual ~IAppCore() = default;

    /// The program as the services know it.
    virtual std::shared_ptr<Object> CreateApp() = 0;
    virtual std::shared_ptr<Object> DefaultApp() = 0;
    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;
};

struct AnalyticsParameter {
    std::string name;
    std::variant<std::string, std::int64_t, double> value;
};

class IAnalyticsClient {
public:
    virtual ~IAnalyticsClient() = default;
    virtual void LogEvent(const std::string& name, const std::vector<AnalyticsParameter>& parameters) = 0;
};

} // namespace Engine
