#pragma once

namespace Brindle::Dependency {

/// Lets go of what it holds on to when the container is cleared, while all other services are still there.
/// Takes part once it is bound: `container.Bind<IDisposable>().ToLookup<ILoginService>()`.
class IDisposable {
public:
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

} // namespace Brindle::Dependency
