#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"

namespace Brindle {

/// A setting or template names something that isn't there.
ENGINE_EXCEPTION(MissingReferenceException, Exception);
/// An object lacks a component that it can't work without.
ENGINE_EXCEPTION(MissingComponentException, Exception);

} // namespace Brindle
