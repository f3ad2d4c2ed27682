#pragma once

#include "framework/Forward.h"

namespace Brindle::UI {

/// A service bound under this interface can keep the back key from working.
class IBackButtonDelegate {
public:
    virtual ~IBackButtonDelegate() = default;
    virtual bool IsBackButtonAllowed() const = 0;
};

} // namespace Brindle::UI
