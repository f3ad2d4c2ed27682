/*
 * Declares the call that adds the locale types to a `Registry`.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Locale {

void RegisterLocale(Registry& registry);

} // namespace Brindle::Locale
