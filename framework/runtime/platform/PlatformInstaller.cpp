/*
 * Binds the platform's services to their classes, and itself as an initializer.
 */
#include "framework/runtime/platform/PlatformInstaller.h"

#include "framework/runtime/platform/AndroidPermissionsService.h"
#include "framework/runtime/platform/ShareService.h"
#include "framework/runtime/platform/ThreadsInfo.h"

namespace Brindle::Platform {

void PlatformInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<IThreadsInfo>().ToSingle<ThreadsInfo>();
    container.Bind<IShareService>().ToSingle<AndroidShareService>();
    container.Bind<IAndroidPermissionsService>().ToSingle<AndroidPermissionsService>();
}

// The result isn't needed here: resolving makes ThreadsInfo, whose Init takes the current thread
// for the main one. Left to a first use on a worker thread, it would note that one.
void PlatformInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<IThreadsInfo>(); }

} // namespace Brindle::Platform
