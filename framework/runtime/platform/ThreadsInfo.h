#pragma once

#include "framework/Forward.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

namespace Brindle::Platform {

class IThreadsInfo {
public:
    virtual ~IThreadsInfo() = default;

    /// As the system numbers threads.
    virtual int MainThreadId() const = 0;
    virtual bool IsMainThread() const = 0;
};

/// The thread on which it is set up is the main one.
class ThreadsInfo : public Object, public IThreadsInfo, public Dependency::IInjectable {
public:
    int MainThreadId() const override { return _mainThreadId; }
    bool IsMainThread() const override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();

    int _mainThreadId = 0;
};

} // namespace Brindle::Platform
