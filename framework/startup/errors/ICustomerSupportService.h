#pragma once

#include "framework/Forward.h"

namespace Brindle::GameLoading {

class ICustomerSupportService {
public:
    virtual ~ICustomerSupportService() = default;
    /// Opens the answers to frequent questions.
    virtual void ShowFAQ() = 0;
    /// Whether there are any; nobody offers help without.
    virtual bool CanHelp() const { return true; }
};

} // namespace Brindle::GameLoading
