/*
 * Checks and requests Android permissions and passes the answer to one of three listener methods.
 * A permission already held and a fresh request share the same callback, so the listener hears
 * both in the same way.
 */
#include "framework/runtime/platform/AndroidPermissionsService.h"

#include "platform/Permissions.h"

namespace Brindle::Platform {

bool AndroidPermissionsService::HasPermission(const std::string& permissionName) {
    return Permissions::Has(permissionName);
}

void AndroidPermissionsService::RequestPermission(const std::string& permissionName,
                                                  IPermissionResponseListener* callbackListener) {
    // The weak pointer expires with the service, and the raw listener pointer is then left
    // untouched. The name is copied because the answer may come after this method has returned.
    const auto answer = [permissionName, callbackListener, life = std::weak_ptr(_life)](PermissionAnswer given) {
        if (!callbackListener || life.expired())
            return;
        switch (given) {
        case PermissionAnswer::Granted:
            return callbackListener->PermissionGranted(permissionName);
        case PermissionAnswer::Denied:
            return callbackListener->PermissionDenied(permissionName);
        case PermissionAnswer::DeniedAndDontAskAgain:
            return callbackListener->PermissionDeniedAndDontAskAgain(permissionName);
        }
    };
    if (HasPermission(permissionName))
        answer(PermissionAnswer::Granted);
    else
        Permissions::Request(permissionName, answer);
}

} // namespace Brindle::Platform
