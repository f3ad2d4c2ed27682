#pragma once

#include "framework/Forward.h"

namespace Brindle::GameLoading {

class ICustomerSupportService {
public:
    virtual ~ICustomerSupportService() = default;
    /// Opens the answers to frequent questions.
    virtual void ShowFAQ() = 0;
};

} // namespace Brindle::GameLoading
