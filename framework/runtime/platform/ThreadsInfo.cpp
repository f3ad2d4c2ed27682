/*
 * Takes the thread that runs Init for the main one and compares the caller's kernel thread id with
 * it later.
 */
#include "framework/runtime/platform/ThreadsInfo.h"

#include "framework/dependency/Injector.h"

#include <unistd.h>

namespace Brindle::Platform {

bool ThreadsInfo::IsMainThread() const { return gettid() == _mainThreadId; }

void ThreadsInfo::InjectMembers(Dependency::Injector& injector) { injector.Initializer<&ThreadsInfo::Init>(this); }

void ThreadsInfo::Init() { _mainThreadId = gettid(); }

} // namespace Brindle::Platform
