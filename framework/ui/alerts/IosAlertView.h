#pragma once

#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Exception.h"

namespace Brindle::Alert {

/// The dialogs of iOS. There are none on other platforms: asking for one raises a `NotImplementedException`.
class IosAlertViewFactory : public IAlertViewFactory {
public:
    std::unique_ptr<IAlertView> Create(const std::string&) override {
        throw NotImplementedException("IosAlertView is only supported on Ios");
    }
};

} // namespace Brindle::Alert
