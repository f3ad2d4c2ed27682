#pragma once

namespace Brindle::Dependency {

class Injector;

/// Names the services it needs; the container fills them in (Injector.h).
class IInjectable {
public:
    virtual ~IInjectable() = default;
    virtual void InjectMembers(Injector& injector) = 0;
};

} // namespace Brindle::Dependency
