/*
 * Keeps a link's state in step with its provider, which must outlive the subscription: changes
 * while it is connecting are skipped, so listeners hear only the outcome.
 */
#include "framework/login/services/linking/ProviderLink.h"

#include "framework/login/services/linking/LoginButtons.h"

namespace Brindle::Login {

void ProviderLink::Follow(ILoginStatus& provider) {
    const auto stateOf = [&provider] {
        return provider.IsConnected() ? LinkState::Connected : LinkState::Disconnected;
    };
    _state = stateOf();
    _changes = provider.StateChangeEvent().Subscribe([this, &provider, stateOf] {
        if (provider.IsConnecting())
            return;
        _state = stateOf();
        _stateChanged(_state);
    });
}

} // namespace Brindle::Login
