#pragma once

#include "platform/JavaObject.h"

namespace Engine {

/// The phone's Java side. On other machines `HostRuntime` plays it.
class JavaRuntime {
public:
    /// The new runtime is the current one until it is destroyed.
    JavaRuntime();
    virtual ~JavaRuntime();
    JavaRuntime(const JavaRuntime&) = delete;
    JavaRuntime& operator=(const JavaRuntime&) = delete;

    /// There is always one: the host's when nobody made another.
    static JavaRuntime& Current();

    /// Raises a `JavaException` when there is no such class.
    virtual JavaClass& FindClass(std::string_view name) = 0;

private:
    JavaRuntime* _previous;
};

} // namespace Engine
