#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <string>

namespace Brindle::Utils {

class Formatters {
public:
    /// "10000", then "10.00K", and "10.00M" above ten million.
    static std::string ResourceAmount(std::int64_t amount);
};

} // namespace Brindle::Utils
