#pragma once

#include "framework/ui/alerts/IAlertView.h"

namespace Pairs {

using namespace Brindle;

/// A dialog that says one thing, in the player's language.
std::unique_ptr<Alert::IAlertView> MakeNote(const std::string& textKey);

} // namespace Pairs
