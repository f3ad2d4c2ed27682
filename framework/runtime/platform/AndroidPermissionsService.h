#pragma once

#include "framework/Forward.h"

#include "engine/base/Object.h"

#include <memory>
#include <string>

namespace Brindle::Platform {

/// Hears how the player answered.
class IPermissionResponseListener {
public:
    virtual ~IPermissionResponseListener() = default;
    virtual void PermissionGranted(const std::string& permissionName) = 0;
    virtual void PermissionDenied(const std::string& permissionName) = 0;
    virtual void PermissionDeniedAndDontAskAgain(const std::string& permissionName) = 0;
};

class IAndroidPermissionsService {
public:
    virtual ~IAndroidPermissionsService() = default;
    virtual bool HasPermission(const std::string& permissionName) = 0;
    /// The listener, if any, lives as long as this service. What is granted already is answered at once.
    virtual void RequestPermission(const std::string& permissionName,
                                   IPermissionResponseListener* callbackListener) = 0;
};

class AndroidPermissionsService : public Object, public IAndroidPermissionsService {
public:
    bool HasPermission(const std::string& permissionName) override;
    void RequestPermission(const std::string& permissionName, IPermissionResponseListener* callbackListener) override;

private:
    std::shared_ptr<void> _life = std::make_shared<int>(); // the player may answer after the game has restarted
};

} // namespace Brindle::Platform
