/*
 * Declares the injectable service that removes a user's account as a cancellable task, where the
 * caller's `ActionAfterDeletion` picks what follows. Its collaborators are plain pointers that
 * start as null, so they can't be used before injection.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/login/IAccountDeleter.h"
#include "framework/login/services/Forward.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

class AccountDeleter : public Object, public IAccountDeleter, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool Enabled() const override { return true; }
    Task<> RemoveUser(CancellationToken cancellationToken, ActionAfterDeletion action) override;

private:
    GRPC::IGRPCBasicRequestContext* _requestContext = nullptr;
    UserServiceClient* _client = nullptr;
    IUserService* _userService = nullptr;
    AppEvents::IRestarter* _restarter = nullptr;
    std::vector<IAccountDeletionListener*> _listeners;
};

} // namespace Brindle::Login
