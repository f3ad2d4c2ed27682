#pragma once

#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include <string>

namespace Brindle::Alert {

class EngineAlertView;

/// Stands on the root of a dialog's template and fills it.
class BaseEngineAlertViewController : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    virtual std::string InputText() const = 0;
    virtual void Setup(EngineAlertView& view) = 0;
};

} // namespace Brindle::Alert
