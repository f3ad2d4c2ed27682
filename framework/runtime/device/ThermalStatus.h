/*
 * Five thermal states stored as 32-bit integers, with Unknown as zero and the rest rising to
 * Critical.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>

namespace Brindle::Hardware {

enum class ThermalStatus : std::int32_t { Unknown, Nominal, Fair, Serious, Critical };
ENUM_NAMES(ThermalStatus, Unknown, Nominal, Fair, Serious, Critical)

} // namespace Brindle::Hardware
