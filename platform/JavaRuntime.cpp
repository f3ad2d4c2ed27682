#include "platform/JavaRuntime.h"

#include "platform/HostRuntime.h"

namespace Engine {
namespace {

JavaRuntime* current = nullptr;

} // namespace

JavaRuntime::JavaRuntime() : _previous(current) { current = this; }

JavaRuntime::~JavaRuntime() { current = _previous; }

JavaRuntime& JavaRuntime::Current() {
    if (!current)
        new HostRuntime;
    return *current;
}

JavaClass& JavaClass::Find(std::string_view name) { return JavaRuntime::Current().FindClass(name); }

} // namespace Engine
