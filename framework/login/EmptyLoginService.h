#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/login/ILoginService.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

namespace Brindle::Login {

class IGameDataLoader;

/// For builds without a backend: the game starts with what is on the device.
class EmptyLoginService : public Object, public ILoginServiceInternal, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Login(ErrorDelegate callback) override;
    void SetLinkState(LinkType) override {}
    void SetNextUser(std::uint64_t) override {}

private:
    Task<ErrorPtr> LoadGameData();

    IGameDataLoader* _gameDataLoader = nullptr;
};

} // namespace Brindle::Login
