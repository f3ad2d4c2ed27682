#pragma once

#include "framework/login/ILinkingService.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

/// For builds without a backend.
class EmptyLinkingService : public Object, public ILinkingService {
public:
    void LoginLinks(ErrorDelegate callback) override;
};

} // namespace Brindle::Login
