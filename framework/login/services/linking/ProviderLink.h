#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/login/ILink.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

class ILoginStatus;

/// What the links to all providers share: each tells when its login service has connected or disconnected.
class ProviderLink : public Object, public ILink, public Dependency::IInjectable {
public:
    void Dispose() override { _changes = {}; }

    LinkState State() const override { return _state; }
    void AddStateChangeDelegate(StateChangeDelegate delegate) override { _stateChanged.Add(std::move(delegate)); }
    void ClearStateChangeDelegate() override { _stateChanged.Clear(); }

protected:
    void Follow(ILoginStatus& provider);

    Event<LinkState> _stateChanged;

private:
    LinkState _state = LinkState::Disconnected;
    Subscription _changes;
};

} // namespace Brindle::Login
